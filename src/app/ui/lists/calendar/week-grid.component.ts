/*
 * Lays out the week of the chosen day: short events as blocks in the hours of their day, long ones
 * as bars that span days. `columns` splits each day's events into these two kinds and counts what
 * finds no room. `bars` then joins a long event's days into one grid item, and `firstHour` tells
 * an effect where to scroll after rendering.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { dayjs } from '@core/tools/dates';
import { formatDate } from '@ui/basics/filters/date-multi-format.pipe';
import { WithCountPipe } from '@ui/basics/filters/with-count.pipe';
import { type Day, dayNames, daysAround, today } from './days';
import { byDay, type CalendarEvent, inColumns, inLanes, isLong, type Placed } from './placing';

/** What a phone has room for; the day's list has the rest. */
const LANES = 2;
const COLUMNS = 3;
/**
 * Feeds both the style variable `--hour` and the scroll position, which must agree for the right
 * hour to come up.
 */
const HOUR_PX = 48;
const USUAL_HOUR = 9;

/** The hours of a week. Events of a day or more lie under the dates, so that they don't fill their columns. */
@Component({
  selector: 'week-grid',
  imports: [TranslatePipe, WithCountPipe],
  templateUrl: './week-grid.component.html',
  styleUrls: ['./day-number.css', './week-grid.component.css'],
  host: { '[style.--hour.px]': 'hourHeight' },
})
export class WeekGridComponent {
  private readonly language = inject(TranslateService).currentLang;

  readonly placed = input.required<readonly Placed[]>();
  readonly day = input.required<Day>();
  readonly opened = output<CalendarEvent>();
  /** Its list is asked for. */
  readonly dayOpened = output<Day>();

  private readonly scroller = viewChild.required<ElementRef<HTMLElement>>('scroller');

  protected readonly hourHeight = HOUR_PX;
  protected readonly hours = computed(() => {
    this.language();
    return Array.from({ length: 24 }, (_, hour) => formatDate(dayjs(new Date(2001, 0, 10, hour)), 'h a'));
  });

  protected readonly columns = computed(() => {
    const days = daysAround(this.day(), 'week');
    const events = byDay(this.placed(), days);
    const lanes = inLanes(
      events.map((ofDay) => ofDay.filter(isLong)),
      LANES,
    );
    return days.map((day, index) => {
      const short = events[index]!.filter((one) => !isLong(one));
      const blocks = inColumns(short, day, COLUMNS);
      const bars = lanes[index]!;
      // What the grid leaves out: with 5 short events that overlap and 2 long ones, 3 blocks and 2
      // bars are shown, so 7 - 3 - 2 leaves 2. Empty lanes are `undefined` and don't count.
      const hidden = events[index]!.length - blocks.length - bars.filter(Boolean).length;
      return { ...dayNames(day, this.language()), day, isToday: day === today(), blocks, bars, hidden };
    });
  });

  /** Each long event once, from the column in which it enters its lane. */
  protected readonly bars = computed(() =>
    this.columns().flatMap(({ day, bars }, index, columns) =>
      bars.flatMap((bar, lane) => {
        // The same object in the same lane a day earlier means that the bar is already drawn. An
        // event that had to wait for a lane starts at the day on which it got one.
        if (!bar || columns[index - 1]?.bars[lane] === bar) return [];
        // Cut at the end of the week: a bar of 7 days that enters at index 2 spans 5 columns.
        const span = Math.min(bar.last - day + 1, columns.length - index);
        // The offset of 2 leaves the grid's first row and first column free, since its lines count
        // from 1.
        return [{ event: bar.event, area: `${lane + 2} / ${index + 2} / auto / span ${span}` }];
      }),
    ),
  );

  private readonly firstHour = computed(() => {
    // Blocks that go on from the day before begin at minute 0 and would always pull the view up to
    // midnight.
    const starts = this.columns().flatMap(({ blocks }) => blocks.filter(({ goesOn }) => !goesOn));
    // An earliest start at 10:45 is minute 645, which gives hour 10 and a scroll position of 480
    // pixels.
    return starts.length ? Math.floor(Math.min(...starts.map(({ from }) => from)) / 60) : USUAL_HOUR;
  });

  constructor() {
    afterRenderEffect(() => {
      // Scrolls again for each new day, even if its first hour is the same as before.
      this.day();
      this.scroller().nativeElement.scrollTop = this.firstHour() * HOUR_PX;
    });
  }

  /** Its place tells the time only to the eye. */
  protected spoken({ title, startTime }: CalendarEvent): string {
    return `${formatDate(dayjs(startTime), 'h:mm a')} ${title}`;
  }
}
