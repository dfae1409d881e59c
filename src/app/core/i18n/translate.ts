import { computed, inject, Injectable, Pipe, type PipeTransform, signal } from '@angular/core';
import { idle } from '../tools/idle';
import { Retries } from '../tools/retries';
import { type Dictionary, readTexts, textFiles } from './dictionaries';
import type { TextKey } from './text-key';

const LANGUAGES = ['es', 'en', 'zh'];

/** Looks up the app's texts: in the current language, then in the fallback one; else the key shows itself. */
@Injectable({ providedIn: 'root' })
export class TranslateService {
  /** The texts of each file that has come. */
  private readonly files = signal<Readonly<Record<string, Dictionary>>>({});
  private readonly dictionaries = computed(() => {
    const files = this.files();
    const texts = (language: string) =>
      Object.assign({}, ...textFiles(language).map((file) => files[file])) as Dictionary;
    return Object.fromEntries(LANGUAGES.map((language) => [language, texts(language)]));
  });
  /** Languages of which a file hasn't come yet. */
  private readonly awaited = signal<readonly string[]>([]);
  private readonly loading = new Set<string>();
  private readonly retries = new Retries(() => this.awaited().forEach((language) => void this.load(language)));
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
    if (text === undefined) return this.awaited().length ? '' : key;
    return values ? text.replace(/{{\s*(\w+)\s*}}/g, (_, name: string) => String(values[name] ?? '')) : text;
  }

  /** The same for a name that comes from the server or from the app: what is no key stands as it is. */
  nameOf(name: string): string {
    return this.instant(name as TextKey) || (/^[A-Z\d_]+$/.test(name) ? '' : name);
  }

  /** The language that is spoken: users of the server who have set another one there read Spanish. */
  private speak(code: string): string {
    const language = LANGUAGES.includes(code) ? code : LANGUAGES[0]!;
    // Screen readers go by it.
    document.documentElement.lang = language;
    void this.load(language);
    return language;
  }

  /** The first screen's texts come first, the others once it is shown. What the line has lost is asked for again. */
  private async load(language: string): Promise<void> {
    if (this.loading.has(language) || !this.missing(language).length) return;
    this.loading.add(language);
    const others = this.awaited().filter((other) => other !== language);
    this.awaited.set([...others, language]);
    const [first, ...areas] = textFiles(language);
    await this.read([first]);
    await idle(300);
    await this.read(areas);
    this.loading.delete(language);
    if (this.missing(language).length) this.retries.plan();
    else this.awaited.update((languages) => languages.filter((other) => other !== language));
  }

  private missing(language: string): string[] {
    return textFiles(language).filter((file) => !(file in this.files()));
  }

  private async read(files: string[]): Promise<void> {
    const asked = files.filter((file) => !(file in this.files()));
    const found: Record<string, Dictionary> = {};
    const keep = async (file: string) => {
      const texts = await readTexts(file);
      if (texts) found[file] = texts;
    };
    await Promise.all(asked.map(keep));
    this.files.update((known) => ({ ...known, ...found }));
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
