import type { Pair, Text } from '@core/server/types';
import { names } from '../names';

export const clientListModel = names(`
  sale_order_count opportunity_count display_name email country_id meeting_count task_count project_count
  purchase_order_count supplier_invoice_count total_invoiced supplier customer
`);

export const clientViewModel = names(`
  city_id invoice_warn identification_type purchase_order_count opt_out title company_id sale_order_count
  contracts_count supplier_invoice_count property_supplier_payment_term_id property_account_discount_id fax debit
  child_ids user_ids name commercial_partner_id message_follower_ids total_invoiced notify_email currency_id street
  country_id parish_id contract_count comercial_name supplier ref email property_account_customer_advance_id
  picking_warn city street2 active property_account_payable_id credit message_bounce comment sale_warn project_count
  purchase_warn image team_id tipoprov_ext trust property_payment_term_id user_id zip parent_id type opportunity_count
  function picking_warn_msg payment_token_count activities_count phone task_count customer intercompany template_partner
  vat state_id invoice_warn_msg partner_ec_type partner_uuid company_type property_account_receivable_id message_ids
  payment_method_id bank_account_count website property_account_position_id company_name property_stock_supplier
  is_company bank_ids property_stock_customer parterel category_id lang meeting_count purchase_warn_msg mobile
  property_account_supplier_advance_id sale_warn_msg display_name __last_update
`);

export const crmMeetingListModel = names('allday description duration user_id start stop name');

/** How many records of each kind a partner has, with those of its contacts; and what was invoiced to it. */
export interface ClientCounters {
  meeting_count: number;
  opportunity_count: number;
  sale_order_count: number;
  purchase_order_count: number;
  supplier_invoice_count: number;
  project_count: number;
  task_count: number;
  total_invoiced: number;
}

/** A customer or a vendor as its card shows it. */
export interface ClientRow extends ClientCounters {
  id: number;
  display_name: Text;
  email: Text;
  country_id: Pair;
  customer: boolean;
  supplier: boolean;
}

/** A customer or a vendor as its view shows it. */
export interface Client extends ClientRow {
  street: Text;
  street2: Text;
  city: Text;
  state_id: Pair;
  zip: Text;
  website: Text;
  phone: Text;
  mobile: Text;
  fax: Text;
  lang: 'en_US' | 'es_ES' | false;
  comment: Text;
  category_id: number[];
  message_ids: number[];
  /** The fiscal fields, of which a server has those of its country. */
  tipoprov_ext?: Text;
  parterel?: Text;
  partner_ec_type?: Text;
  identification_type?: Text;
  property_account_position_id?: Pair;
  vat?: Text;
}

export interface Meeting {
  id: number;
  name: string;
  start: Text;
  stop: Text;
  /** In hours. */
  duration: number;
  allday: boolean;
}
