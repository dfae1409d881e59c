import type { BrowserContext, Page } from 'playwright-core';
import type { Watched } from './motion.ts';

/** A Wednesday in the middle of a month, hours from midnight in every zone that a flow visits. `CLOCK` names another. */
const START = process.env.CLOCK || '2026-11-18T13:00:00Z';
const realNow = Date.now;
const AHEAD_MS = Date.parse(START) - realNow();

/** The flows and their server begin at the same moment whenever they run, and time goes on from there. */
export const setOwnClock = () => shiftDate(AHEAD_MS);

/** So does a phone, unless it is given a moment of its own. */
export const setClockOf = (phone: BrowserContext, time?: string) =>
  phone.addInitScript(shiftDate, time ? Date.parse(time) - realNow() : AHEAD_MS);

/** Fires the page's timers that would have come due within so many minutes. */
export const minutesPass = (page: Page, minutes: number) =>
  page.evaluate((ms) => (window as Watched).windOn!(ms), minutes * 60_000);

function shiftDate(ms: number): void {
  const before = Date.now;
  const now = () => before() + ms;
  globalThis.Date = new Proxy(Date, {
    construct: (real, given, kind) => Reflect.construct(real, given.length ? given : [now()], kind),
    get: (real, name) => (name === 'now' ? now : Reflect.get(real, name)),
  });
}
