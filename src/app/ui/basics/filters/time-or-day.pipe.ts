import { Pipe, type PipeTransform } from '@angular/core';
import { DateTool } from '@core/tools/date-tool';
import { dateMultiFormat } from './date-multi-format.pipe';

/** A date-time field for which people pick a day: that day alone, and any other time as a local one. */
export function timeOrDay(value: unknown): string {
  const day = DateTool.pickedDay(value);
  return day ? dateMultiFormat(day, 'DD/MM/YYYY') : dateMultiFormat(value, 'DD/MM/YYYY HH:mm:ss');
}

/** `timeOrDay` in templates. */
@Pipe({ name: 'timeOrDay' })
export class TimeOrDayPipe implements PipeTransform {
  readonly transform = timeOrDay;
}
