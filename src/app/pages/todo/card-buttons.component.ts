/*
 * Draws a row of icon buttons, each of which emits the output of its own name. The template looks
 * up this[name] and looks[name], so names, outputs and the keys of BUTTONS have to match.
 */
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { BUTTONS } from './todo-list';

/** The buttons in the corner of a notebook's or a review's card. */
@Component({
  selector: 'todo-card-buttons',
  imports: [IconComponent, TranslatePipe],
  template: `
    @for (name of names; track name) {
      @if (name !== 'remove' || removable()) {
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="looks[name].label | translate"
          (click)="this[name].emit()"
        >
          <app-icon [name]="looks[name].icon" />
        </button>
      }
    }
  `,
})
export class CardButtonsComponent {
  readonly removable = input(true);
  readonly view = output();
  readonly edit = output();
  readonly remove = output();

  /**
   * The order here is the order on screen. The const assertion keeps the literal names, without
   * which the lookups wouldn't type-check.
   */
  protected readonly names = ['view', 'edit', 'remove'] as const;
  protected readonly looks = BUTTONS;
}
