import type { OdooProvider } from '@core/server/odoo.provider';
import type { FieldList, IdNamePair } from '@core/server/types';
import { change } from '../live-record';
import { readRecords } from './read-records';
import { linkedIds } from './relation-commands';

/** Where the lines of one kind of order or invoice are, and which of their fields holds the taxes. */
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
  nameTaxes(odoo, lines, taxes).catch(console.error);
  return lines;
}

async function nameTaxes<L extends object>(
  odoo: Pick<OdooProvider, 'call'>,
  lines: L[],
  taxes: keyof L,
): Promise<void> {
  const ids = [...new Set(lines.flatMap((line) => linkedIds(line[taxes])))];
  if (!ids.length) return;
  const names = new Map(await odoo.call<IdNamePair[]>('account.tax', 'name_get', [ids], {}, true));
  for (const line of lines) {
    change(line, { [taxes]: linkedIds(line[taxes]).map((id) => [id, names.get(id) ?? '']) } as Partial<L>);
  }
}
