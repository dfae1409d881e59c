/*
 * Checks the sample data of one application that both tests share. The first test walks the raw
 * rows in the store, the second reads through `env` as user 2.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Application } from './application.ts';
import { areas } from './areas/areas.ts';
import { isRelation } from './orm/fields.ts';
import { toIds } from './orm/values.ts';

const app = new Application({ pollSeconds: 1 }, areas);
const env = app.env(2, { active_test: false });

test('every relation of the sample data leads to a record', () => {
  const lost: string[] = [];
  for (const [name, { fields }] of app.models) {
    for (const [field, definition] of Object.entries(fields)) {
      if (!isRelation(definition)) continue;
      assert.ok(app.models.has(definition.relation ?? ''), `${name}.${field} leads to no model`);
      // Comes after the check above, so computed and one2many fields too must name a known model.
      // A one2many holds no link of its own to look up.
      if (definition.compute || definition.type === 'one2many') continue;
      const related = app.store.table(definition.relation ?? '');
      for (const row of app.store.table(name).all()) {
        // One missing id is enough to note the row, and the test goes on to name all such rows at
        // once.
        if (toIds(row[field]).some((id) => !related.get(id)))
          lost.push(`${name} ${row.id} ${field} ${String(row[field])}`);
      }
    }
  }
  assert.deepEqual(lost, []);
});

test('every model can be listed with all its fields by who holds every right', () => {
  for (const [name, { isWizard }] of app.models) {
    const { length, records } = env.model(name).searchRead([], [], { limit: 3 });
    assert.ok((length > 0 && records.length > 0) || isWizard, `${name} is empty`);
  }
});
