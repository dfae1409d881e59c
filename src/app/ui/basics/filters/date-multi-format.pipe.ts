import { inject, Pipe, type PipeTransform } from '@angular/core';
import { TranslateService } from '@core/i18n/translate';
import { DateTool } from '@core/tools/date-tool';
import { dayjs } from '@core/tools/dates';
import type { Dayjs } from 'dayjs/esm';
import { EMPTY } from './no-false.pipe';

const DAY = /^\d{4}-\d\d-\d\d$/;

/** Formats a date. Chinese writes the year before month and day, and the time of day before the hour. */
export function formatDate(date: Dayjs, format: string): string {
  if (date.locale() !== 'zh') return date.format(format);
  return date.format(
    format
      .replace(/DD\sMMMM? YYYY|MMM DD, YYYY/, 'YYYY年M月D日')
      .replace(/DD MMMM?/, 'M月D日')
      .replace(/(h+(?::\w\w)?) [aA]/, 'A $1'),
  );
}

export function dateMultiFormat(value: unknown, format: string, utc?: boolean): string;
export function dateMultiFormat(value: unknown): string | Date;
/**
 * A date of the server in local time, or as the server wrote it with `utc`. The format is one of the date library's,
 * or "fromNow" (an hour ago), or "minidate" (the time today, the day before that); without one the date comes back as
 * an object. A date without a time is a calendar day, the same day everywhere.
 */
export function dateMultiFormat(value: unknown, format?: string, utc = false): string | Date {
  if (!value) return EMPTY;
  if (!DateTool.isValid(value)) return typeof value === 'string' ? value : EMPTY;
  const isDay = typeof value === 'string' && DAY.test(value);
  const date = isDay ? dayjs(value) : dayjs.utc(value as string | Date);
  if (!format) return date.toDate();
  if (format === 'fromNow') return date.fromNow();
  if (format === 'minidate') {
    const isToday = !isDay && date.local().isSame(dayjs(), 'day');
    return formatDate(date.local(), isToday ? 'h:mm A' : 'DD MMM');
  }
  return formatDate(utc ? date : date.local(), format);
}

/** `dateMultiFormat` in templates. Not pure: its words follow the language. */
@Pipe({ name: 'dateMultiFormat', pure: false })
export class DateMultiFormatPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(value: unknown, format: string, utc?: boolean): string {
    this.translate.currentLang();
    return dateMultiFormat(value, format, utc);
  }
}
