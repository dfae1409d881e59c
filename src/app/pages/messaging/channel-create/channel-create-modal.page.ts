/*
 * Shows a sheet with a form for a channel's name and security, and hands the values back to
 * whoever opened it. The confirm button stays disabled while the form isn't complete. Confirming
 * closes the sheet with the values; nothing is sent to the server from here.
 */
import { Component, ElementRef, inject } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { ChannelCreateResult } from '@data/messaging/messaging.models';
import { SheetComponent } from '@ui/basics/sheet/sheet.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import { injectForm } from '@ui/forms/form/form-state';
import { FormComponent } from '@ui/forms/form/form.component';

/** Asks for the name and the security of a new channel, and closes with them. */
@Component({
  selector: 'app-channel-create-modal',
  imports: [FormComponent, SheetComponent, TranslatePipe],
  template: `
    <app-sheet
      [title]="'MESSENGE_CHANNEL_NEW' | translate"
      [cancelLabel]="'COMUN_BTN_CANCEL' | translate"
      [confirmLabel]="'MESSENGE_CHANNEL_NEW_CREATE' | translate"
      [confirmDisabled]="!form.isComplete()"
      (confirm)="onClick_Create()"
    >
      <app-form [state]="form" />
    </app-sheet>
  `,
})
export class ChannelCreateModalPage {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * A required name made of blanks alone trims to nothing and so counts as not filled. Security
   * starts at 'private', so it has a value without any choice.
   */
  protected readonly form = injectForm<ChannelCreateResult>(
    {
      name: { kind: 'text', label: 'LOGIN_REGISTER_NAME', required: true, isFilled: (name) => !!String(name).trim() },
      security: {
        kind: 'selection',
        label: 'MESSENGE_CHANNEL_NEW_SEGURITY',
        options: [
          ['private', 'MESSENGE_CHANNEL_NEW_PRIVATE'],
          ['public', 'MESSENGE_CHANNEL_NEW_PUBLIC'],
        ],
      },
    },
    { start: { security: 'private' }, sheet: () => 'channel' },
  );

  protected onClick_Create(): void {
    // `isFilled` only tests a trimmed copy, so the blanks have to be cut off here: ' Team ' leaves
    // as 'Team'.
    const { name, security } = this.form.values() as ChannelCreateResult;
    closeSheet(this.host, { name: name.trim(), security } satisfies ChannelCreateResult);
  }
}
