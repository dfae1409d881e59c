/*
 * Lists the events that touch the chosen day, a few at a time, grouped by the hour of their start.
 * `all` filters the placed events, `drawn` says how many of them may show, and `hours` formats and
 * groups that many. When the end of the rows is reached, `drawMore` raises the limit, and `hours`
 * is worked out again.
 */
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { dayjs } from '@core/tools/dates';
import { formatDate } from '@ui/basics/filters/date-multi-format.pipe';
import { NextPageComponent } from '../next-page/next-page.component';
import type { Day } from './days';
import { type CalendarEvent, type Placed, touching } from './placing';

/** Rows that are drawn at a time. */
const ROWS = 6;

/** The events of one day, under the hours at which they start. */
@Component({
  selector: 'day-list',
  imports: [NextPageComponent, TranslatePipe],
  template: `
    <h2>{{ 'EVENT_CALENDAR_LISTEVENT_TITLE' | translate }}</h2>
    @for (group of hours(); track $index) {
      <section>
        <h3>{{ group.hour }}</h3>
        @for (row of group.rows; track $index) {
          <button type="button" [style.--tone]="row.event.tone" (click)="opened.emit(row.event)">
            <time>{{ row.time }}</time>
            {{ row.event.title }}
          </button>
        }
      </section>
    } @empty {
      @if (isLoading()) {
        <div class="next-page"><span class="spinner"></span></div>
      } @else {
        <p>{{ 'EVENT_CALENDAR_LISTEVENT_NOEVENT' | translate }}</p>
      }
    }
    @if (drawn() < all().length) {
      <app-next-page [held]="hours()" (reached)="drawMore()" />
    }
  `,
  styleUrl: './day-list.component.css',
})
export class DayListComponent {
  private readonly language = inject(TranslateService).currentLang;

  readonly placed = input.required<readonly Placed[]>();
  readonly day = input.required<Day>();
  readonly isLoading = input(false);
  readonly opened = output<CalendarEvent>();

  protected readonly all = computed(() => touching(this.placed(), this.day()));
  /**
   * Goes back to the first 6 rows whenever another day is chosen, but keeps its value when the
   * events of the same day are replaced.
   */
  protected readonly drawn = linkedSignal({ source: this.day, computation: () => ROWS });
  protected readonly hours = computed(() => {
    // Read for its dependency alone: the texts below are formatted anew when the language changes.
    this.language();
    const hours = new Map<string, { event: CalendarEvent; time: string }[]>();
    // Cut before grouping, so the limit counts events and not hours; the last group may gain rows
    // with the next step.
    for (const { event } of this.all().slice(0, this.drawn())) {
      const start = dayjs(event.startTime);
      const hour = formatDate(start, 'hh:00 a');
      // An event at 14:20 goes under the group of 02:00 with its own time beside it. One that
      // began on an earlier day stands under the hour of that start.
      hours.set(hour, [...(hours.get(hour) ?? []), { event, time: formatDate(start, 'hh:mm a') }]);
    }
    // A `Map` keeps the order in which keys were first set, so the groups follow the order of the
    // events, which `place` has sorted by start.
    return [...hours].map(([hour, rows]) => ({ hour, rows }));
  });

  protected drawMore(): void {
    // With 14 events the limit goes 6, 12, 18; at 18 it exceeds their number and the template
    // drops the next-page element.
    this.drawn.update((rows) => rows + ROWS);
  }
}
