/*
 * Draws the whole weeks around the chosen day's month as one button per day, with a number, a
 * spoken name and up to two event bars. `cells` joins the names, events and lanes of each day by
 * their common index. Clicks and arrow keys write `day`; after the redraw an effect moves the
 * focus to the chosen button if a key caused the change.
 */
import { afterRenderEffect, Component, computed, ElementRef, inject, input, model } from '@angular/core';
import { TranslateService } from '@core/i18n/translate';
import { WithCountPipe } from '@ui/basics/filters/with-count.pipe';
import { dateOf, type Day, dayNames, daysAround, today } from './days';
import { byDay, inLanes, type Placed } from './placing';

const LANES = 2;
/**
 * Days to move for each key; up and down are a week, which is one row of the grid.
 */
const DAYS_BY_KEY: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 };

/** The weeks of a month; bars under the days tell their events. */
@Component({
  selector: 'month-grid',
  imports: [WithCountPipe],
  template: `
    @for (cell of cells().slice(0, 7); track $index) {
      <span class="weekday caps" aria-hidden="true">{{ cell.weekday }}</span>
    }
    @for (cell of cells(); track $index) {
      @let isChosen = cell.day === day();
      <button
        type="button"
        [class.other]="cell.isOther"
        [tabindex]="isChosen ? 0 : -1"
        [attr.aria-label]="cell.spoken | withCount: cell.count"
        [attr.aria-pressed]="isChosen"
        [attr.aria-current]="cell.isToday ? 'date' : null"
        (click)="day.set(cell.day)"
        (keydown)="move($event)"
      >
        <span class="day-number">{{ cell.number }}</span>
        @for (bar of cell.bars; track $index) {
          <i
            [style.background]="bar && (bar.event.tone ?? 'var(--vq-act)')"
            [class.from-before]="bar && bar.first < cell.day"
            [class.goes-on]="bar && bar.last > cell.day"
          ></i>
        }
      </button>
    }
  `,
  styleUrls: ['./day-number.css', './month-grid.component.css'],
})
export class MonthGridComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly language = inject(TranslateService).currentLang;

  readonly placed = input.required<readonly Placed[]>();
  readonly day = model.required<Day>();

  /**
   * Day 15 of a month goes back 14 days to the 1st. Choosing another day of the same month gives
   * the same number, so `cells` isn't worked out again.
   */
  private readonly firstDay = computed(() => this.day() - dateOf(this.day()).getDate() + 1);
  protected readonly cells = computed(() => {
    const days = daysAround(this.firstDay(), 'month');
    const events = byDay(this.placed(), days);
    const lanes = inLanes(events, LANES);
    const month = dateOf(this.firstDay()).getMonth();
    // `count` has all events of the day, also those for which no lane was free, so the spoken
    // label can tell more than the bars show.
    return days.map((day, index) => ({
      ...dayNames(day, this.language()),
      day,
      isToday: day === today(),
      isOther: dateOf(day).getMonth() !== month,
      count: events[index]!.length,
      bars: lanes[index]!,
    }));
  });

  /**
   * Set by a key, used up by the next run of the effect. Without it a day chosen by other means,
   * such as a swipe, would pull the focus into the grid.
   */
  private hadFocus = false;

  constructor() {
    // The keyboard's place is the chosen day, also in another month.
    afterRenderEffect(() => {
      // Makes the effect run for each new day, even when `hadFocus`, which is no signal, is false.
      this.day();
      // By now the template is up to date, so this finds the newly chosen button, even among the
      // cells of another month.
      if (this.hadFocus) this.host.querySelector<HTMLElement>('[aria-pressed=true]')?.focus();
      this.hadFocus = false;
    });
  }

  protected move(key: KeyboardEvent): void {
    const days = DAYS_BY_KEY[key.key];
    // Page keys count too, though they are handled further up: the event goes on to the calendar,
    // which steps the month and so changes `day`. Any other key clears the mark.
    this.hadFocus = !!days || key.key.startsWith('Page');
    if (!days) return;
    key.preventDefault();
    this.day.update((day) => day + days);
  }
}
