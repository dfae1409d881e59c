/*
 * Compiles a search in prefix notation into one function that tells whether a record matches. The
 * terms are resolved once, up front: paths become nested tests on related models, negated
 * operators become the reverse of their positive form, and `child_of` becomes a set of ids. What
 * remains for each record is a lookup or a comparison that ends in `compares`. Bad fields and
 * malformed searches therefore fail while the test is built, but an unknown operator fails only
 * when a record is compared.
 */
import { UserError } from './errors.ts';
import { isNumber, isRelation, isToMany, type Field } from './fields.ts';
import type { Model } from './model.ts';
import type { Rec } from './record.ts';
import { isEmpty, toId, toIds, toNumber, type Value } from './values.ts';

type Test = (record: Rec) => boolean;
type Term = [path: Value, operator: string, value: Value];

const isTerm = (item: Value): item is Term => Array.isArray(item) && item.length === 3 && typeof item[1] === 'string';

/** Whether a search speaks of a field, at the start of a path. */
export const namesField = (domain: Value, name: string): boolean =>
  Array.isArray(domain) && domain.some((item) => isTerm(item) && String(item[0]).split('.')[0] === name);

/** Searches joined into one in which every "and" is spelled out. */
export function allOf(...domains: Value[]): Value[] {
  // Each "&" or "|" joins two operands into one, so n terms need n - 1 of them; "!" changes no
  // count. [a, b] with ["|", c, d] has 4 terms and 1 operator, so 3 loose operands and two "&" in
  // front: & & a b | c d. An empty search gives -1, which the maximum turns into no operator.
  const items = domains.flatMap((domain) => (Array.isArray(domain) ? domain : []));
  const loose = items.filter(isTerm).length - items.filter((item) => item === '&' || item === '|').length;
  return [...Array<Value>(Math.max(loose - 1, 0)).fill('&'), ...items];
}

/** Turns a search into a test for one record. Terms that no prefix operator takes are joined by "and". */
export function matcher(model: Model, domain: Value): Test {
  const tests: Test[] = [];
  const take = (): Test => {
    const test = tests.pop();
    if (!test) throw new UserError(`Invalid domain: ${JSON.stringify(domain)}`);
    return test;
  };
  // Read from the end, an operator finds its operands already on the stack. The copy keeps
  // `reverse` from changing the caller's list. A domain that isn't a list leaves no tests and so
  // matches every record.
  for (const item of Array.isArray(domain) ? [...domain].reverse() : []) {
    if (item === '&' || item === '|') {
      // The top of the stack is the operand written first: ["|", a, b] pushes b, then a, so a is
      // tried before b.
      const [first, second] = [take(), take()];
      tests.push(
        item === '&' ? (record) => first(record) && second(record) : (record) => first(record) || second(record),
      );
    } else if (item === '!') {
      const test = take();
      tests.push((record) => !test(record));
    } else if (isTerm(item)) {
      tests.push(termTest(model, item));
    } else {
      throw new UserError(`Invalid domain: ${JSON.stringify(domain)}`);
    }
  }
  // What is left on the stack lies in reverse; this restores the written order for the joining
  // "and".
  tests.reverse();
  return (record) => tests.every((test) => test(record));
}

const OPPOSITES: Record<string, string> = {
  '!=': '=',
  '<>': '=',
  'not in': 'in',
  'not ilike': 'ilike',
  'not like': 'like',
};

function termTest(model: Model, [path, operator, value]: Term): Test {
  // [1, "=", 1] and [0, "=", 1] are how the server writes "always" and "never".
  if (typeof path === 'number') return () => path === value;
  const [name, ...rest] = String(path).split('.');
  // `shown` makes a field hidden from this user fail just like one that doesn't exist, so a search
  // can't probe it.
  const field = model.shown(name);
  if (!field || (rest.length && !isRelation(field))) {
    throw new UserError(`Invalid field "${String(path)}" in a search of ${model.name}`);
  }
  // The rest of the path is kept: if x is searched as "a.b", then "x.c" goes on as "a.b.c".
  if (field.searches) return termTest(model, [[field.searches, ...rest].join('.'), operator, value]);
  // Comes before the negation below, so that applies to the last step only: "lines.qty" != 5 holds
  // for quantities 5 and 6, because one line differs. Only related records that the user may read
  // count.
  if (rest.length) {
    const inner = termTest(model.env.model(field.relation ?? ''), [rest.join('.'), operator, value]);
    return (record) => record.readable(name).some(inner);
  }
  // Reversing the whole positive test means that on a list "!=" and "not in" ask that no held
  // record matches, and that records without a value match too.
  const opposite = OPPOSITES[operator];
  if (opposite) {
    const test = termTest(model, [name, opposite, value]);
    return (record) => !test(record);
  }
  if (isRelation(field)) return relationTest(model.env.model(field.relation ?? ''), name, field, operator, value);
  if (name === 'id') return idTest(model, operator, value);
  return valueTest(name, field, operator, value);
}

function idTest(model: Model, operator: string, value: Value): Test {
  if (operator === 'child_of') {
    const family = descendants(model, value);
    return (record) => family.has(record.id);
  }
  if (operator === '=' || operator === 'in') {
    const ids = new Set(toIds(value));
    return (record) => ids.has(record.id);
  }
  // Typed as an integer so that "<" and ">" compare ids as numbers, not as text.
  return valueTest('id', { type: 'integer' }, operator, value);
}

/** A relation compared with false, an id, a list of ids, or a part of a name. */
function relationTest(related: Model, name: string, field: Field, operator: string, value: Value): Test {
  // What a read would tell: the pair of any many-to-one, and of a list the records that the user may read.
  const heldBy = (record: Rec): Rec[] => (isToMany(field) ? record.readable(name) : record.many(name));
  if (operator === 'child_of') {
    const family = descendants(related, value);
    return (record) => heldBy(record).some(({ id }) => family.has(id));
  }
  if (operator === 'ilike' || operator === 'like') {
    // An empty text is part of every name, so it matches any record that holds something.
    return (record) => heldBy(record).some((one) => related.isCalled(one, String(value || '')));
  }
  // Other operators compare the id of the first held record, with 0 standing for none.
  if (operator !== '=' && operator !== 'in') return (record) => numberTest(operator, heldBy(record)[0]?.id ?? 0, value);
  const ids = new Set(toIds(value));
  // Strings that aren't ids must equal the whole name, unlike with "ilike".
  const texts = [value].flat().filter((item) => typeof item === 'string' && item && toId(item) === undefined);
  // Decides for records that hold nothing. [false, 3] accepts them beside those that hold 3; an
  // empty list accepts them with "=", but with "in" it matches nothing.
  const wantsEmpty = Array.isArray(value) ? value.some(isEmpty) || (operator === '=' && !value.length) : isEmpty(value);
  return (record) => {
    const held = heldBy(record);
    return held.length
      ? held.some((one) => ids.has(one.id) || (texts.length > 0 && texts.includes(one.name)))
      : wantsEmpty;
  };
}

/** The ids of the given records and of all below them. */
function descendants(model: Model, value: Value): Set<number> {
  // A text that is no id names the roots, found among the records this user can search.
  const named = typeof value === 'string' && toId(value) === undefined;
  const roots = named ? model.search().filter((record) => model.isCalled(record, value)) : model.browse(value);
  const family = new Set(roots.map((record) => record.id));
  if (!model.field(model.declaration.parent)) return family;
  // A Set's loop also visits ids added while it runs, so this walks the whole tree: from 1 with
  // child 2 and grandchild 3 it ends at {1, 2, 3}. An id already present isn't added again, so a
  // circle of parents ends too.
  for (const id of family) {
    for (const child of model.table.where(model.declaration.parent, id)) family.add(child.id);
  }
  return family;
}

function valueTest(name: string, field: Field, operator: string, value: Value): Test {
  if (operator === 'in') {
    // Each item follows the rules of "=", so an empty item finds records without a value.
    const tests = [value].flat().map((one) => valueTest(name, field, '=', one));
    return (record) => tests.some((test) => test(record));
  }
  if (operator === 'ilike' || operator === 'like') {
    const fold = (text: string): string => (operator === 'ilike' ? text.toLowerCase() : text);
    const part = fold(String(value || ''));
    return (record) => fold(record.text(name)).includes(part);
  }
  // Compared as 0 and 1, so a field never filled counts as false.
  if (field.type === 'boolean')
    return (record) => numberTest(operator, Number(Boolean(record.get(name))), truth(value));
  if (isNumber(field)) return (record) => numberTest(operator, record.number(name), value);
  const text = String(value || '');
  // A date is held as 10 characters and compared as text, so a time in the bound is cut off.
  const bound = field.type === 'datetime' ? withTime(operator, text) : field.type === 'date' ? text.slice(0, 10) : text;
  return (record) => textTest(operator, record.text(name), bound);
}

const truth = (value: Value): number =>
  Number(Boolean(value) && value !== '0' && String(value).toLowerCase() !== 'false');

/** A day without a time means its start for ">=" and "<", its end for "<=" and ">". */
function withTime(operator: string, bound: string): string {
  if (bound.length !== 10) return bound;
  // "<=" with 2024-03-05 becomes 2024-03-05 23:59:59 and takes in 14:00 that day. "=" gets
  // midnight, so a bare day equals only that moment.
  return bound + (operator === '<=' || operator === '>' ? ' 23:59:59' : ' 00:00:00');
}

function numberTest(operator: string, held: number, value: Value): boolean {
  return compares(operator, held - toNumber(value));
}

// A field without a value is neither before nor after anything.
function textTest(operator: string, held: string, value: string): boolean {
  // "=" is let through so that a search for false finds the empty fields.
  if (operator !== '=' && (!held || !value)) return false;
  return compares(operator, held === value ? 0 : held < value ? -1 : 1);
}

function compares(operator: string, difference: number): boolean {
  switch (operator) {
    case '=':
      return difference === 0;
    case '<':
      return difference < 0;
    case '<=':
      return difference <= 0;
    case '>':
      return difference > 0;
    case '>=':
      return difference >= 0;
    default:
      // "in", "like" and the negated operators are resolved before this point; reaching it takes a
      // record to compare.
      throw new UserError(`Unknown operator "${operator}" in a search`);
  }
}
