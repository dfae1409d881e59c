import {
  dateText,
  dateTimeText,
  fromZone,
  isPeriod,
  parseDate,
  periodLabel,
  periodStart,
  toZone,
  type Period,
} from './dates.ts';
import { isRelation, isToMany, type Field } from './fields.ts';
import type { Model } from './model.ts';
import { page, type Page } from './order.ts';
import type { Rec } from './record.ts';
import { compare, isEmpty, rounded, toIds, type Value, type Values } from './values.ts';

/** One group: what the client shows for it, what it is sorted by, and the search that finds its records again. */
interface Group {
  value: Value;
  sortedBy: Value;
  domain: Value[];
}

/** The groups of all matching records, by one field or by a period of a date ("date_begin:month"). */
export function readGroup(model: Model, domain: Value, fields: Value, term: string, options: Page): Values[] {
  const [name, asked = ''] = term.split(':');
  const field = model.field(name);
  if (!field) return [];
  const period = isPeriod(asked) ? asked : 'month';
  const members = new Map<Value, Rec[]>();
  for (const record of model.search(domain)) {
    for (const key of keysOf(record, name, field, period)) {
      const group = members.get(key);
      if (group) group.push(record);
      else members.set(key, [record]);
    }
  }
  const sums = (Array.isArray(fields) ? fields : [])
    .map((sum) => String(sum).split(':')[0])
    .filter((sum) => sum !== name && model.isSummable(sum));
  const groups = [...members].map(([key, records]) => ({ ...describe(model, name, field, period, key), records }));
  groups.sort((a, b) => compare(a.sortedBy, b.sortedBy));
  return page(groups, options).map((group) => ({
    [term]: group.value,
    [`${name}_count`]: group.records.length,
    __domain: [...(Array.isArray(domain) ? domain : []), ...group.domain],
    ...Object.fromEntries(sums.map((sum) => [sum, totalOf(group.records, sum)])),
  }));
}

function totalOf(records: Rec[], name: string): number {
  const sum = records.reduce((total, record) => total + record.number(name), 0);
  return rounded(records[0]?.model.field(name)?.mean ? sum / records.length : sum);
}

const isDate = (field: Field): boolean => field.type === 'date' || field.type === 'datetime';

/** Where a record belongs: one group, or for a list one for each entry. */
function keysOf(record: Rec, name: string, field: Field, period: Period): Value[] {
  const value = record.get(name);
  if (isToMany(field)) return toIds(value).length ? toIds(value) : [false];
  if (isEmpty(value)) return [false];
  if (!isDate(field)) return [value];
  // A month is the month of the user's own clocks.
  const moment = parseDate(String(value));
  const local = field.type === 'datetime' ? toZone(moment, record.env.timeZone) : moment;
  return [dateText(periodStart(local, period))];
}

function describe(model: Model, name: string, field: Field, period: Period, key: Value): Group {
  const plain = { value: key, sortedBy: key === true ? 1 : key, domain: [[name, '=', key]] };
  if (key === false) return plain;
  if (isRelation(field)) {
    const pair = model.env.model(field.relation ?? '').pairs(key)[0] ?? false;
    return { ...plain, value: pair, sortedBy: pair && pair[1] };
  }
  return isDate(field) ? describePeriod(model, name, field, period, String(key)) : plain;
}

/** The search that finds a period again speaks UTC. */
function describePeriod({ env }: Model, name: string, field: Field, period: Period, key: string): Group {
  const start = parseDate(key);
  const bound = (day: Date): string =>
    field.type === 'datetime' ? dateTimeText(fromZone(day, env.timeZone)) : dateText(day);
  return {
    value: periodLabel(start, period, env.language),
    sortedBy: key,
    domain: [
      [name, '>=', bound(start)],
      [name, '<', bound(periodStart(start, period, 1))],
    ],
  };
}
