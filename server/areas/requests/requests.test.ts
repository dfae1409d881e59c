/*
 * Exercises the routes for requests and for messages to owners through logged-in clients of a test
 * server. The server and its clients are made once and shared, and the data is reset before each
 * test, so the fixed ids below hold whatever an earlier test changed.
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
  server = await startServer({ testing: true });
  // The names must stand in the order of the variables, since the clients are taken apart by
  // position.
  [demo, ana, luis] = await Promise.all(['demo', 'ana', 'luis'].map((login) => Client.of(server.url, login)));
});
after(() => server.close());
beforeEach(() => demo.form('/test/reset'));

const read = async (who: Client, model: string, ids: Value, field: string): Promise<Value[]> =>
  ((await who.call(model, 'read', [ids, [field]])) as Values[]).map((record) => record[field]);

test('a request needs a description and a specialization, and a state of its own country', async () => {
  // These values pass as they stand, so a refusal below is due to the one thing changed: state 484
  // belongs to country 157, and sending country 63 makes the two disagree.
  const whole = { no_description: 'Sillas', no_specializations: '3,12', no_country: '157', no_state: '484' };
  const post = (changes: Values) => ana.form('/app/network_order/create', { ...whole, ...changes });
  assert.deepEqual(await post({ no_description: ' ' }), { status: false });
  assert.deepEqual(await post({ no_specializations: '' }), { status: false });
  await assert.rejects(post({ no_country: '63' }), /chosen country/);
  await assert.rejects(post({ no_expiration_date: 'tomorrow' }), /Invalid value/);
  assert.equal((await post({ no_country: '', no_state: '' }))['status'], true);
  const { id } = await post({});
  const [made] = (await ana.call('network.order', 'read', [[id]])) as Values[];
  assert.deepEqual(
    [made['state'], made['specialization_ids'], (made['partner_id'] as Value[])[0]],
    ['on_hold', [3, 12], 103],
  );
  assert.match(String(made['reference']), /^PET-\d+$/);
});

test('only its creator sees the offers of a request and withdraws it, while it is open', async () => {
  const cancel = (who: Client, id: number) => who.rpc('/website_request/network_order/cancel', { no_id: id });
  assert.deepEqual(await read(demo, 'network.order', [3, 10], 'offer_ids'), [[9004, 9005], []]);
  // Refusals come in the user's language, hence English for one client and Spanish for the other.
  await assert.rejects(cancel(ana, 3), /Only the person/);
  await assert.rejects(cancel(demo, 4), /cerrada/);
  await cancel(demo, 3);
  assert.deepEqual(await read(demo, 'network.order', [3], 'state'), ['cancel']);
  // Order 9001 is no offer for request 3, so it must stay as it was while 9004 and 9005 fall with
  // the request.
  assert.deepEqual(await read(demo, 'sale.order', [9004, 9005, 9001], 'state'), ['cancel', 'cancel', 'offer']);
});

for (const [path, key, id] of [
  ['/website_generic_group/crm/contact', 'generic_group_id', 2],
  ['/website_member/crm/contact', 'generic_group_id', 104],
  ['/website_service/crm/contact', 'generic_group_id', 4],
  ['/website_social_crm/crm/contact', 'product_id', 504],
] as const) {
  test(`${path} leaves the owner a notice`, async () => {
    const texts = { subject: 'Precio', comment: '<img src=x>\npor saco' };
    // An unknown id must be refused; the single notice counted below then stems from the second
    // call.
    await assert.rejects(ana.rpc(path, { ...texts, [key]: 99999 }));
    await ana.rpc(path, { ...texts, [key]: id });
    const domain = [
      ['needaction_partner_ids', 'in', [104]],
      ['body', 'like', 'por saco'],
    ];
    const notices = (await luis.call('mail.message', 'search_read', [domain, ['body']])) as Values[];
    assert.equal(notices.length, 1);
    // The text carries the writer's name, the subject and then the comment, whose markup arrives
    // escaped and whose line break has become a tag.
    assert.match(String(notices[0]['body']), /Ana Lucía.*Precio.*&#60;img src=x&#62;<br>por saco/);
  });
}
