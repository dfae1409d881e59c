import type { Right } from './declaration.ts';
import { toIds } from './values.ts';

export const nobody: Right = () => false;

/** For holders of one of the security groups. */
export const holders =
  (...groups: string[]): Right =>
  (env) =>
    env.holds(...groups);

/** For the user whom the field names. */
export const owner =
  (field: string): Right =>
  (env, record) =>
    !record || toIds(record.get(field)).includes(env.uid);

/** Whoever has one of the rights. */
export const either =
  (...rights: Right[]): Right =>
  (env, record, values) =>
    rights.some((right) => right(env, record, values));
