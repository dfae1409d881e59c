/*
 * Calls the model methods of the to-do area directly on an application in the same process,
 * without HTTP. Each call runs in an environment made for a user id, so the rights are tested as
 * that user's. The application is shared and its data restored before each test. The helpers build
 * on each other: read uses note, and note uses call.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { Application } from '../../application.ts';
import { callMethod } from '../../orm/calls.ts';
import { AccessError, UserError } from '../../orm/errors.ts';
import type { Value, Values } from '../../orm/values.ts';
import { areas } from '../areas.ts';

const app = new Application({ pollSeconds: 1 }, areas);
const [DEMO, ANA, LUIS] = [2, 3, 4];
const BUDGET_REVIEW = 149;
beforeEach(() => app.restore());

const call = (uid: number, model: string, method: string, ...args: Value[]): Value =>
  callMethod(app.env(uid, { lang: 'en_US' }), model, method, args, {}) as Value;
const note = (uid: number, method: string, ...args: Value[]): Value => call(uid, 'note.note', method, ...args);
const read = (id: Value, fields: string, uid = DEMO): Value[] => {
  const [record] = note(uid, 'read', [id], fields.split(' ')) as Values[];
  // A link to one record reads as a pair of id and name, of which the id alone is kept; an empty
  // link stays false. Names that end in _ids do not match and keep their lists.
  return fields.split(' ').map((name) => (name.endsWith('_id') ? [record[name]].flat()[0] : record[name]));
};

test("a new task is open and its author's own, and nobody else reads, ticks or marks it", () => {
  const id = note(ANA, 'create', { name: 'Sweep' });
  assert.deepEqual(read(id, 'open user_id', ANA), [true, ANA]);
  for (const method of ['read', 'action_close', 'action_add_to_favorites', 'copy', 'create_task', 'unlink']) {
    // copy takes a bare id where the other methods take a list of ids. The last argument names the
    // method in the failure message.
    assert.throws(() => note(LUIS, method, method === 'copy' ? id : [id]), AccessError, method);
  }
  note(ANA, 'action_close', [id]);
  // Closing changes the flag and the state together, from 1 to 2, and opening turns both back.
  assert.deepEqual(read(id, 'open agreement_state_id', ANA), [false, 2]);
  note(ANA, 'action_open', [id]);
  assert.deepEqual(read(id, 'open agreement_state_id', ANA), [true, 1]);
});

test("a notebook's responsible keeps its tasks; the default notebook stays", () => {
  // A triple that starts with 0 creates a new record on the other side of the link, so the task is
  // made along with its notebook.
  const lines = [[0, false, { name: 'Sweep', user_id: DEMO }]];
  // Demo creates both the book and the task, so Luis can reach the task just through being
  // responsible for the book.
  const book = call(DEMO, 'note.book', 'create', { name: 'Shop', responsible_id: LUIS, book_todo_ids: lines });
  const [task] = note(LUIS, 'search', [['note_book_id', '=', book]]) as number[];
  assert.equal(note(LUIS, 'action_close', [task]), true);
  assert.equal(call(LUIS, 'note.book', 'unlink', [book]), true);
  assert.throws(() => call(DEMO, 'note.book', 'unlink', [1]), UserError);
});

test("a review's task takes its group, and is pending for the other reviews only", () => {
  const counts = (id: number) => read(id, 'agreement_count pending_agreement_count') as number[];
  // Taken before the new task is made, so the test compares differences and does not depend on how
  // many tasks the data holds.
  const [[tasks, pending], [otherTasks, otherPending]] = [counts(BUDGET_REVIEW), counts(7)];
  const id = note(DEMO, 'create', { name: 'Ask', note_id: BUDGET_REVIEW, agreement_state_id: 1 });
  assert.deepEqual(read(id, 'group_id'), [1]);
  // The new task belongs to review 149 and raises its first count, but is left out of its pending
  // ones; for review 7 it is the other way round.
  assert.deepEqual(counts(BUDGET_REVIEW), [tasks + 1, pending]);
  assert.deepEqual(counts(7), [otherTasks, otherPending + 1]);
});

test('a copy has the overview and the people, but no tasks; everybody draws on a template', () => {
  const taken = 'group_id attendees_ids template_id memo its_minute';
  const copy = note(DEMO, 'copy', BUDGET_REVIEW, {}, {});
  assert.deepEqual(read(copy, `${taken} agreement_count`), [...read(BUDGET_REVIEW, taken), 0]);

  const drawn = (template_id: number) =>
    note(LUIS, 'onchange', [null], { template_id }, 'template_id', { name: '', memo: '' });
  const [name, memo] = read(2, 'name memo');
  assert.deepEqual(drawn(2), { value: { name, memo } });
  // Review 149 is not a template and Luis cannot read it, so nothing is filled in and no error is
  // raised.
  assert.deepEqual(drawn(BUDGET_REVIEW), { value: {} });
  assert.throws(() => note(LUIS, 'write', [2], { memo: 'Mine' }), AccessError);
});

test('a task becomes a project, for managers and under a free identifier, and then one project task', () => {
  const values = { name: 'Sweep', new_project_name: 'Tidy shop', new_project_key: 'tidy', project_user_id: DEMO };
  // Ana owns this to-do and it has a name and a key, so what stops her is the missing right to
  // create projects.
  assert.throws(() => note(ANA, 'create_project', [note(ANA, 'create', values)]), AccessError);

  const id = note(DEMO, 'create', values);
  note(DEMO, 'create_project', [id]);
  assert.throws(() => note(DEMO, 'create_project', [id]), UserError);
  note(DEMO, 'create_task', [id]);
  // The second call finds task_id set and skips the to-do, so the search below finds exactly one
  // task.
  note(DEMO, 'create_task', [id]);
  const [project, task] = read(id, 'project_id task_id');
  assert.deepEqual(call(DEMO, 'project.task', 'search', [['project_id', '=', project]]), [task]);
});
