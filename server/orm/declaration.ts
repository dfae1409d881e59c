import type { Env } from './env.ts';
import { allOf, commonFields, lent, type Fields } from './fields.ts';
import type { Model } from './model.ts';
import type { Rec } from './record.ts';
import type { Value, Values } from './values.ts';

/** A method call as it came from the client. */
export interface Call {
  env: Env;
  model: Model;
  /** The records whose ids are the first argument. */
  records: Rec[];
  args: Value[];
  kwargs: Values;
}
export type Method = (call: Call) => unknown;

/**
 * Whether the session's user may do something: asked once for the model as a whole, without a record,
 * then for each record; a write tells its values too, a create these with the defaults.
 */
export type Right = (env: Env, record?: Rec, values?: Values) => boolean;

/** What an area says of a model. Several areas may add to the same one. */
export interface Declaration {
  fields?: Fields;
  /** What forms and lists ask for and nothing here gives a meaning. A real field takes its place. */
  placeholders?: Fields;
  /** The order of lists that ask for none, as "date desc, name". */
  order?: string;
  /** What the record is called, when that isn't its `name`. */
  display?: (record: Rec) => string;
  /** Fields in which a search by name looks too. */
  searched?: string[];
  /** The many-to-one to the record above, for `child_of`. */
  parent?: string;
  /** A many-to-one whose record lends this one all its fields. */
  lender?: string;
  /** A one-to-many whose records belong to this one alone, as the lines of an order, and go with it. */
  parts?: string;
  /** The record whose picture this one shows. */
  face?: (record: Rec) => Rec | undefined;
  /** Unless told otherwise, every signed-in user may read and create, and change what is their own creation. */
  access?: { read?: Right; create?: Right; write?: Right; unlink?: Right };
  /** Its records last for one dialog, and the sample data has none. */
  isWizard?: boolean;
  /** May refuse what a user has the right to do, for the record's state: before a write or deletion, after a create. */
  guard?: (record: Rec, act: 'create' | 'write' | 'unlink', values: Values) => void;
  /** Runs after each create and write; an error undoes them. */
  saved?: (record: Rec, values: Values) => void;
  /** Runs before a record is deleted. */
  deleting?: (record: Rec) => void;
  /** What `search_read` gives of the records that match, and in which order. Other reads and searches get them all. */
  listed?: (found: Rec[], env: Env) => Rec[];
  /** Answers forms that ask what follows from a changed field. */
  changes?: Record<string, (values: Values, env: Env) => Values>;
  /** Methods beside the generic ones, buttons included. */
  methods?: Record<string, Method>;
}

export type Complete = Declaration &
  Required<Pick<Declaration, 'fields' | 'order' | 'parent' | 'searched'>> & {
    /** The many-to-one to the record whose part this one is. */
    owner?: string;
  };

/** Puts together what the areas say of each model. */
export function collect(parts: Record<string, Declaration>[]): Map<string, Complete> {
  const models = new Map<string, Complete>();
  for (const [name, part] of parts.flatMap((models) => Object.entries(models))) {
    const known = models.get(name);
    models.set(name, {
      order: 'id',
      parent: 'parent_id',
      ...known,
      ...part,
      fields: allOf(known?.fields ?? {}, part.fields ?? {}),
      placeholders: { ...known?.placeholders, ...part.placeholders },
      searched: [...(known?.searched ?? []), ...(part.searched ?? [])],
      access: { ...known?.access, ...part.access },
      changes: { ...known?.changes, ...part.changes },
      methods: { ...known?.methods, ...part.methods },
    });
  }
  for (const model of models.values()) {
    model.fields = { ...commonFields, ...model.fields, ...model.placeholders, ...model.fields };
  }
  for (const model of models.values()) borrowFields(model, models);
  for (const { fields, parts = '' } of models.values()) {
    const part = models.get(fields[parts]?.relation ?? '');
    if (part) part.owner = fields[parts].inverse;
  }
  return models;
}

function borrowFields(model: Complete, models: Map<string, Complete>): void {
  const link = model.lender;
  if (!link) return;
  const lender = models.get(model.fields[link].relation ?? '');
  for (const [name, field] of Object.entries(lender?.fields ?? {})) model.fields[name] ??= lent(link, name, field);
}
