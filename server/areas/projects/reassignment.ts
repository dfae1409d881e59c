import { typed } from '../../http/html.ts';
import { now } from '../../orm/dates.ts';
import type { Call, Declaration } from '../../orm/declaration.ts';
import { allOf, chars, computed, many2one } from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { toIds } from '../../orm/values.ts';
import { activeRecords, refuseFor, wizard } from '../../orm/workflow.ts';
import { post } from '../messaging/posting.ts';

const ROLES = ['favorite_user_ids', 'user_id', 'supervisor'];

/** The projects of which a user is a member, the manager or the supervisor. */
const projectsOf = (user: Rec): number[] =>
  [...user.env.model('project.project').table.all()]
    .filter((project) => ROLES.some((role) => toIds(project[role]).includes(user.id)))
    .map((project) => project.id);

function handOver(task: Rec, dialog: Rec): void {
  task.demand('write');
  const user = dialog.one('new_responsible');
  if (!user || !projectsOf(user).includes(task.number('project_id'))) {
    refuseFor(task, {
      es: 'El nuevo responsable no participa en el proyecto de la tarea.',
      en: "The new responsible does not take part in the task's project.",
      zh: '新負責人未參與該任務所屬的項目。',
    });
  }
  post(task, { body: typed(dialog.text('comment')) });
  // Who hands a task over may have no right on it afterwards.
  const values = { user_id: user.id, date_assign: now() };
  task.env.trust().model('project.task').write(task.id, values);
}

function reassign({ env, records }: Call): void {
  for (const dialog of records) for (const task of activeRecords(env, 'project.task')) handOver(task, dialog);
}

/** The dialog that hands a task to somebody else of its project, and the field by which it finds these people. */
export const reassignmentModels: Record<string, Declaration> = {
  'res.users': { fields: { projects: computed('many2many', projectsOf, { relation: 'project.project' }) } },
  'reassign.task.wizard': wizard({
    fields: allOf(
      {
        new_responsible: many2one('res.users', { required: true, onDelete: 'cascade' }),
        project_id: many2one('project.project'),
      },
      chars('comment', { required: true }),
    ),
    methods: { reassign_task: reassign },
  }),
};
