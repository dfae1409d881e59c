import { readdirSync, readFileSync } from 'node:fs';
import { dateTimeText, sampleDate } from './dates.ts';
import type { Complete } from './declaration.ts';
import { commonFields, type Field } from './fields.ts';
import type { Store } from './store.ts';
import type { Value, Values } from './values.ts';

const FOLDER = new URL('../data/', import.meta.url);

/** Fills the store from the JSON files of server/data: {"model": [records]}. */
export function loadSamples(store: Store, models: Map<string, Complete>): void {
  const now = new Date();
  for (const file of readdirSync(FOLDER).filter((name) => name.endsWith('.json'))) {
    const content = JSON.parse(readFileSync(new URL(file, FOLDER), 'utf8')) as Record<string, (Values | Value[])[]>;
    for (const [name, records] of Object.entries(content)) {
      const model = models.get(name);
      if (!model) continue;
      const table = store.table(name);
      for (const record of records) {
        const row = dated(Array.isArray(record) ? named(record, model) : record, model.fields, now);
        if ('active' in model.fields) row['active'] ??= true;
        if (typeof row['id'] === 'number' && table.get(row['id'])) table.change(row['id'], row);
        else table.add(row, row['id'] as number | undefined);
      }
    }
  }
}

/** Short records come as the list of their values, in the order of the model's own fields. */
function named(record: Value[], { fields }: Complete): Values {
  const names = Object.keys(fields).filter((name) => !(name in commonFields));
  return Object.fromEntries(record.map((value, index) => [names[index], value]));
}

function dated(record: Values, fields: Record<string, Field>, now: Date): Values {
  const entries = Object.entries(record).map(([name, value]): [string, Value] => {
    const type = fields[name]?.type;
    if (typeof value !== 'string' || (type !== 'date' && type !== 'datetime')) return [name, value];
    let date = sampleDate(value, now);
    // Nothing was made later today: it would stand before what the user adds.
    if (name === 'create_date' && date > dateTimeText(now)) date = dateTimeText(now);
    return [name, type === 'date' ? date.slice(0, 10) : date.padEnd(19, ' 00:00:00')];
  });
  return Object.fromEntries(entries);
}
