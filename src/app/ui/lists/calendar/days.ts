import { dayjs, localeOf } from '@core/tools/dates';

/** A local calendar day, counted from 1 January 1970: the next one is one more, whatever summer time does. */
export type Day = number;
export type CalendarMode = 'month' | 'week';

const DAY_MS = 86_400_000;

export const dayOf = (time: Date): Day => Date.UTC(time.getFullYear(), time.getMonth(), time.getDate()) / DAY_MS;

export const today = (): Day => dayOf(new Date());

/** The day's local noon, which every time zone has. */
export const dateOf = (day: Day): Date => new Date(1970, 0, 1 + day, 12);

const edges = (day: Day, unit: CalendarMode): [first: Day, last: Day] => {
  const date = dayjs(dateOf(day));
  return [dayOf(date.startOf(unit).toDate()), dayOf(date.endOf(unit).toDate())];
};

/** The days of the week, or of the whole weeks of the month, in which a day lies. Weeks begin as the language says. */
export function daysAround(day: Day, mode: CalendarMode): Day[] {
  const [first, last] = edges(day, mode);
  const [start] = edges(first, 'week');
  const [, end] = edges(last, 'week');
  return Array.from({ length: end - start + 1 }, (_, index) => start + index);
}

/** The same weekday some weeks on; in another month, today or else its first day. */
export function stepped(day: Day, mode: CalendarMode, steps: number): Day {
  if (mode === 'week') return day + 7 * steps;
  const month = dayjs(dateOf(day)).startOf('month').add(steps, 'month');
  return month.isSame(dayjs(), 'month') ? today() : dayOf(month.toDate());
}

const formats = new Map<string, Intl.DateTimeFormat>();

/** Making a format takes longer than drawing a month, so each is kept. */
function formatOf(language: string, parts: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  const key = language + JSON.stringify(parts);
  if (!formats.has(key)) formats.set(key, new Intl.DateTimeFormat(localeOf(language), parts));
  return formats.get(key)!;
}

/** "December 2026", or "Dec 6 – 12, 2026". */
export function periodTitle(day: Day, mode: CalendarMode, language: string): string {
  const [first, last] = edges(day, mode);
  const title =
    mode === 'month'
      ? formatOf(language, { month: 'long', year: 'numeric' }).format(dateOf(day))
      : formatOf(language, { day: 'numeric', month: 'short', year: 'numeric' }).formatRange(
          dateOf(first),
          dateOf(last),
        );
  return title.charAt(0).toUpperCase() + title.slice(1);
}

/** How a day is written in a calendar, and how it is read out. */
export function dayNames(day: Day, language: string) {
  const date = dateOf(day);
  return {
    number: date.getDate(),
    weekday: dayjs(date).format('ddd').replace('.', ''),
    spoken: formatOf(language, { weekday: 'long', day: 'numeric', month: 'long' }).format(date),
  };
}
