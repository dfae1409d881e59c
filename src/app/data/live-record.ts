import { signal, untracked, type WritableSignal } from '@angular/core';

const versions = new WeakMap<object, WritableSignal<number>>();

function versionOf(record: object): WritableSignal<number> {
  const version = versions.get(record) ?? signal(0);
  versions.set(record, version);
  return version;
}

/**
 * Reads a record that several views show and that changes in place: whoever reads its fields through here is told
 * when `change` has changed them.
 */
export function live<T extends object>(record: T): T {
  versionOf(record)();
  return record;
}

export function change<T extends object>(record: T, values: Partial<T>): void {
  Object.assign(record, values);
  versionOf(record).update((version) => version + 1);
}

/** Grows with each change: tells whether one came between two looks. */
export const changeCount = (record: object): number => untracked(versionOf(record));

const readTimes = new WeakMap<object, number>();

/** When a record was read. It counts from the first question, so ask as soon as the record has come. */
export function readAt(record: object): number {
  const time = readTimes.get(record) ?? Date.now();
  readTimes.set(record, time);
  return time;
}

/** Gives a record the values of a new read. */
export function renew<T extends object>(record: T, fresh: T): void {
  readTimes.set(record, Date.now());
  change(record, fresh);
}
