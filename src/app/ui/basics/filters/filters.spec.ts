/*
 * Checks the display filters as plain functions, without their pipes. Dates run in three time
 * zones under a fixed clock, since most of their results depend on both. The other tables feed
 * empty and odd values to each filter, and figures are held against the browser's own `Intl`
 * formatter.
 */
import { dayjs } from '@core/tools/dates';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { amount, figure } from './amount.pipe';
import { crmViewRating } from './crm-view-rating.pipe';
import { dateMultiFormat, formatDate } from './date-multi-format.pipe';
import { groupSeparatorTitle } from './group-separator-title.pipe';
import { imageUnsafe } from './image-unsafe.pipe';
import { noFalse, noFalseAnswer } from './no-false.pipe';
import { trueFalse } from './true-false.pipe';

/**
 * Stands in for the translation: the brackets tell a translated key from a value that was passed
 * through.
 */
const key = (name: string) => `[${name}]`;

// The offset is in minutes and positive west of UTC. The two times are 14:07 and 00:30 UTC on 5
// March as the zone shows them: 300 minutes behind, 00:30 is 19:30 of the day before.
describe.each([
  ['America/Guayaquil', 300, '09:07', '04/03/2024 19:30'],
  ['UTC', 0, '14:07', '05/03/2024 00:30'],
  ['Asia/Shanghai', -480, '22:07', '05/03/2024 08:30'],
])('dateMultiFormat in %s', (zone, offset, afternoon, night) => {
  const home = process.env['TZ'];
  const at = (now: string) => vi.setSystemTime(new Date(now));
  beforeEach(() => {
    process.env['TZ'] = zone;
    // Only `Date` is faked; timers keep running.
    vi.useFakeTimers({ toFake: ['Date'] });
    // A text without a zone is read as local time, so it is noon in each zone.
    at('2024-03-05T12:00:00');
  });
  afterEach(() => {
    vi.useRealTimers();
    // Assigning undefined to an environment variable would store the text "undefined".
    if (home === undefined) delete process.env['TZ'];
    else process.env['TZ'] = home;
  });

  it('shows times in local time, or as they stand', () => {
    // Makes sure that the zone has taken effect, without which the rest would prove little.
    expect(new Date().getTimezoneOffset()).toBe(offset);
    expect(dateMultiFormat('2024-03-05 14:07:09', 'HH:mm')).toBe(afternoon);
    expect(dateMultiFormat('2024-03-05 00:30:00', 'DD/MM/YYYY HH:mm')).toBe(night);
    // The same moment as 00:30 UTC, written with an offset of its own.
    expect(dateMultiFormat('2024-03-04T19:30:00-05:00', 'DD/MM/YYYY HH:mm')).toBe(night);
    expect(dateMultiFormat(new Date('2024-03-05T00:30:00Z'), 'DD/MM/YYYY HH:mm')).toBe(night);
    expect(dateMultiFormat('2024-03-05 14:07:09', 'DD MMMM YYYY, hh:mm A', true)).toBe('05 March 2024, 02:07 PM');
    expect(dateMultiFormat('2024-03-05 14:07:09')).toEqual(new Date('2024-03-05T14:07:09Z'));
  });

  it.each([true, false])('never shifts a day without a time (utc %s)', (utc) => {
    // Read as UTC and shown in local time, this day would be 4 March in Guayaquil.
    expect(dateMultiFormat('2024-03-05', 'DD/MM/YY HH:mm', utc)).toBe('05/03/24 00:00');
    // The clock stands on this very day, but a value without a time has none to show.
    expect(dateMultiFormat('2024-03-05', 'minidate', utc)).toBe('05 Mar');
    expect((dateMultiFormat('2024-03-05') as Date).getDate()).toBe(5);
  });

  it('tells the time of today and the day of any other', () => {
    // 23:30 local time, written in UTC as the server does: in Guayaquil that is 04:30 of 6 March.
    const evening = dayjs('2024-03-05T23:30:00').utc().format('YYYY-MM-DD HH:mm:ss');
    expect(dateMultiFormat(evening, 'minidate')).toBe('11:30 PM');
    // Only forty minutes later, but what counts is the calendar day.
    at('2024-03-06T00:10:00');
    expect(dateMultiFormat(evening, 'minidate')).toBe('05 Mar');
  });

  it.each([true, false])('tells how long ago (utc %s)', (utc) => {
    const past = dayjs.utc().subtract(3, 'hour').format('YYYY-MM-DD HH:mm:ss');
    expect(dateMultiFormat(past, 'fromNow', utc)).toBe('3 hours ago');
  });
});

// Text that is no date comes back as it is, even a day that doesn't exist; other values give the
// dashes.
it.each([
  ...[false, null, undefined, 0, ''].map((empty) => [empty, '--']),
  ['March 2024', 'March 2024'],
  ['2024-02-30', '2024-02-30'],
  [true, '--'],
])('dateMultiFormat of %s, which is no date, is %s', (value, shown) => {
  expect(dateMultiFormat(value, 'DD/MM/YYYY')).toBe(shown);
});

// In "MMM DD, YYYY h:mm A" the date is replaced first and then "h:mm A" turns into "A h:mm". A
// format in digits alone stays as it is.
it.each([
  ['DD MMMM YYYY', '2024年3月5日'],
  ['MMM DD, YYYY h:mm A', '2024年3月5日 下午 2:07'],
  ['DD MMM', '3月5日'],
  ['h a', '下午 2'],
  ['DD/MM/YYYY HH:mm', '05/03/2024 14:07'],
])('a date as "%s" reads %s in Chinese', (format, shown) => {
  expect(formatDate(dayjs('2024-03-05 14:07').locale('zh'), format)).toBe(shown);
});

const pair = [7, 'Acme Ltd'];
const empty = {
  plain: '--',
  answer: '[COMUN_ALL]',
  yesNo: '[COMUN_NO]',
  title: '[COMUN_GROUPSBY_INDEFINITE]',
  rating: '',
};
// The text "0" isn't empty, unlike the number 0, and the number 2 has no rating because only texts
// are looked up.
it.each([
  ...[false, null, undefined, 0, Number.NaN, ''].map((value) => ({ value, ...empty })),
  { value: pair, plain: pair, answer: pair, yesNo: '[COMUN_NO]', title: 'Acme Ltd', rating: '' },
  { value: 'posted', plain: 'posted', answer: 'posted', yesNo: '[COMUN_NO]', title: 'posted', rating: '' },
  { value: '0', plain: '0', answer: '0', yesNo: '[COMUN_NO]', title: '0', rating: '[CRM_COMUN_RATING_0]' },
  { value: 2, plain: 2, answer: 2, yesNo: '[COMUN_NO]', title: 2, rating: '' },
  { value: true, plain: true, answer: true, yesNo: '[COMUN_YES]', title: true, rating: '' },
])('the other filters of $value', ({ value, plain, answer, yesNo, title, rating }) => {
  expect(noFalse(value)).toBe(plain);
  expect(noFalseAnswer(value, undefined, key)).toBe(plain);
  expect(noFalseAnswer(value, 'COMUN_ALL', key)).toBe(answer);
  expect(trueFalse(value, key)).toBe(yesNo);
  expect(groupSeparatorTitle(value, key)).toBe(title);
  expect(crmViewRating(value, key)).toBe(rating);
});

// -0.001 is settled to 0 before it is written, so no minus is left; for -12 the dollar sign goes
// in after the minus.
it.each([
  [1234.5, '$1,234.50'],
  [0, '$0.00'],
  [-0.001, '$0.00'],
  [-12, '-$12.00'],
  [false as const, '--'],
  [undefined, '--'],
])('amount of %s is %s', (value, shown) => {
  expect(amount(value)).toBe(shown);
});

// 1.005 times 100 falls just short of 100.5, but "1.005e2" is exactly that and rounds to 1.01.
// 1e-7 is already written with an exponent, to which the places are added.
it.each([0, 1.005, 2.675, 999.995, 0.1 + 0.2, 1e-7, 1234567.891, -45678.1, 123456789012.345, 100, 0.0000005])(
  'writes %d as the browser would',
  (value) => {
    for (const most of [2, 6]) {
      const browsers = new Intl.NumberFormat('en-US', { minimumFractionDigits: 2, maximumFractionDigits: most });
      expect(figure(value, most)).toBe(browsers.format(value));
    }
  },
);

// Browsers drop a line break inside an address and spaces before it, so those spellings have to be
// refused like the plain ones. What is refused gives an empty text.
it.each([
  ['data:image/png;base64,iVBO', true],
  ['https://velquin.example/web/image/7', true],
  ['/web/image/7', true],
  ['assets/imgs/user-avatar.png', true],
  ['javascript:alert(1)', false],
  ['java\nscript:alert(1)', false],
  [' data:text/html,<script>alert(1)</script>', false],
  ['blob:https://velquin.example/1', false],
  [false, false],
])('imageUnsafe trusts %s: %s', (address, trusted) => {
  expect(imageUnsafe(address)).toBe(trusted ? address : '');
});
