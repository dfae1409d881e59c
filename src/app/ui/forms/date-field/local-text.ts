import { DateTool } from '@core/tools/date-tool';
import { dayjs } from '@core/tools/dates';

/** A date as a form holds it: a calendar day, or a local time; false for none. No time zone ever moves it. */
export type LocalDate = string | false;

/** What a field shows; empty for a value that is no date. */
export function shownDate(value: unknown, format: string): string {
  return typeof value === 'string' && DateTool.isValid(value) ? dayjs(value.slice(0, 19)).format(format) : '';
}

/** The picker's own text ("2026-11-02T09:30:00") as the form holds it. */
export function fromPicker(picked: string, withTime: boolean): string {
  return withTime ? picked.slice(0, 19).replace('T', ' ') : picked.slice(0, 10);
}

/** What the picker opens with: the value, or the present minute. */
export function toPicker(value: unknown): string {
  return shownDate(value, 'YYYY-MM-DDTHH:mm:ss') || dayjs().format('YYYY-MM-DDTHH:mm:00');
}
