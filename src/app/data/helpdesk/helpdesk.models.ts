/*
 * Holds the field lists and record types for helpdesk teams and their tickets. Rows carry what a
 * card needs, and the fuller types serve both view and form, which share one field list.
 * HelpdeskDataService passes the two default lists to the server when a new record is begun, and
 * the ticket's workflow decides its buttons from two fields of Ticket.
 */
import type { Pair } from '@core/server/types';
import { names, without } from '../names';

export const ticketListModel = names(`
  supervisor_id team_id date_deadline color sla_active deadline number sla_fail priority_id date kanban_state sla_name
  its_assign_user_logged active tag_ids stage_id name user_id message_needaction_counter priority __last_update state
`);

/**
 * Covers every field of Ticket. The workflow needs state and its_assign_user_logged from here to
 * choose the buttons.
 */
export const ticketViewModel = names(`
  date_closed message_follower_ids create_date probability sla_active team_id deadline user_task_id days_stage_close
  time_lines message_ids create_uid number partner_name partner_id send_client_notify ticket_type_id company_id id
  state issues_related partner_contact_id project_id partner_email priority_id description date type_id kanban_state
  date_deadline solution_ids write_date its_assign_user_logged active tag_ids product_id stage_id partner_tickets name
  task_id user_id doc_count problem_ids priority display_name __last_update
`);

/**
 * The same array as the view's, so the form can't request a field that the view doesn't.
 */
export const ticketEditModel = ticketViewModel;

/**
 * Written out rather than derived from the view's list, since it also names fields that the view
 * lacks, such as new_project_name and partner_phone. A field added to the view therefore doesn't
 * get a default until it is added here as well.
 */
export const ticketDefaultGetModel = names(`
  new_project_key priority_id user_task_id deadline uuid type_id company_id project_id kanban_state name type_ids
  message_follower_ids create_date partner_tickets time_lines new_project_name partner_id state active product_id
  task_id doc_count partner_phone date_closed ticket_type_id probability tag_ids number team_id create_uid user_id
  send_client_notify priority issues_related problem_ids project_user_id its_assign_user_logged date_deadline
  secundary_tickets project_create days_stage_close id sla_active partner_name message_ids partner_contact_id
  partner_email description can_project_create solution_ids write_date date stage_id
`);

export const helpdeskListModel = names('supervisor_id name create_date ticket_ids');

export const helpdeskViewModel = names(`
  message_follower_ids member_ids priority_id alias_id use_sla use_api alias_name id uuid template_previewable_comment
  company_id use_website_helpdesk_forum alias_domain supervisor_id description use_alias use_website_helpdesk_rating
  active use_rating name use_website_helpdesk_slides percentage_satisfaction use_website_helpdesk_form type_ids
  display_name
`);

export const helpdeskEditModel = helpdeskViewModel;

/**
 * Derived, unlike the ticket's defaults: a field added to the team's view is requested here too.
 */
export const helpdeskDefaultGetModel = without(helpdeskViewModel, 'display_name');

/** A team as its card shows it. */
export interface TeamRow {
  id: number;
  name: string;
  supervisor_id: Pair;
  create_date: string | false;
  ticket_ids: number[];
}

/** A team as its view and its form show it. */
export interface Team {
  id: number;
  name: string;
  supervisor_id: Pair;
  priority_id: Pair;
  description: string | false;
  member_ids: number[];
}

/** A ticket as its card shows it. */
export interface TicketRow {
  id: number;
  name: string;
  /**
   * Shown by ticketTitle when present: "Printer" with number "T12" becomes "Printer (#T12)", and
   * without a number the name stands alone.
   */
  number: string | false;
  /**
   * False counts as an empty state in the workflow, which matches none of the steps that depend on
   * a state.
   */
  state: string | false;
  stage_id: Pair;
  team_id: Pair;
  user_id: Pair;
  priority_id: Pair;
  __last_update: string;
  /** Address of the icon that stands for the priority. */
  img_priority?: string;
}

/** A ticket as its view and its form show it. */
export interface Ticket extends Omit<TicketRow, 'img_priority'> {
  date: string | false;
  date_deadline: string | false;
  ticket_type_id: Pair;
  description: string | false;
  tag_ids: number[];
  create_uid: Pair;
  company_id: Pair;
  partner_id: Pair;
  project_id: Pair;
  product_id: Pair;
  send_client_notify: boolean;
  /**
   * Three cases matter: only a strict false offers the button for taking the ticket. True, null
   * and a missing value all withhold it.
   */
  its_assign_user_logged?: boolean | null;
  message_ids: number[];
}

/** What a ticket is called in lists and over its view. */
export const ticketTitle = ({ name, number }: Pick<Ticket, 'name' | 'number'>): string =>
  number ? `${name} (#${number})` : name;
