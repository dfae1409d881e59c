import { Component, DestroyRef, inject, input, output } from '@angular/core';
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
  private readonly life = inject(DestroyRef);

  readonly data = input<ThreadRecord>();
  /** The record's server model. */
  readonly model = input<string>();
  /** The composer was closed, with or without sending: the record may have changed. */
  // eslint-disable-next-line @angular-eslint/no-output-on-prefix -- the name by which the view screens know it
  readonly onDidDismissUpdateMethod = output();

  private isOpen = false;

  protected async onClick_NewMessage(): Promise<void> {
    if (this.isOpen) return;
    this.isOpen = true;
    const load = () => import('./mail-message-add-page.page').then((m) => m.MailMessageAddPagePage);
    await this.sheets.open(load, { data: this.data(), main_model: this.model() }, '');
    this.isOpen = false;
    if (!this.life.destroyed) this.onDidDismissUpdateMethod.emit();
  }
}
