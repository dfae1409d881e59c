import { isCommand } from './commands.ts';
import { dateTimeText } from './dates.ts';
import type { Complete } from './declaration.ts';
import { remove } from './deletion.ts';
import { matcher, namesField } from './domain.ts';
import type { Env } from './env.ts';
import { AccessError } from './errors.ts';
import { isNumber, isRelation, isToMany, type Field } from './fields.ts';
import { byChance, checkOrder, page, sorted, type Page } from './order.ts';
import { Rec } from './record.ts';
import { creator, everybody } from './rights.ts';
import type { Table } from './store.ts';
import { isEmpty, isValues, toId, toIds, type Value, type Values } from './values.ts';

export interface SearchOptions extends Page {
  order?: Value;
}

const isSame = (field: Field, value: Value, sent: Value): boolean =>
  isRelation(field) ? String(toIds(value)) === String(toIds(sent)) : (value || false) === (sent || false);

/** The commands of changed lines, with those of their fields that the question names. */
const toldLines = (name: string, commands: Value, wanted: Values): Value[] =>
  (Array.isArray(commands) ? commands.filter(isCommand) : []).map(([code, id, content]) => {
    if (!isValues(content)) return id === undefined ? [code] : [code, id, false];
    return [code, id, Object.fromEntries(Object.entries(content).filter(([field]) => `${name}.${field}` in wanted))];
  });

/** A model as the session's user meets it: what the client can ask of any model. */
export class Model {
  readonly env: Env;
  readonly name: string;
  readonly declaration: Complete;
  readonly table: Table;

  constructor(env: Env, name: string, declaration: Complete) {
    this.env = env;
    this.name = name;
    this.declaration = declaration;
    this.table = env.app.store.table(name);
  }

  field(name: string): Field | undefined {
    return Object.hasOwn(this.declaration.fields, name) ? this.declaration.fields[name] : undefined;
  }

  /** A field as the client meets it: a secret one, or one that is for others, doesn't exist. */
  shown(name: string): Field | undefined {
    const field = this.field(name);
    return field && !field.secret && (field.visibleTo?.(this.env) ?? true) ? field : undefined;
  }

  /** The records of the ids that exist and that the user may read. */
  readable(ids: Value): Rec[] {
    return this.browse(ids).filter((record) => this.allows('read', record));
  }

  /** The records of the ids that exist, without asking for a right. */
  browse(ids: Value): Rec[] {
    return toIds(ids)
      .filter((id) => this.table.get(id))
      .map((id) => new Rec(this, id));
  }

  allows(right: 'read' | 'create' | 'write' | 'unlink', record?: Rec, values?: Values): boolean {
    const usual = right === 'write' || right === 'unlink' ? creator : everybody;
    const rule = this.declaration.access?.[right] ?? usual;
    return this.env.trusted || rule(this.env, record, values);
  }

  refusal(): string {
    return this.env.say({
      es: `No tiene permiso para esta operación (${this.name}).`,
      en: `You are not allowed to do this (${this.name}).`,
      zh: `您無權執行此操作 (${this.name})。`,
    });
  }

  private demand(right: 'read' | 'create', values?: Values): void {
    if (!this.allows(right, undefined, values)) throw new AccessError(this.refusal());
  }

  /** All records that match and that the user may see, in order. */
  search(domain: Value = [], options: SearchOptions = {}): Rec[] {
    return page(this.find(domain, options), options);
  }

  /** The model's own order ends in the id; one that was asked for is followed to the letter, and no further. */
  private find(domain: Value, options: SearchOptions): Rec[] {
    this.demand('read');
    const order = String(options.order || '');
    if (order) checkOrder(this, order);
    const matches = matcher(this, domain);
    const hidesArchived =
      this.field('active') && !namesField(domain, 'active') && this.env.context['active_test'] !== false;
    const found: Rec[] = [];
    for (const { id } of this.table.all()) {
      const record = new Rec(this, id);
      if (hidesArchived && !record.get('active')) continue;
      if (matches(record) && this.allows('read', record)) found.push(record);
    }
    return order ? sorted(found, order, byChance(options)) : sorted(found, this.declaration.order);
  }

  searchRead(domain: Value, fields: Value, options: SearchOptions = {}): { length: number; records: Values[] } {
    const matches = this.find(domain, options);
    const found = this.declaration.listed?.(matches, this.env) ?? matches;
    const records = page(found, options).map((record) => this.present(record, fields));
    // Past the end nothing is counted.
    return { length: records.length && found.length, records };
  }

  read(ids: Value, fields?: Value): Values[] {
    return this.browse(ids).map((record) => this.present(record.demand('read'), fields));
  }

  /** A record as the client reads it; without a list of fields, all of them. */
  present(record: Rec, fields: Value): Values {
    const named = Array.isArray(fields) && fields.length ? fields.map(String) : undefined;
    const values: Values = { id: record.id };
    for (const name of named ?? Object.keys(this.declaration.fields)) {
      const field = this.shown(name);
      const isReckoned = this.env.trusted || (field?.reckonedFor?.(this.env) ?? true);
      if (named && !isReckoned) throw new AccessError(this.refusal());
      if (field && isReckoned) values[name] = this.presentValue(field, record.get(name));
    }
    return values;
  }

  /** A many-to-one is read as its pair, a list without the records that the user may not read. */
  presentValue(field: Field, value: Value): Value {
    if (isToMany(field))
      return this.env
        .model(field.relation ?? '')
        .readable(value)
        .map(({ id }) => id);
    if (field.type !== 'many2one') return value ?? false;
    return this.env.model(field.relation ?? '').pairs(value)[0] ?? false;
  }

  pairs(ids: Value): [number, string][] {
    return this.browse(ids).map((record) => [record.id, record.name]);
  }

  nameSearch(name: Value, domain: Value, limit: Value = 100): [number, string][] {
    const found = this.search(domain).filter((record) => this.isCalled(record, String(name || '')));
    return page(found, { limit }).map((record) => [record.id, record.name]);
  }

  /** Whether a record is found under a name or a part of it. */
  isCalled(record: Rec, part: string): boolean {
    const wanted = part.toLowerCase();
    const searched = this.allows('read', record) ? this.declaration.searched.filter((name) => this.shown(name)) : [];
    return [record.name, ...searched.map((name) => record.text(name))].some((text) =>
      text.toLowerCase().includes(wanted),
    );
  }

  /** What a new record would hold: filled fields only, relations in the form in which they are written. */
  defaults(fields: Value): Values {
    const values: Values = {};
    for (const name of Array.isArray(fields) ? fields.map(String) : Object.keys(this.declaration.fields)) {
      const field = this.field(name);
      if (!field) continue;
      const value = this.env.context[`default_${name}`] ?? this.initial(name, field);
      if (isEmpty(value)) continue;
      if (field.type === 'many2one') values[name] = toId(value);
      else values[name] = isToMany(field) && !Array.isArray([value].flat()[0]) ? [[6, false, toIds(value)]] : value;
    }
    return values;
  }

  /** Records are shown unless somebody archives them. */
  private initial(name: string, { initial = name === 'active' || undefined }: Field): Value {
    return typeof initial === 'function' ? initial(this.env) : initial;
  }

  create(values: Values): Rec {
    const now = dateTimeText(new Date());
    const stamps = { create_uid: this.env.uid, write_uid: this.env.uid, create_date: now, write_date: now };
    const given = { ...this.defaults(undefined), ...values };
    this.demand('create', given);
    const link = this.declaration.lender;
    if (link && !given[link]) given[link] = this.env.model(this.field(link)?.relation ?? '').create(given).id;
    const record = new Rec(this, this.table.add(stamps).id);
    record.set(given);
    if (!this.allows('create', record, given)) throw new AccessError(this.refusal());
    if (!this.env.trusted) this.declaration.guard?.(record, 'create', given);
    return record;
  }

  write(ids: Value, values: Values): true {
    for (const id of toIds(ids)) {
      const record = new Rec(this, id).demand('write', values);
      record.set(values);
      // Nobody writes a record over to where they have no right.
      record.demand('write', values);
    }
    return true;
  }

  unlink(ids: Value): true {
    for (const record of toIds(ids).map((id) => new Rec(this, id).demand('unlink'))) remove(record);
    return true;
  }

  /**
   * What follows from a field that was changed in a form: of the fields that `wanted` names, those that now differ from
   * the values sent. Lists come as commands; of lines `wanted` names the fields too, as "order_line.tax_id". A `warning`
   * stands beside them.
   */
  onchange(values: Values, name: string, wanted: Values): { value: Values; warning?: Value } {
    this.demand('read');
    const { warning, ...changed } = this.declaration.changes?.[name]?.(values, this.env) ?? {};
    const entries = Object.entries(changed)
      .filter(([key, value]) => key in wanted && this.shown(key) && !isSame(this.shown(key)!, value, values[key]))
      .map(([key, value]): [string, Value] => {
        const field = this.field(key);
        if (field?.type === 'one2many') return [key, toldLines(key, value, wanted)];
        if (field && isToMany(field)) return [key, [[5], ...toIds(value).map((id) => [4, id])]];
        return [key, field ? this.presentValue(field, value) : value];
      });
    return { value: Object.fromEntries(entries), ...(warning && { warning }) };
  }

  /** The ids of the records whose many-to-one leads to the given one. */
  inverseIds({ relation = '', inverse = '' }: Field, id: number): number[] {
    const related = this.env.model(relation);
    const rows = related.table.where(inverse, id);
    const shown = related.field('active') ? rows.filter((row) => row['active'] !== false) : rows;
    return sorted(related.browse(shown.map((row) => row.id)), related.declaration.order).map((record) => record.id);
  }

  /** Numeric fields can be summed over groups. */
  isSummable(name: string): boolean {
    const field = this.shown(name);
    return name !== 'id' && field !== undefined && isNumber(field);
  }
}
