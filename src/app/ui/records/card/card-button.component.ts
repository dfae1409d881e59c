import { Component, computed, inject, input, output } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';
import type { IconName } from '@ui/basics/icon/icons';
import { NearestCard } from './nearest-card';

interface ButtonLook {
  icon: IconName;
  /** Its icon while what it switches is on. */
  on?: IconName;
  label: TextKey;
}

/** How the buttons of a row or a card look, and what they are called. */
export const CARD_BUTTONS = {
  view: { icon: 'eye-outline', label: 'COMUN_VIEW' },
  favorite: { icon: 'heart-outline', on: 'heart', label: 'COMUN_FAVORITES' },
  publish: { icon: 'cloud-offline-outline', on: 'cloud-done-outline', label: 'EVENT_LABEL_STATUS_PUBLIC_ON' },
  edit: { icon: 'create-outline', label: 'COMUN_EDIT' },
  download: { icon: 'download-outline', label: 'TASK_ATTACHMENT_DOWNLOAD' },
  remove: { icon: 'trash-outline', label: 'COMUN_BTN_REMOVE' },
} satisfies Record<string, ButtonLook>;

/** One of the buttons in the corner of a record's card. Its name tells the record, too. */
@Component({
  selector: 'card-button',
  imports: [IconComponent, TranslatePipe],
  template: `
    <button
      type="button"
      class="icon-button"
      [class]="isOn() ? kind() : null"
      [attr.aria-label]="(look().label | translate) + ' ' + (card.named() ?? card.title())"
      [attr.aria-pressed]="isOn()"
      [disabled]="disabled()"
      (click)="pressed.emit($event)"
    >
      <app-icon [name]="(isOn() && look().on) || look().icon" />
    </button>
  `,
  styles: `
    :host {
      display: contents;
    }
    .favorite {
      color: var(--ion-color-danger);
    }
    .publish {
      color: var(--ion-color-success-shade);
    }
  `,
})
export class CardButtonComponent {
  protected readonly card = inject(NearestCard);

  readonly kind = input.required<keyof typeof CARD_BUTTONS>();
  readonly disabled = input(false);
  /** The state of a button that switches something on and off. */
  readonly isOn = input<boolean>();
  readonly pressed = output<MouseEvent>();

  protected readonly look = computed<ButtonLook>(() => CARD_BUTTONS[this.kind()]);
}
