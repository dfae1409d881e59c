import type { IdNamePair, Pair, Text } from '@core/server/types';

/** A sales or purchase order in a list. */
export interface OrderRow {
  id: number;
  name: string;
  state: string;
  partner_id: Pair;
  date_order: Text;
  amount_total: number;
}

/** What the views and forms of both kinds of order read. */
export interface Order extends OrderRow {
  order_line: number[];
  company_id?: Pair;
  /** Of a sale, as are the two addresses. */
  pricelist_id?: Pair;
  partner_invoice_id?: Pair;
  partner_shipping_id?: Pair;
  payment_term_id?: Pair;
  currency_id?: Pair;
  /** Tells which taxes its lines bear. */
  fiscal_position_id?: Pair;
  amount_untaxed: number;
  amount_tax: number;
  invoice_count: number | false;
}

/** Ids, until the names of the taxes arrive. */
export type Taxes = number[] | IdNamePair[];

/** A line of either kind; each has one of the two quantities and one of the two tax fields. */
export interface OrderLine {
  id: number;
  name: string;
  product_id: Pair;
  product_uom_qty?: number;
  product_qty?: number;
  qty_invoiced?: number;
  product_uom?: Pair | number;
  price_unit?: number;
  discount?: number;
  tax_id?: Taxes;
  taxes_id?: Taxes;
  price_subtotal?: number;
  date_planned?: Text;
}
