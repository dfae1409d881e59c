import type { OdooProvider } from '@core/server/odoo.provider';
import type { Domain } from '@core/server/types';
import { callButton } from './button-call';

const IDS_AS_TEXT = /^\s*\[\s*\(\s*(['"])id\1\s*,\s*(['"])in\2\s*,\s*\[(?<ids>[\d\s,]*)\]\s*\)\s*\]\s*$/;

/**
 * The domain of one order's invoices, as the server's action tells it; a single one is looked for within `base`. An
 * answer that can't be read selects nothing: other invoices must never pass for this order's.
 */
export async function invoicesOfOrder(
  odoo: Pick<OdooProvider, 'sendRequest' | 'getContext'>,
  model: string,
  id: number,
  base: Domain,
): Promise<Domain> {
  const context = { params: { model, _push_me: false }, show_sale: true };
  const { res_id = 0, domain } = (await callButton(odoo, model, 'action_view_invoice', id, context)) ?? {};
  if (res_id > 0) return [...base, ['id', '=', res_id]];
  if (Array.isArray(domain) && domain.length) return domain as Domain;
  const listed = typeof domain === 'string' ? IDS_AS_TEXT.exec(domain)?.groups?.['ids'] : undefined;
  return [['id', 'in', listed?.match(/\d+/g)?.map(Number) ?? []]];
}
