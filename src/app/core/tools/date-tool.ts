import type { Dayjs } from 'dayjs/esm';
import type { Domain } from '../server/types';
import { dayjs } from './dates';

type Unit = 'day' | 'week' | 'month' | 'year';

/** A field of the server by what it holds: calendar days, times, or times for which people may pick a day. */
export type DateField = { day: string } | { time: string } | { dayOfTime: string };

const withHour = (date = dayjs()) => date.format('YYYY-MM-DD HH:mm:ss');
const day = (date = dayjs()) => date.format('YYYY-MM-DD');
const inDays = (days: number) => dayjs().add(days, 'day');
const start = (unit: Unit) => dayjs().startOf(unit);
const end = (unit: Unit) => dayjs().endOf(unit);
const startOfLast = (unit: Unit) => dayjs().subtract(1, unit).startOf(unit);
const endOfLast = (unit: Unit) => dayjs().subtract(1, unit).endOf(unit);
const startInUtc = (date: Dayjs) => withHour(date.startOf('day').utc());
const pickedDay = (date: Dayjs) => `${day(date)} 00:00:00`;

const between = (name: string, from: string, operator: '<' | '<=', to: string): Domain => [
  [name, '>=', from],
  [name, operator, to],
];

/** The records whose dates read as one of these local days. The server compares times as UTC. */
function within(field: DateField, from: Dayjs, to: Dayjs): Domain {
  if ('day' in field) return between(field.day, day(from), '<=', day(to));
  const after = to.add(1, 'day');
  const times = (name: string) => between(name, startInUtc(from), '<', startInUtc(after));
  if ('time' in field) return times(field.time);
  // Midnight UTC is a picked day, though west of Greenwich it is a time of the day before.
  const { dayOfTime: name } = field;
  return ['|', [name, '=', pickedDay(from)], '&', '&', ...times(name), [name, '!=', pickedDay(after)]];
}

/**
 * Dates as texts, in local time and read from the clock at each call, and the date filters of the lists.
 * Weeks begin on the day that the language in force gives.
 *
 * @public One set for all screens, those to come too.
 */
export class DateTool {
  static getThisDay = () => withHour();
  static getThisDayNoHour = () => day();
  /** Now as the server writes it, for searches on fields that hold a time. */
  static getThisDayUtc = () => withHour(dayjs.utc());
  static getTomorrow = () => withHour(inDays(1));
  static getTomorrowNoHour = () => day(inDays(1));
  static getNext7Day = () => withHour(inDays(7));
  static getNext7DayNoHour = () => day(inDays(7));
  static getNext30Day = () => withHour(inDays(30));
  static getNext30DayNoHour = () => day(inDays(30));
  static getNext365Day = () => withHour(inDays(365));
  static getNext365DayNoHour = () => day(inDays(365));
  static getLast7Day = () => withHour(inDays(-7));
  static getLast7DayNoHour = () => day(inDays(-7));
  static getLast30Day = () => withHour(inDays(-30));
  static getLast30DayNoHour = () => day(inDays(-30));
  static getLast365Day = () => withHour(inDays(-365));
  static getLast365DayNoHour = () => day(inDays(-365));

  static getStartDay = () => withHour(start('day'));
  static getEndDay = () => withHour(end('day'));
  static getStartWeek = () => withHour(start('week'));
  static getStartWeekNoHour = () => day(start('week'));
  static getEndWeek = () => withHour(end('week'));
  static getEndWeekNoHour = () => day(end('week'));
  static getStartMonth = () => withHour(start('month'));
  static getStartMonthNoHour = () => day(start('month'));
  static getEndMonth = () => withHour(end('month'));
  static getEndMonthNoHour = () => day(end('month'));
  static getStartYear = () => withHour(start('year'));
  static getStartYearNoHour = () => day(start('year'));
  static getEndYear = () => withHour(end('year'));
  static getEndYearNoHour = () => day(end('year'));

  static getStartLastWeek = () => withHour(startOfLast('week'));
  static getStartLastWeekNoHour = () => day(startOfLast('week'));
  static getEndLastWeek = () => withHour(endOfLast('week'));
  static getEndLastWeekNoHour = () => day(endOfLast('week'));
  static getStartLastMonth = () => withHour(startOfLast('month'));
  static getStartLastMonthNoHour = () => day(startOfLast('month'));
  static getEndLastMonth = () => withHour(endOfLast('month'));
  static getEndLastMonthNoHour = () => day(endOfLast('month'));
  static getStartLastYear = () => withHour(startOfLast('year'));
  static getStartLastYearNoHour = () => day(startOfLast('year'));
  static getEndLastYear = () => withHour(endOfLast('year'));
  static getEndLastYearNoHour = () => day(endOfLast('year'));

  static getDomain_Today = (field: DateField) =>
    'day' in field ? between(field.day, day(), '<', day(inDays(1))) : within(field, dayjs(), dayjs());
  /** Before today. */
  static getDomain_Past = ({ time }: { time: string }): Domain => [[time, '<', startInUtc(dayjs())]];
  /** After today. */
  static getDomain_Future = ({ time }: { time: string }): Domain => [[time, '>=', startInUtc(inDays(1))]];
  static getDomain_ThisWeek = (field: DateField) => within(field, start('week'), end('week'));
  static getDomain_LastWeek = (field: DateField) => within(field, startOfLast('week'), endOfLast('week'));
  static getDomain_Last7Day = (field: DateField) => within(field, inDays(-7), dayjs());
  static getDomain_ThisMonth = (field: DateField) => within(field, start('month'), end('month'));
  static getDomain_LastMonth = (field: DateField) => within(field, startOfLast('month'), endOfLast('month'));
  static getDomain_Last30Day = (field: DateField) => within(field, inDays(-30), dayjs());
  static getDomain_ThisYear = (field: DateField) => within(field, start('year'), end('year'));
  static getDomain_LastYear = (field: DateField) => within(field, startOfLast('year'), endOfLast('year'));
  static getDomain_Last365Day = (field: DateField) => within(field, inDays(-365), dayjs());

  /** Whether a value reads as a date: an ISO text of a day that exists, or a date object. An absent one is now. */
  static isValid(value?: unknown): boolean {
    if (value === undefined) return true;
    if (typeof value !== 'string') return (value instanceof Date || dayjs.isDayjs(value)) && dayjs(value).isValid();
    const [, year, month, date] = /^(\d{4})-(\d\d)-(\d\d)(?:[ T]\d\d:\d\d.*)?$/.exec(value) ?? [];
    // Some engines read 30 February as 1 March.
    const lastDay = new Date(Date.UTC(Number(year), Number(month), 0)).getUTCDate();
    return Number(date) <= lastDay && !Number.isNaN(Date.parse(value.replace(' ', 'T')));
  }

  /** The calendar day in a date-time field, if it holds one: the server makes midnight UTC of a day without a time. */
  static pickedDay(value: unknown): string | undefined {
    return /^(\d{4}-\d\d-\d\d)( 00:00:00)?$/.exec(String(value))?.[1];
  }
}
