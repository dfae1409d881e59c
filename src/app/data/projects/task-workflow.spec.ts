/*
 * Checks which requests a stage change or a reassignment sends, and in what order. A fake server
 * records each request and gives the same answer to all of them, so the tests can look at the
 * model, the method, the arguments and the context without a network.
 */
import { expect, it } from 'vitest';
import { changeStage, reassignTask, STAGE_STEPS } from './task-workflow';

type Task = Parameters<typeof changeStage>[1];
interface Sent {
  model: string;
  method: string;
  args: unknown[];
  kwargs?: { context: object };
}

const task: Task = { id: 8, project_id: [3, 'Fair'], user_id: [5, 'Lucía'] };
/**
 * The first two rows of the table: `begin` is direct and leads to stage 3, `review` goes through
 * the wizard to stage 4.
 */
const [begin, review] = STAGE_STEPS;

function server(created: unknown = 41) {
  const sent: Sent[] = [];
  // Notes the request before it answers. 41 plays the id of the new wizard.
  const take = async (request: Sent) => (sent.push(request), created);
  const odoo = {
    getContext: () => ({ uid: 2, lang: 'es_ES', tz: 'America/Guayaquil' }),
    sendRequest: (_path: string, request: Sent) => take(request),
    callCreate: (model: string, method: string, args: unknown[]) => take({ model, method, args }),
    callPlain: (model: string, method: string, args: unknown[], kwargs: Sent['kwargs']) =>
      take({ model, method, args, kwargs }),
  };
  return { sent, odoo: odoo as unknown as Parameters<typeof changeStage>[0] };
}

it('begins a task without the wizard', async () => {
  const { odoo, sent } = server();
  await changeStage(odoo, task, begin!);
  // The array must match in length, so this also proves that no second request was sent.
  expect(sent).toMatchObject([{ model: 'project.task', args: [[8], { activity_id: 2, next_stage_write: 3 }] }]);
});

it("presses the wizard's button with the context of its create, less the action", async () => {
  const { odoo, sent } = server();
  await changeStage(odoo, task, review!);
  const [ids, context] = sent[1]!.args as [number[], object];
  // The button is pressed on the wizard that was created, not on task 8.
  expect(ids).toEqual([41]);
  expect(context).toMatchObject({ tz: false, active_ids: [8], default_project_id: 3, next_stage_write: 4 });
  expect(context).not.toHaveProperty('action_id');
  // An exact comparison: apart from `action_id`, the two contexts may not differ in anything.
  expect(sent[0]!.kwargs!.context).toEqual({ ...context, action_id: 262 });
});

it('names no project for a task without one', async () => {
  const { odoo, sent } = server();
  await changeStage(odoo, { ...task, project_id: false }, review!);
  // Searching the whole text catches `default_project_id` as well.
  expect(JSON.stringify(sent)).not.toContain('project_id');
});

it('presses no button of a wizard that was not created', async () => {
  const { odoo, sent } = server(false);
  await expect(changeStage(odoo, task, review!)).rejects.toThrow();
  await expect(reassignTask(odoo, task, 2, 'Yours')).rejects.toThrow();
  // One create for each of the two calls, and nothing after it.
  expect(sent.map(({ method }) => method)).toEqual(['create', 'create']);
});
