/*
 * Declares tasks and the four small models around them: stages, types, priorities and tags. A
 * saved task passes through settle, which checks its dates and, once it has a project, gives it a
 * number and fills its gaps from that project. The lateness functions feed both the task's own
 * overdue days and the project's count of late tasks. The rights on projects arrive as parameters
 * of taskModels, because projects.ts imports this module and an import back would make a circle.
 */
import { documents } from '../../base/attachments.ts';
import { keepsContacts } from '../../base/people.ts';
import { now, parseDate, today } from '../../orm/dates.ts';
import type { Declaration, Right } from '../../orm/declaration.ts';
import {
  allOf,
  booleans,
  chars,
  computed,
  count,
  dates,
  datetimes,
  emptyLists,
  floats,
  htmls,
  integers,
  many2many,
  many2one,
  one2many,
  ownCompany,
  pictures,
  selection,
  untyped,
} from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { both, creator, either, holders, keptBy, owner, through } from '../../orm/rights.ts';
import type { Value, Values } from '../../orm/values.ts';
import { nextNumber } from '../../orm/workflow.ts';
import { thread } from '../messaging/thread-fields.ts';
import { inOrder } from './periods.ts';
import { changeStage } from './stages.ts';

/**
 * Text, since a stage's category is a chars field and is compared with ===.
 */
const DONE = '3';

/**
 * Either sign is enough: a probability of 100 on the task itself, or the category of its stage.
 * The second also covers a task put straight into a closing stage, where nobody copied the
 * probability.
 */
const isDone = (task: Rec): boolean =>
  task.number('probability') >= 100 || task.one('stage_id')?.get('category') === DONE;

export const isLate = (task: Rec): boolean => {
  const deadline = task.text('date_deadline');
  // A missing deadline reads as '', which would sort before every date and must be ruled out
  // first. The comparison is strict, so a task due today is not late yet.
  return deadline !== '' && deadline < today(task.env) && !isDone(task);
};

/**
 * Asking isLate first keeps an empty deadline away from parseDate. With today 2026-03-05 and a
 * deadline of 2026-03-03, the difference is 172,800,000 ms, which gives 2. A finished task has 0,
 * however old its deadline.
 */
const daysLate = (task: Rec): number =>
  isLate(task)
    ? (parseDate(today(task.env)).getTime() - parseDate(task.text('date_deadline')).getTime()) / 86_400_000
    : 0;

/**
 * Makes the compute function for a field that mirrors one of the project's; without a project it
 * gives false, the value of an empty field.
 */
const ofProject =
  (name: string) =>
  (task: Rec): Value =>
    task.one('project_id')?.get(name) ?? false;

/** A task that comes into a project gets the project's next number, and serves the same customer. */
function settle(task: Rec, values: Values): void {
  // Wrong dates throw here, before a number is asked for.
  inOrder(task, values);
  const project = task.one('project_id');
  // The key doubles as the mark that a task is settled. A task made without a project is settled
  // when it first gets one, and moving it later to another project changes neither its number nor
  // its customer.
  if (!project || task.get('project_key')) return;
  // In a project whose key is 'new' the prefix is 'new-', and the first two tasks become new-1 and
  // new-2. What the task already has goes before the project's values; || is needed here, as an
  // empty field is false and ?? would keep it.
  task.model.table.change(task.id, {
    project_key: nextNumber(task.model, 'project_key', `${project.text('project_key')}-`),
    partner_id: task.get('partner_id') || project.get('partner_id'),
    workflow_id: task.get('workflow_id') || project.get('workflow_id'),
  });
}

/**
 * The initial stage is the first that the search finds, stages being ordered by sequence. Subtasks
 * are tasks whose task_parent_id points here, and both task_count and subtask_count count them.
 */
const taskFields: Declaration['fields'] = allOf(
  chars('name', { required: true }),
  chars('project_key'),
  htmls('description'),
  {
    priority: selection('0 1 2 3', { initial: '0' }),
    kanban_state: selection('normal done blocked', { initial: 'normal' }),
  },
  booleans('allow_sub_tasks active free_invoice_task'),
  integers('sequence', { initial: 10 }),
  floats('probability expected_hour remaining_hours hour_cost time_days_progress'),
  dates('date_deadline'),
  datetimes('date_start', { initial: now }),
  datetimes('date_end message_last_post'),
  {
    stage_id: many2one('project.task.type', { initial: (env) => env.model('project.task.type').search()[0]?.id }),
    user_id: many2one('res.users', { initial: (env) => env.uid }),
    company_id: ownCompany,
    type_id: many2one('project.task.type2'),
    priority_id: many2one('project.task.priority'),
    tag_ids: many2many('project.tags'),
    project_id: many2one('project.project', { onDelete: 'restrict' }),
    project_type_id: computed('many2one', ofProject('type_id'), { relation: 'project.type' }),
    workflow_id: many2one('project.workflow'),
    partner_id: many2one('res.partner'),
    task_parent_id: many2one('project.task'),
  },
  thread,
  {
    attachment_ids: computed('one2many', documents, { relation: 'ir.attachment' }),
    doc_count: computed('integer', (record) => documents(record).length),
    task_child_ids: one2many('project.task', 'task_parent_id'),
    task_count: count('task_child_ids'),
    subtask_count: count('task_child_ids'),
    its_assign_user_logged: computed('boolean', (task) => task.get('user_id') === task.env.uid),
    user_email: computed('char', (task) => task.one('user_id')?.text('email') ?? ''),
    overdue_days: computed('integer', daysLate),
  },
  chars('color_state legend_normal legend_blocked legend_done'),
  booleans('to_invoice_check invoiced'),
  integers('color invoice_count days_stage_close'),
  floats('task_time_hours total_hours_to_invoice date_progress_total'),
  datetimes('date_last_stage_update', { initial: now }),
  datetimes('date_assign date_closed date_progress'),
  untyped('displayed_image_id activity_id ticket_id ticket_problem_id attachments_view'),
  emptyLists('time_lines invoices solution_ids'),
);

/** Tasks, their stages, types, priorities and tags; `manages` and `seesProject` are the rights on projects. */
export function taskModels(manages: Right, seesProject: Right): Record<string, Declaration> {
  const ownTask = either(creator, owner('user_id'));
  const worksOnTasks = holders('project.group_project_user');
  const withoutProject: Right = (env, task) => worksOnTasks(env) && task?.get('project_id') === false;
  // Without a task this comparison holds, while the one in withoutProject does not, since
  // undefined is not false.
  const forCustomer: Right = (env, task) => keepsContacts(env) && task?.get('partner_id') !== false;
  // Whoever sees a project sees its tasks. The other rights cover tasks of one's own, those
  // outside any project, and those for customers.
  const sees = either(ownTask, withoutProject, forCustomer, through('project_id', seesProject));
  // Changing or deleting takes this and sight of the task. A project worker therefore can't touch
  // tasks in a followers' project they take no part in, and a member from outside the group can
  // change just the tasks they made or are responsible for.
  const keeps = either(worksOnTasks, ownTask);
  return {
    'project.task.type': {
      access: keptBy(manages),
      order: 'sequence',
      fields: allOf(chars('name category'), booleans('fold'), integers('sequence'), floats('probability')),
    },
    'project.task.type2': {
      access: keptBy(manages),
      fields: allOf(chars('name'), booleans('for_to_do'), pictures('icon')),
    },
    'project.task.priority': {
      access: keptBy(manages),
      order: 'sequence',
      fields: allOf(chars('name'), integers('sequence'), pictures('icon')),
    },
    'project.tags': {
      access: keptBy(manages),
      fields: allOf(chars('name'), integers('color')),
    },
    'project.task': {
      access: { read: sees, create: keeps, write: both(sees, keeps), unlink: both(sees, keeps) },
      order: 'sequence, id desc',
      fields: taskFields,
      saved: settle,
      methods: {
        // changeStage checks right and order for each task in turn; the first refusal throws and
        // leaves the later ones unvisited. The stage dialog uses the same function, so both ways
        // obey the same rules.
        action_change_stage: ({ records }) => records.forEach(changeStage),
        // Stages are a project's: without one there is none yet. A create that names none gets the first.
        default_get: ({ env, model, args }) => ({
          ...model.defaults(args[0]),
          ...(!env.context['default_project_id'] && { stage_id: false }),
        }),
      },
    },
  };
}
