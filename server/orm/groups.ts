/*
 * Splits the records that a search finds into groups and tells of each its value, count, totals
 * and a search that finds it again. Records are gathered under a plain key: the field's value, the
 * first day of a period as text, or false for none. The groups are then sorted and paged, and only
 * those on the page are described and summed. Key and search must agree on time zones, or a group
 * would open with other records than it counted.
 */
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
import { allOf } from './domain.ts';
import { UserError } from './errors.ts';
import { isToMany, type Field } from './fields.ts';
import type { Model } from './model.ts';
import { page, placesOf, type Page } from './order.ts';
import type { Rec } from './record.ts';
import { compare, isEmpty, rounded, type Value, type Values } from './values.ts';

/** One group: what the client shows for it, and the search that finds its records again. */
interface Group {
  value: Value;
  domain: Value[];
}

/** The groups of all matching records, by one field or by a period of a date ("date_begin:month"). */
export function readGroup(model: Model, domain: Value, fields: Value, term: string, options: Page): Values[] {
  const [name, asked = ''] = term.split(':');
  // "amount:sum" counts as "amount"; what follows the colon is not used.
  const names = (Array.isArray(fields) ? fields : []).map((one) => String(one).split(':')[0]);
  const sums = names.filter((sum) => sum !== name && model.isSummable(sum));
  const totals = (records: Rec[]): Values =>
    Object.fromEntries(sums.map((sum) => [sum, records.length > 0 && totalOf(records, sum)]));
  const found = model.search(domain);
  if (!term) return [{ __count: found.length, __domain: allOf(domain), ...totals(found) }];
  const field = model.shown(name);
  // A list is refused because its record would belong to several groups. Without named fields, any
  // single-valued field will do.
  if (!field || isToMany(field) || (names.length && !names.includes(name))) {
    throw new UserError(`Invalid grouping "${term}" of ${model.name}: it must be a single value among the fields read`);
  }
  const period = isPeriod(asked) ? asked : 'month';
  // A Map tells keys apart by identity, so `keyOf` gives dates as text: two equal Date objects
  // would make two groups.
  const members = Map.groupBy(found, (record) => keyOf(record, name, field, period));
  const related = field.relation ? model.env.model(field.relation) : undefined;
  // Added before sorting, so that empty groups take their place among the others.
  for (const { id } of (field.allGroups && related?.search()) || []) if (!members.has(id)) members.set(id, []);
  const places = related && placesOf(related, [...members.keys()]);
  const placeOf = (key: Value): Value => (places ? places.get(key) : key);
  const groups = [...members].sort(([a], [b]) => compare(placeOf(a), placeOf(b)));
  return page(groups, options).map(([key, records]) => {
    const group = describe(model, name, field, period, key);
    return {
      [term]: group.value,
      [`${name}_count`]: records.length,
      __domain: allOf(group.domain, domain),
      ...totals(records),
    };
  });
}

function totalOf(records: Rec[], name: string): number {
  const sum = records.reduce((total, record) => total + record.number(name), 0);
  // The mean is taken over all records of the group, those with 0 included: 4 and 0 give 2.
  return rounded(records[0]?.model.field(name)?.mean ? sum / records.length : sum);
}

const isDate = (field: Field): boolean => field.type === 'date' || field.type === 'datetime';

/** Where a record belongs. */
function keyOf(record: Rec, name: string, field: Field, period: Period): Value {
  const value = record.get(name);
  if (isEmpty(value)) return false;
  if (!isDate(field)) return value;
  // A month is the month of the user's own clocks.
  const moment = parseDate(String(value));
  // For a user two hours ahead of UTC, 23:30 on 31 March is already April. A plain date has no
  // time to shift.
  const local = field.type === 'datetime' ? toZone(moment, record.env.timeZone) : moment;
  return dateText(periodStart(local, period));
}

function describe(model: Model, name: string, field: Field, period: Period, key: Value): Group {
  if (key && isDate(field)) return describePeriod(model, name, field, period, String(key));
  // The client is shown a many-to-one as its pair, while the search keeps the bare id. Dates
  // without a value come here too, with false as key.
  return { value: model.presentValue(field, key), domain: [[name, '=', key]] };
}

/** The search that finds a period again speaks UTC. */
function describePeriod({ env }: Model, name: string, field: Field, period: Period, key: string): Group {
  const start = parseDate(key);
  // Turns local midnight back into UTC: two hours ahead, April begins at 22:00:00 on 31 March. The
  // full time also keeps the search from adding its own.
  const bound = (day: Date): string =>
    field.type === 'datetime' ? dateTimeText(fromZone(day, env.timeZone)) : dateText(day);
  return {
    value: periodLabel(start, period, env.language),
    domain: [
      [name, '>=', bound(start)],
      [name, '<', bound(periodStart(start, period, 1))],
    ],
  };
}
