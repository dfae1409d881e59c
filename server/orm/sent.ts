import { isCommand, type Command } from './commands.ts';
import { parseDate } from './dates.ts';
import type { Words } from './env.ts';
import { CodeError, ValidationError } from './errors.ts';
import { isToMany, type Field } from './fields.ts';
import type { Model } from './model.ts';
import { isEmpty, toId, toIds, valuesOf, type Value, type Values } from './values.ts';

const INVALID: Words = { es: 'Valor no válido', en: 'Invalid value', zh: '無效的值' };
const MISSING: Words = { es: 'Falta un campo obligatorio', en: 'A required field is not set', zh: '必填字段未填寫' };

/** One field of the records that a client writes. */
interface Place {
  model: Model;
  name: string;
  field: Field;
  ids: Value;
}

function refuse({ model, name }: Place, words: Words): never {
  throw new ValidationError(`${model.env.say(words)}: ${model.name}, ${name}`);
}

/**
 * What counts of the values that a client sent for some records; what the real server refuses ends in an error. The
 * server's own code isn't held to this, and may give a list as plain ids.
 */
export function sentChange(model: Model, ids: Value, sent: Value): Values {
  const values: Values = {};
  for (const [name, value] of Object.entries(valuesOf(sent))) {
    const field = model.field(name);
    if (field?.visibleTo && !model.shown(name)) continue;
    const isWritten = field && !field.fixed && (!field.compute || field.set);
    values[name] = isWritten ? checked({ model, name, field, ids }, value) : value;
  }
  return values;
}

/** The same for a new record, which takes defaults too; `link` is what its owner will fill. */
export function sentNew(model: Model, sent: Value, link = ''): Values {
  const given = valuesOf(sent);
  const fields = Object.keys(model.declaration.fields).filter((name) => name !== link && !(name in given));
  const asked = fields.filter((name) => `default_${name}` in model.env.context);
  const required = fields.filter((name) => model.field(name)?.required);
  // What the context asks for and what is required meet the same rules as what was sent.
  const unset = Object.fromEntries(required.map((name) => [name, false]));
  sentChange(model, [], { ...unset, ...model.defaults([...asked, ...required]) });
  return sentChange(model, [], Object.fromEntries(Object.entries(given).filter(([name]) => name !== link)));
}

function checked(place: Place, value: Value): Value {
  const { field } = place;
  if (isToMany(field)) return commands(place, value);
  if (value === false || value === null || (field.type === 'many2one' && !value)) {
    return field.required ? refuse(place, MISSING) : false;
  }
  if (field.type === 'many2one') return linked(place, [value])[0];
  return fits(field, value) ? value : refuse(place, INVALID);
}

function fits({ type, choices }: Field, value: Value): boolean {
  if (choices) return value === '' || choices.includes(String(value));
  if (type === 'integer' || type === 'float') return typeof value !== 'object' && !Number.isNaN(Number(value));
  if (type !== 'date' && type !== 'datetime') return true;
  const isDate = typeof value === 'string' && /^\d{4}-\d\d-\d\d/.test(value);
  return isDate && !Number.isNaN(parseDate(value.slice(0, type === 'date' ? 10 : 19)).getTime());
}

/** Bare ids of records that exist. Nobody makes a new link to a record that they can't read: its pair would name it. */
function linked(place: Place, targets: Value[]): number[] {
  const { model, name, field, ids } = place;
  const related = model.env.model(field.relation ?? '');
  const held = model.browse(ids).flatMap((record) => toIds(record.get(name)));
  return targets.map((target) => {
    const [record] = Array.isArray(target) ? [] : related.browse(target);
    if (!record) refuse(place, INVALID);
    return held.includes(record.id) ? record.id : record.demand('read').id;
  });
}

/** A relation travels as a list of commands, whose ids are bare. */
function commandsOf({ model, name }: Omit<Place, 'ids'>, value: Value): Command[] {
  if (isEmpty(value)) return [];
  if (!Array.isArray(value) || !value.every(isCommand)) {
    throw new CodeError(`Wrong value for ${model.name}.${name}: ${JSON.stringify(value)}`);
  }
  const ids = value.flatMap(([code, id, content]) => (code === 6 && Array.isArray(content) ? content : [id]));
  if (ids.some(Array.isArray)) throw new CodeError("unhashable type: 'list'");
  return value;
}

/** A form that asks what follows may be half filled, but its relations are as strict as those of a write. */
export function checkForm(model: Model, values: Value): void {
  for (const [name, value] of Object.entries(valuesOf(values))) {
    const field = model.field(name);
    if (!field || !isToMany(field)) continue;
    const related = model.env.model(field.relation ?? '');
    for (const [, , content] of commandsOf({ model, name, field }, value)) checkForm(related, content);
  }
}

function commands(place: Place, value: Value): Value[] {
  const related = place.model.env.model(place.field.relation ?? '');
  return commandsOf(place, value).map((command) => {
    const [code, target, content] = command;
    if (code === 0) return [0, false, sentNew(related, content, place.field.inverse)];
    if (code === 1) return [1, target, sentChange(related, toId(target), content)];
    if (code === 4) return [4, ...linked(place, [target])];
    return code === 6 ? [6, false, linked(place, isEmpty(content) ? [] : [content].flat())] : command;
  });
}
