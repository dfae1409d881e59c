import type { Area } from '../../area.ts';
import { booleans, chars, computed, count, integers, many2many, many2one, one2many } from '../../orm/fields.ts';
import { creator, either, keptBy, nobody, onlyFor, owner } from '../../orm/rights.ts';

const ownBook = either(owner('responsible_id'), creator);
const takesPart = either(owner('user_id'), creator, owner('attendees_ids'));

/** Notebooks, to-do tasks, and the minutes of meetings with their agreements. */
export const todo: Area = {
  models: {
    'note.agreement.state': {
      access: keptBy(nobody),
      order: 'sequence',
      fields: {
        ...chars('name'),
        ...integers('sequence'),
      },
    },
    'note.stage': { access: keptBy(nobody), fields: chars('name') },
    'note.group': {
      access: keptBy(owner('members_ids')),
      fields: {
        ...chars('name'),
        members_ids: many2many('res.users'),
      },
    },
    'note.book': {
      access: onlyFor(ownBook),
      order: 'name',
      fields: {
        ...chars('name description'),
        ...booleans('its_default its_favorite active'),
        responsible_id: many2one('res.users'),
        book_todo_ids: one2many('note.note', 'note_book_id'),
        todo_book_count: count('book_todo_ids'),
      },
    },
    'note.note': {
      access: onlyFor(takesPart),
      order: 'sequence, id desc',
      fields: {
        ...chars('name memo new_project_name new_project_key'),
        ...booleans('open active its_template its_minute its_favorite'),
        ...integers('sequence'),
        user_id: many2one('res.users'),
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
        agreement_count: count('agreement_ids'),
        pending_agreement_count: computed(
          'integer',
          (review) => review.many('agreement_ids').filter((task) => task.get('open')).length,
        ),
      },
    },
  },
};
