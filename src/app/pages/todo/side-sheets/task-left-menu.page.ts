/*
 * Shows the signed-in user and the server, and lets the language, the theme and the session be
 * changed. Both choices go through `chooseOther`, which opens a select sheet and reports a result
 * just when it differs from the present one. The language shown follows the translate service's
 * signal, while the theme is held in a signal of this component and must be set along with the
 * theme service. The user is read once on creation, and the sheet works without the answer.
 */
import { Component, computed, ElementRef, inject, signal } from '@angular/core';
import type { Users } from '@core/database/users';
import { injectTranslate } from '@core/i18n/inject-translate';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { Lang } from '@core/session/lang';
import { SignOutService } from '@core/session/sign-out.service';
import { UsersService } from '@core/session/users.service';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { ThemeService } from '@core/settings/theme.service';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { userPicture } from '@ui/basics/picture/user-picture';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import { FieldButtonComponent } from '@ui/forms/field/field-button.component';
import { SelectSheet } from '@ui/forms/select/select-sheet';

/**
 * `id` is compared with the current language of the translate service, while `serverCode` is what
 * `setLang` is given; the two forms aren't interchangeable.
 */
const LANGUAGES = [
  { id: 'es', label: 'CONFIG_LABEL_ES', serverCode: 'es_ES' },
  { id: 'en', label: 'CONFIG_LABEL_EN', serverCode: 'en_US' },
] as const;
/**
 * The order matters: the starting theme is picked by index, 0 for light and 1 for dark.
 */
const THEMES = [
  { id: 'light', label: 'COMUN_THEME_LIGHT' },
  { id: 'dark', label: 'COMUN_THEME_DARK' },
] as const;

/** Who is signed in and where, with the language, the theme and the way out. */
@Component({
  selector: 'app-task-left-menu',
  imports: [FieldButtonComponent, IconComponent, TranslatePipe],
  template: `
    <div class="form">
      <h2 class="unseen">{{ 'COMUN_CONFIG' | translate }}</h2>
      <div class="user">
        <img class="avatar" alt="" [src]="picture()" />
        @if (user()?.display_name; as name) {
          <div>
            <b>{{ name }}</b>
            <p><app-icon name="globe-outline" />{{ server }}</p>
          </div>
        }
      </div>
      <app-field-button
        icon="chevron-down"
        [label]="'CONFIG_LABEL_LANGUAGE' | translate"
        [text]="language()?.label ?? 'COMUN_SELECT' | translate"
        (open)="onChooseLang()"
      />
      <app-field-button
        icon="chevron-down"
        [label]="'COMUN_THEME' | translate"
        [text]="theme().label | translate"
        (open)="toggleDarkMode()"
      />
      <button type="button" class="button outline push" (click)="onClick_Exit()">
        {{ 'COMUN_BTN_CLOSE' | translate }}
      </button>
    </div>
  `,
  styleUrls: ['../../../../theme/erp/page-edit.css', '../sheet.css'],
  styles: `
    .user,
    p {
      display: flex;
      align-items: center;
      gap: var(--vq-space-3);
      overflow-wrap: anywhere;
    }
    p {
      gap: var(--vq-space-1);
      color: var(--vq-ink-soft);
      font: var(--vq-detail);
    }
    app-icon {
      width: 16px;
      height: 16px;
    }
  `,
})
export class TaskLeftMenuPage {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly languages = inject(Lang);
  private readonly settings = inject(LocalConfigProvider);
  private readonly themes = inject(ThemeService);
  private readonly select = inject(SelectSheet);
  private readonly exit = inject(SignOutService);
  private readonly translate = injectTranslate();

  /**
   * For display: cuts a leading scheme with its slashes, or the two slashes alone, and one closing
   * slash. The `g` flag is needed for both ends to be cut in one call; a path in between stays.
   */
  protected readonly server = this.settings.getServer().replace(/^(\w+:)?\/\/|\/$/g, '');
  protected readonly user = signal<Users | undefined>(undefined);
  private readonly currentLang = inject(TranslateService).currentLang;
  /**
   * `undefined` if the current language isn't one of the two; the button then shows the general
   * "select" text.
   */
  protected readonly language = computed(() => LANGUAGES.find(({ id }) => id === this.currentLang()));
  /**
   * Read once, so later changes reach the label through `set` alone.
   */
  protected readonly theme = signal(THEMES[this.themes.getAppTheme() ? 1 : 0]!);

  constructor() {
    // `inject` works only during construction, so the service is fetched here and not inside the
    // callback.
    const reading = inject(UsersService).getUser();
    // If the read fails, `user` stays `undefined`: the name and server lines are left out and the
    // picture is made from an empty image.
    reading.then((user) => this.user.set(user)).catch(() => undefined);
  }

  protected picture(): string {
    return userPicture(this.user() ?? { image: '' });
  }

  protected async onChooseLang(): Promise<void> {
    const language = await this.chooseOther('CONFIG_LABEL_LANGUAGE', LANGUAGES, this.language());
    // No label is set here: the button's text changes by itself once `currentLang` does.
    if (language) this.languages.setLang(language.serverCode);
  }

  protected async toggleDarkMode(): Promise<void> {
    const theme = await this.chooseOther('COMUN_THEME', THEMES, this.theme());
    if (!theme) return;
    // Sets the label's signal as well as the service, since `theme` doesn't follow the service.
    this.theme.set(theme);
    this.themes.setAppTheme(theme.id === 'dark');
  }

  protected onClick_Exit(): void {
    // The sheet is told to close first; signing out isn't awaited.
    closeSheet(this.host);
    void this.exit.signOut();
  }

  private async chooseOther<T extends { id: string; label: TextKey }>(
    title: TextKey,
    options: readonly T[],
    present?: T,
  ) {
    // Names are translated at each opening, so they match a language changed meanwhile. These are
    // new objects, which is why the preselected entry is looked up among `items` by id and
    // `present` isn't passed itself.
    const items = options.map((option) => ({ ...option, name: this.translate(option.label) }));
    const chosen = await this.select.open({
      title: this.translate(title),
      items,
      chosen: items.find(({ id }) => id === present?.id),
      searchable: false,
      cancelLabel: this.translate('COMUN_BTN_CANCEL'),
    });
    // A cancelled sheet and the entry already in use both give `undefined`, so callers have one
    // case in which to do nothing.
    return chosen && chosen.id !== present?.id ? chosen : undefined;
  }
}
