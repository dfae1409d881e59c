/*
 * Shows an Ionic calendar in a sheet and answers with the chosen moment as text. The incoming
 * value is turned into the picker's format and kept in one signal, which feeds the calendar and
 * takes each change that it reports. Nothing leaves the sheet until it is confirmed or cleared.
 * The answer keeps the picker's format, so the date field that opened the sheet converts it back.
 */
import {
  afterNextRender,
  Component,
  CUSTOM_ELEMENTS_SCHEMA,
  DestroyRef,
  ElementRef,
  inject,
  input,
  linkedSignal,
  viewChild,
} from '@angular/core';
import { TranslatePipe, TranslateService } from '@core/i18n/translate';
import { dayjs, localeOf } from '@core/tools/dates';
import type { DatetimeCustomEvent } from '@ionic/core/components';
import { defineCustomElement } from '@ionic/core/components/ion-datetime.js';
import { SheetComponent } from '@ui/basics/sheet/sheet.component';
import { closeSheet } from '@ui/basics/sheet/sheet.service';
import { nameCalendar } from './calendar-names';
import { toPicker } from './local-text';

// The bare element: the kit's wrapper of a form control would put the forms library into the start bundle.
defineCustomElement();

/** The calendar behind a date field, with a clock where a time is asked for. */
@Component({
  selector: 'app-date-sheet',
  imports: [SheetComponent, TranslatePipe],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  template: `
    <app-sheet
      [title]="label()"
      [confirmLabel]="'OKAYBTN' | translate"
      [cancelLabel]="'COMUN_BTN_CANCEL' | translate"
      [clearable]="clearable()"
      (confirm)="close(picked())"
      (clear)="close(false)"
    >
      <ion-datetime
        #calendar
        size="cover"
        hour-cycle="h23"
        max="2070-12-31T23:59:59"
        [presentation]="withTime() ? 'date-time' : 'date'"
        [locale]="locale"
        [firstDayOfWeek]="firstDayOfWeek"
        [value]="picked()"
        (ionChange)="pick($event)"
      >
        <span slot="time-label">{{ 'COMUN_TIME' | translate }}</span>
      </ion-datetime>
    </app-sheet>
  `,
  styles: `
    ion-datetime {
      --background: none;
      /* month, arrows and weekdays; the kit's own greys vanish on the dark ground */
      --ion-text-color-step-350: var(--vq-ink-soft);
      --ion-text-color-step-500: var(--vq-ink-soft);
      --ion-background-color-step-300: var(--vq-fill);
      flex: 0 1 auto;
      overflow: auto;
    }
    /* stands beside two arrows that don't grow */
    ion-datetime::part(month-year-button) {
      font-size: min(1rem, 20px);
    }
    /* the kit's own marks can hardly be seen */
    ion-datetime::part(month-year-button):focus-visible,
    ion-datetime::part(navigation-button):focus:not(:hover),
    ion-datetime::part(calendar-day):focus-visible,
    ion-datetime::part(time-button):focus-visible {
      outline: 2px solid var(--vq-act);
    }
    ion-datetime::part(calendar-day) {
      outline-offset: 2px;
    }
    ion-datetime::part(month-year-button),
    ion-datetime::part(navigation-button) {
      border-radius: var(--vq-touch);
      outline-offset: -2px; /* the calendar's edge would cover it */
    }
  `,
})
export class DateSheetComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly translator = inject(TranslateService);

  readonly label = input.required<string>();
  /**
   * Unknown because the date field may pass false or undefined when it holds nothing; toPicker
   * turns both into the present minute.
   */
  readonly value = input<unknown>();
  readonly withTime = input(false);
  readonly clearable = input(false);

  private readonly calendar = viewChild.required<ElementRef<HTMLElement>>('calendar');

  protected readonly locale = localeOf(this.translator.currentLang());
  /**
   * Counted from 0 for Sunday, as ion-datetime expects it: a week that starts on Monday gives 1.
   */
  protected readonly firstDayOfWeek = dayjs().startOf('week').day();
  /**
   * Starts anew from `value` when that input changes, and can be set in between. "2026-11-02"
   * becomes "2026-11-02T00:00:00". Confirming an empty field without touching the calendar
   * therefore takes the present moment.
   */
  protected readonly picked = linkedSignal(() => toPicker(this.value()));

  constructor() {
    // Fetched here because inject works only while the component is being constructed, not in the
    // later callback.
    const destroyed = inject(DestroyRef);
    // The calendar can be queried only once the view is rendered. What nameCalendar returns runs
    // when the sheet is destroyed.
    afterNextRender(() => destroyed.onDestroy(nameCalendar(this.calendar().nativeElement, this.translator)));
  }

  protected pick(change: Event): void {
    // The element's value can also be a list or empty; then the last picked text stays.
    const { value } = (change as DatetimeCustomEvent).detail;
    if (typeof value === 'string') this.picked.set(value);
  }

  /**
   * False means cleared. It must differ from undefined, which the date field takes as no answer
   * and which leaves its value alone.
   */
  protected close(result: string | false): void {
    closeSheet(this.host, result);
  }
}
