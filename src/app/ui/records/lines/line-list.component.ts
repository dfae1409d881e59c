/*
 * Shows a heading and one card for each drawn line of a record. The loadable goes whole to
 * `app-loaded`, while its value alone feeds `inSteps`, and the template loops over the rows that
 * come out of that, not over the input itself.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import type { RecordRow } from '@core/server/types';
import type { Loadable } from '@core/tools/loadable';
import { LoadedComponent } from '@ui/basics/loaded/loaded.component';
import { inSteps } from '@ui/lists/in-steps';
import { LineCardComponent } from './line-card.component';
import type { LineCard } from './line-table';

/** More cards than a screen holds. */
const STEP = 10;

/** The lines of a record in its view: a heading and a card for each. */
@Component({
  selector: 'line-list',
  imports: [LineCardComponent, LoadedComponent, TranslatePipe],
  template: `
    <div class="lines-head">
      <h2>{{ card().heading | translate }}</h2>
    </div>
    <app-loaded [of]="lines()">
      @for (line of drawn.rows(); track line.id) {
        <line-card [line]="line" [card]="card()" />
      }
    </app-loaded>
  `,
  styleUrl: './lines.css',
})
export class LineListComponent<L extends RecordRow> {
  readonly lines = input.required<Loadable<L[]>>();
  readonly card = input.required<LineCard<L>>();

  /**
   * The computed follows the input, so a new loadable or a new value reaches the rows; while there
   * is no value it yields an empty list.
   */
  protected readonly drawn = inSteps(
    computed(() => this.lines().value() ?? []),
    STEP,
  );
}
