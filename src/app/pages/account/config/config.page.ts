/*
 * Shows the current language and the push setting, and applies a change to either. The language is
 * looked up in a fixed list by the translator's current id; a choice from the sheet goes to the
 * session's `Lang` or to the local settings, depending on whether someone is signed in. The push
 * switch stores its value and then starts the push service again.
 */
import { Component, computed, inject, signal } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { NotificationpushService } from '@core/push/notificationpush.service';
import { Lang } from '@core/session/lang';
import { UsersService } from '@core/session/users.service';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { FieldButtonComponent } from '@ui/forms/field/field-button.component';
import { SelectSheet } from '@ui/forms/select/select-sheet';

interface Language {
  /**
   * Has to equal what the translator reports as current, or the language isn't recognised.
   */
  id: string;
  label: TextKey;
  /**
   * The server's name for the language, sent in place of the id for a signed-in user.
   */
  serverCode: string;
}

const LANGUAGES: readonly Language[] = [
  { id: 'es', label: 'CONFIG_LABEL_ES', serverCode: 'es_ES' },
  { id: 'en', label: 'CONFIG_LABEL_EN', serverCode: 'en_US' },
  { id: 'zh', label: 'CONFIG_LABEL_CH', serverCode: 'zh_CN' },
];

/** The settings: language, and push notices for who is signed in. Every change takes effect at once. */
@Component({
  selector: 'app-config',
  imports: [FieldButtonComponent, IconComponent, IonContent, PageHeaderComponent, TranslatePipe],
  templateUrl: './config.page.html',
  styleUrls: ['../../../../theme/erp/page-edit.css', './config.page.css'],
})
export class ConfigPage {
  private readonly users = inject(UsersService);
  private readonly settings = inject(LocalConfigProvider);
  private readonly languages = inject(Lang);
  private readonly push = inject(NotificationpushService);
  private readonly select = inject(SelectSheet);
  private readonly translate = inject(TranslateService);

  /**
   * Read once, when the page is created.
   */
  protected readonly isLogin = this.users.isLogin();
  protected readonly notificatios = signal(this.settings.getNotifications());
  /**
   * Undefined when the current language isn't in the list; the sheet then opens with nothing
   * chosen.
   */
  protected readonly language = computed(() => LANGUAGES.find(({ id }) => id === this.translate.currentLang()));

  protected async chooseLanguage(): Promise<void> {
    const text = (key: TextKey) => this.translate.instant(key);
    // The items are new objects, so the chosen one is searched among them by id and not taken from
    // `language()`.
    const items = LANGUAGES.map((language) => ({ ...language, name: text(language.label) }));
    const chosen = await this.select.open({
      title: text('CONFIG_LABEL_LANGUAGE'),
      items,
      chosen: items.find(({ id }) => id === this.language()?.id),
      searchable: false,
      confirmLabel: text('COMUN_BTN_OK'),
      cancelLabel: text('COMUN_BTN_CANCEL'),
    });
    // Closing the sheet without a choice changes nothing.
    if (chosen) this.onChooseLang(chosen);
  }

  protected onChangeNotifications(on: boolean): void {
    this.notificatios.set(on);
    this.settings.setNotifications(on);
    // Runs for on and off alike, and takes no argument, so the new value is stored before it.
    this.push.init();
  }

  /** The server user takes the language too, and brings it back at each sign-in. */
  private onChooseLang({ id, serverCode }: Language): void {
    // Choosing English passes `en_US` here, but `en` to the local settings.
    if (this.isLogin) this.languages.setLang(serverCode);
    else this.settings.setLang(id);
  }
}
