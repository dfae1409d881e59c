import type { OdooProvider } from '@core/server/odoo.provider';
import type { FieldList, IdNamePair } from '@core/server/types';
import { change } from '../live-record';
import { readRecords } from './read-records';
import { linkedIds } from './relation-commands';

/** Where the lines of one kind of order are, and which of their fields holds the taxes. */
export interface LineSource<L> {
  model: string;
  fields: FieldList;
  taxes: keyof L & string;
}

/** Gives the lines as soon as they are read. Their taxes turn from ids into pairs later: read them of `live(line)`. */
export async function readOrderLines<L extends object>(
  odoo: Pick<OdooProvider, 'call'>,
  { model, fields, taxes }: LineSource<L>,
  ids: readonly number[],
): Promise<L[]> {
  const lines = await readRecords<L>(odoo, model, ids, fields, { asAdmin: true });
  void nameTaxes(lines, taxes, (taxIds) => odoo.call('account.tax', 'name_get', [taxIds], {}, true));
  return lines;
}

/** Turns the ids of the lines' taxes into pairs, with one read for all. Where that fails, they stay ids. */
export async function nameTaxes<L extends object>(
  lines: readonly L[],
  taxes: keyof L,
  readNames: (ids: number[]) => Promise<IdNamePair[]>,
): Promise<void> {
  const ids = [...new Set(lines.flatMap((line) => linkedIds(line[taxes])))];
  if (!ids.length) return;
  try {
    const names = new Map(await readNames(ids));
    for (const line of lines) {
      change(line, { [taxes]: linkedIds(line[taxes]).map((id) => [id, names.get(id) ?? '']) } as Partial<L>);
    }
  } catch (failure) {
    console.error(failure);
  }
}
