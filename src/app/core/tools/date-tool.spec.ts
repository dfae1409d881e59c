/*
 * Runs the date texts and filters in three time zones, west of UTC, east of it and one with summer
 * time, under a clock set to awkward local moments. The expected local texts are the same in each
 * zone; only the UTC bounds differ. Zone, clock and language are global to the process, so they
 * are set before each test and put back after it. The validity table at the end needs none of
 * them.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { DateTool } from './date-tool';
import { dayjs } from './dates';

/**
 * A text with a time but no offset is read as local time, so each zone gets the same wall clock.
 */
const clock = (local: string) => vi.setSystemTime(new Date(local));

describe.each(['America/Guayaquil', 'Asia/Shanghai', 'Europe/Madrid'])('dates in %s', (zone) => {
  const home = process.env['TZ'];
  beforeEach(() => {
    process.env['TZ'] = zone;
    // Only Date is faked; timers go on as usual.
    vi.useFakeTimers({ toFake: ['Date'] });
    dayjs.locale('es');
  });
  afterEach(() => {
    vi.useRealTimers();
    dayjs.locale('en');
    // Assigning undefined to an environment variable would store the text 'undefined', hence the
    // delete.
    if (home === undefined) delete process.env['TZ'];
    else process.env['TZ'] = home;
  });

  // Guards the other tests: if the change of TZ had no effect, they would all run in the machine's
  // own zone and prove little. Noon is 17:00 UTC in Guayaquil and 04:00 in Shanghai.
  it('runs in that zone', () => {
    const hours = { 'America/Guayaquil': -5, 'Asia/Shanghai': 8, 'Europe/Madrid': 1 }[zone] ?? 0;
    clock('2024-01-15T12:00:00');
    expect(new Date().getTimezoneOffset()).toBe(-60 * hours);
    expect(DateTool.getThisDay()).toBe('2024-01-15 12:00:00');
    expect(DateTool.getThisDayUtc()).toBe(`2024-01-15 ${String(12 - hours).padStart(2, '0')}:00:00`);
  });

  // A month before 31 March is cut to 29 February, the last day there is. Because of that leap
  // day, 365 days back lead to 1 April 2023, not 31 March.
  it.each([
    ['getTomorrow', '2024-04-01 23:59:30'],
    ['getNext7DayNoHour', '2024-04-07'],
    ['getNext30Day', '2024-04-30 23:59:30'],
    ['getNext365DayNoHour', '2025-03-31'],
    ['getLast7Day', '2024-03-24 23:59:30'],
    ['getLast30DayNoHour', '2024-03-01'],
    ['getLast365DayNoHour', '2023-04-01'],
    ['getStartDay', '2024-03-31 00:00:00'],
    ['getEndDay', '2024-03-31 23:59:59'],
    ['getStartWeek', '2024-03-25 00:00:00'],
    ['getEndWeek', '2024-03-31 23:59:59'],
    ['getStartMonth', '2024-03-01 00:00:00'],
    ['getEndMonthNoHour', '2024-03-31'],
    ['getStartYear', '2024-01-01 00:00:00'],
    ['getEndYear', '2024-12-31 23:59:59'],
    ['getStartLastWeek', '2024-03-18 00:00:00'],
    ['getEndLastWeek', '2024-03-24 23:59:59'],
    ['getStartLastMonth', '2024-02-01 00:00:00'],
    ['getEndLastMonth', '2024-02-29 23:59:59'],
    ['getStartLastYearNoHour', '2023-01-01'],
    ['getEndLastYear', '2023-12-31 23:59:59'],
  ] as const)('%s on a Sunday, 31 March, just before midnight', (name, expected) => {
    // In Guayaquil it is already 1 April by UTC at this moment, so a day taken from UTC would show
    // up here.
    clock('2024-03-31T23:59:30');
    expect(DateTool[name]()).toBe(expected);
  });

  // Today is bounded by '<' and the next day, the longer spans by '<=' and their last day. The
  // last 7 days reach from 27 February to 5 March, both included.
  it.each([
    ['getDomain_Today', '2024-03-05T23:59:00', '2024-03-05', '<', '2024-03-06'],
    ['getDomain_ThisWeek', '2024-03-10T00:00:30', '2024-03-04', '<=', '2024-03-10'],
    ['getDomain_LastWeek', '2024-03-10T00:00:30', '2024-02-26', '<=', '2024-03-03'],
    ['getDomain_Last7Day', '2024-03-05T09:00:00', '2024-02-27', '<=', '2024-03-05'],
    ['getDomain_ThisMonth', '2024-02-29T23:59:00', '2024-02-01', '<=', '2024-02-29'],
    ['getDomain_LastMonth', '2024-01-31T00:00:30', '2023-12-01', '<=', '2023-12-31'],
    ['getDomain_Last30Day', '2024-03-05T00:00:30', '2024-02-04', '<=', '2024-03-05'],
    ['getDomain_ThisYear', '2024-12-31T23:59:00', '2024-01-01', '<=', '2024-12-31'],
    ['getDomain_LastYear', '2024-01-01T00:00:30', '2023-01-01', '<=', '2023-12-31'],
    ['getDomain_Last365Day', '2024-03-05T00:00:30', '2023-03-06', '<=', '2024-03-05'],
  ] as const)('%s at %s', (name, now, from, operator, to) => {
    clock(now);
    expect(DateTool[name]({ day: 'date_invoice' })).toEqual([
      ['date_invoice', '>=', from],
      ['date_invoice', operator, to],
    ]);
  });

  // Monday 4 March begins in Shanghai at 16:00 UTC on the 3rd. The upper bound is the midnight
  // after Sunday and is itself excluded, so the last second of the week still counts.
  it('bounds a week of times by the midnights of its local days', () => {
    clock('2024-03-10T00:00:30');
    const [from, to] = {
      'America/Guayaquil': ['2024-03-04 05:00:00', '2024-03-11 05:00:00'],
      'Asia/Shanghai': ['2024-03-03 16:00:00', '2024-03-10 16:00:00'],
      'Europe/Madrid': ['2024-03-03 23:00:00', '2024-03-10 23:00:00'],
    }[zone]!;
    expect(DateTool.getDomain_ThisWeek({ time: 'date' })).toEqual([
      ['date', '>=', from],
      ['date', '<', to],
    ]);
  });

  // Spanish weeks begin on Monday, so this Sunday closes the week of the 4th; in the other two it
  // opens a new one.
  it.each([
    ['es', '2024-03-04'],
    ['zh', '2024-03-10'],
    ['en', '2024-03-10'],
  ])('begins the week of a Sunday as %s does', (locale, first) => {
    clock('2024-03-10T12:00:00');
    dayjs.locale(locale);
    expect(DateTool.getStartWeekNoHour()).toBe(first);
  });
});

// The day is checked against the length of its month, so 2023-02-29 fails against 28. A thirteenth
// month or an hour of 25 passes that check and fails only when the text is parsed.
it.each([
  [undefined, true],
  ['2024-03-05', true],
  ['2024-02-29', true],
  ['2024-03-05 14:07:09', true],
  ['2024-03-05T14:07:09.123Z', true],
  ['2024-03-05T14:07:09-05:00', true],
  [new Date(), true],
  [new Date('?'), false],
  ['2023-02-29', false],
  ['2024-02-30 10:00:00', false],
  ['2024-13-01', false],
  ['2024-00-10', false],
  ['2024-03-00', false],
  ['2024-03-05 25:00:00', false],
  ['2024-03-05 tomorrow', false],
  ['tomorrow', false],
  ['', false],
  [null, false],
  [false, false],
])('isValid(%s) is %s', (value, expected) => {
  expect(DateTool.isValid(value)).toBe(expected);
});
