import { isRelation } from './fields.ts';
import type { Rec } from './record.ts';
import { compare, toNumber, type Value } from './values.ts';

export interface Page {
  offset?: Value;
  limit?: Value;
}

/** A page of a list; a limit of 0 or false means all. */
export function page<T>(list: T[], { offset, limit }: Page): T[] {
  const start = toNumber(offset);
  return list.slice(start, toNumber(limit) > 0 ? start + toNumber(limit) : undefined);
}

/** Sorts by an order text such as "date desc, name". A relation goes by its name, equals by their id. */
export function sorted(records: Rec[], order: string): Rec[] {
  const terms = order
    .split(',')
    .map((term) => term.trim().split(/\s+/))
    .map(([name, direction]) => ({ name, sign: direction?.toLowerCase() === 'desc' ? -1 : 1 }));
  const keyed = records.map((record) => ({ record, keys: terms.map(({ name }) => sortKey(record, name)) }));
  keyed.sort((a, b) => {
    for (const [index, { sign }] of terms.entries()) {
      const difference = sign * compare(a.keys[index], b.keys[index]);
      if (difference) return difference;
    }
    return a.record.id - b.record.id;
  });
  return keyed.map(({ record }) => record);
}

function sortKey(record: Rec, name: string): Value {
  const field = record.model.field(name);
  if (!field) return false;
  if (isRelation(field)) return record.one(name)?.name;
  const value = record.get(name);
  return field.type === 'boolean' ? Number(Boolean(value)) : value;
}
