/*
 * Names the fields of requests for quotation and of purchase orders, and types the one record that
 * both are. Odoo keeps the two in one model and tells them apart by state, so the order's lists
 * are the quotation's under other names. A change to one is therefore a change to both.
 */
import type { FieldList, Pair, Text } from '@core/server/types';
import { names, without } from '../names';
import type { Order } from './orders.models';

/** A request for quotation, or the purchase order that it has become. */
export interface PurchaseOrder extends Order {
  partner_ref: Text;
  date_planned: Text;
  /**
   * Optional in Order but required here, since both the list and the view ask for it; it can still
   * be false.
   */
  company_id: Pair;
  /**
   * The view list doesn't name it, so a record read with that list leaves it undefined.
   */
  requisition?: boolean;
}

export const purchase_quotationListModel = names(`
  message_unread name date_order partner_id company_id date_planned origin intercompany_reference intercompany_user_id
  intercompany_state amount_untaxed amount_total currency_id state invoice_status
`);

export const purchase_quotationViewModel = names(`
  origin message_follower_ids intercompany_requisition_reference approvals_ids intercompany_state currency_id
  invoice_ids date_order partner_id message_ids dest_address_id amount_untaxed is_shipped approval_count order_line
  company_id amount_tax state fiscal_position_id incoterm_id intercompany_reference req_notify_user_id invoice_count
  requisition_id payment_term_id partner_ref date_approve amount_total picking_count invoice_status name date_planned
  is_inter_company_document notes intercompany_user_id picking_ids picking_type_id intercompany_sale_reference
  default_location_dest_id_usage has_intercompany_info display_name
`);

/** No names: the server answers with every field. */
export const purchase_quotationEditModel: FieldList = [];

export const purchase_quotationDefaultGetModel = without(purchase_quotationViewModel, 'display_name');

export const purchase_orderListModel = purchase_quotationListModel;
export const purchase_orderViewModel = purchase_quotationViewModel;
export const purchase_orderEditModel = purchase_quotationEditModel;
export const purchase_orderDefaultGetModel = purchase_quotationDefaultGetModel;

/**
 * The quantity and the taxes of a purchase line are product_qty and taxes_id, where a sale line
 * has product_uom_qty and tax_id.
 */
export const purchaseorderlineModel = names(`
  product_id name date_planned product_qty product_uom price_unit taxes_id discount price_subtotal
`);
