import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';

/** How the buttons of a row or a card look, and what they are called. */
export const CARD_BUTTONS = {
  view: { icon: 'eye-outline', label: 'COMUN_VIEW' },
  favorite: { icon: 'heart-outline', label: 'COMUN_FAVORITES' },
  edit: { icon: 'create-outline', label: 'COMUN_EDIT' },
  download: { icon: 'download-outline', label: 'TASK_ATTACHMENT_DOWNLOAD' },
  remove: { icon: 'trash-outline', label: 'COMUN_BTN_REMOVE' },
} as const;

/** One of the buttons in the corner of a record's card. */
@Component({
  selector: 'card-button',
  imports: [IconComponent, TranslatePipe],
  template: `
    <button
      type="button"
      class="icon-button"
      [attr.aria-label]="look().label | translate"
      [disabled]="disabled()"
      (click)="pressed.emit()"
    >
      <app-icon [name]="look().icon" />
    </button>
  `,
  styles: ':host { display: contents; }',
})
export class CardButtonComponent {
  readonly kind = input.required<keyof typeof CARD_BUTTONS>();
  readonly disabled = input(false);
  readonly pressed = output();

  protected readonly look = computed(() => CARD_BUTTONS[this.kind()]);
}
