/*
 * Runs channel and message methods in process, without HTTP, and compares the lists, counts and
 * bus calls that follow. One application serves all tests and is restored before each, so a test
 * may change members, pins and marks freely. The helpers take the id of the acting user first,
 * which lets a test do something as one user and look at the result as another.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { Application } from '../../application.ts';
import { callMethod } from '../../orm/calls.ts';
import type { Value, Values } from '../../orm/values.ts';
import { areas } from '../areas.ts';
import { clientAction, unreadNotices } from './channel-info.ts';

const app = new Application({ pollSeconds: 1 }, areas);
beforeEach(() => app.restore());

/** A user's partner has the user's id and 100. */
const [DEMO, ANA, LUIS] = [2, 3, 4];
/**
 * These ids, like the message ids further down, belong to the data that restore brings back.
 * Changing that data can break the tests.
 */
const [DEMO_WITH_LUIS, LONG_CHAT, PRIVATE, PUBLIC] = [2, 13, 22, 25];

/**
 * A name without a space is a method of mail.channel; 'mail.message message_fetch' brings its own
 * model. The asAdmin option does not lift the access rules, as the refused attempts below show.
 */
const call = <T = Values>(uid: number, what: string, args: Value[], kwargs: Values = {}): T => {
  const [model, method] = what.includes(' ') ? what.split(' ') : ['mail.channel', what];
  return app.store.atomic(() => callMethod(app.env(uid, { asAdmin: true }), model, method, args, kwargs)) as T;
};
/**
 * Looks through all three slots, so a test need not know the kind of channel. The result is
 * undefined when the user has no seat there or has unpinned it.
 */
const listed = (uid: number, id: Value): Values | undefined =>
  Object.values(clientAction(app.env(uid))['channel_slots'] as Record<string, Values[]>)
    .flat()
    .find((channel) => channel['id'] === id);
const messages = (uid: number, id: Value, ...more: Value[]): Values[] =>
  call(uid, 'mail.message message_fetch', [[...more, ['channel_ids', 'in', id]]]);
/**
 * Command 6 replaces the whole list, so whoever is not named loses membership.
 */
const members = (...ids: number[]): Values => ({ channel_partner_ids: [[6, false, ids]] });

test('a channel is in the list of its members, and of nobody else', (t) => {
  const { id } = call(DEMO, 'channel_create', ['Horno', 'private']);
  call(DEMO, 'channel_invite', [id], { partner_ids: [102, 103, 104] });
  // Three partners are invited, but 102 is Demo's own and already a member. The other two give one
  // notice each, hence 2 messages, both unread for Ana.
  assert.deepEqual([messages(ANA, id).length, listed(ANA, id)?.['message_unread_counter']], [2, 2]);
  const notify = t.mock.method(app.bus, 'notify');
  call(ANA, 'write', [[id], members(102)]);
  // Ana's write leaves Demo as the single member, yet the bus call also names the two who were
  // removed, so that their lists can drop the channel.
  assert.deepEqual(notify.mock.calls[0].arguments[0].toSorted(), [DEMO, ANA, LUIS]);
  assert.deepEqual([listed(ANA, id), listed(LUIS, id), messages(ANA, id)], [undefined, undefined, []]);

  const isOffered = () => call<Values[]>(DEMO, 'channel_search_to_join', ['recetas']).length === 1;
  assert.ok(isOffered());
  call(DEMO, 'channel_join_and_get_info', [[PUBLIC]]);
  assert.ok(listed(DEMO, PUBLIC) && !isOffered());
  call(DEMO, 'action_unfollow', [[PUBLIC]]);
  assert.ok(!listed(DEMO, PUBLIC) && isOffered());
  assert.ok(call<Values[]>(ANA, 'channel_search_to_join', []).every((channel) => channel['public'] === 'public'));
});

test('a message brings a left chat back, until it is seen as unread', (t) => {
  // Without a second argument channel_pin unpins, which takes the chat out of the list but keeps
  // Demo a member.
  call(DEMO, 'channel_pin', [[listed(DEMO, LONG_CHAT)?.['uuid']]]);
  assert.equal(listed(DEMO, LONG_CHAT), undefined);
  const notify = t.mock.method(app.bus, 'notify');
  const id = call(12, 'message_post', [LONG_CHAT], { body: 'Hola' });
  assert.equal(listed(DEMO, LONG_CHAT)?.['message_unread_counter'], 1);
  assert.equal((call<Values[]>(DEMO, 'channel_fetch_preview', [LONG_CHAT])[0]['last_message'] as Values)['id'], id);
  assert.deepEqual([messages(DEMO, LONG_CHAT).length, messages(DEMO, LONG_CHAT)[0]['id']], [20, id]);
  assert.equal(call(DEMO, 'channel_seen', [[LONG_CHAT]]), id);
  assert.equal(listed(DEMO, LONG_CHAT)?.['message_unread_counter'], 0);
  // The post wakes both members, and channel_seen wakes the caller alone. The unpinning came
  // before the mock and is not counted. The numeric comparison matters, as a plain sort would put
  // 12 before 2.
  assert.deepEqual(
    notify.mock.calls.map(({ arguments: [uids] }) => uids.toSorted((a, b) => a - b)),
    [[DEMO, 12], [DEMO]],
  );
});

test('nobody gets into a foreign chat or channel', () => {
  const attempts: [uid: number, what: string, args: Value[], kwargs?: Values][] = [
    [ANA, 'message_post', [PUBLIC], { body: 'Hi' }],
    [ANA, 'channel_invite', [PUBLIC], { partner_ids: [104] }],
    [ANA, 'write', [[PUBLIC], members(103)]],
    [ANA, 'channel_join_and_get_info', [[PRIVATE]]],
    [ANA, 'channel_join_and_get_info', [[DEMO_WITH_LUIS]]],
    [ANA, 'channel_fetch_preview', [DEMO_WITH_LUIS]],
    [LUIS, 'channel_invite', [DEMO_WITH_LUIS], { partner_ids: [103] }],
    [LUIS, 'write', [[DEMO_WITH_LUIS], members(102, 103)]],
    [DEMO, 'write', [[PRIVATE], { public: 'public' }]],
    [ANA, 'create', [{ name: 'Mine', channel_type: 'chat', ...members(102, 104) }]],
    [ANA, 'mail.message create', [{ author_id: 103, body: 'Hi', channel_ids: [[4, DEMO_WITH_LUIS]] }]],
    [ANA, 'mail.channel.partner create', [{ partner_id: 103, channel_id: DEMO_WITH_LUIS, is_pinned: true }]],
    [ANA, 'mail.channel.partner write', [[2], { channel_id: DEMO_WITH_LUIS }]],
  ];
  // The last argument is the message shown when an attempt is not refused, so a failure names the
  // method.
  for (const attempt of attempts) assert.throws(() => call(...attempt), { type: 'access_error' }, attempt[1]);
  assert.deepEqual(messages(ANA, DEMO_WITH_LUIS), []);
});

test("marking notices takes the caller's own marks, of those named", () => {
  const unread = () => [DEMO, ANA].map((uid) => unreadNotices(app.env(uid)));
  const [demo, ana] = unread();
  // An empty list of ids must match nothing; were it read as no condition, Demo would lose every
  // mark and the count below would be wrong.
  call(DEMO, 'mail.message mark_all_as_read', [null, [['id', 'in', []]]]);
  call(DEMO, 'mail.message mark_all_as_read', [null, [['id', 'in', [191, 208]]]]);
  assert.deepEqual(unread(), [demo - 1, ana]);
});
