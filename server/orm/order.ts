import { UserError } from './errors.ts';
import { isToMany } from './fields.ts';
import type { Model } from './model.ts';
import type { Rec } from './record.ts';
import { compare, toId, toNumber, type Value } from './values.ts';

export interface Page {
  offset?: Value;
  limit?: Value;
}

/** A page of a list; a limit of 0 or false means all. */
export function page<T>(list: T[], { offset, limit }: Page): T[] {
  const start = toNumber(offset);
  return list.slice(start, toNumber(limit) > 0 ? start + toNumber(limit) : undefined);
}

/** An order text such as "date desc, name", term by term. */
const termsOf = (order: string): string[][] => order.split(',').map((term) => term.trim().split(/\s+/));

/** Refuses an order that the model can't follow, or that would tell of a hidden field. */
export function checkOrder(model: Model, order: string): void {
  for (const [name, ...direction] of termsOf(order)) {
    const field = model.shown(name);
    if (!field || isToMany(field) || !/^(asc|desc)?$/i.test(direction.join(' '))) {
      throw new UserError(`Invalid order "${order}" of ${model.name}`);
    }
  }
}

/** Sorts by an order text. A relation goes by its model's own order, equals by `tie`. */
export function sorted(records: Rec[], order: string, tie = (id: number): number => id): Rec[] {
  if (records.length < 2) return records;
  const terms = termsOf(order)
    .filter(([name]) => !records[0].model.field(name)?.unsorted)
    .map(([name, direction]) => ({
      keyOf: sortKey(records, name),
      sign: direction?.toLowerCase() === 'desc' ? -1 : 1,
    }));
  const keyed = records.map((record) => ({ record, keys: terms.map(({ keyOf }) => keyOf(record)) }));
  keyed.sort((a, b) => {
    for (const [index, { sign }] of terms.entries()) {
      const difference = sign * compare(a.keys[index], b.keys[index]);
      if (difference) return difference;
    }
    return tie(a.record.id) - tie(b.record.id);
  });
  return keyed.map(({ record }) => record);
}

/** A database puts equals as it likes: here the same way for the same page, and another for each other page. */
export const byChance =
  ({ offset, limit }: Page) =>
  (id: number): number => {
    const mixed = Math.imul(id + 7919 * toNumber(offset) + 104_729 * toNumber(limit), 0x9e3779b1);
    return Math.imul(mixed ^ (mixed >>> 15), 0x85ebca6b);
  };

/** The place that each of some records has among them, in their model's own order. */
export const placesOf = (model: Model, ids: Value): Map<Value, number> =>
  new Map(sorted(model.browse(ids), model.declaration.order).map(({ id }, place) => [id, place]));

function sortKey(records: Rec[], name: string): (record: Rec) => Value {
  const { model } = records[0];
  const field = model.field(name);
  if (field?.type === 'many2one') {
    const ids = records.map((record) => record.get(name));
    const places = placesOf(model.env.model(field.relation ?? ''), ids);
    return (record) => places.get(toId(record.get(name)));
  }
  return (record) => (field?.type === 'boolean' ? Number(Boolean(record.get(name))) : record.get(name));
}
