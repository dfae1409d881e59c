import type { Pair, Text } from '@core/server/types';
import type { Named } from '../directory/records';
import { names } from '../names';

/** A request to the network. */
export interface NetworkOrder {
  id: number;
  partner_id: Pair;
  offer_ids: number[];
  country_id: Pair;
  create_date: string;
  state_id: Pair;
  reference: Text;
  description: Text;
  state: string;
  winner_id: Pair;
  specialization_ids: number[];
  expiration_date: Text;
  ids?: { specializations?: (Named & { name: string })[]; offers?: Offer[] };
}

/** What somebody is about to ask for. */
export interface NewNetworkOrder {
  description: string;
  city: string;
  specializations: number[];
  country?: number;
  state?: number;
  /** A day; today when missing. */
  expiry?: Text;
}

/** A sale order made for a request. */
export interface Offer {
  id: number;
  name: string;
  date_order: string;
  amount_total: number;
  currency_id: Pair;
  state: string;
}

export const networkOrderModel = names(`
  partner_id offer_ids country_id create_date state_id reference description state winner_id specialization_ids
  expiration_date write_date
`);
export const networkOrderSpecializationModel = names('name display_name');
export const networkOrderSaleOrderModel = names('name date_order amount_total currency_id state');
