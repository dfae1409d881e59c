/*
 * Reads how many rows `inSteps` hands out from frame to frame, under fake timers. Each test opens
 * a list, counts rows until it is whole, then sets another list in the same signal and counts
 * again.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { inSteps } from './in-steps';

const upTo = (count: number) => Array.from({ length: count }, (_, index) => index + 1);

function open(count: number) {
  vi.useFakeTimers();
  const all = signal(upTo(count));
  const drawn = TestBed.runInInjectionContext(() => inSteps(all, 5));
  /** How many rows each frame shows, until all are drawn. */
  const frames = () => {
    const counts = [drawn.rows().length];
    // The bound of 10 counts ends the loop even if the list never becomes whole.
    while (!drawn.isWhole() && counts.length < 10) {
      TestBed.tick();
      vi.advanceTimersToNextFrame();
      counts.push(drawn.rows().length);
    }
    return counts;
  };
  return { all, drawn, frames };
}

describe('inSteps', () => {
  afterEach(() => vi.useRealTimers());

  it('draws the first rows at once, and begins anew with a list that was emptied', () => {
    const { all, drawn, frames } = open(12);
    expect(frames()).toEqual([5, 10, 12]);
    expect(drawn.rows()).toEqual(upTo(12));

    all.set([]);
    // This read matters: the reach is worked out lazily, and has to see the length 0 in order to
    // begin again at 5.
    expect(frames()).toEqual([0]);
    all.set(upTo(11));
    expect(frames()).toEqual([5, 10, 11]);
  });

  it.each([
    ['read again', upTo(15), [15]],
    ['with a new first row', [0, ...upTo(15)], [16]],
    ['without one', upTo(14), [14]],
    ['with a further page', upTo(30), [20, 25, 30]],
  ])('takes no drawn row away from a list %s', (_, rows, expected) => {
    const { all, frames } = open(15);
    frames();
    all.set(rows);
    expect(frames()).toEqual(expected);
  });
});
