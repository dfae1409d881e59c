/*
 * Declares the project model and joins it with the models for tasks, the stage dialog and
 * reassignment into one area. The rights built at the top decide who reads a project, and the same
 * two, manages and seesProject, are handed to taskModels, so a change to them also changes who
 * sees tasks. Tasks point to their project by project_id; task_ids is the reverse side, from which
 * the task counts are computed.
 */
import type { Area } from '../../area.ts';
import { documents } from '../../base/attachments.ts';
import { keepsContacts } from '../../base/people.ts';
import type { Call, Declaration, Right } from '../../orm/declaration.ts';
import {
  allOf,
  booleans,
  chars,
  computed,
  count,
  dates,
  emptyLists,
  floats,
  integers,
  many2many,
  many2one,
  one2many,
  ownCompany,
  pictures,
  selection,
  untyped,
} from '../../orm/fields.ts';
import { creator, either, holders, keptBy, owner } from '../../orm/rights.ts';
import { toIds } from '../../orm/values.ts';
import { thread } from '../messaging/thread-fields.ts';
import { inOrder } from './periods.ts';
import { reassignmentModels } from './reassignment.ts';
import { stageWizard } from './stages.ts';
import { isLate, taskModels } from './tasks.ts';

const manages = holders('project.group_project_manager');
const worksOnProjects = holders('project.group_project_user');

/**
 * One of these ties is enough, and none depends on a group or on the privacy setting.
 */
const takesPart = either(owner('favorite_user_ids'), owner('user_id'), owner('supervisor'), creator);
/**
 * A project for followers is closed to this group unless another right lets the person in. Without
 * a project the comparison holds, so the group alone decides.
 */
const openToAll: Right = (env, project) => worksOnProjects(env) && project?.get('privacy_visibility') !== 'followers';
/** Who keeps customers sees what is done for them. */
const forCustomer: Right = (env, project) => keepsContacts(env) && project?.get('partner_id') !== false;
/**
 * The rights add up. A project for followers with a customer, for example, is still read by those
 * who keep contacts, although they are no members.
 */
const seesProject = either(manages, openToAll, takesPart, forCustomer);

/** Favourites are the members of a project: whoever reads it may join or leave. */
function toggleFavorite({ env, records }: Call): void {
  for (const project of records) {
    // Command 3 takes the user out of the list and 4 puts them in; neither touches the other
    // members. This uses set because readers have no right to write. Membership is also a reason
    // to see a project, so leaving one that is visible through nothing else hides it from the
    // user.
    project.set({ favorite_user_ids: [[project.get('is_favorite') ? 3 : 4, env.uid]] });
  }
}

/**
 * The read right must follow the spread, or keptBy's own would replace it. The maker is the
 * initial user_id and the initial member, so a new project shows as their favourite at once.
 * is_favorite is computed for whoever is asking, from the stored member list, and is not a value
 * of the project itself.
 */
const project: Declaration = {
  access: { ...keptBy(manages), read: seesProject },
  order: 'sequence, name',
  fields: allOf(
    chars('name', { required: true }),
    chars('project_key notes'),
    chars('label_tasks', { initial: (env) => env.say({ es: 'Tareas', en: 'Tasks', zh: '任務' }) }),
    {
      privacy_visibility: selection('followers employees portal', { initial: 'employees' }),
    },
    chars('state', { initial: 'open' }),
    booleans('use_tasks', { initial: true }),
    booleans('active restrict_automatic_task_follow'),
    integers('sequence', { initial: 10 }),
    floats('hours_contracted proect_ammount'),
    dates('date_start date_end'),
    {
      type_id: many2one('project.type'),
      workflow_id: many2one('project.workflow'),
      user_id: many2one('res.users', { initial: (env) => env.uid }),
      supervisor: many2one('res.users'),
      company_id: ownCompany,
      favorite_user_ids: many2many('res.users', { initial: (env) => [env.uid] }),
      partner_id: many2one('res.partner'),
    },
    thread,
    pictures('image'),
    {
      attachment_ids: computed('one2many', documents, { relation: 'ir.attachment' }),
      doc_count: computed('integer', (record) => documents(record).length),
      task_ids: one2many('project.task', 'project_id'),
      task_count: count('task_ids'),
      task_date_deadline_count: computed('integer', (record) => record.many('task_ids').filter(isLate).length),
      is_favorite: computed('boolean', (record) => toIds(record.get('favorite_user_ids')).includes(record.env.uid)),
    },
    chars('alias_domain', { initial: 'velquin.example' }),
    chars('alias_name alias_model alias_contact'),
    booleans('allow_double_invoiced is_created_from_contract'),
    integers('max_sequence invoice_count'),
    floats('expense_amount hours_executed hours_remaining hours_invoiced'),
  ),
  placeholders: {
    ...untyped('alias_id analytic_account_id resource_calendar_id task_sequence_id'),
    ...emptyLists('priority_list_ids'),
  },
  saved: inOrder,
  methods: { toggle_favorite: toggleFavorite },
};

/** Projects and their tasks. */
export const projects: Area = {
  models: {
    'project.type': { access: keptBy(manages), fields: chars('name') },
    'project.workflow': { access: keptBy(manages), fields: chars('name') },
    'project.project': project,
    ...taskModels(manages, seesProject),
    'wizard.action': stageWizard,
    ...reassignmentModels,
  },
};
