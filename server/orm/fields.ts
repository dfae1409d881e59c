import type { Right } from './declaration.ts';
import type { Env } from './env.ts';
import type { Rec } from './record.ts';
import type { Value } from './values.ts';

export type FieldType =
  | 'char'
  | 'integer'
  | 'float'
  | 'boolean'
  | 'date'
  | 'datetime'
  | 'binary'
  | 'json'
  | 'many2one'
  | 'one2many'
  | 'many2many';

/** One field of a model. A field with `compute` stores nothing; a write reaches it only through `set`. */
export interface Field {
  type: FieldType;
  /** The model at the other end of a relation. */
  relation?: string;
  /** The many-to-one of that model from which a one-to-many follows. */
  inverse?: string;
  compute?: (record: Rec) => Value;
  set?: (record: Rec, value: Value) => void;
  /** What a new record holds unless told otherwise. */
  initial?: Value | ((env: Env) => Value);
  /** The path that a search follows in this field's place. */
  searches?: string;
  /** Written by the server only; what a form sends back is ignored. */
  fixed?: boolean;
  /** A sort by it is passed over in silence. */
  unsorted?: boolean;
  /** Of a group of records the mean is told, not the sum. */
  mean?: boolean;
  /** Never leaves the server. */
  secret?: boolean;
  /** For people without this right the field doesn't exist. */
  visibleTo?: Right;
  /** It tells of records that people without this right may not see: a read that names it is refused as a whole. */
  reckonedFor?: Right;
  /** A client may not leave it `false`, nor delete the record to which it leads. */
  required?: boolean;
  /** The only codes that a client may write. */
  choices?: string[];
  /** Holds HTML: bare text is escaped and wrapped. */
  html?: boolean;
  /** When the record at the other end is deleted: that is refused, or this one goes too. Else the field is emptied. */
  onDelete?: 'restrict' | 'cascade';
  /** Grouping by this many-to-one gives the groups without records too. */
  allGroups?: boolean;
  /** Shows a sample picture until somebody stores one. */
  picture?: boolean;
}
export type Fields = Record<string, Field>;

/** Puts fields together. Of two with one name the later would win without a word. */
export function allOf(...parts: Fields[]): Fields {
  const names = parts.flatMap(Object.keys);
  const double = names.find((name, at) => names.indexOf(name) < at);
  if (double) throw new Error(`The field "${double}" is declared twice.`);
  return Object.assign({}, ...parts) as Fields;
}

/** Declares several plain fields at once, their names parted by blanks. */
const plain =
  (type: FieldType) =>
  (names: string, more: Partial<Field> = {}): Fields =>
    Object.fromEntries(
      names
        .trim()
        .split(/\s+/)
        .map((name) => [name, { type, ...more }]),
    );

export const chars = plain('char');
export const integers = plain('integer');
export const floats = plain('float');
export const booleans = plain('boolean');
export const dates = plain('date');
export const datetimes = plain('datetime');
export const binaries = plain('binary');
/** What the sample data leaves empty, and forms may fill. */
export const untyped = plain('json');
/** Lists that stay empty here. */
export const emptyLists = (names: string): Fields => plain('json')(names, { compute: () => [] });
export const htmls = (names: string): Fields => chars(names, { html: true });
/** One of some codes, parted by blanks. */
export const selection = (codes: string, more: Partial<Field> = {}): Field => ({
  type: 'char',
  choices: codes.split(' '),
  ...more,
});
export const pictures = (names: string): Fields => binaries(names, { picture: true });

export const many2one = (relation: string, more: Partial<Field> = {}): Field => ({
  type: 'many2one',
  relation,
  ...more,
});
export const many2many = (relation: string, more: Partial<Field> = {}): Field => ({
  type: 'many2many',
  relation,
  ...more,
});
export const one2many = (relation: string, inverse: string): Field => ({ type: 'one2many', relation, inverse });
/** A record's company, at first the user's. */
export const ownCompany = many2one('res.company', { initial: (env) => env.user?.get('company_id') });

export const computed = (type: FieldType, compute: (record: Rec) => Value, more: Partial<Field> = {}): Field => ({
  type,
  compute,
  ...more,
});
/** How many records a relation holds. */
export const count = (relation: string): Field => computed('integer', (record) => record.many(relation).length);
/** The sum of a field over the records of a relation. */
export const total = (relation: string, field: string): Field =>
  computed('float', (record) => record.sum(relation, field));

/** The same field of the record to which a many-to-one leads; a write goes through to it. */
export const lent = (link: string, name: string, field: Field): Field => ({
  type: field.type,
  relation: field.relation,
  secret: field.secret,
  visibleTo: field.visibleTo,
  choices: field.choices,
  picture: field.picture,
  compute: (record) => record.one(link)?.get(name) ?? false,
  set: (record, value) => record.one(link)?.set({ [name]: value }),
});

export const isToMany = (field: Field): boolean => field.type === 'one2many' || field.type === 'many2many';
export const isRelation = (field: Field): boolean => field.type === 'many2one' || isToMany(field);
export const isStored = (field: Field): boolean => !field.compute && field.type !== 'one2many';
export const isNumber = (field: Field): boolean => field.type === 'integer' || field.type === 'float';

/** Fields that every model has. */
export const commonFields: Fields = {
  id: { type: 'integer', compute: (record) => record.id },
  display_name: { type: 'char', compute: (record) => record.name },
  create_uid: many2one('res.users', { fixed: true }),
  write_uid: many2one('res.users', { fixed: true }),
  ...datetimes('create_date write_date', { fixed: true }),
  __last_update: { type: 'datetime', compute: (record) => record.get('write_date') || record.get('create_date') },
};
