import type { Call, Declaration, Method, Right } from './declaration.ts';
import type { Env, Words } from './env.ts';
import { AccessError, UserError } from './errors.ts';
import { isStored, isToMany } from './fields.ts';
import type { Model } from './model.ts';
import { Rec } from './record.ts';
import { both, creator, everybody, onlyFor } from './rights.ts';
import { toIds, type Value } from './values.ts';

/** Ends the call, and tells the user why. */
export function refuse(env: Env, words: Words): never {
  throw new UserError(env.say(words));
}

/** One step of a record's workflow. */
export interface Step {
  /** The states in which it may be taken, parted by blanks; a list where one of them holds a blank. */
  from: string | string[];
  /** What is told in any other, behind the record's name. */
  refusal: Words;
  to?: string;
  /** Who may take it; without one, whoever may change the record. */
  right?: Right;
  /** What else it does, once the record is in its new state. It may still refuse, or give an action. */
  run?: (record: Rec, call: Call) => unknown;
}

/** The method behind a button that moves records from state to state. */
export const button =
  ({ from, refusal, to, right, run }: Step): Method =>
  (call) => {
    const { env, model, args } = call;
    const states = Array.isArray(from) ? from : from.split(' ');
    let result: unknown;
    for (const id of toIds(args[0])) {
      const record = new Rec(model, id).demand(right ? 'read' : 'write');
      if (right && !right(env, record)) throw new AccessError(model.refusal());
      if (!states.includes(record.text('state'))) refuseFor(record, refusal);
      if (to) record.set({ state: to });
      result = run?.(record, call);
    }
    return result ?? true;
  };

/** Ends the call with what is wrong with a record, behind its name. */
export function refuseFor(record: Rec, words: Words): never {
  throw new UserError(`${record.name}: ${record.env.say(words)}`);
}

/** Whether a write would change a field. What the server computes is sent back as it was read, and changes nothing. */
export function differs(record: Rec, name: string, sent: Value): boolean {
  const field = record.model.field(name);
  if (sent === undefined || !field || field.fixed || !isStored(field)) return false;
  if (!isToMany(field)) return (sent || false) !== (record.get(name) || false);
  const sorted = (ids: Value): string => String(toIds(ids).sort());
  const keeps = (command: Value): boolean =>
    Array.isArray(command) && command[0] === 6 && sorted(command[2]) === sorted(record.get(name));
  return ![sent].flat().every(keeps);
}

/** A model for one dialog, open to people with a right. Its records are their creator's alone. */
export const wizard = (declaration: Omit<Declaration, 'access'>, right: Right = everybody): Declaration => ({
  ...declaration,
  access: onlyFor(both(right, creator)),
  isWizard: true,
});

/** The records on which a wizard was opened. Only the context tells them, so each of its calls must carry it. */
export const activeRecords = (env: Env, model: string): Rec[] =>
  toIds(env.context['active_ids'] ?? env.context['active_id']).map((id) =>
    new Rec(env.model(model), id).demand('read'),
  );

/** The number after the highest one that the model's records bear behind a prefix: "CAJ/00042". */
export function nextNumber({ table }: Model, field: string, prefix: string, digits = 1): string {
  let highest = 0;
  for (const row of table.all()) {
    const text = String(row[field]);
    if (text.startsWith(prefix)) highest = Math.max(highest, Number(text.slice(prefix.length)) || 0);
  }
  return prefix + String(highest + 1).padStart(digits, '0');
}
