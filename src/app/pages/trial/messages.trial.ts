/*
 * Reads one lead with the ids of its messages and shows its thread together with the control for
 * writing. The constructor starts the first read, and closing the writing dialog starts another,
 * whose result replaces `lead` and so reaches the message list. Sharing, picking a picture and the
 * hints stand beside this with fixed data and do not depend on the lead.
 */
import { Component, inject, signal } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@core/i18n/translate';
import { FormFieldInfoComponent } from '@ui/forms/form-field-info/form-field-info.component';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { ImagePikerComponent } from '@ui/forms/image-piker/image-piker.component';
import { MailMessageAddComponent } from '@ui/records/mail-message/mail-message-add.component';
import { MailMessageListComponent } from '@ui/records/mail-message/mail-message-list.component';
import type { ThreadRecord } from '@ui/records/mail-message/message-wizard';
import { NeedLoginComponent } from '@ui/basics/need-login/need-login.component';
import { ShareMenu } from '@ui/social/share/share-menu';

/** The messages of a lead, with the way to write one; sharing, picking pictures, hints. */
@Component({
  selector: 'app-messages-trial',
  imports: [
    FormFieldInfoComponent,
    IconComponent,
    ImagePikerComponent,
    IonContent,
    MailMessageAddComponent,
    MailMessageListComponent,
    NeedLoginComponent,
    PageHeaderComponent,
    TranslatePipe,
  ],
  template: `
    <app-page-header title="Messages">
      <button
        type="button"
        id="share"
        class="icon-button"
        aria-label="Share"
        (click)="share.open($event, shared, 'res.partner')"
      >
        <app-icon name="open-outline" />
      </button>
    </app-page-header>
    <ion-content>
      <div class="form">
        <quor-image-piker [showIconText]="true" (changeImagen)="changes.set('image ' + $event)" />
        <app-form-field-info
          msgIcon="information-circle"
          [showWhen]="true"
          [msgVar]="'FORM_ERROR_NO_FIELD' | translate: { field: 'Clave' }"
        />
        <app-form-field-info msgColor="medium" [showWhen]="true" [msgVar]="'HELPDESK_TEAM_MEMBERS_DESC' | translate" />
        <app-form-field-info />
        <p id="changes">{{ changes().slice(0, 40) }}</p>
      </div>
      <need-login />
      @if (lead(); as lead) {
        <base-mail-message-list [data]="lead" />
        <base-mail-message-add [data]="lead" model="crm.lead" (onDidDismissUpdateMethod)="read()" />
      }
    </ion-content>
  `,
  styleUrl: '../../../theme/erp/page-edit.css',
})
export class MessagesTrialPage {
  private readonly odoo = inject(OdooProvider);
  protected readonly share = inject(ShareMenu);

  protected readonly lead = signal<ThreadRecord | undefined>(undefined);
  /**
   * Keeps the full text of the last picked image, while the template cuts it to 40 characters for
   * display.
   */
  protected readonly changes = signal('');
  /**
   * A fixed record for the share menu; the template passes its model, `res.partner`, separately.
   */
  protected readonly shared = { id: 102, display_name: 'Café Altura', website_url: '/business/cafe-altura-7' };

  constructor() {
    // A constructor cannot wait, so the page is drawn first and the thread follows; `void` marks
    // the promise as left alone on purpose.
    void this.read();
  }

  /**
   * Public to the template because the writing control calls it again after it closes, which
   * fetches the current `message_ids`.
   */
  protected async read(): Promise<void> {
    // `read` takes a list of ids and answers with a list of records, hence the `[49]` going in and
    // the destructuring of the first entry. An empty answer makes `lead` undefined and takes the
    // thread off the page; a rejected call leaves the previous lead in place.
    const [lead] = await this.odoo.call<ThreadRecord[]>('crm.lead', 'read', [[49], ['email_from', 'message_ids']]);
    this.lead.set(lead);
  }
}
