import { Component, inject } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, type ValidatorFn, Validators } from '@angular/forms';
import { LoadingService } from '@core/dialogs/loading.service';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { UtilsService } from '@core/links/utils.service';
import { injectKeeping, type KeptForm } from '@core/navigation/kept-forms';
import { NavigatorService } from '@core/navigation/navigator.service';
import { Sharing } from '@core/phone/sharing';
import { OdooProvider } from '@core/server/odoo.provider';
import type { Pair } from '@core/server/types';
import { EMAIL_MAX_LENGTH, EMAIL_PATTERN } from '@core/tools/email';
import { Loadable } from '@core/tools/loadable';
import { OneAtATime } from '@core/tools/one-at-a-time';
import { AlertController } from '@ionic/angular/alert-controller';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFab } from '@ionic/angular/ion-fab';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonFabList } from '@ionic/angular/ion-fab-list';
import { NavController } from '@ionic/angular/nav-controller';
import { NoFalsePipe } from '@ui/basics/filters/no-false.pipe';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { ANDROID_URL, CONFIG_APPNAME, CONFIG_INICIAL_SERVER_URL, IOS_URL } from '../../../../config';

interface Company {
  street: string | false;
  street2: string | false;
  state_id: Pair;
  country_id: Pair;
  email: string | false;
  phone: string | false;
  fax: string | false;
  website: string | false;
  facebook: string | false;
  twitter: string | false;
  linkedin: string | false;
}

const companyModel = [
  'street',
  'street2',
  'state_id',
  'country_id',
  'email',
  'phone',
  'fax',
  'website',
  'facebook',
  'twitter',
  'linkedin',
];

const networks = [
  { name: 'Facebook', field: 'facebook', icon: 'logo-facebook' },
  { name: 'Twitter', field: 'twitter', icon: 'logo-twitter' },
  { name: 'LinkedIn', field: 'linkedin', icon: 'logo-linkedin' },
] as const;

const needed = (...rules: ValidatorFn[]) =>
  new FormControl('', { nonNullable: true, validators: [Validators.required, ...rules] });

class ContactForm extends FormGroup<Record<'name' | 'email' | 'comment', FormControl<string>>> implements KeptForm {
  constructor() {
    const email = needed(Validators.maxLength(EMAIL_MAX_LENGTH), Validators.pattern(EMAIL_PATTERN));
    super({ name: needed(), email, comment: needed() });
  }

  isChanged(): boolean {
    return this.dirty;
  }
}

/** How to reach the company behind the network, a form to write to it, and an invitation to send to others. */
@Component({
  selector: 'app-info',
  imports: [
    IconComponent,
    IonContent,
    IonFab,
    IonFabButton,
    IonFabList,
    NoFalsePipe,
    PageHeaderComponent,
    ReactiveFormsModule,
    ReadFailureComponent,
    TranslatePipe,
  ],
  templateUrl: './info.page.html',
  styleUrls: ['../../../../theme/erp/page-edit.css', './info.page.css'],
})
export class InfoPage {
  private readonly odoo = inject(OdooProvider);
  private readonly links = inject(UtilsService);
  private readonly sharing = inject(Sharing);
  private readonly loading = inject(LoadingService);
  private readonly translate = inject(TranslateService);
  private readonly alerts = inject(AlertController);
  private readonly navigator = inject(NavigatorService);
  private readonly navigation = inject(NavController);

  protected readonly networks = networks;
  protected readonly company = new Loadable<Company>();
  protected readonly sending = new OneAtATime();
  protected readonly contactUsForm: ContactForm = injectKeeping(() => this.contactUsForm)() ?? new ContactForm();

  constructor() {
    this.loadCompany();
  }

  protected loadCompany(): void {
    void this.company.load(async () => {
      const reading = this.odoo.call<Company[]>('res.company', 'search_read', [[], companyModel]);
      return (await this.loading.during(reading))[0] ?? null;
    });
  }

  protected onClick_Tel1(number: string | false): void {
    this.links.openLink_Phone(number);
  }

  protected onClick_Whatsapp(number: string | false): void {
    this.links.openLink_Whatsapp(number);
  }

  protected onClick_Mail(address: string | false): void {
    this.links.openLink_Mail(address);
  }

  protected onClick_Web(address: string | false): void {
    this.links.openLink_SocialNetworkLink(address);
  }

  protected getSocialNetworkIconColor(address: string | false): string {
    return `var(--ion-color-${this.links.getSocialNetworkIconColor(address)})`;
  }

  protected onClick_Send(): Promise<void> {
    return this.sending.run(() => this.send());
  }

  protected onClick_ShareFacebook(): Promise<void> {
    return this.share(() => this.sharing.facebook({ text: CONFIG_INICIAL_SERVER_URL }));
  }

  protected onClick_ShareTwitter(): Promise<void> {
    return this.share(() => this.sharing.twitter({ text: this.invitation() }));
  }

  protected onClick_ShareWhatsApp(): Promise<void> {
    return this.share(() => this.sharing.whatsapp({ text: this.invitation() }));
  }

  protected onClick_ShareMail(): Promise<void> {
    return this.share(() => this.sharing.mail(CONFIG_APPNAME, this.invitation()));
  }

  private async send(): Promise<void> {
    const isStillHere = this.navigator.here();
    const { name, email, comment } = this.contactUsForm.getRawValue();
    const body = new URLSearchParams({ contact_name: name, email_from: email, description: comment });
    try {
      const sending = this.odoo.sendRequestNormal<FormReply | false>('/website_form/crm.lead', body);
      const answer = await this.loading.during(sending);
      if (answer && answer.error_fields) this.loading.showError(this.text('COMUN_SAVE_DATA_ERROR'));
      else if (answer) await this.showComentOK(isStillHere);
      else this.loading.showError();
    } catch (error) {
      this.loading.showError(error);
    }
  }

  /** What was written stays in the form; its owner leaves when they have read that it was sent. */
  private async showComentOK(isStillHere: () => boolean): Promise<void> {
    const header = this.text('CONTACT_INFORMATION_COMMENT_SENDOK');
    const alert = await this.alerts.create({ header, buttons: ['OK'] });
    await alert.present();
    await alert.onDidDismiss();
    if (isStillHere()) await this.navigation.pop();
  }

  private async share(send: () => Promise<void>): Promise<void> {
    try {
      await this.loading.during(send(), 'WALL_VIEW_SHARE_WALL_MSG');
    } catch (error) {
      this.loading.showError(error);
    }
  }

  private invitation(): string {
    return `${this.text('INFO_SHARE_MESAJE')}\nAndroid: ${ANDROID_URL}\niOS: ${IOS_URL}`;
  }

  private text(key: TextKey): string {
    return this.translate.instant(key);
  }
}

interface FormReply {
  /** The fields that the server didn't take. */
  error_fields?: unknown;
}
