/*
 * Drives a server wizard in three calls: create it, read it back, press its button. Each call
 * waits for the one before and needs its result, so a rejection stops the rest and reaches the
 * caller.
 */
import type { OdooProvider } from '@core/server/odoo.provider';
import { saved } from '@core/server/results';
import type { RecordRow } from '@core/server/types';
import { names } from '../names';
import { activeRecord, callButton } from './button-call';

const WIZARD = 'sale.advance.payment.inv';
const WIZARD_FIELDS = names(`
  count product_id deposit_taxes_id advance_payment_method amount deposit_account_id display_name __last_update
`);
const WHOLE_ORDER = {
  advance_payment_method: 'all',
  product_id: false,
  amount: 0,
  deposit_account_id: false,
  deposit_taxes_id: [],
};

/** Has the server draft an invoice for all that is left to invoice of a sales order. A failed step is the last. */
export async function invoiceOrder(
  odoo: Pick<OdooProvider, 'call' | 'sendRequest' | 'getContext'>,
  id: number,
): Promise<void> {
  // The wizard's values name no order; this context does, so both the creation and the button
  // press carry it.
  const context = activeRecord('sale.order', id);
  const created = await saved(odoo.call(WIZARD, 'create', [WHOLE_ORDER], { context }));
  const read = await odoo.call<RecordRow[]>(WIZARD, 'search_read', [[['id', 'in', [created]]], WIZARD_FIELDS]);
  const wizard = read[0]?.id;
  // An empty read gives no id, and the button needs one.
  if (!wizard) throw new Error('The wizard is gone.');
  const params = { id, model: 'data.order', _push_me: false };
  await callButton(odoo, WIZARD, 'create_invoices', wizard, { params, ...context });
}
