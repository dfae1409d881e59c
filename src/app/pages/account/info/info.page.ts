/*
 * Reads the company's contact data when the page opens, and sends a visitor's message or an
 * invitation. The message uses the edit page's form and saving, with `send` put in as the table's
 * save. Sharing runs through `share`, which shows progress and any failure for all four channels.
 * Calls, chats, mails and web links are left to the links service.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { UtilsService } from '@core/links/utils.service';
import { Sharing } from '@core/phone/sharing';
import type { Pair } from '@core/server/types';
import { isEmail } from '@core/tools/email';
import { Loadable } from '@core/tools/loadable';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFab } from '@ionic/angular/ion-fab';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonFabList } from '@ionic/angular/ion-fab-list';
import { NoFalsePipe } from '@ui/basics/filters/no-false.pipe';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { FormComponent } from '@ui/forms/form/form.component';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';
import { ANDROID_URL, CONFIG_APPNAME, CONFIG_INICIAL_SERVER_URL, IOS_URL } from '../../../../config';

/**
 * An empty field comes as false, not as an empty text, which is why the handlers below accept
 * false.
 */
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

/**
 * Must name the same fields as `Company`: the type of the call is only a claim, so a field missing
 * here would be undefined at run time.
 */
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

/**
 * `as const` keeps each `field` a literal name, so that it can serve as a typed key of `Company`.
 */
const networks = [
  { name: 'Facebook', field: 'facebook', icon: 'logo-facebook' },
  { name: 'Twitter', field: 'twitter', icon: 'logo-twitter' },
  { name: 'LinkedIn', field: 'linkedin', icon: 'logo-linkedin' },
] as const;

/**
 * The keys are those of the form below, as its values are cast to this type.
 */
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
export class InfoPage extends RecordEditPage<Message> {
  private readonly links = inject(UtilsService);
  private readonly sharing = inject(Sharing);

  protected readonly networks = networks;
  /**
   * Filled by `loadCompany`; null when the server returns no company.
   */
  protected readonly company = new Loadable<Company>();

  protected override readonly table: EditTable<Message> = {
    model: '',
    // No field gets a starting value.
    defaults: () => ({}),
    form: {
      name: { kind: 'text', label: 'LOGIN_REGISTER_NAME', required: true, autocomplete: 'name' },
      email: { kind: 'email', label: 'LOGIN_REGISTER_EMAIL', required: true, isFilled: isEmail },
      comment: { kind: 'area', label: 'CONTACT_INFORMATION_COMMENT', rows: 5, required: true },
    },
    savesOnlyComplete: true,
    // The cast counts on all three fields being required and on `savesOnlyComplete`.
    save: () => this.send(this.form.values() as Message),
    savingText: 'COMUN_LOADING',
    done: 'CONTACT_INFORMATION_COMMENT_SENDOK',
  };

  constructor() {
    super();
    this.loadCompany();
  }

  protected loadCompany(): void {
    // Nothing waits for the reading, so the page and its form are there before the company is.
    void this.company.load(async () => {
      // The empty list is a search without conditions: it finds each company that the user may
      // read.
      const reading = this.odoo.call<Company[]>('res.company', 'search_read', [[], companyModel]);
      // Only the first company is used. An empty result becomes null instead of undefined.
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
    // Gives a CSS value: if the service answers `facebook`, the result is
    // `var(--ion-color-facebook)`.
    return `var(--ion-color-${this.links.getSocialNetworkIconColor(address)})`;
  }

  protected onClick_Send(event: Event): void {
    // Otherwise the browser would submit the form itself and load the page anew.
    event.preventDefault();
    void this.onClickSave();
  }

  protected onClick_ShareFacebook(): Promise<void> {
    // Facebook gets the bare server address, the other channels the whole invitation.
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

  private async send({ name, email, comment }: Message): Promise<boolean> {
    // Renames the form's values to the fields that the lead is stored with; `URLSearchParams` also
    // encodes them.
    const body = new URLSearchParams({ contact_name: name, email_from: email, description: comment });
    const answer = await this.odoo.sendRequestNormal<FormReply | false>('/website_form/crm.lead', body);
    // A refusal can come inside a normal answer. `{ error_fields: ['email_from'] }` throws the
    // translated text, and so would an empty list, since only the presence of a value is tested.
    if (answer && answer.error_fields) throw this.translate('COMUN_SAVE_DATA_ERROR');
    // An answer of false gives false; an object without `error_fields` gives true.
    return !!answer;
  }

  /**
   * Takes a function rather than a promise, so that a failure while the sharing starts is caught
   * as well. The returned promise resolves even when sharing failed.
   */
  private async share(send: () => Promise<void>): Promise<void> {
    try {
      await this.loading.during(send(), 'WALL_VIEW_SHARE_WALL_MSG');
    } catch (error) {
      this.loading.showError(error);
    }
  }

  private invitation(): string {
    // Put together at each call, so the text is in the language of that moment. The stores follow
    // on a line each.
    return `${this.translate('INFO_SHARE_MESAJE')}\nAndroid: ${ANDROID_URL}\niOS: ${IOS_URL}`;
  }
}

/**
 * The type is unknown because the content isn't read, only whether there is one.
 */
interface FormReply {
  /** The fields that the server didn't take. */
  error_fields?: unknown;
}
