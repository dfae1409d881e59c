/*
 * Moves a task through the stages of its workflow and hands it to another user. A direct step is a
 * single button call on the task. Other steps, and each reassignment, take two requests: first a
 * wizard record is created, then its button is pressed with the id that came back. `STAGE_STEPS`
 * tells which steps there are, and `taskTone` colours the same stage numbers.
 */
import type { TextKey } from '@core/i18n/text-key';
import type { OdooProvider } from '@core/server/odoo.provider';
import { saved } from '@core/server/results';
import { codeTone } from '../code-tone';
import { activeRecord, callButton } from '../erp/button-call';
import type { Task } from './projects.models';

/**
 * Only the methods needed here, so that a test can pass a small fake.
 */
type Server = Pick<OdooProvider, 'callCreate' | 'getContext' | 'callPlain' | 'sendRequest'>;
type MovedTask = Pick<Task, 'id' | 'project_id' | 'user_id'>;

/** One step of a task. Stages and activities are fixed numbers of the server's workflow. */
export interface StageStep {
  label: TextKey;
  /**
   * The stages the step may start from. `changeStage` doesn't look at it, so the caller has to
   * choose a fitting step.
   */
  from: readonly number[];
  to: number;
  activity: number;
  /** Taken on the task itself, not through the wizard. */
  direct?: boolean;
}

/**
 * A task in stage 3, for example, fits the second row: it goes to stage 4 with activity 3.
 * Reopening leads from 7 back to 2, from where the first row applies again.
 */
export const STAGE_STEPS: readonly StageStep[] = [
  { label: 'TASK_IN_PROGRESS', from: [1, 2], to: 3, activity: 2, direct: true },
  { label: 'TASK_IN_REVIEW', from: [3], to: 4, activity: 3 },
  { label: 'TASK_IN_DONE', from: [4], to: 6, activity: 4 },
  { label: 'TASK_IN_CLOSE', from: [6], to: 7, activity: 5 },
  { label: 'TASK_IN_REOPEN', from: [7], to: 2, activity: 6 },
];

const STAGE_ACTION = 262;

/**
 * The codes are strings, which is why `taskTone` converts the stage's id before it asks.
 */
const stageTone = codeTone({ waiting: ['1', '2', '5'], underWay: ['3', '4'], settled: ['6'], closed: ['7'] });

/** The colour of a task's badge. */
export const taskTone = ({ stage_id }: Pick<Task, 'stage_id'>) => stageTone(stage_id && String(stage_id[0]));

/** Takes a task one stage on. */
export async function changeStage(odoo: Server, task: MovedTask, step: StageStep): Promise<unknown> {
  const { lang, uid } = odoo.getContext();
  const stepContext = {
    lang,
    tz: false,
    uid,
    search_default_my_tasks: 1,
    from_menu_tasks: true,
    activity_id: step.activity,
    next_stage_write: step.to,
  };
  if (step.direct) return callButton(odoo, 'project.task', 'action_change_stage', task.id, stepContext);

  // Spreading false adds nothing, so a task without a project sends neither project key. With [3,
  // 'Fair'] both are 3.
  const context = {
    ...stepContext,
    ...activeRecord('project.task', task.id),
    ...(task.project_id && { project_id: task.project_id[0], default_project_id: task.project_id[0] }),
    from_action_run_task: true,
    search_disable_custom_filters: true,
  };
  // Stays false for a task that nobody is responsible for.
  const values = { user_id: task.user_id && task.user_id[0], note: '<p><br></p>' };
  // Only the create gets `action_id`; the button below is pressed with the plain context.
  const kwargs = { context: { ...context, action_id: STAGE_ACTION } };
  // `saved` rejects when the server answers false instead of an id, and then no button is pressed.
  const wizard = await saved(odoo.callPlain<number>('wizard.action', 'create', [values], kwargs));
  return callButton(odoo, 'wizard.action', 'action_change_stage', wizard, context);
}

/** Hands a task to a user of its project. The server posts the comment as text. */
export async function reassignTask(odoo: Server, task: MovedTask, userId: number, comment: string): Promise<unknown> {
  // The project's id, or false without one. Here false is sent along, whereas `changeStage` leaves
  // the keys out.
  const project = task.project_id && task.project_id[0];
  const active = activeRecord('project.task', task.id);
  const values = { new_responsible: userId, comment, project_id: project };
  const context = {
    ...active,
    default_project_id: project,
    params: { view_type: 'form', model: 'project.task', active_id: project },
  };
  // As above, a wizard that wasn't created ends the call here.
  const wizard = await saved(odoo.callCreate<number>('reassign.task.wizard', 'create', [values], { context }));
  const params = { id: task.id, model: 'data.order', _push_me: false };
  return callButton(odoo, 'reassign.task.wizard', 'reassign_task', wizard, { params, ...active });
}
