import type { OdooProvider } from '@core/server/odoo.provider';
import type { Domain } from '@core/server/types';
import { callButton, domainOf } from './button-call';

/** The domain of one order's invoices, as the server's action tells it; a single one is looked for within `base`. */
export async function invoicesOfOrder(
  odoo: Pick<OdooProvider, 'sendRequest' | 'getContext'>,
  model: string,
  id: number,
  base: Domain,
): Promise<Domain> {
  const context = { params: { model, _push_me: false }, show_sale: true };
  const reply = await callButton(odoo, model, 'action_view_invoice', id, context);
  return reply?.res_id && reply.res_id > 0 ? [...base, ['id', '=', reply.res_id]] : domainOf(reply);
}
