import { dateTimeText } from '../../orm/dates.ts';
import { allOf, htmls, many2one } from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { toId } from '../../orm/values.ts';
import { activeRecords, refuseFor, wizard } from '../../orm/workflow.ts';

const [IN_PROGRESS, CLOSED] = [3, 7];
/** The stage that follows each; a task that waits in stage 5 has none. */
const NEXT: Record<number, number | undefined> = { 1: 3, 2: 3, 3: 4, 4: 6, 6: 7, 7: 2 };

/** Moves a task to the stage that the context names, if that is its next one. */
export function changeStage(task: Rec): void {
  const { env } = task.demand('write');
  const next = NEXT[task.number('stage_id')];
  if (!next || next !== toId(env.context['next_stage_write'])) {
    refuseFor(task, {
      es: 'La tarea no puede pasar de su etapa actual a la solicitada.',
      en: 'The task cannot go from its present stage to the one asked for.',
      zh: '該任務無法從當前階段轉到所請求的階段。',
    });
  }
  const now = dateTimeText(new Date());
  task.model.write(task.id, {
    stage_id: next,
    probability: env.record('project.task.type', next)?.get('probability'),
    date_last_stage_update: now,
    date_closed: next === CLOSED && now,
    ...(next === IN_PROGRESS && { date_progress: now }),
  });
}

/** The dialog through which a task that has been begun changes its stage. */
export const stageWizard = wizard({
  fields: allOf(
    {
      user_id: many2one('res.users'),
    },
    htmls('note'),
  ),
  methods: {
    action_change_stage: ({ env, records }) =>
      records.forEach(() => activeRecords(env, 'project.task').forEach(changeStage)),
  },
});
