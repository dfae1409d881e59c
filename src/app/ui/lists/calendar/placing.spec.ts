/*
 * Checks the day arithmetic and the placing of events in several time zones and languages. Events
 * are written in UTC, while days are written and read back in the zone that a test sets, so the
 * expected texts show what a local calendar would. Each test starts in UTC and English; zone and
 * locale are global, so they are put back afterwards.
 */
import { dayjs } from '@core/tools/dates';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { dateOf, dayOf, daysAround, stepped } from './days';
import { byDay, type CalendarEvent, inColumns, inLanes, isLong, place } from './placing';

/**
 * The `Z` fixes the moment whatever zone is set; `day` below leaves it out and so means local
 * noon.
 */
const utc = (text: string) => new Date(`${text}Z`);
const event = (start: string, end?: string, id = 1): CalendarEvent => ({
  id,
  title: '',
  startTime: utc(start),
  endTime: end ? utc(end) : undefined,
});
const written = (day: number) => dayjs(dateOf(day)).format('MM-DD');
const day = (text: string) => dayOf(new Date(`${text}T12:00`));

describe('the calendar', () => {
  beforeEach(() => void vi.stubEnv('TZ', 'UTC'));
  afterEach(() => {
    vi.unstubAllEnvs();
    dayjs.locale('en');
  });

  // Each expected text gives the first day and hour, then the last day and hour. An end at local
  // midnight stays on its day as 24, and an end before the start counts as none. Hours are those
  // on the clock: in Madrid's spring row 8 hours pass, yet the event runs from 1 to 10.
  it.each([
    ['America/Bogota', '2026-03-10T02:00', '2026-03-10T04:00', '03-09 21 03-09 23'],
    ['Asia/Taipei', '2026-03-10T02:00', '2026-03-10T04:00', '03-10 10 03-10 12'],
    ['America/Bogota', '2026-03-10T03:00', '2026-03-10T07:00', '03-09 22 03-10 2'],
    ['Asia/Taipei', '2026-03-10T14:00', '2026-03-10T16:00', '03-10 22 03-10 24'],
    ['Asia/Taipei', '2026-03-10T17:00', undefined, '03-11 1 03-11 1'],
    ['Asia/Taipei', '2026-03-10T17:00', '2026-03-01T00:00', '03-11 1 03-11 1'],
    // The clock jumps from 2 to 3, and in autumn back.
    ['Europe/Madrid', '2026-03-29T00:00', '2026-03-29T08:00', '03-29 1 03-29 10'],
    ['Europe/Madrid', '2026-10-24T22:00', '2026-10-25T22:30', '10-25 0 10-25 23.5'],
  ])('in %s places %s to %s on the local clock', (zone, start, end, expected) => {
    vi.stubEnv('TZ', zone);
    const { first, from, last, to } = place([event(start, end)])[0]!;
    expect(`${written(first)} ${from / 60} ${written(last)} ${to / 60}`).toBe(expected);
  });

  // 29 March 2026 is a Sunday, so it opens an English week and closes a Spanish one. The weeks
  // around March thus number five in English and six in Spanish.
  it.each([
    ['en', 'month', '03-01 04-04 35'],
    ['es', 'month', '02-23 04-05 42'],
    ['en', 'week', '03-29 04-04 7'],
    ['es', 'week', '03-23 03-29 7'],
  ] as const)('in %s shows whole weeks for a %s with a change of summer time', (language, mode, expected) => {
    vi.stubEnv('TZ', 'Europe/Madrid');
    dayjs.locale(language);
    const days = daysAround(day('2026-03-29'), mode);
    expect(`${written(days[0]!)} ${written(days.at(-1)!)} ${days.length}`).toBe(expected);
  });

  // `stepped` goes to the 1st before it adds the month. The year 2001 keeps clear of the current
  // month, for which it would return today.
  it('skips no month after a 31st', () => {
    expect(written(stepped(day('2001-01-31'), 'month', 1))).toBe('02-01');
  });

  // On 1 March events 1 and 2 take both lanes. On the 2nd event 1 has ended, so 3 gets the first
  // lane while 2 stays in the second: "32".
  it('marks every day of an event that found no lane at first', () => {
    const placed = place([
      event('2026-03-01T08:00', '2026-03-01T09:00', 1),
      event('2026-03-01T09:00', '2026-03-02T10:00', 2),
      event('2026-03-01T10:00', '2026-03-03T10:00', 3),
    ]);
    const days = daysAround(day('2026-03-01'), 'week').slice(0, 4);
    const ids = inLanes(byDay(placed, days), 2).map((lanes) => lanes.map((one) => one?.event.id ?? '-').join(''));
    expect(ids).toEqual(['12', '32', '3-', '--']);
    expect(placed.map(isLong)).toEqual([false, true, true]);
  });

  // Event 4 is missing from the result because 2 and 3 fill both columns at 10:30. Event 5 reuses
  // the column that 3 leaves at 11, and 6 starts a new group at 13, when both are free, so it gets
  // the full width.
  it('puts overlapping events side by side, and gives the others the whole width', () => {
    const placed = place([
      event('2026-02-28T22:00', '2026-03-01T02:00', 1),
      event('2026-03-01T09:00', '2026-03-01T12:00', 2),
      event('2026-03-01T10:00', '2026-03-01T11:00', 3),
      event('2026-03-01T10:30', '2026-03-01T11:00', 4),
      event('2026-03-01T11:00', '2026-03-01T13:00', 5),
      event('2026-03-01T13:00', '2026-03-02T01:00', 6),
    ]);
    const blocks = inColumns(placed, day('2026-03-01'), 2);
    expect(blocks.map((b) => `${b.event.id}: ${b.from / 60}-${b.to / 60} ${b.column + 1}/${b.columns}`)).toEqual([
      '1: 0-2 1/1',
      '2: 9-12 1/2',
      '3: 10-11 2/2',
      '5: 11-13 2/2',
      '6: 13-24 1/1',
    ]);
  });
});
