/*
 * Follows one task through its stages, its handing over and the rights on it. Each test starts
 * with restored data and a fresh task that the demo user created in a project for followers. The
 * helpers call methods as a given user, and the dialogs are run in two steps: create the wizard
 * record, then call its method with the task in active_ids.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { Application } from '../../application.ts';
import { callMethod } from '../../orm/calls.ts';
import { AccessError, UserError } from '../../orm/errors.ts';
import type { Rec } from '../../orm/record.ts';
import type { Value, Values } from '../../orm/values.ts';
import { areas } from '../areas.ts';

const app = new Application({ pollSeconds: 1 }, areas);
const [DEMO, ANA, LUIS, LUCIA] = [2, 3, 4, 5];
let task: Rec;
beforeEach(() => {
  app.restore();
  const env = app.env(DEMO);
  // Luis reads its tasks, and may change only his own. Lucía works on projects, but doesn't see this one.
  const members = { privacy_visibility: 'followers', favorite_user_ids: [[6, false, [DEMO, LUIS]]] };
  const project = env.model('project.project').create({ name: 'New', ...members });
  task = env.model('project.task').create({ name: 'Sweep', project_id: project.id });
});

/**
 * Each call runs inside store.atomic, and with its own environment, so user and context don't
 * carry over from one call to the next.
 */
const call = (uid: number, model: string, method: string, args: Value[], context: Values = {}): Value =>
  app.store.atomic(() => callMethod(app.env(uid, context), model, method, args, {})) as Value;
/**
 * The inner create gets no context; active_ids and the wanted stage go to the method, which reads
 * them there.
 */
const throughWizard = (uid: number, model: string, method: string, values: Values, context: Values = {}): Value =>
  call(uid, model, method, [[call(uid, model, 'create', [values])]], { active_ids: [task.id], ...context });
const begin = (uid: number) => call(uid, 'project.task', 'action_change_stage', [[task.id]], { next_stage_write: 3 });
const move = (uid: number, stage: number) =>
  throughWizard(uid, 'wizard.action', 'action_change_stage', { user_id: DEMO }, { next_stage_write: stage });
const reassign = (uid: number, to: number, comment = 'Yours') =>
  throughWizard(uid, 'reassign.task.wizard', 'reassign_task', { new_responsible: to, comment });

test('a task goes round its stages with their progress, and takes no step twice or out of turn', () => {
  // A new task may go to stage 3 next, so 7 is out of turn.
  assert.throws(() => move(DEMO, 7), UserError);
  begin(DEMO);
  assert.throws(() => begin(DEMO), UserError);
  // Repeating a step fails because the task has already moved on: once in stage 4, its next is 6
  // and no longer 4.
  const seen = [4, 6, 7, 2].map((stage) => {
    move(DEMO, stage);
    assert.throws(() => move(DEMO, stage), UserError);
    return [task.get('stage_id'), task.get('probability'), Boolean(task.get('date_closed'))].join();
  });
  // The closing date is set on entering stage 7 and is false again when the round goes on to 2.
  assert.deepEqual(seen, ['4,75,false', '6,95,false', '7,100,true', '2,5,false']);
});

test('a task is handed to people of its project only, with the comment as text', () => {
  // Searches by the computed field projects, as the dialog does to offer people; Ana is no member
  // and is left out.
  const offered = call(DEMO, 'res.users', 'search', [[['projects', '=', [task.get('project_id')]]]]) as number[];
  assert.deepEqual(offered.toSorted(), [DEMO, LUIS]);
  assert.throws(() => reassign(DEMO, ANA), UserError);
  reassign(DEMO, LUIS, '<b>a</b>\nb');
  assert.equal(task.get('user_id'), LUIS);
  const bodies = task.many('message_ids').map((message) => message.get('body'));
  assert.deepEqual(bodies, ['<p>&#60;b&#62;a&#60;/b&#62;<br>b</p>']);
  // It was his only as long as it was assigned to him.
  reassign(LUIS, DEMO);
  // Luis is still a member, so the new responsible would do; it is his lost right to write the
  // task that stops him, and that is asked for first.
  assert.throws(() => reassign(LUIS, LUIS), AccessError);
});

test('stages and files are for who may change the task', () => {
  const values = { name: 'plan.pdf', res_model: 'project.task', res_id: task.id };
  const file = call(DEMO, 'ir.attachment', 'create', [values]);
  const remove = (uid: number) => call(uid, 'ir.attachment', 'unlink', [[file]]);
  for (const uid of [ANA, LUIS, LUCIA]) {
    // Stage 3 is the proper next step here, so the error is about the right and not about the
    // order.
    assert.throws(() => begin(uid), AccessError);
    assert.throws(() => move(uid, 3), AccessError);
    assert.throws(() => remove(uid), AccessError);
    assert.throws(() => call(uid, 'project.task', 'write', [[task.id], { name: 'Mine' }]), AccessError);
  }
  // Being responsible gives Luis the right to change the task, and with it the right to remove its
  // file.
  task.set({ user_id: LUIS });
  assert.equal(remove(LUIS), true);
});
