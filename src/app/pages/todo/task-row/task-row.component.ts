/*
 * Draws one task as a row and passes taps on to its parent; it changes no task and calls no
 * server. Each entry in buttons is one name with three uses: it picks the icon and label from
 * looks, tells whether to show the heart, and selects the output to emit. A further button
 * therefore needs its name in the type, an output of that name and an entry in the looks.
 */
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { TaskRow } from '@data/todo/todo.models';
import { IonReorder } from '@ionic/angular/ion-reorder';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { CARD_BUTTONS } from '@ui/records/card/card-button.component';

/** A task in any list: a tap on its box or its name ticks it. */
@Component({
  selector: 'todo-task-row',
  imports: [IconComponent, IonReorder, TranslatePipe],
  template: `
    @let task = this.task();
    @if (draggable()) {
      <ion-reorder>
        <button type="button" [attr.aria-label]="('COMUN_REORDER' | translate) + ' ' + task.name">
          <app-icon name="reorder-three-outline" />
        </button>
      </ion-reorder>
    }
    <button type="button" class="tick" role="checkbox" [attr.aria-checked]="!task.open" (click)="tick.emit()">
      @if (!draggable()) {
        <span class="check"><app-icon name="checkmark-outline" /></span>
      }
      <span class="todo-name">{{ task.name || '--' }}</span>
    </button>
    <div class="todo-buttons">
      @for (name of buttons(); track name) {
        @let isLiked = name === 'favorite' ? !!task.its_favorite : null;
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="(looks[name].label | translate) + ' ' + task.name"
          [attr.aria-pressed]="isLiked"
          (click)="this[name].emit()"
        >
          <app-icon [name]="isLiked ? 'heart' : looks[name].icon" />
        </button>
      }
    </div>
  `,
  styleUrl: './task-row.component.css',
})
export class TaskRowComponent {
  /**
   * Only name and open are required. A missing its_favorite counts as not liked, and an empty name
   * shows as two dashes.
   */
  readonly task = input.required<Pick<TaskRow, 'name' | 'open'> & Partial<TaskRow>>();
  /** Each reports through the output of its name. */
  readonly buttons = input.required<readonly ('view' | 'favorite' | 'edit' | 'remove')[]>();
  /** A handle takes the place of the box. */
  readonly draggable = input(false);
  /**
   * Carries no value. The box follows task.open, so it changes only when the parent hands in a
   * task with the new state.
   */
  readonly tick = output();
  readonly view = output();
  readonly favorite = output();
  readonly edit = output();
  readonly remove = output();

  /**
   * A template reaches only members of its class, hence this field for the imported constant.
   */
  protected readonly looks = CARD_BUTTONS;
}
