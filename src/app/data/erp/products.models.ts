/*
 * Names the fields of products for a list and for a view, and types the records of both. The field
 * lists are split from strings once, when the module loads. They name more than the types do, so a
 * record read with them may carry values that no property here tells of.
 */
import type { Pair, Text } from '@core/server/types';
import { names } from '../names';

/**
 * ProductRow has an id though none is named here: Odoo adds it to the records it reads.
 */
export const productListModel = names(`
  uom_id list_price qty_available default_code sale_order_count opportunity_count display_name comercial_name company_id
  function phone email user_id is_company country_id parent_id active
`);

/**
 * A property added to Product needs its name here too, or it stays undefined in a record read with
 * this list.
 */
export const productViewModel = names(`
  incoming_qty standard_price item_ids route_from_categ_ids company_id track_service property_stock_account_input
  route_ids reordering_max_qty image_medium name packaging_ids property_account_expense_id seller_ids
  message_follower_ids weight attribute_line_ids currency_id description_purchase virtual_available description_picking
  barcode active product_variant_count employee_commission_percent property_stock_account_output purchase_requisition
  reordering_min_qty warranty property_stock_procurement list_price purchase_line_warn_msg sale_line_warn_msg
  fe_aux_code qty_available sale_ok purchase_method purchase_ok property_valuation property_cost_method type
  property_stock_production supplier_taxes_id volume property_stock_inventory cost_method valuation sale_delay
  description_sale purchase_line_warn sales_count sale_line_warn nbr_reordering_rules uom_id default_code message_ids id
  uom_po_id property_account_income_id categ_id purchase_count tracking intercompany
  property_account_creditor_price_difference outgoing_qty invoice_policy taxes_id display_name __last_update
`);

/** A product as its card shows it. */
export interface ProductRow {
  id: number;
  display_name: Text;
  /**
   * False where the product is tied to no single company.
   */
  company_id: Pair;
  /**
   * Counted in the unit that uom_id names.
   */
  qty_available: number;
  uom_id: Pair;
  list_price: number;
}

/** A product as its view shows it. */
export interface Product {
  id: number;
  display_name: Text;
  sale_ok: boolean;
  purchase_ok: boolean;
  intercompany: boolean;
  type: Text;
  default_code: Text;
  categ_id: Pair;
  list_price: number;
  employee_commission_percent: number;
  /**
   * The cost of the product, where list_price is what it sells for.
   */
  standard_price: number;
  company_id: Pair;
  purchase_method: Text;
  message_ids: number[];
  /** Missing on a server that doesn't buy, or doesn't sell, and for users who may not see it. */
  purchase_count?: number;
  sales_count?: number;
}
