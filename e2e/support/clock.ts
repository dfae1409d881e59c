import type { BrowserContext } from 'playwright-core';

/** A Wednesday in the middle of a month, hours from midnight in every zone that a flow visits. `CLOCK` names another. */
const START = process.env.CLOCK || '2026-11-18T13:00:00Z';
const AHEAD_MS = Date.parse(START) - Date.now();

/** The flows and their server begin at the same moment whenever they run, and time goes on from there. */
export const setOwnClock = () => shiftDate(AHEAD_MS);

/** So does a phone. */
export const setClockOf = (phone: BrowserContext) => phone.addInitScript(shiftDate, AHEAD_MS);

function shiftDate(ms: number): void {
  const realNow = Date.now;
  const now = () => realNow() + ms;
  globalThis.Date = new Proxy(Date, {
    construct: (real, given, kind) => Reflect.construct(real, given.length ? given : [now()], kind),
    get: (real, name) => (name === 'now' ? now : Reflect.get(real, name)),
  });
}
