/*
 * Checks which domain follows from each shape of the server's reply: a single record, a domain as
 * a list or as Python text, and replies that name no records, which must select none rather than
 * everybody's invoices.
 */
import type { OdooProvider } from '@core/server/odoo.provider';
import type { Domain } from '@core/server/types';
import { describe, expect, it } from 'vitest';
import { invoicesOfOrder } from './order-invoices';

const BASE: Domain = [['type', '=', 'out_invoice']];
/**
 * Without ids this is the domain that matches nothing, as in `only()` below.
 */
const only = (...ids: number[]) => [['id', 'in', ids]];

describe('the invoices of an order', () => {
  // A positive `res_id` wins over the domain beside it. The bare name `active_ids` isn't JSON once
  // translated, so that text can't be read.
  it.each([
    [{ res_id: 7, domain: "[('type','in',('out_invoice',))]" }, [...BASE, ['id', '=', 7]]],
    [{ res_id: 0, domain: only(7, 8) }, only(7, 8)],
    [{ res_id: 0, domain: "[('id', 'in', [7, 8])]" }, only(7, 8)],
    [{ domain: '[("id","in",[9,])]' }, only(9)],
    [{ res_id: 0, domain: "[('id', 'in', [])]" }, only()],
    [{ domain: "[('id', 'not in', [7])]" }, only()],
    [
      { domain: "[('partner_id', 'child_of', (7,)), ('name', '!=', 'O\\'Hara'), ('active', '=', True)]" },
      [
        ['partner_id', 'child_of', [7]],
        ['name', '!=', "O'Hara"],
        ['active', '=', true],
      ],
    ],
    [{ domain: "[('type','in',('out_invoice',))]" }, only()],
    [{ domain: "[('id', 'in', active_ids)]" }, only()],
    [{ res_id: false, domain: [] }, only()],
    [{ type: 'ir.actions.act_window_close' }, only()],
    [false, only()],
  ])('%j selects %j', async (reply, domain) => {
    // Gives the row's reply whatever is asked, so the request itself isn't checked.
    const odoo = { getContext: () => ({ uid: 2 }), sendRequest: async () => reply } as unknown as OdooProvider;
    expect(await invoicesOfOrder(odoo, 'sale.order', 1, BASE)).toEqual(domain);
  });
});
