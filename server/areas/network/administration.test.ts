/*
 * Drives group membership over HTTP as four logged-in people: who lists which groups, who may add
 * or remove members, and what becomes of a person's current group. One server runs for all tests,
 * and a post to the reset address goes before each of them, because they add and delete
 * memberships and then expect fixed ids.
 */
import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { startServer, type RunningServer } from '../../app.ts';
import { Client } from '../../http/client.ts';
import type { Value, Values } from '../../orm/values.ts';

const WIZARD = 'generic.group.add.member.wizard';

let server: RunningServer;
let demo: Client;
let ana: Client;
/** Belongs to the bakery alone. */
let jorge: Client;
/** Belongs to no group. */
let pedro: Client;

before(async () => {
  server = await startServer({ testing: true });
  [demo, ana, jorge, pedro] = await Promise.all(
    ['demo', 'ana', 'jorge.penaranda', 'pedro.naranjo'].map((login) => Client.of(server.url, login)),
  );
});
after(() => server.close());
beforeEach(() => demo.form('/test/reset'));

/**
 * Sends an empty search, so the narrowing to the person's own groups and the order of the ids both
 * come from the server.
 */
const groupsOf = async (who: Client): Promise<Value[]> =>
  ((await who.call('generic.group', 'search_read', [[], ['name']])) as Values[]).map(({ id }) => id);

/**
 * Takes the first element whether the session tells a pair or a bare value: [102, 'a name'] gives
 * 102, and false gives false.
 */
async function currentOf(who: Client): Promise<Value> {
  const { user_generic_groups } = (await who.rpc('/web/session/get_session_info')) as Values;
  return [(user_generic_groups as Values)['current_generic_group']].flat()[0];
}

test('people list their own groups, the current one first, and read any', async () => {
  assert.deepEqual(await groupsOf(ana), [1, 25, 37]);
  await ana.call('res.users', 'change_current_generic_group', [[3], 162]);
  // Group 37 moves to the front, and the other two stand by name, which puts 25 before 1.
  assert.deepEqual(await groupsOf(ana), [37, 25, 1]);
  assert.deepEqual(await groupsOf(pedro), []);
  assert.deepEqual(await pedro.call('generic.group', 'read', [[2], ['group_type']]), [
    { id: 2, group_type: 'company' },
  ]);
});

test("the wizard adds a member once, for the group's administrators only", async () => {
  const fields = ['generic_group_id', 'group_type'];
  const defaults = await demo.call(WIZARD, 'default_get', [fields], { active_id: 25, default_group_type: 'company' });
  // The group behind active_id decides the type: 25 is a club, although the context proposes a
  // company.
  assert.deepEqual(defaults, { generic_group_id: 25, group_type: 'club' });
  // Creates the wizard and presses its button in one go, so a refusal at either step rejects the
  // promise.
  const add = async (who: Client) => {
    const id = await who.call(WIZARD, 'create', [{ ...(defaults as Values), user_id: 40, role_id: 9 }]);
    return who.rpc('/web/dataset/call_button', { model: WIZARD, method: 'action_add_member', args: [[id], {}] });
  };
  await assert.rejects(add(ana), /administrators|administradores/);
  // The refused attempt must leave no membership behind.
  assert.deepEqual(await groupsOf(pedro), []);
  await add(demo);
  assert.deepEqual(await groupsOf(pedro), [25]);
  await assert.rejects(add(demo), /ya es miembro/);
});

test('a deleted membership gives way to another, or to none; a mere member changes nothing', async () => {
  // Command 2 on a relation deletes the linked record, here the membership itself.
  const removal = (...ids: number[]) => ({ member_ids: ids.map((id) => [2, id, false]) });
  await assert.rejects(ana.call('generic.group', 'write', [[25], { name: 'Mía' }]));
  await assert.rejects(ana.call('generic.group', 'write', [[25], removal(103)]));
  await demo.call('generic.group', 'write', [[1], removal(3, 6)]);
  // Ana's groups are 1, 25 and 37, so 102 is the id of a membership. She passes on to it, jorge
  // has no other and gets false, and demo keeps the current one.
  assert.deepEqual([await currentOf(ana), await currentOf(jorge), await currentOf(demo)], [102, false, 2]);
});

test("a saved name, picture and cover are the partner's too", async () => {
  const values = { name: 'La Espiga', image: btoa('picture'), background_image: btoa('cover') };
  await demo.call('generic.group', 'write', [[1], values]);
  assert.deepEqual(await ana.call('res.partner', 'read', [[201], Object.keys(values)]), [{ id: 201, ...values }]);
});
