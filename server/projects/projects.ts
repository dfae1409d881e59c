/*
 * Declares projects and tasks as data: the fields of their models, their order and the rights on
 * them, with short functions where a field is worked out from others. A list of records names the
 * link on its other side, as a project's task_ids names the task's project_id, so the two must be
 * renamed together. Project managers keep the projects and the lists from which tasks choose.
 * Tasks go by a right of their own: the project user group, whoever created the task, or the user
 * in its user_id. One test of lateness serves both the project's count and the task's overdue
 * days.
 */
import type { Area } from '../area.ts';
import { documents } from '../base/attachments.ts';
import { dateText, parseDate } from '../orm/dates.ts';
import {
  booleans,
  chars,
  computed,
  count,
  dates,
  datetimes,
  emptyLists,
  floats,
  integers,
  many2many,
  many2one,
  one2many,
  pictures,
  untyped,
} from '../orm/fields.ts';
import type { Rec } from '../orm/record.ts';
import { creator, either, holders, keptBy, owner } from '../orm/rights.ts';
import { toIds } from '../orm/values.ts';
import { thread } from '../talk/thread.ts';

/**
 * Through keptBy this governs creating, writing and deleting, but not reading, so tightening it
 * hides nothing from anybody. The model project.task names its own rights instead, and a change
 * here leaves tasks as they are.
 */
const manages = holders('project.group_project_manager');

/**
 * A task is late when it has a deadline, that day is before today and no closing date is set; one
 * that is due today isn't late yet. The dates are compared as texts, which works only while both
 * have year, month and day in this order with leading zeros: a bare 9 would sort after 10. An
 * empty text sorts before every date, so without the first test each open task without a deadline
 * would count as late. The answer depends on the clock and can change without any write.
 */
const isLate = (task: Rec): boolean =>
  task.text('date_deadline') !== '' && task.text('date_deadline') < dateText(new Date()) && !task.get('date_closed');
/**
 * The divisor is the number of milliseconds in a day, and a part of a day is dropped: 2.6 days
 * give 2. Because it rounds down, a moment half a day ahead gives -1 and not 0. That is why
 * overdue_days asks isLate first and answers 0 for a task that isn't late, which also keeps an
 * empty deadline from being parsed here.
 */
const daysSince = (day: string): number => Math.floor((Date.now() - parseDate(day).getTime()) / 86_400_000);

/** Projects and their tasks. */
export const projects: Area = {
  models: {
    'res.partner': {
      fields: {
        project_ids: one2many('project.project', 'partner_id'),
        project_count: count('project_ids'),
        task_ids: one2many('project.task', 'partner_id'),
        task_count: count('task_ids'),
      },
    },
    'project.type': { access: keptBy(manages), fields: chars('name') },
    'project.workflow': { access: keptBy(manages), fields: chars('name') },
    'project.task.type': {
      access: keptBy(manages),
      order: 'sequence',
      fields: {
        ...chars('name category'),
        ...booleans('fold'),
        ...integers('sequence'),
        ...floats('probability'),
      },
    },
    'project.task.type2': {
      access: keptBy(manages),
      fields: {
        ...chars('name'),
        ...booleans('for_to_do'),
      },
    },
    'project.task.priority': {
      access: keptBy(manages),
      order: 'sequence',
      fields: {
        ...chars('name'),
        ...integers('sequence'),
      },
    },
    'project.tags': {
      access: keptBy(manages),
      fields: {
        ...chars('name'),
        ...integers('color'),
      },
    },
    'project.project': {
      access: keptBy(manages),
      order: 'sequence, name',
      fields: {
        ...chars('name project_key notes label_tasks privacy_visibility state'),
        ...booleans('use_tasks active restrict_automatic_task_follow'),
        ...integers('sequence'),
        ...floats('hours_contracted proect_ammount'),
        ...dates('date_start date_end'),
        type_id: many2one('project.type'),
        workflow_id: many2one('project.workflow'),
        user_id: many2one('res.users'),
        supervisor: many2one('res.users'),
        company_id: many2one('res.company'),
        favorite_user_ids: many2many('res.users'),
        partner_id: many2one('res.partner'),
        ...thread,
        ...pictures('image'),
        attachment_ids: computed('one2many', documents, { relation: 'ir.attachment' }),
        doc_count: computed('integer', (record) => documents(record).length),
        task_ids: one2many('project.task', 'project_id'),
        task_count: count('task_ids'),
        task_date_deadline_count: computed('integer', (project) => project.many('task_ids').filter(isLate).length),
        is_favorite: computed('boolean', (project) =>
          toIds(project.get('favorite_user_ids')).includes(project.env.uid),
        ),
        ...chars('alias_name alias_domain alias_model alias_contact'),
        ...booleans('allow_double_invoiced is_created_from_contract'),
        ...integers('max_sequence invoice_count'),
        ...floats('expense_amount hours_executed hours_remaining hours_invoiced'),
        ...untyped('alias_id analytic_account_id resource_calendar_id task_sequence_id'),
        ...emptyLists('priority_list_ids'),
      },
    },
    'project.task': {
      access: keptBy(either(holders('project.group_project_user'), creator, owner('user_id'))),
      order: 'sequence, id desc',
      fields: {
        ...chars('name priority kanban_state description project_key'),
        ...booleans('allow_sub_tasks active message_needaction free_invoice_task'),
        ...integers('sequence'),
        ...floats('probability expected_hour remaining_hours hour_cost time_days_progress'),
        ...dates('date_deadline'),
        ...datetimes('date_start date_end message_last_post'),
        stage_id: many2one('project.task.type'),
        user_id: many2one('res.users'),
        company_id: many2one('res.company'),
        type_id: many2one('project.task.type2'),
        priority_id: many2one('project.task.priority'),
        tag_ids: many2many('project.tags'),
        project_id: many2one('project.project'),
        workflow_id: many2one('project.workflow'),
        partner_id: many2one('res.partner'),
        task_parent_id: many2one('project.task'),
        ...thread,
        attachment_ids: computed('one2many', documents, { relation: 'ir.attachment' }),
        doc_count: computed('integer', (record) => documents(record).length),
        task_child_ids: one2many('project.task', 'task_parent_id'),
        task_count: count('task_child_ids'),
        subtask_count: count('task_child_ids'),
        its_assign_user_logged: computed('boolean', (task) => task.get('user_id') === task.env.uid),
        user_email: computed('char', (task) => task.one('user_id')?.text('email') ?? ''),
        overdue_days: computed('integer', (task) => (isLate(task) ? daysSince(task.text('date_deadline')) : 0)),
        ...chars('color_state legend_normal legend_blocked legend_done'),
        ...booleans('to_invoice_check invoiced'),
        ...integers('color invoice_count days_stage_close'),
        ...floats('task_time_hours total_hours_to_invoice date_progress_total'),
        ...datetimes('date_last_stage_update date_assign date_closed date_progress'),
        ...untyped('displayed_image_id activity_id ticket_id ticket_problem_id attachments_view'),
        ...emptyLists('time_lines invoices solution_ids'),
      },
    },
  },
};
