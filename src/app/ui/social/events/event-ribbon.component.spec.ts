/*
 * Checks that the ribbon's label changes with time alone, both by a running timer and on return to
 * a page whose timers stood still.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';
import { EventRibbonComponent } from './event-ribbon.component';

afterEach(() => void vi.useRealTimers());

it('follows the clock while it is shown', async () => {
  // Thirty seconds before the event begins; the minute added below ends at 15:00:30, just after
  // it.
  vi.useFakeTimers({ now: new Date('2030-01-01T14:59:30Z') });
  const ribbon = TestBed.createComponent(EventRibbonComponent);
  const event = { date_begin: '2030-01-01 15:00:00', date_end: '2030-01-01 17:00:00', registration_ids: [] };
  ribbon.componentRef.setInput('event', event);
  const shown = () => (ribbon.detectChanges(), (ribbon.nativeElement as HTMLElement).textContent);
  expect(shown()).toContain('COMINGSOON');
  await vi.advanceTimersByTimeAsync(60_000);
  expect(shown()).toContain('INPROCESS');

  // A phone that slept has fired no timer.
  vi.setSystemTime(new Date('2030-01-03T00:00:00Z'));
  // Setting the system time fires no timers, so this event is what makes the clock look again.
  document.dispatchEvent(new Event('visibilitychange'));
  expect(shown()).toContain('COMPLETED');
});
