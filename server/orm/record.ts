import { applyCommands } from './commands.ts';
import { now } from './dates.ts';
import type { Env } from './env.ts';
import { AccessError, MissingError } from './errors.ts';
import { isNumber, isToMany, type Field } from './fields.ts';
import type { Model } from './model.ts';
import { isValues, rounded, toId, toNumber, type Value, type Values } from './values.ts';

/** One record, as the server's own code reads and changes it. Rights are checked by whoever hands it out. */
export class Rec {
  readonly id: number;
  readonly model: Model;

  constructor(model: Model, id: number) {
    this.model = model;
    this.id = id;
  }

  get env(): Env {
    return this.model.env;
  }

  /** What people call the record. */
  get name(): string {
    return this.model.declaration.display?.(this) ?? this.text('name');
  }

  /** A field's value: an id or false for a many-to-one, ids for a list. */
  get(name: string): Value {
    const field = this.model.field(name);
    if (!field) return false;
    if (field.compute) return field.compute(this);
    if (field.type === 'one2many') return this.model.inverseIds(field, this.id);
    const value = this.model.table.get(this.id)?.[name];
    if (isToMany(field)) return value ?? [];
    if (isNumber(field)) return value || 0;
    if (field.picture && !value) return this.env.app.pictures.sampleOf(this, name) ?? false;
    if (field.type === 'char' && isValues(value)) return value[this.env.language] ?? value['es'];
    return value ?? false;
  }

  text(name: string): string {
    return String(this.get(name) || '');
  }

  number(name: string): number {
    return toNumber(this.get(name));
  }

  one(name: string): Rec | undefined {
    return this.many(name)[0];
  }

  many(name: string): Rec[] {
    const relation = this.model.field(name)?.relation;
    const value = this.get(name);
    return relation && value ? this.env.model(relation).browse(value) : [];
  }

  /** The same without the records that the session's user may not read. */
  readable(name: string): Rec[] {
    return this.many(name).filter((record) => record.model.allows('read', record));
  }

  sum(relation: string, name: string): number {
    return rounded(this.many(relation).reduce((sum, record) => sum + record.number(name), 0));
  }

  /** Notes who writes it, and when. */
  stamp(): void {
    this.model.table.change(this.id, { write_uid: this.env.uid, write_date: now() });
  }

  /** Changes fields without asking for a right. Unknown, fixed and computed fields are left alone. */
  set(values: Values): void {
    const { table, declaration } = this.model;
    const given = Object.entries(values).flatMap(([name, value]): [string, Field, Value][] => {
      const field = this.model.field(name);
      return field && !field.fixed ? [[name, field, value]] : [];
    });
    const isPlain = (field: Field): boolean => !field.compute && !isToMany(field);
    const plain = given.filter(([, field]) => isPlain(field));
    // Lines look at the record to which they are added, so its own values come first.
    table.change(this.id, Object.fromEntries(plain.map(([name, field, value]) => [name, kept(field, value)])));
    for (const [name, field, value] of given) {
      if (field.compute) field.set?.(this, value);
      else if (isToMany(field)) applyCommands(this, name, field, value);
    }
    const { owner = '', parts } = declaration;
    if (!given.length || given.some(([name]) => name !== parts)) this.stamp();
    // The sums of the record whose part this is follow from its figures and taxes, not from its texts.
    const isCounted = ([name, { type }]: [string, Field, Value]) =>
      name === owner || type === 'float' || type === 'many2many';
    if (given.some(isCounted)) this.one(owner)?.stamp();
    declaration.saved?.(this, values);
  }

  /** Ends in an error unless the session's user has the right. */
  demand(right: 'read' | 'write' | 'unlink', values?: Values): this {
    if (!this.model.table.get(this.id)) {
      throw new MissingError(
        this.env.say({
          es: 'El registro no existe o fue eliminado.',
          en: 'The record does not exist or has been deleted.',
          zh: '該記錄不存在或已被刪除。',
        }),
      );
    }
    if (!this.model.allows(right, this, values)) throw new AccessError(this.model.refusal());
    if (right !== 'read' && !this.env.trusted) this.model.declaration.guard?.(this, right, values ?? {});
    return this;
  }
}

/** A value as its field keeps it. */
function kept(field: Field, value: Value): Value {
  if (isNumber(field)) return toNumber(value);
  if (field.type === 'many2one') return toId(value) || false;
  if (field.type === 'boolean') return Boolean(value);
  if (field.html && typeof value === 'string' && value) return asHtml(value);
  if (field.type === 'datetime' && typeof value === 'string' && value.length === 10) return `${value} 00:00:00`;
  return field.type === 'date' && value ? String(value).slice(0, 10) : (value ?? false);
}

/** Signs that begin no tag or entity are escaped, and what stands in no block gets a paragraph. */
function asHtml(text: string): string {
  const html = text.replace(/&(?!#?\w+;)/g, '&amp;').replace(/<(?![a-z/!])/gi, '&lt;');
  return /^\s*<(p|div|h\d|ul|ol|table|blockquote|pre|section)\b/i.test(html) ? html : `<p>${html}</p>`;
}
