import { NgTemplateOutlet } from '@angular/common';
import { booleanAttribute, Component, contentChildren, forwardRef, input, output } from '@angular/core';
import type { Pair } from '@core/server/types';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { CardButtonComponent } from './card-button.component';
import { NearestCard } from './nearest-card';

const textOf = (given: string | Pair | undefined): string | undefined => {
  if (typeof given === 'string' || !given) return given === false ? '' : given;
  return given[1];
};

/**
 * A record in a list. Inside stand its `.badge`s, a line for each fact (`<card-fact>`, `<card-amount>`), and a
 * `<card-button>` for each button in the lower right corner, for which the last line leaves room.
 */
@Component({
  selector: 'record-card',
  imports: [InsteadDirective, NgTemplateOutlet],
  template: `
    <article class="quor-card">
      <ng-content select="progress" />
      @if (picture(); as picture) {
        <img alt="" width="48" height="48" loading="lazy" instead="assets/imgs/placeholder.svg" [src]="picture" />
      }
      <ng-template #text>
        <h2 class="row-item-title"><ng-content select="time" />{{ title() }}</h2>
        @if (subtitle() !== undefined) {
          <p class="row-item-sub">{{ subtitle() }}<ng-content select="app-mail-address" /></p>
        }
        <p class="badges"><ng-content select=".badge" /></p>
        <div class="facts" [class.beside]="buttons().length"><ng-content /></div>
      </ng-template>
      @if (still()) {
        <div class="card-text"><ng-container [ngTemplateOutlet]="text" /></div>
      } @else {
        <button type="button" class="card-text" (click)="open.emit()">
          <ng-container [ngTemplateOutlet]="text" />
        </button>
      }
      <div class="corner"><ng-content select="card-button" /></div>
    </article>
  `,
  styleUrls: ['../../../../theme/erp/page-list.css', './record-card.component.css'],
  host: { '[style.--buttons]': 'buttons().length' },
  providers: [{ provide: NearestCard, useExisting: forwardRef(() => RecordCardComponent) }],
})
export class RecordCardComponent implements NearestCard {
  readonly title = input.required<string>();
  /** What its buttons call the record, where others may have the same title. */
  readonly named = input<string>();
  /** A text or a many-to-one; an empty one keeps its line. */
  readonly subtitle = input(undefined, { transform: textOf });
  readonly picture = input<string>();
  /** A tap on the card does nothing. */
  readonly still = input(false, { transform: booleanAttribute });
  readonly open = output();

  protected readonly buttons = contentChildren(CardButtonComponent);
}
