/*
 * Exercises projects and their tasks through callMethod, as different users, against one
 * application whose data is restored before each test. The tests cover who sees a project, the
 * values a new one starts with, favourites, lateness, numbering and the order of dates. Records
 * are made as the demo user, so what another user finds depends on the rights under test and not
 * on having created anything.
 */
import assert from 'node:assert/strict';
import { beforeEach, describe, test } from 'node:test';
import { Application } from '../../application.ts';
import { areas } from '../areas.ts';
import { callMethod } from '../../orm/calls.ts';
import { dateText } from '../../orm/dates.ts';
import type { Env } from '../../orm/env.ts';
import { AccessError } from '../../orm/errors.ts';
import type { Value, Values } from '../../orm/values.ts';

const app = new Application({ pollSeconds: 1 }, areas);
const [DEMO, ANA, LUIS, LUCIA] = [2, 3, 4, 5];
/**
 * The language matters to the last test, which matches the English wording of an error.
 */
const as = (uid: number): Env => app.env(uid, { lang: 'en_US', tz: 'UTC' });
let demo: Env;
beforeEach(() => {
  // Restoring comes first, so that no project, task or favourite made by one test is counted in
  // the next.
  app.restore();
  demo = as(DEMO);
});

const call = (env: Env, model: string, method: string, ...args: Value[]): Value =>
  callMethod(env, model, method, args, {}) as Value;
/**
 * Gives the first record's values, or undefined if read returns none. With no field names an empty
 * list is passed, and the counts and overdue days are still expected in the answer.
 */
const read = (env: Env, model: string, id: Value, ...fields: string[]): Values =>
  (call(env, model, 'read', [id], fields) as Values[])[0];

describe('projects are seen by', () => {
  const create = (values: Values): Value => call(demo, 'project.project', 'create', { name: 'New', ...values });
  // The values are laid over a plain project of the demo user. Command 6 replaces the whole member
  // list, so [[6, false, [3]]] leaves Ana (3) as its one member.
  const cases: [who: string, uid: number, values: Values, sees: boolean][] = [
    ['people of the project area', LUCIA, {}, true],
    [
      'people of the project area, unless it is for its members only',
      LUCIA,
      { privacy_visibility: 'followers' },
      false,
    ],
    ['members', ANA, { favorite_user_ids: [[6, false, [3]]] }, true],
    ['nobody else', ANA, { partner_id: 337 }, false],
    ['salesmen, when it is for a customer', LUIS, { partner_id: 337 }, true],
    ['salesmen, but not when it is for the own company', LUIS, {}, false],
  ];
  for (const [who, uid, values, sees] of cases) {
    test(who, () => {
      const env = as(uid);
      const id = create(values);
      // The task names neither customer nor responsible: it takes 337 from its project where there
      // is one, and falls to the demo user. What the others see of it thus follows the project or
      // the customer.
      const task = call(demo, 'project.task', 'create', { name: 'Sweep', project_id: id });
      const found = (model: string, wanted: Value): Value => call(env, model, 'search', [['id', '=', wanted]]);
      assert.deepEqual(found('project.project', id), sees ? [id] : []);
      assert.deepEqual(found('project.task', task), sees ? [task] : []);
      // Seeing is not changing: the write must fail even in the cases where the search finds the
      // project.
      assert.throws(() => call(env, 'project.project', 'write', [id], { name: 'Mine' }), AccessError);
    });
  }
});

test('a new project starts with its maker, who is a member of it', () => {
  const defaults = call(demo, 'project.project', 'default_get', ['user_id', 'favorite_user_ids', 'company_id', 'name']);
  // The name was asked for too, but has no initial value and so is absent from the result.
  assert.deepEqual(defaults, { user_id: 2, favorite_user_ids: [[6, false, [2]]], company_id: 2 });
});

test('whoever reads a project makes it a favourite, for themselves alone', () => {
  const favourites = (env: Env): Value =>
    call(env, 'project.project', 'search', [['favorite_user_ids', 'in', env.uid]]);
  const luis = as(LUIS);
  const before = favourites(demo);
  // Two toggles, in and out again, bring Luis back to where he began; the demo user's list is
  // compared after each.
  for (const expected of [true, false]) {
    call(luis, 'project.project', 'toggle_favorite', [2], {});
    assert.equal(read(luis, 'project.project', 2, 'is_favorite')['is_favorite'], expected);
    assert.equal((favourites(luis) as number[]).includes(2), expected);
    assert.deepEqual(favourites(demo), before);
  }
});

test('a task is late after its last day, until it is done', () => {
  const day = (days: number): string => dateText(new Date(Date.now() + days * 86_400_000));
  const id = call(demo, 'project.project', 'create', { name: 'New' });
  const add = (values: Values): Value => call(demo, 'project.task', 'create', { name: 'A', project_id: id, ...values });
  const late = add({ date_deadline: day(-2) });
  add({ date_deadline: day(0) });
  add({ date_deadline: false });
  // Overdue by date but in the closing stage. The stage is named directly, without changeStage
  // copying its probability, so it is the stage's category that has to mark the task as done.
  add({ date_deadline: day(-2), stage_id: 7 });
  const { task_count: all, task_date_deadline_count: overdue } = read(demo, 'project.project', id);
  // All four tasks count, but one is late: today's deadline, a missing one and the finished task
  // drop out.
  assert.deepEqual([all, overdue], [4, 1]);
  assert.equal(read(demo, 'project.task', late)['overdue_days'], 2);
});

test('a new task gets the next number of its project, and the customer', () => {
  const project = call(demo, 'project.project', 'create', { name: 'New', project_key: 'new', partner_id: 337 });
  for (const key of ['new-1', 'new-2']) {
    const id = call(demo, 'project.task', 'create', { name: 'Sweep', project_id: project });
    const task = read(demo, 'project.task', id, 'project_key', 'partner_id');
    // A many2one is read as a list that begins with the id, hence the [0].
    assert.deepEqual([task['project_key'], (task['partner_id'] as Value[])[0]], [key, 337]);
  }
});

test('nothing ends before it starts', () => {
  const dates = { date_start: '2026-03-02', date_end: '2026-03-01' };
  for (const model of ['project.project', 'project.task']) {
    assert.throws(() => call(demo, model, 'create', { name: 'New', ...dates }), /must come before/);
  }
});
