/*
 * Holds lists of field names for leads, opportunities and tags, beside the types of the records
 * that carry them. The lists are built once, when the module loads: most are split from a string
 * by names, and those for defaults are cut from a longer list by without. An edit list is the view
 * list under a second name, so a field added to a view also reaches the form and its defaults. The
 * types name only part of the listed fields.
 */
import type { Pair, Text } from '@core/server/types';
import { names, without } from '../names';

export const leadListModel = names('create_date name partner_id planned_revenue probability supervisory');

export const leadViewModel = names(`
  date_deadline planned_revenue stage_id opt_out title company_id not_need_notification fax supervisory name
  message_bounce referred message_follower_ids campaign_id street contact_name partner_id description country_id city
  street2 active doc_count current_inactivity_id probability tag_ids team_id user_id zip priority type function phone
  partner_vat medium_id state_id email_from date_closed message_ids date_open partner_name inactivity_date_ids mobile
  source_id display_name __last_update
`);

/**
 * The same array as the view's and not a copy, so a change made in place would show in both.
 */
export const leadEditModel = leadViewModel;

/**
 * A new lead asks for no default closing day, planned revenue or stage. The last two names belong
 * to a saved record, which Odoo works out by itself.
 */
export const leadDefaultGetModel = without(
  leadEditModel,
  'date_deadline planned_revenue stage_id display_name __last_update',
);

export const opportunityListModel = names('date_deadline name partner_id planned_revenue probability supervisory');

export const opportunityViewModel = names(`
  date_deadline stage_id lost_reason day_open opt_out title company_id not_need_notification additional_requests_state
  fax day_close supervisory name date_dt_action referred message_follower_ids campaign_id street contact_name partner_id
  description date_conversion country_id next_activity_id city activity_count street2 active date_action
  date_start_action doc_count current_inactivity_id probability tag_ids date_action_last team_id state_act user_id zip
  priority prefeasibility_id type function additional_requests_value title_action phone partner_vat medium_id state_id
  email_from quotation_stage additional_requests message_ids sale_number partner_name planned_revenue
  inactivity_date_ids company_currency meeting_count mobile last_activity_id sale_amount_total source_id display_name
  __last_update
`);

export const opportunityEditModel = opportunityViewModel;

/**
 * Unlike the defaults of a lead, these keep date_deadline, planned_revenue and stage_id, so the
 * server may propose all three.
 */
export const opportunityDefaultGetModel = without(opportunityEditModel, 'display_name __last_update');

export const crmTagModel = names('display_name name color supervisory');

export interface ColouredTag {
  id: number;
  display_name: string;
  color: number;
}

/** A lead or an opportunity as its card shows it: the first comes with its creation, the second with its closing day. */
export interface LeadRow {
  id: number;
  name: string;
  partner_id: Pair;
  supervisory: Pair;
  planned_revenue: number;
  probability: number;
  create_date?: Text;
  date_deadline?: Text;
}

/** A lead as its view and its form show it. */
export interface Lead {
  id: number;
  /** "lead", or "opportunity" once it was converted. */
  type: Text;
  name: string;
  /** False once it is lost. */
  active: boolean;
  stage_id: Pair;
  planned_revenue: number;
  /** 100 once it is won. */
  probability: number;
  date_deadline: Text;
  priority: Text;
  partner_id: Pair;
  partner_name: Text;
  partner_vat: Text;
  street: Text;
  street2: Text;
  city: Text;
  state_id: Pair;
  zip: Text;
  country_id: Pair;
  contact_name: Text;
  function: Text;
  email_from: Text;
  phone: Text;
  mobile: Text;
  fax: Text;
  user_id: Pair;
  team_id: Pair;
  supervisory: Pair;
  /**
   * Ids alone, as Odoo reads a many-to-many field; a tag's name and colour are in its own record,
   * a ColouredTag.
   */
  tag_ids: number[];
  description: Text;
  message_ids: number[];
}

/** What a lead becomes. */
export interface Opportunity extends Lead {
  /**
   * This field and the three below are named in opportunityViewModel but not in leadViewModel, so
   * a read with the lead's list doesn't bring them.
   */
  next_activity_id: Pair;
  lost_reason: Pair;
  meeting_count?: number;
  sale_number?: number;
}
