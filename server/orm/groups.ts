import { dateText, dateTimeText, fromZone, isPeriod, parseDate, periodLabel, periodStart, toZone } from './dates.ts';
import { isRelation, isToMany, type Field } from './fields.ts';
import type { Model } from './model.ts';
import { page, type Page } from './order.ts';
import type { Rec } from './record.ts';
import { compare, isEmpty, rounded, toIds, type Value, type Values } from './values.ts';

/** One group of records: what the client shows for it, what it is sorted by, and the search that finds it again. */
interface Group {
  value: Value;
  sortedBy: Value;
  domain: Value[];
  records: Rec[];
}

/** The groups of all matching records, by one field or by a period of a date ("date_begin:month"). */
export function readGroup(model: Model, domain: Value, fields: Value, term: string, options: Page): Values[] {
  const [name, period] = term.split(':');
  const field = model.field(name);
  if (!field) return [];
  const groups = new Map<Value, Group>();
  for (const record of model.search(domain)) {
    const value = record.get(name);
    for (const key of isToMany(field) && toIds(value).length ? toIds(value) : [isToMany(field) ? false : value]) {
      const group = describe(model, name, field, period, key);
      const id = JSON.stringify(group.domain);
      if (!groups.has(id)) groups.set(id, group);
      groups.get(id)?.records.push(record);
    }
  }
  const sums = (Array.isArray(fields) ? fields : [])
    .map((sum) => String(sum).split(':')[0])
    .filter((sum) => sum !== name && model.isSummable(sum));
  const rows = [...groups.values()].sort((a, b) => compare(a.sortedBy, b.sortedBy));
  return page(rows, options).map((group) => ({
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

function describe(model: Model, name: string, field: Field, period: string | undefined, key: Value): Group {
  if (isRelation(field)) {
    const pair = model.env.model(field.relation ?? '').pairs(key)[0];
    if (!pair) return { value: false, sortedBy: false, domain: [[name, '=', false]], records: [] };
    return { value: pair, sortedBy: pair[1], domain: [[name, '=', pair[0]]], records: [] };
  }
  if (field.type === 'date' || field.type === 'datetime') return describePeriod(model, name, field, period, key);
  const value = field.type === 'boolean' ? Boolean(key) : isEmpty(key) ? false : key;
  return { value, sortedBy: value === true ? 1 : value, domain: [[name, '=', value]], records: [] };
}

/** A month is the month of the user's own clocks, while the search that finds it again speaks UTC. */
function describePeriod(model: Model, name: string, field: Field, asked: string | undefined, key: Value): Group {
  if (!key) return { value: false, sortedBy: false, domain: [[name, '=', false]], records: [] };
  const { timeZone, language } = model.env;
  const period = asked && isPeriod(asked) ? asked : 'month';
  const hasTime = field.type === 'datetime';
  const moment = parseDate(String(key));
  const local = hasTime ? toZone(moment, timeZone) : moment;
  const bound = (later: number): string => {
    const start = periodStart(local, period, later);
    return hasTime ? dateTimeText(fromZone(start, timeZone)) : dateText(start);
  };
  return {
    value: periodLabel(periodStart(local, period), period, language),
    sortedBy: bound(0),
    domain: [
      [name, '>=', bound(0)],
      [name, '<', bound(1)],
    ],
    records: [],
  };
}
