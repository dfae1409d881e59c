/*
 * Draws a button that opens the message dialog in a sheet and passes it the record and the model.
 * The dialog is fetched by a dynamic import, handed over as a function, so its code isn't bound to
 * that of the button.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { SheetService } from '@ui/basics/sheet/sheet.service';
import type { ThreadRecord } from './message-wizard';

/** The floating button for a new message. It stands directly in an `ion-content`, beside what scrolls. */
@Component({
  selector: 'base-mail-message-add',
  imports: [IconComponent, TranslatePipe],
  template: `
    <button type="button" [attr.aria-label]="'MAIL_MESSAGE_NEW' | translate" (click)="onClick_NewMessage()">
      <app-icon name="mail-open-outline" />
    </button>
  `,
  styleUrl: './mail-message-add.component.css',
  host: { slot: 'fixed' },
})
export class MailMessageAddComponent {
  private readonly sheets = inject(SheetService);

  readonly data = input<ThreadRecord>();
  /** The record's server model. */
  readonly model = input<string>();

  private isOpen = false;

  protected async onClick_NewMessage(): Promise<void> {
    if (this.isOpen) return;
    // Set before the wait, so a second click meanwhile returns above and opens no second sheet on
    // the same draft.
    this.isOpen = true;
    const load = () => import('./mail-message-add-page.page').then((m) => m.MailMessageAddPagePage);
    await this.sheets.open(load, { data: this.data(), main_model: this.model() }, '');
    this.isOpen = false;
  }
}
