import { isRelation } from './fields.ts';
import type { Rec } from './record.ts';
import { isValues, type Value, type Values } from './values.ts';

/**
 * Reads a record together with the records it leads to: ["name", {"state_id": ["code"]}]. A relation that carries a
 * list of its own always comes back as a list, a many-to-one too. An empty list means all fields, and of a repeated
 * entry the last one counts.
 */
export function readNested(record: Rec, spec: Value): Values {
  const { model } = record;
  const asked = new Map<string, Value>();
  for (const entry of Array.isArray(spec) ? spec : []) {
    if (!isValues(entry)) asked.set(String(entry), undefined);
    else for (const [name, inner] of Object.entries(entry)) asked.set(name, inner);
  }
  if (!asked.size) return model.present(record, []);
  const values: Values = { id: record.id };
  for (const [name, inner] of asked) {
    const field = model.shown(name);
    if (!field) continue;
    if (inner === undefined || !isRelation(field)) values[name] = model.presentValue(field, record.get(name));
    else values[name] = readAllNested(record.many(name), inner);
  }
  return values;
}

/** The same for several records, without those that the session's user may not read. */
export const readAllNested = (records: Rec[], spec: Value): Values[] =>
  records.filter((record) => record.model.allows('read', record)).map((record) => readNested(record, spec));
