/*
 * Holds the shapes of a service as a card, a profile and a form, with the field lists that belong
 * to them. The profile's list nests the card's list for alternative services and adds a fuller
 * description of the offering group. The form has two sources: one list for a service that exists,
 * and a much longer one for the defaults of a new one.
 */
import type { Pair, Text } from '@core/server/types';
import { names } from '../names';
import { ADDRESS, type NestedFieldSpec, VOTES } from './field-spec';
import type { Office } from './office.models';
import type { Address, Named, Nested, VoteCounters } from './records';

/** A service on a card, with the group that offers it. */
export interface Service extends Named, VoteCounters {
  website_price: number;
  /**
   * A many-to-one, so the list holds one group at most; false means there is none.
   */
  generic_group_id: Nested<Named & { state_id: Pair; country_id: Pair; partner_id: Pair }>;
}

export interface ServiceProfile extends Named, VoteCounters {
  name: string;
  country_id: Pair;
  lst_price: number;
  website_price: number;
  currency_id: Pair;
  qr_code: Text;
  description_sale: Text;
  website_url: Text;
  image: Text;
  generic_group_id: Nested<ServiceOwner>;
  alternative_product_ids: Nested<Service>;
}

/**
 * The group behind a service profile, with more ways to reach it than the group on a card has.
 */
export interface ServiceOwner extends Named, Address {
  office_ids: Nested<Office>;
  partner_id: Pair;
  website: Text;
  phone: Text;
  mobile: Text;
  email: Text;
}

/** A service in its form; its cost is never read. */
export interface ServiceForm {
  name: string;
  description_sale: Text;
  image: Text;
  website_published: boolean;
  list_price: number;
  standard_price: number;
  sale_ok: boolean;
  purchase_ok: boolean;
  /** Only the defaults of a new one have it. */
  categ_id?: Pair;
}

/**
 * These names have to cover what `Office` declares, since `ServiceOwner` types the nested offices
 * with it.
 */
export const officeLawyerModel = names('name city country_id state_id zip street');

/**
 * The group's `partner_id` is what the chat action for services looks up; without it, opening a
 * chat from a card does nothing.
 */
export const servicesListModel: NestedFieldSpec = [
  ...names('display_name website_price'),
  ...VOTES,
  { generic_group_id: names('display_name state_id country_id partner_id') },
];

/**
 * The alternatives use the card's list, which names no alternatives itself, so the nesting ends
 * after one level.
 */
export const servicesModel: NestedFieldSpec = [
  ...names('name display_name'),
  ...VOTES,
  ...names('country_id lst_price website_price currency_id qr_code description_sale website_url image'),
  {
    generic_group_id: [
      ...names('display_name id'),
      { office_ids: officeLawyerModel },
      ...names('partner_id website'),
      ...ADDRESS,
      ...names('phone mobile email'),
    ],
  },
  { alternative_product_ids: servicesListModel },
];

/**
 * Matches the required fields of `ServiceForm` one for one; a field made required there belongs
 * here too.
 */
export const productEditModel = names(
  'name website_published list_price standard_price sale_ok purchase_ok image description_sale',
);

/** What a new service asks its default values for. */
export const productDefaultGetModel = names(`
  incoming_qty standard_price availability company_id property_valuation track_service property_stock_account_input
  reordering_max_qty facebook property_account_income_id name property_account_expense_id outgoing_qty instagram weight
  twitter currency_id description_purchase virtual_available description_picking active product_variant_count
  property_stock_account_output reordering_min_qty warranty property_stock_procurement list_price
  purchase_line_warn_msg sale_line_warn_msg qty_available sale_ok purchase_method purchase_ok property_cost_method type
  volume property_stock_inventory cost_method valuation event_ok image_banner sale_delay description_sale
  purchase_line_warn sales_count sale_line_warn nbr_reordering_rules linkedin uom_id default_code availability_warning
  id uom_po_id website_published website_url property_stock_production categ_id purchase_count tracking
  property_account_creditor_price_difference invoice_policy
`);
