import { Component, ElementRef, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import type { ChannelCreateResult } from '@data/messaging/messaging.models';
import { SheetComponent } from '@ui/basics/sheet/sheet.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import { SelectComponent } from '@ui/forms/select/select.component';

/** Asks for the name and the security of a new channel, and closes with them. */
@Component({
  selector: 'app-channel-create-modal',
  imports: [FormsModule, SelectComponent, SheetComponent, TranslatePipe],
  template: `
    <app-sheet
      [title]="'MESSENGE_CHANNEL_NEW' | translate"
      [cancelLabel]="'COMUN_BTN_CANCEL' | translate"
      [confirmLabel]="'MESSENGE_CHANNEL_NEW_CREATE' | translate"
      [confirmDisabled]="!name()"
      (confirm)="onClick_Create()"
    >
      <div class="form">
        <label class="field">
          <small class="must">{{ 'LOGIN_REGISTER_NAME' | translate }}</small>
          <input
            #field
            name="name"
            aria-required="true"
            autocomplete="off"
            autocorrect="on"
            spellcheck="true"
            (input)="name.set(field.value.trim())"
          />
        </label>
        <app-select
          name="security"
          [label]="'MESSENGE_CHANNEL_NEW_SEGURITY' | translate"
          [items]="securities"
          [searchable]="false"
          [(ngModel)]="security"
        />
      </div>
    </app-sheet>
  `,
  styleUrl: '../../../../theme/erp/page-edit.css',
})
export class ChannelCreateModalPage {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly translate = inject(TranslateService);

  protected readonly securities: { id: ChannelCreateResult['security']; name: string }[] = [
    { id: 'private', name: this.translate.instant('MESSENGE_CHANNEL_NEW_PRIVATE') },
    { id: 'public', name: this.translate.instant('MESSENGE_CHANNEL_NEW_PUBLIC') },
  ];
  protected readonly name = signal('');
  protected readonly security = signal(this.securities[0]!);

  protected onClick_Create(): void {
    closeSheet(this.host, { name: this.name(), security: this.security().id } satisfies ChannelCreateResult);
  }
}
