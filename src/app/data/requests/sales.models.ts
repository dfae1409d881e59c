/*
 * Describes an offer as its screen needs it, with the list of fields to read. The server's own
 * fields come first, and the related records are added later under `ids`.
 */
import type { Pair, Text } from '@core/server/types';
import type { SaleOrderLine } from '../erp/sale-orders.models';
import { names } from '../names';

/** An offer with all that its screen shows. */
export interface SaleOrder {
  id: number;
  name: string;
  partner_id: Pair;
  supervisory: unknown;
  date_order: string;
  company_id: Pair;
  /**
   * Ids only; the lines themselves end up in `ids.orderLines`.
   */
  order_line: number[];
  amount_untaxed: number;
  amount_tax: number;
  amount_total: number;
  payment_acquirer_id: Pair;
  state: string;
  pricelist_id: Pair;
  delivery_price: number;
  invoice_count: number;
  invoice_status: Text;
  validity_date: Text;
  payment_term_id: Pair;
  note: Text;
  /**
   * Missing until `getSalesIds` has filled it. `transaction` stays undefined when no payment has
   * the order's name as its reference.
   */
  ids?: { orderLines?: SaleOrderLine[]; transaction?: { id: number; state: string }; acquirer?: AcquirerMessages };
}

/** What a way of paying tells its buyers. */
export interface AcquirerMessages {
  id: number;
  pending_msg: Text;
  done_msg: Text;
  cancel_msg: Text;
  error_msg: Text;
}

/**
 * Leaves out `ids`, which is no field of the server.
 */
export const saleorderModel = names(`
  name partner_id supervisory date_order company_id order_line amount_untaxed amount_tax amount_total
  payment_acquirer_id state pricelist_id delivery_price invoice_count invoice_status validity_date payment_term_id note
`);
