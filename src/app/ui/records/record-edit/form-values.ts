import type { IdNamePair } from '@core/server/types';
import { DateTool } from '@core/tools/date-tool';
import { dayjs } from '@core/tools/dates';
import type { DateKind, EditTable } from './edit-table';

export type FormRecord = Record<string, unknown>;

const SAVE_FORMS = { minute: 'YYYY-MM-DD HH:mm:00', second: 'YYYY-MM-DD HH:mm:ss' };

export const isFilled = (value: unknown) => (Array.isArray(value) ? value.length > 0 : !!value);

/** A record or defaults as the form holds them: texts are texts, and times are local. */
export function toForm(record: FormRecord, { texts = [], dates = {}, lookups }: EditTable): FormRecord {
  const form = { ...record };
  for (const field of texts) if (!form[field] || form[field] === 'false') form[field] = '';
  for (const [field, kind] of Object.entries(dates)) {
    if (kind !== 'day' && form[field])
      form[field] = dayjs
        .utc(form[field] as string)
        .local()
        .format(SAVE_FORMS.second);
  }
  for (const [field, { multiple }] of Object.entries(lookups)) if (multiple) form[field] = idsOf(form[field]);
  return form;
}

/** Defaults may name linked records by a command: [[6, false, ids]]. */
function idsOf(value: unknown): unknown {
  const [command] = Array.isArray(value) ? (value as unknown[]) : [];
  return Array.isArray(command) && command.length === 3 && command[0] === 6 ? command[2] : value;
}

/** What a form holds as the server takes it: ids for what was chosen, times in UTC, false for a missing date. */
export function toServer(form: FormRecord, { dates = {}, lookups }: EditTable): FormRecord {
  const record = structuredClone(form);
  for (const [field, kind] of Object.entries(dates)) record[field] = savedDate(record[field], kind);
  for (const [field, { multiple }] of Object.entries(lookups)) {
    if (multiple) record[field] = ((record[field] || []) as (number | IdNamePair)[]).map(idOf);
    else if (record[field] === undefined) delete record[field];
    else record[field] = idOf(record[field]);
  }
  return record;
}

const idOf = (chosen: unknown): unknown => (Array.isArray(chosen) ? (chosen as unknown[])[0] : chosen);

function savedDate(value: unknown, kind: DateKind): string | false {
  if (!value || !DateTool.isValid(value)) return false;
  return kind === 'day'
    ? String(value).slice(0, 10)
    : dayjs(value as string)
        .utc()
        .format(SAVE_FORMS[kind]);
}
