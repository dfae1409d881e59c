/*
 * Takes a record's row out first, then deletes its parts, then settles each stored relation that
 * still leads to it, where a cascade starts the same full deletion for the record holding the
 * link.
 */
import { ValidationError } from './errors.ts';
import { isRelation, isStored, type Field } from './fields.ts';
import { Rec } from './record.ts';
import { toIds } from './values.ts';

/** Deletes a record with its parts, without asking for a right, and leaves nothing that leads to it. */
export function remove(record: Rec): void {
  const { env, model, id } = record;
  // A cascade can lead back to a record that is already gone; this ends the recursion.
  if (!model.table.get(id)) return;
  model.declaration.deleting?.(record);
  // Read while the row still exists. The parts go before the scan below, so their required links
  // to this record can't refuse its deletion.
  const parts = record.many(model.declaration.parts ?? '');
  const owner = record.one(model.declaration.owner ?? '');
  model.table.remove(id);
  for (const part of parts) remove(part);
  owner?.stamp();
  for (const [other, { fields }] of env.app.models) {
    for (const [name, field] of Object.entries(fields)) {
      if (!isRelation(field) || !isStored(field) || field.relation !== model.name) continue;
      const users = env.model(other);
      for (const row of users.table.where(name, id)) release(new Rec(users, row.id), name, field, id);
    }
  }
}

function release(user: Rec, name: string, field: Field, id: number): void {
  const { env, model } = user;
  if (field.type === 'many2many') {
    // With id 5 deleted, [3, 5, 7] becomes [3, 7].
    model.table.change(user.id, { [name]: toIds(user.get(name)).filter((other) => other !== id) });
  } else if (field.onDelete === 'cascade') {
    // Tested before `required`, so a required link that cascades deletes its holder instead of
    // refusing.
    remove(user);
  } else if (field.onDelete === 'restrict' || field.required) {
    throw new ValidationError(
      env.say({
        es: `No se puede eliminar: otros registros lo usan (${model.name}).`,
        en: `This cannot be deleted: other records use it (${model.name}).`,
        zh: `無法刪除：其他記錄正在使用它 (${model.name})。`,
      }),
    );
  } else {
    model.table.change(user.id, { [name]: false });
  }
}
