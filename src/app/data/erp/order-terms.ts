import type { OdooProvider } from '@core/server/odoo.provider';
import type { Pair } from '@core/server/types';
import { onchange } from './onchange';

/** What an order takes from its customer: where it is billed and delivered, at which prices, and when it is paid. */
export const NO_TERMS = {
  partner_invoice_id: false,
  partner_shipping_id: false,
  pricelist_id: false,
  payment_term_id: false,
} as const;

/** Asks for a customer's terms: a write of another customer alone leaves the former one's. */
export async function customerTerms(
  odoo: Pick<OdooProvider, 'callPlain' | 'getContext'>,
  order: number | undefined,
  partner_id: unknown,
): Promise<Record<keyof typeof NO_TERMS, Pair>> {
  const given = await onchange<Record<keyof typeof NO_TERMS, Pair>>(odoo, {
    model: 'sale.order',
    id: order,
    field: 'partner_id',
    values: { partner_id, ...NO_TERMS },
    spec: {
      partner_id: '1',
      partner_invoice_id: '',
      partner_shipping_id: '',
      pricelist_id: '',
      payment_term_id: '',
    },
  });
  return { ...NO_TERMS, ...given };
}
