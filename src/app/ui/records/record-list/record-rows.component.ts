/*
 * Draws the cards of one paged list through a template that the parent hands in, and reports what
 * the user does without changing the list itself. Normally the cards appear in steps and stand in
 * sections; while dragging is on, all rows stand in one reorder group. A drag or an arrow key ends
 * in the same event with two places, and the cards move once the parent has changed the records.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input, output, type TemplateRef } from '@angular/core';
import type { RecordRow } from '@core/server/types';
import { IonReorderGroup } from '@ionic/angular/ion-reorder-group';
import type { OffsetList } from '@data/offset-list';
import { inSteps } from '@ui/lists/in-steps';
import { NextPageComponent } from '@ui/lists/next-page/next-page.component';
import { inSections } from '@ui/lists/sections';
import type { CardContext } from './record-card.directive';

/** The browser lays out only the sections near the screen. */
const SECTION = 15;
/** Cards that fill a screen. */
const STEP = 5;

/**
 * Any other key gives undefined, which the handler takes as no move.
 */
const MOVES: Record<string, number | undefined> = { ArrowUp: -1, ArrowDown: 1 };

/** The places between which a row was dragged. */
interface Drop {
  from: number;
  to: number;
}

/** The cards of a flat list or of one group, and the end at which it goes on. */
@Component({
  selector: 'record-rows',
  imports: [IonReorderGroup, NextPageComponent, NgTemplateOutlet],
  template: `
    @let paged = this.paged();
    @if (dragging()) {
      <ion-reorder-group [disabled]="false" (ionReorderEnd)="drop($event.detail)">
        @for (record of paged.records(); track record.id) {
          <div class="dragged">
            <ng-container *ngTemplateOutlet="card(); context: { $implicit: record, grouped: grouped() }" />
          </div>
        }
      </ion-reorder-group>
    } @else {
      @for (section of sections(); track $index) {
        <section class="rows">
          @for (record of section; track record.id) {
            <ng-container *ngTemplateOutlet="card(); context: { $implicit: record, grouped: grouped() }" />
          }
        </section>
      }
    }
    @if (paged.hasMore() || (grouped() && paged.isAwaited())) {
      <app-next-page
        [held]="paged.records()"
        [waits]="!drawn.isWhole()"
        [failed]="paged.failed()"
        (reached)="reached.emit()"
      />
    }
  `,
  styles: `
    :host,
    .rows,
    .dragged {
      display: flow-root;
    }
    .rows {
      content-visibility: var(--far-rows, auto);
      contain-intrinsic-size: auto 3200px;
    }
    /* The margins of cards in different sections don't collapse. */
    .rows + .rows,
    .dragged + .dragged {
      margin-top: calc(-1 * var(--vq-space-3));
    }
    .dragged {
      background: var(--content-bg);
    }
  `,
  host: { '(keydown)': 'move($event)' },
})
export class RecordRowsComponent<T extends RecordRow> {
  readonly paged = input.required<OffsetList<T>>();
  readonly card = input.required<TemplateRef<CardContext<T>>>();
  readonly grouped = input(false);
  readonly dragging = input(false);
  /**
   * Tells the parent that the end of the rows has been reached; loading the next page is up to the
   * parent.
   */
  readonly reached = output();
  readonly dropped = output<Drop>();

  protected readonly drawn = inSteps(
    computed(() => this.paged().records()),
    STEP,
  );
  protected readonly sections = computed(() => inSections(this.drawn.rows(), SECTION));

  /** The arrow keys on a row's handle do the same. */
  protected move(key: KeyboardEvent): void {
    // Only a key pressed on a reorder handle inside a dragged row counts, so arrows elsewhere keep
    // their usual effect.
    const row = (key.target as Element).closest('ion-reorder')?.closest('.dragged');
    const step = MOVES[key.key];
    if (!row || !step) return;
    key.preventDefault();
    // The row's place among its siblings equals its index in the records, as long as the group's
    // only child elements are these rows.
    const from = [...row.parentElement!.children].indexOf(row);
    const to = from + step;
    // No record stands at -1 or past the last one, so the first row can't go up nor the last one
    // down.
    if (this.paged().records()[to]) this.dropped.emit({ from, to });
  }

  protected drop({ from, to, complete }: Drop & { complete: (moveElement: boolean) => unknown }): void {
    // Ends Ionic's drag without letting it move the element: Angular orders the rows by the
    // records, and both moving them would conflict.
    complete(false);
    this.dropped.emit({ from, to });
  }
}
