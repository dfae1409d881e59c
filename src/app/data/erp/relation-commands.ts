import type {
  IdNamePair,
  RelationCommandList,
  RelationCreate,
  RelationDelete,
  RelationLink,
  RelationReplace,
  RelationUnlink,
  RelationUpdate,
} from '@core/server/types';
import { ArrayTool } from '@core/tools/array-tool';
import { type FieldValues, OdooTool } from '@core/tools/odoo-tool';

const [CREATE, UPDATE, DELETE, UNLINK, LINK, CLEAR, REPLACE] = [0, 1, 2, 3, 4, 5, 6] as const;
const FIRST_TEMPORARY_ID = -15;

/** A related record as a form holds it. */
type Held = IdNamePair | number;

/** The commands of a relation field's value. Values may hold pairs: names never reach the server. */
export const relation = {
  create: (values: object): RelationCreate => [CREATE, false, serverValues({ ...values, id: undefined })],
  update: (id: number, values: object): RelationUpdate => [UPDATE, id, serverValues(values)],
  delete: (id: number): RelationDelete => [DELETE, id, false],
  /**
   * What was added to a list and taken out of it: others may do the same meanwhile. Where nobody knows which of several
   * lists the server holds, the commands lead from each of them to the present one.
   */
  change: (before: readonly unknown[], now: unknown): (RelationLink | RelationUnlink)[] => {
    const [former, present] = [before.map(linkedIds), linkedIds(now)];
    const isCertain = (id: number) => former.every((ids) => ids.includes(id));
    const gone = new Set(former.flat().filter((id) => !present.includes(id)));
    return [
      ...present.filter((id) => !isCertain(id)).map((id): RelationLink => [LINK, id, false]),
      ...[...gone].map((id): RelationUnlink => [UNLINK, id, false]),
    ];
  },
  /** The field's whole value, since this command stands alone. The server ignores a plain list of ids. */
  replace: (held: readonly Held[]): [RelationReplace] => ArrayTool.prepareArrayIds4Remplace(held.map(withoutName)),
};

/** What was done to the lines of a record; a line is named once. */
export interface LineChanges {
  deleted: readonly number[];
  created: readonly object[];
  updated: readonly { id: number }[];
}

/** The value of a one-to-many field: deletes, then creates, then updates. */
export function lineCommands({ deleted, created, updated }: LineChanges): RelationCommandList {
  return [
    ...deleted.map(relation.delete),
    ...created.map(relation.create),
    ...updated.map((line) => relation.update(line.id, line)),
  ];
}

/** Held values as a create or a write takes them: a pair is its id, a list of pairs or ids replaces the relation. */
export function serverValues(values: object): FieldValues {
  const given = Object.entries(values).filter(([, value]) => value !== undefined);
  return OdooTool.savePreparateData(Object.fromEntries(given.map(([field, value]) => [field, withoutNames(value)])));
}

/** The id of a pair, the ids of a list of pairs; any other value as it is. */
export const withoutNames = (value: unknown): unknown =>
  Array.isArray(value) && !isPair(value) ? value.map(withoutName) : withoutName(value);

/** The id of a pair; any other value as it is. */
export const withoutName = (value: unknown): unknown => (isPair(value) ? value[0] : value);

export function isPair(value: unknown): value is IdNamePair {
  return Array.isArray(value) && value.length === 2 && typeof value[0] === 'number' && typeof value[1] === 'string';
}

/** The saved records that a relation holds, where a default or an onchange gives it: as commands, or as plain ids. */
export function linkedIds(value: unknown): number[] {
  let ids = new Set<number>();
  for (const item of Array.isArray(value) ? value : []) {
    const [code, id, given] = Array.isArray(item) && !isPair(item) ? item : [LINK, withoutName(item)];
    if (code === CLEAR || code === REPLACE) ids = new Set(given || []);
    else if (code === DELETE || code === UNLINK) ids.delete(id);
    else if (code !== CREATE && isSavedId(id)) ids.add(id);
  }
  return [...ids];
}

/** The values of the records that such a relation holds unsaved. */
export function createdValues(value: unknown): FieldValues[] {
  const items: unknown[] = Array.isArray(value) ? value : [];
  return items.flatMap((item) => (Array.isArray(item) && item[0] === CREATE ? [item[2] as FieldValues] : []));
}

/** Whether the server knows the record: one that exists only on the device has a temporary id, or none. */
export const isSavedId = (id: unknown): id is number => typeof id === 'number' && id > 0;

/** Hands out the ids by which an editor finds its unsaved lines, each of them once. */
export function temporaryIds(): () => number {
  let next = FIRST_TEMPORARY_ID;
  return () => next--;
}
