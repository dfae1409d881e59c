import type { OdooProvider } from '@core/server/odoo.provider';

/** The ids of the records that the user has made since one of them, the newest first. */
export function ownRecords(
  odoo: Pick<OdooProvider, 'call' | 'getContext'>,
  model: string,
  since: number,
  limit: number,
): Promise<number[]> {
  const own = [
    ['create_uid', '=', odoo.getContext().uid],
    ['id', '>', since],
  ];
  return odoo.call(model, 'search', [own, 0, limit, 'id desc']);
}
