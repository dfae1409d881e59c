/** Dates travel as "2026-03-09", dates with a time as "2026-03-09 14:30:00" in UTC. */
export const dateTimeText = (date: Date): string => date.toISOString().slice(0, 19).replace('T', ' ');
export const dateText = (date: Date): string => date.toISOString().slice(0, 10);
export const parseDate = (text: string): Date => new Date(`${text.slice(0, 10)}T${text.slice(11) || '00:00:00'}Z`);

export const now = (): string => dateTimeText(new Date());
/** The day that it is for the user. */
export const today = ({ timeZone }: { timeZone: string }): string => dateText(toZone(new Date(), timeZone));

const MINUTE = 60_000;
const UNITS = { m: MINUTE, h: 60 * MINUTE, d: 1440 * MINUTE, w: 7 * 1440 * MINUTE };

/**
 * Sample data is dated from today: "-3d" is a day, "-3d 14:30" a time on it, "-35m" some minutes ago.
 * Any other text comes back as it is.
 */
export function sampleDate(text: string, from: Date): string {
  const [, sign, amount, unit, time] = /^([+-])(\d+)([mhdw])(?: (\d\d:\d\d))?$/.exec(text) ?? [];
  if (!unit) return text;
  const moment = new Date(from.getTime() + Number(sign + amount) * UNITS[unit as keyof typeof UNITS]);
  if (unit === 'm' || unit === 'h') return dateTimeText(moment);
  return time ? `${dateText(moment)} ${time}:00` : dateText(moment);
}

export type Period = 'day' | 'week' | 'month' | 'quarter' | 'year';
export const isPeriod = (text: string): text is Period => ['day', 'week', 'month', 'quarter', 'year'].includes(text);

/** The first day of the period in which a date lies, or of a later one. */
export function periodStart(date: Date, period: Period, later = 0): Date {
  const [year, month, day] = [date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate()];
  switch (period) {
    case 'day':
      return new Date(Date.UTC(year, month, day + later));
    case 'week':
      return new Date(Date.UTC(year, month, day - ((date.getUTCDay() + 6) % 7) + 7 * later));
    case 'month':
      return new Date(Date.UTC(year, month + later, 1));
    case 'quarter':
      return new Date(Date.UTC(year, month - (month % 3) + 3 * later, 1));
    case 'year':
      return new Date(Date.UTC(year + later, 0, 1));
  }
}

/** What people call a period: "diciembre de 2026", "T4 2026". */
export function periodLabel(start: Date, period: Period, lang: string): string {
  const write = (options: Intl.DateTimeFormatOptions): string =>
    new Intl.DateTimeFormat(lang, { ...options, timeZone: 'UTC' }).format(start);
  switch (period) {
    case 'day':
      return write({ day: 'numeric', month: 'short', year: 'numeric' });
    case 'week': {
      // A week belongs to the year of its Thursday.
      const thursday = periodStart(start, 'day', 3);
      const weeks = (thursday.getTime() - periodStart(thursday, 'year').getTime()) / UNITS.w;
      return `W${Math.floor(weeks) + 1} ${thursday.getUTCFullYear()}`;
    }
    case 'month':
      return write({ month: 'long', year: 'numeric' });
    case 'quarter':
      return `${lang === 'es' ? 'T' : 'Q'}${start.getUTCMonth() / 3 + 1} ${start.getUTCFullYear()}`;
    case 'year':
      return String(start.getUTCFullYear());
  }
}

const clocks = new Map<string, Intl.DateTimeFormat>();

/** What the clocks of a zone show at a moment, as the UTC date with the same figures. */
export function toZone(moment: Date, timeZone: string): Date {
  let clock = clocks.get(timeZone);
  if (!clock) {
    clock = new Intl.DateTimeFormat('sv-SE', { timeZone, dateStyle: 'short', timeStyle: 'medium' });
    clocks.set(timeZone, clock);
  }
  return parseDate(clock.format(moment));
}

/** The moment at which the clocks of a zone show the given figures. */
export function fromZone(figures: Date, timeZone: string): Date {
  const guess = new Date(2 * figures.getTime() - toZone(figures, timeZone).getTime());
  return new Date(guess.getTime() + figures.getTime() - toZone(guess, timeZone).getTime());
}
