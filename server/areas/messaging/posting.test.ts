/*
 * Tests posting, recipients and direct chats over HTTP against one server started for the whole
 * run. Three logged-in clients share it, and the data is reset before each test through Demo's
 * client. To prove that somebody is woken, a test starts a long poll, acts as another user, and
 * then awaits the poll's answer.
 */
import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { startServer, type RunningServer } from '../../app.ts';
import { Client } from '../../http/client.ts';
import type { Value, Values } from '../../orm/values.ts';

let server: RunningServer;
let demo: Client;
let ana: Client;
let luis: Client;

before(async () => {
  // The poll time has to outlast the requests made while a poll is open, or it could end before
  // the news arrives.
  server = await startServer({ testing: true, pollSeconds: 30 });
  [demo, ana, luis] = await Promise.all(['demo', 'ana', 'luis'].map((login) => Client.of(server.url, login)));
});
after(() => server.close());
beforeEach(() => demo.form('/test/reset'));

/** Writes a message in the way of the app's window for new messages. */
async function send(of: Client, model: string, id: number, body: string, partner_ids: number[]): Promise<void> {
  const context = { default_model: model, default_res_id: id, default_partner_ids: [], default_parent_id: null };
  const asked = ['subject', 'partner_ids', 'res_id', 'model', 'parent_id', 'email_from'];
  const defaults = (await of.call('mail.compose.message', 'default_get', [asked], context)) as Values;
  // The defaults come from the default_ keys of the context. A null there turns into false, as for
  // parent_id, while the empty list of partners is kept.
  assert.deepEqual([defaults['res_id'], defaults['partner_ids'], defaults['parent_id']], [id, [], false]);
  const draft = await of.call('mail.compose.message', 'create', [
    { ...defaults, body, partner_ids: [[6, false, partner_ids]] },
  ]);
  // The button works on stored drafts, so the draft is created first and its id passed here.
  const button = { model: 'mail.compose.message', method: 'send_mail_action', args: [[draft], {}], domain_id: null };
  await of.rpc('/web/dataset/call_button', button);
}

test('a message is added to its record, and its recipients hear of it', async () => {
  // Not awaited yet: the poll must already be open when Demo sends, and awaiting it here would
  // hold up the sending.
  const news = luis.rpc('/longpolling/poll', { last: 1 });
  await send(demo, 'crm.lead', 1, '<p>Hola</p>', [104, 330]);
  assert.ok(((await news) as Value[]).length > 0);
  const [{ message_ids }] = (await luis.call('crm.lead', 'read', [[1], ['message_ids']])) as Values[];
  const [message] = (await luis.call('mail.message', 'message_format', [message_ids])) as Values[];
  const { author_id, body, subtype_id, author_avatar, tracking_value_ids } = message;
  assert.deepEqual([author_id, body, tracking_value_ids], [[102, 'María Fernanda Quiñónez'], '<p>Hola</p>', []]);
  assert.ok(subtype_id && author_avatar);
  const mails = (await demo.get('/mails')) as unknown as { to: string }[];
  // One mail goes to each recipient with an email address, here both.
  assert.equal(mails.length, 2);
  // Ana may not read this lead. The refusal can come as early as default_get, which demands the
  // read right on the record.
  await assert.rejects(send(ana, 'crm.lead', 1, 'Hi', []));
  // Messages the caller may not read are left out of the reply instead of raising an error, hence
  // the empty list.
  assert.deepEqual(await ana.call('mail.message', 'message_format', [message_ids]), []);
});

test('every record with messages suggests recipients', async () => {
  const models = 'res.partner product.template event.event project.project project.task helpdesk.ticket purchase.order';
  for (const model of [...models.split(' '), 'account.invoice', 'account.payment', 'sale.order', 'crm.lead']) {
    // The first record found stands for its model, so the data needs at least one of each that
    // Demo can read.
    const [{ id }] = (await demo.call(model, 'search_read', [[], ['id']])) as { id: number }[];
    const reply = (await demo.call(model, 'message_get_suggested_recipients', [[id], {}])) as Values;
    assert.ok(Array.isArray(reply[id]), model);
  }
  // A bare id works as well as a list. The reply is keyed by record id and pairs each partner's id
  // with the name and address.
  const reply = (await demo.call('res.partner', 'message_get_suggested_recipients', [103, {}])) as Values;
  assert.deepEqual(reply[103], [[103, 'Ana Lucía Paredes <ana.paredes@velquin.example>']]);
});

test('a direct chat is opened once, and what is written there wakes the other', async () => {
  const open = async (of: Client, partner: number): Promise<Values> =>
    (await of.call('mail.channel', 'channel_get_and_minimize', [[partner]])) as Values;
  const fresh = await open(ana, 139);
  assert.deepEqual([fresh['channel_type'], (fresh['direct_partner'] as Values[])[0]['id']], ['chat', 139]);
  assert.equal((await open(ana, 139))['id'], fresh['id']);
  // Opened from both ends, by Ana for 102 and by Demo for 103, the chat must be the same one.
  const [mine, theirs] = [await open(ana, 102), await open(demo, 103)];
  assert.equal(mine['id'], theirs['id']);
  const news = demo.rpc('/longpolling/poll', { last: 1 });
  // A message without a body is still stored and still wakes the other member.
  const message = await ana.call('mail.channel', 'message_post', [mine['id']], {});
  assert.ok(Number(message) > 0 && ((await news) as Value[]).length > 0);
  // Opening a chat pins it but does not mark it as seen, so the count grows by exactly the one
  // message from Ana.
  assert.equal(Number((await open(demo, 103))['message_unread_counter']), Number(theirs['message_unread_counter']) + 1);
  await assert.rejects(luis.call('mail.channel', 'message_post', [mine['id']]));
});
