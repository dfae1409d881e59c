/*
 * Types quotations with their lines and lists the fields to request for the list, the view, the
 * form and a new record's defaults. The form's list is the view's, and the defaults' list is
 * derived from it, so a field added to the view's list reaches all three.
 */
import type { Pair, Text } from '@core/server/types';
import { names, without } from '../names';
import type { Order, Taxes } from './orders.models';

/** A quotation, or the sales order that it has become. */
export interface Quotation extends Order {
  validity_date: Text;
  confirmation_date: Text;
  payment_term_id: Pair;
  invoice_status: Text;
  employee_commission: number;
}

/**
 * Has the fields that saleorderlineModel names, plus the id. A field added to one belongs in the
 * other too, as nothing ties the two together.
 */
export interface SaleOrderLine {
  id: number;
  name: string;
  product_id: Pair;
  supervisory: unknown;
  product_uom_qty: number;
  qty_invoiced: number;
  product_uom: Pair;
  price_unit: number;
  tax_id: Taxes;
  discount: number;
  price_subtotal: number;
}

/** A saved record that is no quotation any more; offers count as orders. */
export const isSaleOrder = ({ id, state = '' }: { id?: number; state?: string }): boolean =>
  !!id && !['draft', 'sent', 'cancel'].includes(state);

/**
 * Holds state because isSaleOrder decides by it: with "sent" a row is still a quotation, with
 * "sale" it is an order.
 */
export const sale_quotationListModel = names('name date_order intercompany_reference partner_id amount_total state');

export const sale_quotationViewModel = names(`
  message_follower_ids order_line campaign_id currency_id medium_id client_order_ref intercompany_purchase_reference
  date_order partner_id message_ids invoice_count amount_tax delivery_count warehouse_id company_id note
  inactivity_limit_date state amount_discount effective_date pricelist_id amount_total incoterm intercompany_reference
  partner_invoice_id name confirmation_date employee_commission validity_date requested_date picking_policy
  payment_term_id supervisory amount_untaxed picking_ids origin opportunity_id commitment_date project_id invoice_status
  partner_shipping_id user_id has_intercompany_info intercompany_user_id related_project_id total_inactivity_time
  fiscal_position_id tag_ids source_id team_id display_name __last_update
`);

/**
 * The same array under a second name, not a copy.
 */
export const sale_quotationEditModel = sale_quotationViewModel;

/**
 * Both fields left out describe a record that is already stored, and a new one has no last update
 * yet.
 */
export const sale_quotationDefaultGetModel = without(sale_quotationEditModel, 'display_name __last_update');

export const saleorderlineModel = names(`
  name product_id supervisory product_uom_qty qty_invoiced product_uom price_unit tax_id discount price_subtotal
`);
