import { Component, inject } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { UtilsService } from '@core/links/utils.service';
import { NavigatorService } from '@core/navigation/navigator.service';
import { Sharing } from '@core/phone/sharing';
import { OdooProvider } from '@core/server/odoo.provider';
import type { Pair } from '@core/server/types';
import { isEmail } from '@core/tools/email';
import { Loadable } from '@core/tools/loadable';
import { OneAtATime } from '@core/tools/one-at-a-time';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFab } from '@ionic/angular/ion-fab';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonFabList } from '@ionic/angular/ion-fab-list';
import { NavController } from '@ionic/angular/nav-controller';
import { ConfirmService } from '@ui/basics/confirm/confirm.service';
import { NoFalsePipe } from '@ui/basics/filters/no-false.pipe';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { injectForm } from '@ui/forms/form/form-state';
import { FormComponent } from '@ui/forms/form/form.component';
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

interface Message {
  name: string;
  email: string;
  comment: string;
}

/** How to reach the company behind the network, a form to write to it, and an invitation to send to others. */
@Component({
  selector: 'app-info',
  imports: [
    FormComponent,
    IconComponent,
    IonContent,
    IonFab,
    IonFabButton,
    IonFabList,
    NoFalsePipe,
    PageHeaderComponent,
    ReadFailureComponent,
    TranslatePipe,
  ],
  templateUrl: './info.page.html',
  styleUrl: './info.page.css',
})
export class InfoPage {
  private readonly odoo = inject(OdooProvider);
  private readonly links = inject(UtilsService);
  private readonly sharing = inject(Sharing);
  private readonly loading = inject(LoadingService);
  private readonly translate = inject(TranslateService);
  private readonly confirm = inject(ConfirmService);
  private readonly navigator = inject(NavigatorService);
  private readonly navigation = inject(NavController);

  protected readonly networks = networks;
  protected readonly company = new Loadable<Company>();
  protected readonly sending = new OneAtATime();
  protected readonly form = injectForm<Message>(
    {
      name: { kind: 'text', label: 'LOGIN_REGISTER_NAME', required: true, autocomplete: 'name' },
      email: { kind: 'email', label: 'LOGIN_REGISTER_EMAIL', required: true, isFilled: isEmail },
      comment: { kind: 'area', label: 'CONTACT_INFORMATION_COMMENT', rows: 5, required: true },
    },
    { start: {} },
  );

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

  protected onClick_Send(event: Event): void {
    event.preventDefault();
    void this.sending.run(() => this.send());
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

  /** What was written stays in the form; its owner leaves when they have read that it was sent. */
  private async send(): Promise<void> {
    const isStillHere = this.navigator.here();
    if (!(await this.confirm.maySend(this.form.delivery))) return;
    const { name, email, comment } = this.form.values() as Message;
    const body = new URLSearchParams({ contact_name: name, email_from: email, description: comment });
    try {
      const sending = this.odoo.sendRequestNormal<FormReply | false>('/website_form/crm.lead', body);
      const answer = await this.loading.during(this.form.delivery.of(sending));
      if (!answer) return this.loading.showError();
      if (answer.error_fields) return this.loading.showError(this.translate.instant('COMUN_SAVE_DATA_ERROR'));
      await this.confirm.tell('CONTACT_INFORMATION_COMMENT_SENDOK');
      if (isStillHere()) await this.navigation.pop();
    } catch (error) {
      this.loading.showError(error);
    }
  }

  private async share(send: () => Promise<void>): Promise<void> {
    try {
      await this.loading.during(send(), 'WALL_VIEW_SHARE_WALL_MSG');
    } catch (error) {
      this.loading.showError(error);
    }
  }

  private invitation(): string {
    return `${this.translate.instant('INFO_SHARE_MESAJE')}\nAndroid: ${ANDROID_URL}\niOS: ${IOS_URL}`;
  }
}

interface FormReply {
  /** The fields that the server didn't take. */
  error_fields?: unknown;
}
