/*
 * Describes invoices as they are read: a short row for lists, the full record for views, its lines
 * and their taxes, beside the field names to ask the server for. Nothing here ties an interface to
 * its list of names, so a property whose name is missing from the list still compiles, yet is
 * undefined at run time. An invoice holds only the ids of its lines; `CrmDataService` reads the
 * lines in a second step and the names of their taxes in a third.
 */
import type { Pair, Text } from '@core/server/types';
import { names } from '../names';
import type { Taxes } from './orders.models';

/** An invoice or a bill in a list. A refund's signed total is negative. */
export interface InvoiceRow {
  id: number;
  display_name: Text;
  state: Text;
  partner_id: Pair;
  user_id: Pair;
  date_invoice: Text;
  amount_total_signed: number;
}

/** What the views of both sides show. */
export interface Invoice extends Omit<InvoiceRow, 'amount_total_signed'> {
  reference: Text;
  origin: Text;
  date_due: Text;
  tipo_factura: Text;
  num_retention: Text;
  auth_inv_id: Pair;
  emision_point_id: Pair;
  payment_term_id: Pair;
  team_id: Pair;
  amount_subtotal: number;
  amount_tax: number;
  amount_discount: number;
  amount_total: number;
  invoice_line_ids: number[];
}

export interface InvoiceLine {
  id: number;
  name: Text;
  quantity: number;
  uom_id: Pair;
  account_id: Pair;
  price_unit: number;
  /**
   * Ids as read. `getInvoiceTaxesIds` later puts pairs in their place: [3, 5] becomes [[3, 'VAT'],
   * [5, '']] where the server names only the first.
   */
  invoice_line_tax_ids: Taxes;
  discount: number;
  price_subtotal: number;
}

export interface InvoiceTax {
  id: number;
  /**
   * Where it is false, the pair built from it gets an empty text.
   */
  display_name: Text;
}

/** Customer invoices and vendor bills share their field sets. */
export const sale_invoiceListModel = names(`
  display_name partner_id date_invoice name user_id amount_total_signed residual_signed state
`);

/**
 * Doesn't ask for `amount_total_signed`, which is why `Invoice` omits it from the row that it
 * extends.
 */
export const sale_invoiceViewModel = names(`
  auth_inv_id comment ebi_auth_key amount_irbpnr tipos_de_egreso xml_file num_doc_mod t_iva has_electronic_emission
  sent_to_center company_id ebi_auth_date sent payment_method_ids edig_id t_bi_iva amount_total amount_discount
  not_retention_description amount_subtotal_ice t_b_excenta_iva debit_note_invoice_id date_due additional_info_ids
  currency_id partner_id ret_voucher_id journal_id state incoterms_id t_b_excenta_ret_ir invoice_auth residual
  tax_line_ids move_name t_b_0_iva ebi_environment num_retention ebi_last_check_date origin partner_bank_id
  message_follower_ids number team_id ebi_state amount_tip user_id t_ret_iva name amount_tax outstanding_advance_widget
  type reference intercompany_reference debit_note_reason_ids date_invoice payment_term_id has_outstanding_advance
  fiscal_position_id partner_shipping_id auth_doc_mod messsage_identification_code amount_subtotal amount_tax_retention
  ebi_messages_ids company_currency_id payments_widget ebi_access_key message_ids account_id amount_ret_vat amount_ice
  emision_point_id id tipo_factura reconciled amount_ret_ir date_doc_mod outstanding_credits_debits_widget t_ret_ir
  amount_untaxed ebi_send_date move_id t_bi_ir refund_invoice_id has_outstanding invoice_line_ids display_name
  __last_update
`);

export const invoicelineModel = names(`
  sequence product_id layout_category_id origin id name company_id account_id account_analytic_id
  analytic_distribution_id analytic_tag_ids quantity uom_id price_unit discount_type discount_value discount
  invoice_line_tax_ids price_subtotal currency_id
`);
