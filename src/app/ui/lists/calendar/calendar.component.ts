/*
 * Holds the chosen day and the mode, and shows the same placed events through either the month
 * with its list or the week. Buttons, swipes and the page keys all end in `step`, which writes
 * `day`; the views then work out their own dates from it. Events that a view opens are passed on
 * through `opened`, while a day opened in the week switches to the month.
 */
import { Component, computed, input, model, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { DayListComponent } from './day-list.component';
import { type CalendarMode, type Day, stepped } from './days';
import { MonthGridComponent } from './month-grid.component';
import { type CalendarEvent, place } from './placing';
import { SwipeDirective } from './swipe.directive';
import { WeekGridComponent } from './week-grid.component';

/** Events in a month with the chosen day's list, or in a week, which fills the height that it is given. */
@Component({
  selector: 'app-calendar',
  imports: [DayListComponent, IconComponent, MonthGridComponent, SwipeDirective, TranslatePipe, WeekGridComponent],
  template: `
    <div class="steps">
      <button type="button" class="icon-button" [attr.aria-label]="'COMUN_BEFORE' | translate" (click)="step(-1)">
        <app-icon name="chevron-back-circle-outline" />
      </button>
      <button type="button" class="icon-button" [attr.aria-label]="'COMUN_NEXT' | translate" (click)="step(1)">
        <app-icon name="chevron-forward-circle-outline" />
      </button>
    </div>
    @if (mode() === 'month') {
      <month-grid [placed]="placed()" [(day)]="day" (swiped)="step($event)" />
      <day-list [placed]="placed()" [day]="day()" [isLoading]="!events()" (opened)="opened.emit($event)" />
    } @else {
      <week-grid
        [placed]="placed()"
        [day]="day()"
        (swiped)="step($event)"
        (opened)="opened.emit($event)"
        (dayOpened)="openDay($event)"
      />
    }
  `,
  styles: `
    :host {
      container-type: inline-size;
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
      overflow-x: clip;
    }
    .steps {
      display: flex;
      flex: none;
      justify-content: space-between;
      padding-inline: var(--vq-space-2);
      color: var(--vq-act);
    }
    /* a finger swipes; keyboards and screen readers still find the buttons */
    @media (hover: none) {
      .steps:not(:focus-within) {
        position: absolute;
        clip-path: inset(50%);
      }
    }
  `,
  host: { '(keydown.pageup)': 'turn($event, -1)', '(keydown.pagedown)': 'turn($event, 1)' },
})
export class CalendarComponent {
  /** Undefined while they are on their way. */
  readonly events = input.required<readonly CalendarEvent[] | undefined>();
  /**
   * A model rather than an input, because `openDay` writes it too.
   */
  readonly mode = model.required<CalendarMode>();
  /** The chosen day; its month or week is shown. */
  readonly day = model.required<Day>();
  readonly opened = output<CalendarEvent>();

  /**
   * Placed once here for both views. Events still on their way count as none, so the grids can be
   * drawn at once; the list learns of the wait through `isLoading`.
   */
  protected readonly placed = computed(() => place(this.events() ?? []));

  protected step(steps: number): void {
    // In a week this moves by 7 days. In a month, one step on from 15 March gives 1 April, or
    // today if April is the current month.
    this.day.set(stepped(this.day(), this.mode(), steps));
  }

  protected turn(key: Event, steps: number): void {
    // The browser would otherwise scroll by a page as well. The key may come from a day's button
    // in the month grid, which lets it bubble up to here.
    key.preventDefault();
    this.step(steps);
  }

  protected openDay(day: Day): void {
    this.day.set(day);
    this.mode.set('month');
  }
}
