/*
 * Runs `Retries` on a fake clock that starts at 0, with an attempt that plans the next one each
 * time, as after a failure.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { Retries } from './retries';

it('tries at growing intervals, at once when the line is back, and no more when cancelled', () => {
  vi.useFakeTimers({ now: 0 });
  onTestFinished(() => void vi.useRealTimers());
  const seconds: number[] = [];
  const retries = new Retries(() => {
    seconds.push(Date.now() / 1000);
    retries.plan();
  });
  retries.plan();
  vi.advanceTimersByTime(190_000);
  window.dispatchEvent(new Event('online'));
  retries.cancel();
  window.dispatchEvent(new Event('online'));
  vi.advanceTimersByTime(600_000);
  // The waits are 2, 4, 8, 16 and 32 s, then 60 s; `online` brings the attempt due at 242 forward
  // to 190.
  expect(seconds).toEqual([2, 6, 14, 30, 62, 122, 182, 190]);
});
