/*
 * Checks what a date field shows for valid, impossible and missing dates, and that the picker's
 * format loses nothing on the way there and back.
 */
import { describe, expect, it } from 'vitest';
import { fromPicker, shownDate, toPicker } from './local-text';

describe('texts of a date field', () => {
  it.each([
    ['2026-11-02', 'DD/MM/YYYY', '02/11/2026'],
    ['2026-11-02 23:59:00', 'DD/MM/YYYY HH:mm', '02/11/2026 23:59'],
    ['2026-11-02T00:00:00', 'DD/MM/YYYY HH:mm', '02/11/2026 00:00'],
    ['2026-02-30', 'DD/MM/YYYY', ''],
    ['false', 'DD/MM/YYYY', ''],
    [false, 'DD/MM/YYYY', ''],
    [undefined, 'DD/MM/YYYY', ''],
  ])('shows %s as %s: "%s"', (value, format, expected) => {
    expect(shownDate(value, format)).toBe(expected);
  });

  // The last of these days is also the latest that the calendar offers.
  it.each(['2026-11-02', '1999-12-31', '2070-12-31'])('keeps the day %s through the picker', (day) => {
    expect(fromPicker(toPicker(day), false)).toBe(day);
  });

  // Both ends of a day, where a shift by time zone would show first.
  it.each(['2026-11-02 00:00:00', '2026-11-02 23:59:59'])('keeps the time %s through the picker', (time) => {
    expect(fromPicker(toPicker(time), true)).toBe(time);
  });
});
