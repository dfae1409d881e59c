/*
 * Draws the card of one record line and reports what the user wants done with it. The `card` input
 * holds the functions that make title and figures, so the only field of a line that is named here
 * is the `name` to fall back on. Both are computed from `live(line)`, and the two buttons, there
 * while `canEdit` is true, just emit: changing the list is left to the parent.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { Spoken } from '@core/dialogs/spoken';
import { injectTranslate } from '@core/i18n/inject-translate';
import { TranslatePipe } from '@core/i18n/translate';
import { live } from '@data/live-record';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { SumsComponent } from '@ui/basics/sums/sums.component';
import type { LineCard } from './line-table';

/** One line of a record: its title over its figures, and in a form the buttons to edit and to delete it. */
@Component({
  selector: 'line-card',
  imports: [IconComponent, SumsComponent, TranslatePipe],
  template: `
    <article class="quor-card">
      <h3 class="row-item-title">{{ title() }}</h3>
      <app-sums class="compact" [rows]="rows()" />
      @if (canEdit()) {
        <div class="buttons">
          <button
            type="button"
            class="icon-button edit"
            [attr.aria-label]="('COMUN_EDIT' | translate) + ' ' + title()"
            (click)="edit.emit()"
          >
            <app-icon name="create-outline" />
          </button>
          <button
            type="button"
            class="icon-button"
            [attr.aria-label]="('COMUN_BTN_REMOVE' | translate) + ' ' + title()"
            (click)="takeOut()"
          >
            <app-icon name="trash-outline" />
          </button>
        </div>
      }
    </article>
  `,
  styleUrls: ['../../../../theme/erp/page-list.css', './line-card.component.css'],
})
export class LineCardComponent<L extends object> {
  private readonly spoken = inject(Spoken);
  private readonly translate = injectTranslate();

  readonly line = input.required<L>();
  readonly card = input.required<LineCard<L>>();
  readonly canEdit = input(false);
  readonly edit = output();
  readonly remove = output();

  /**
   * The card's own title wins even when it is an empty string, since `??` passes on only for null
   * or undefined. A missing or false `name` then gives an empty title, not the word "false".
   */
  protected readonly title = computed(() => {
    const line: L & { name?: unknown } = live(this.line());
    return this.card().title?.(line) ?? String(line.name || '');
  });
  protected readonly rows = computed(() => this.card().rows(live(this.line())));

  protected takeOut(): void {
    this.remove.emit();
    // The title can still be read after the emit: the parent's change reaches the inputs with the
    // next change detection.
    this.spoken.say(this.translate('COMUN_REMOVED'), this.title());
  }
}
