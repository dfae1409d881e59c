import type { Declaration, Right } from './declaration.ts';
import type { Env } from './env.ts';
import { isEmpty, toIds } from './values.ts';

export const everybody: Right = () => true;
export const nobody: Right = () => false;

/** For holders of one of the security groups. */
export const holders =
  (...groups: string[]): Right =>
  (env) =>
    env.holds(...groups);

/** For the users whom the field names. */
export const owner =
  (field: string): Right =>
  (env, record) =>
    !record || toIds(record.get(field)).includes(env.uid);

export const creator = owner('create_uid');

/** For whoever has one of the rights. */
export const either =
  (...rights: Right[]): Right =>
  (env, record, values) =>
    rights.some((right) => right(env, record, values));

/** For whoever has all of the rights. */
export const both =
  (...rights: Right[]): Right =>
  (env, record, values) =>
    rights.every((right) => right(env, record, values));

/** For whoever leaves these fields as they are, or empty in a new record. */
export const leaving =
  (names: string): Right =>
  (_env, record, values = {}) =>
    names.split(' ').every((name) => {
      const [held, sent] = [record?.get(name), values[name]];
      return sent === undefined || sent === held || (isEmpty(sent) && isEmpty(held));
    });

/** For whoever has the right on the record to which a many-to-one leads. */
export const through =
  (link: string, right: Right): Right =>
  (env, record) => {
    const target = record?.one(link);
    return !record || (target !== undefined && right(env, target));
  };

/** Everybody reads such records, and these people keep them. */
export const keptBy = (right: Right): Declaration['access'] => ({ create: right, write: right, unlink: right });

/** These people keep such records, and nobody else sees them. */
export const onlyFor = (right: Right): Declaration['access'] => ({ read: right, ...keptBy(right) });

/** Whether the session's user may read a record that another one names by model and id. */
export function mayRead(env: Env, model: string, id: number): boolean {
  const record = env.app.models.has(model) ? env.record(model, id) : undefined;
  return record?.model.allows('read', record) ?? false;
}
