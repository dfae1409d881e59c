/*
 * Declares the models of the to-do area and who may do what with them. Small rights are combined
 * step by step into worksOn, which governs the tasks. Short buttons are built here with writes,
 * while the longer methods come from project-work.ts and reviews.ts. A saved task passes through
 * joinGroup, and a change of template_id through fromTemplate. Closing and opening write open and
 * agreement_state_id together, because pendingBeside filters on both.
 */
import type { Area } from '../../area.ts';
import type { Call, Declaration, Method, Right } from '../../orm/declaration.ts';
import {
  allOf,
  booleans,
  chars,
  computed,
  count,
  htmls,
  integers,
  many2many,
  many2one,
  one2many,
} from '../../orm/fields.ts';
import { creator, either, keptBy, nobody, onlyFor, owner, through } from '../../orm/rights.ts';
import type { Values } from '../../orm/values.ts';
import { refuse } from '../../orm/workflow.ts';
import { createProject, createTask } from './project-work.ts';
import { agreementsOf, copyReview, fromTemplate, IN_PROCESS, joinGroup, pendingBeside } from './reviews.ts';

/**
 * The id of a state record, the counterpart of IN_PROCESS, so it has to match the data of
 * note.agreement.state.
 */
const DONE = 2;

const ownBook = either(owner('responsible_id'), creator);
const takesPart = either(owner('user_id'), creator, owner('attendees_ids'));
/**
 * Opens a task also to whoever keeps its notebook or takes part in its review. Luis, responsible
 * for a book, can close a task that Demo made in it. The link to the review checks takesPart and
 * not worksOn, so a right gained through the review's own notebook does not pass on to its tasks.
 */
const worksOn = either(takesPart, through('note_book_id', ownBook), through('note_id', takesPart));
/**
 * Gives false when there is no note, since undefined is not true. It widens reading and nothing
 * else, so a template can be drawn on by everybody but not changed.
 */
const isTemplate: Right = (_env, note) => note?.get('its_template') === true;

/** A button that writes the same values each time. */
const writes =
  (values: Values): Method =>
  ({ model, args }) =>
    model.write(args[0], values);

/**
 * Spread into both the notebooks and the tasks. This works because writes takes the model from the
 * call and is not bound to one.
 */
const favorites = {
  action_add_to_favorites: writes({ its_favorite: true }),
  action_rem_from_favorites: writes({ its_favorite: false }),
};

function deleteNotebooks({ env, model, records, args }: Call): true {
  // Looks at all given books before any is deleted, so a list that contains the default one
  // deletes nothing.
  if (records.some((book) => book.get('its_default'))) {
    refuse(env, {
      es: 'La libreta predeterminada no se puede eliminar.',
      en: 'The default notebook cannot be deleted.',
      zh: '無法刪除預設筆記本。',
    });
  }
  // This is the ordinary deletion of the model, not the method declared under the same name, so it
  // does not call itself.
  return model.unlink(args[0]);
}

const notebook: Declaration = {
  access: onlyFor(ownBook),
  order: 'name',
  fields: allOf(chars('name', { required: true }), htmls('description'), booleans('its_default its_favorite active'), {
    responsible_id: many2one('res.users'),
    book_todo_ids: one2many('note.note', 'note_book_id'),
    todo_book_count: count('book_todo_ids'),
  }),
  methods: { ...favorites, unlink: deleteNotebooks },
};

/** Tasks, reviews and templates are one model, told apart by flags. */
const note: Declaration = {
  access: { ...keptBy(worksOn), read: either(worksOn, isTemplate) },
  order: 'sequence, id desc',
  fields: allOf(
    chars('name new_project_name new_project_key'),
    htmls('memo'),
    booleans('open', { initial: true }),
    booleans('active its_template its_minute its_sub_todo its_favorite'),
    integers('sequence'),
    {
      user_id: many2one('res.users', { initial: (env) => env.uid }),
      group_id: many2one('note.group'),
      attendees_ids: many2many('res.users'),
      template_id: many2one('note.note'),
      store_stage_id: many2one('note.stage'),
      note_id: many2one('note.note'),
      agreement_state_id: many2one('note.agreement.state'),
      note_book_id: many2one('note.book'),
      project_id: many2one('project.project'),
      task_type_id: many2one('project.task.type2'),
      task_id: many2one('project.task'),
      user_task_id: many2one('res.users'),
      project_user_id: many2one('res.users'),
      agreement_ids: one2many('note.note', 'note_id'),
      agreement_count: computed('integer', (review) => agreementsOf(review).length),
      pending_agreement_count: computed('integer', (review) => pendingBeside(review).length),
    },
  ),
  saved: joinGroup,
  changes: { template_id: fromTemplate },
  methods: {
    ...favorites,
    action_close: writes({ open: false, agreement_state_id: DONE }),
    action_open: writes({ open: true, agreement_state_id: IN_PROCESS }),
    copy: copyReview,
    create_project: createProject,
    create_task: createTask,
  },
};

/** Notebooks, to-do tasks, and the minutes of meetings with their agreements. */
export const todo: Area = {
  models: {
    'note.agreement.state': {
      access: keptBy(nobody),
      order: 'sequence',
      fields: allOf(chars('name'), integers('sequence')),
    },
    'note.stage': { access: keptBy(nobody), fields: chars('name') },
    'note.group': {
      access: keptBy(owner('members_ids')),
      fields: allOf(chars('name'), {
        members_ids: many2many('res.users'),
      }),
    },
    'note.book': notebook,
    'note.note': note,
  },
};
