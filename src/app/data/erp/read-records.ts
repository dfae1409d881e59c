import type { OdooProvider } from '@core/server/odoo.provider';
import type { FieldsOf } from '../names';

/** What a read carries beside the session's context. */
export interface ReadOptions {
  context?: Record<string, unknown>;
  asAdmin?: boolean;
}

/** The records with these ids, whole when no fields are named. No ids give none, without a request. */
export async function readRecords<T>(
  odoo: Pick<OdooProvider, 'call'>,
  model: string,
  ids: readonly number[] | false | undefined,
  fields?: FieldsOf<T>,
  { context, asAdmin }: ReadOptions = {},
): Promise<T[]> {
  if (!ids || !ids.length) return [];
  return odoo.call<T[]>(model, 'read', fields ? [ids, fields] : [ids], context ? { context } : {}, asAdmin);
}

/** One record; undefined when it is gone. */
export async function readRecord<T>(
  odoo: Pick<OdooProvider, 'call'>,
  model: string,
  id: number,
  fields?: FieldsOf<T>,
  options?: ReadOptions,
): Promise<T | undefined> {
  return (await readRecords<T>(odoo, model, [id], fields, options))[0];
}
