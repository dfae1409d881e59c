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

const reads = new WeakMap<object, number>();
let moments = 0;

/** Grows with each question: tells what was asked before what. */
export const moment = (): number => ++moments;

/** When the read that brought a record was asked for; of one that nobody has noted, when it was first asked about. */
export function readAt(record: object): number {
  const asked = reads.get(record) ?? moment();
  reads.set(record, asked);
  return asked;
}

export function noteRead(record: object, asked: number): void {
  reads.set(record, asked);
}
