/*
 * Lists the fields that projects, tasks and attachments are read with, and describes the records
 * that come back. The lists are values at run time, built by `names` from text; the interfaces
 * exist for the compiler alone. Nothing ties an interface to its list, so a field that is added to
 * one has to be added to the other by hand.
 */
import type { Pair } from '@core/server/types';
import { names } from '../names';

/**
 * `id` isn't listed although `ProjectRow` has it: Odoo's read gives the id of a record unasked.
 */
export const projectListModel = names(`
  type_id date_end name workflow_id task_date_deadline_count doc_count is_favorite user_id task_count date_start
`);

/**
 * Asks for more than `Project` declares, for example `alias_id` and `sequence`. Code that needs
 * such a field must add it to the interface first.
 */
export const projectViewModel = names(`
  expense_amount type_id date_end alias_id hours_contracted allow_double_invoiced company_id alias_domain name
  hours_executed notes message_ids message_follower_ids sequence workflow_id max_sequence hours_remaining alias_name
  analytic_account_id favorite_user_ids active resource_calendar_id priority_list_ids doc_count hours_invoiced
  restrict_automatic_task_follow alias_model image project_key user_id use_tasks proect_ammount task_count
  invoice_count is_created_from_contract supervisor label_tasks privacy_visibility partner_id date_start id
  alias_contact task_sequence_id display_name
`);

/**
 * The same list, not a copy: a field added for the view belongs to the form too.
 */
export const projectEditModel = projectViewModel;

/**
 * Used by `getDefaultEditProject`. It is much shorter than the form's list: `notes`, for one, is
 * missing.
 */
export const projectDefaultGetModel = names(`
  type_id date_end company_id alias_domain name workflow_id alias_name favorite_user_ids project_key user_id use_tasks
  supervisor partner_id date_start
`);

/**
 * Kept apart from the longer `taskViewModel`. Of the two, only this one has `__last_update`.
 */
export const taskListModel = names(`
  date_start date_end type_id priority_id probability project_id name attachment_ids time_days_progress project_key
  user_id date_deadline stage_id __last_update
`);

export const taskViewModel = names(`
  workflow_id hour_cost allow_sub_tasks date_start date_end type_id priority_id probability color_state project_id
  expected_hour free_invoice_task kanban_state legend_normal name remaining_hours sequence legend_blocked
  displayed_image_id attachment_ids active time_days_progress color tag_ids project_key date_progress_total user_id
  priority legend_done task_count its_assign_user_logged overdue_days date_deadline date_progress task_parent_id
  description to_invoice_check stage_id message_needaction_counter user_email message_ids
`);

export const taskEditModel = taskViewModel;

/**
 * Used by `getDefaultEditTask`. It isn't a part of `taskViewModel`: `ticket_id` and `date_assign`,
 * for instance, are found only here.
 */
export const taskDefaultGetModel = names(`
  type_id date_end priority_id probability company_id project_id expected_hour activity_id free_invoice_task
  kanban_state legend_normal task_time_hours name message_follower_ids sequence allow_sub_tasks date_last_stage_update
  workflow_id legend_blocked time_lines displayed_image_id partner_id date_assign total_hours_to_invoice active
  attachments_view doc_count time_days_progress ticket_id tag_ids project_key create_uid user_id priority hour_cost
  legend_done task_count invoice_count date_deadline date_closed invoices task_child_ids days_stage_close message_ids
  invoiced task_parent_id date_start description subtask_count solution_ids ticket_problem_id to_invoice_check
  stage_id
`);

/** A project as its card shows it. */
export interface ProjectRow {
  id: number;
  name: string;
  /**
   * Id and name, as in [3, 'Fair'], or false when nothing is set. Check for false before taking
   * the first element.
   */
  type_id: Pair;
  workflow_id: Pair;
  user_id: Pair;
  /**
   * Odoo sends false, not null, for an empty date.
   */
  date_start: string | false;
  date_end: string | false;
  task_count: number;
  task_date_deadline_count: number;
  doc_count: number;
  is_favorite: boolean;
}

/** A project as its view and its form show it. */
export interface Project {
  id: number;
  name: string;
  project_key: string | false;
  user_id: Pair;
  type_id: Pair;
  supervisor: Pair;
  workflow_id: Pair;
  partner_id: Pair;
  company_id: Pair;
  date_start: string | false;
  date_end: string | false;
  restrict_automatic_task_follow: boolean;
  /**
   * Plain ids without names, unlike the pairs above.
   */
  favorite_user_ids: number[];
  notes: string | false;
  message_ids: number[];
}

/** A task as its card shows it. */
export interface TaskRow {
  id: number;
  name: string;
  project_key: string | false;
  project_id: Pair;
  user_id: Pair;
  stage_id: Pair;
  type_id: Pair;
  priority_id: Pair;
  probability: number;
  attachment_ids: number[];
  time_days_progress: number;
  date_deadline: string | false;
  __last_update: string;
  /** Addresses of the icons that stand for priority and type. */
  img_priority?: string;
  img_type?: string;
}

/** A task as its view and its form show it. */
export interface Task extends Omit<TaskRow, '__last_update' | 'img_priority' | 'img_type'> {
  /**
   * The three omitted fields don't come with `taskViewModel`: `__last_update` is read for the card
   * only, and the two icon fields are in neither list.
   */
  task_parent_id: Pair;
  date_start: string | false;
  date_end: string | false;
  expected_hour: number;
  hour_cost: number;
  allow_sub_tasks: boolean;
  free_invoice_task: boolean;
  tag_ids: number[];
  description: string | false;
  message_ids: number[];
}

/**
 * Also reads `url`, `type` and the last write, which `Attachment` doesn't declare.
 */
export const attachmentModel = names('name url type create_uid create_date write_uid write_date');

/** A file on a task. */
export interface Attachment {
  id: number;
  name: string;
  create_uid: Pair;
  create_date: string | false;
}
