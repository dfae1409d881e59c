import { computed, inject, Injectable, Pipe, type PipeTransform, signal } from '@angular/core';
import { idle } from '../tools/idle';
import { readDictionary, readFirstTexts } from './dictionaries';
import type { TextKey } from './text-key';

type Dictionary = Readonly<Record<string, string>>;

const LANGUAGES = ['es', 'en', 'zh'];

/** Looks up the app's texts: in the current language, then in the fallback one; else the key shows itself. */
@Injectable({ providedIn: 'root' })
export class TranslateService {
  private readonly dictionaries = signal<Readonly<Record<string, Dictionary>>>({});
  private readonly loading = signal(0);
  private readonly fallbackLang = signal(LANGUAGES[0]!);
  private readonly chosenLang = signal('');
  readonly currentLang = computed(() => this.chosenLang() || this.fallbackLang());

  setFallbackLang(code: string): void {
    this.fallbackLang.set(this.speak(code));
  }

  use(code: string): void {
    this.chosenLang.set(this.speak(code));
  }

  /** `{{name}}` in the text takes the value of that name. Read in a template or `computed`, it follows the language. */
  instant(key: TextKey, values?: Record<string, unknown>): string {
    const dictionaries = this.dictionaries();
    const text = dictionaries[this.currentLang()]?.[key] ?? dictionaries[this.fallbackLang()]?.[key];
    // While texts are on their way, nothing looks better than a key.
    if (text === undefined) return this.loading() ? '' : key;
    return values ? text.replace(/{{\s*(\w+)\s*}}/g, (_, name: string) => String(values[name] ?? '')) : text;
  }

  /** The same for a name that comes from the server or from the app: what is no key stands as it is. */
  nameOf(name: string): string {
    return this.instant(name as TextKey);
  }

  /** The language that is spoken: users of the server who have set another one there read Spanish. */
  private speak(code: string): string {
    const language = LANGUAGES.includes(code) ? code : LANGUAGES[0]!;
    // Screen readers go by it.
    document.documentElement.lang = language;
    if (!(language in this.dictionaries())) void this.load(language);
    return language;
  }

  /** The first screen's texts come first, the others once it is shown. */
  private async load(code: string): Promise<void> {
    this.loading.update((count) => count + 1);
    const keep = (texts: Dictionary) => this.dictionaries.update((others) => ({ ...others, [code]: texts }));
    keep({});
    const first = await readFirstTexts(code);
    keep(first);
    await idle(300);
    keep(await readDictionary(code, first));
    this.loading.update((count) => count - 1);
  }
}

/** `{{ 'KEY' | translate }}`, or with values for the text's gaps: `{{ 'KEY' | translate: { name } }}`. */
@Pipe({ name: 'translate', pure: false })
export class TranslatePipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(key: TextKey, values?: Record<string, unknown>): string {
    return this.translate.instant(key, values);
  }
}
