import type { RecordRow } from '@core/server/types';

/** What changes by itself or with every message: counters, ages and the time of the last write. */
const RESTLESS =
  /^(message_|activity_|seats_(?!max|min|availability)|__)|_count$|^write_|(^|_)(days?|last|progress|time|hours(?!_contracted))(_|$)/;

/** Whether two reads of a record tell the same of it. */
export function isSameRecord(before: RecordRow, now: RecordRow): boolean {
  const settled = (name: string, value: unknown) => (RESTLESS.test(name) ? undefined : value);
  return JSON.stringify(before, settled) === JSON.stringify(now, settled);
}
