/*
 * Tries the account endpoints over HTTP against a real server on a free port: the choice of a
 * group, the sign-in with another provider's account, and the contact form. The tests share one
 * server and the session of `ana`, and ask for a reset before each test, since they change her
 * group and her token.
 */
import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { startServer, type RunningServer } from '../../app.ts';
import { Client } from '../../http/client.ts';
import type { Value, Values } from '../../orm/values.ts';

let server: RunningServer;
let ana: Client;

before(async () => {
  server = await startServer({ testing: true });
  ana = await Client.of(server.url, 'ana');
});
after(() => server.close());
beforeEach(() => ana.form('/test/reset'));

test("people act for their own groups, which go by the membership's id", async () => {
  const groups = async (): Promise<Values> =>
    ((await ana.rpc('/web/session/get_session_info')) as Values)['user_generic_groups'] as Values;
  const { current_generic_group, allowed_generic_group } = await groups();
  assert.deepEqual(current_generic_group, [3, 'Panadería y Pastelería La Espiga Dorada']);
  // The second membership she may choose, as a pair of id and name; the first element is what the
  // method takes.
  const other = (allowed_generic_group as Value[][])[1];
  const change = (...args: Value[]): Promise<Value> => ana.call('res.users', 'change_current_generic_group', args);
  assert.equal(await change([3], other[0]), true);
  // Her user id is 3, and the method wants both her own id and a membership of hers. So 2 fails as
  // a membership, [2] fails as the user even with a good membership, and false names none.
  for (const refused of [
    [[3], 2],
    [[2], 2],
    [[2], other[0]],
    [[3], false],
  ]) {
    await assert.rejects(change(...refused), JSON.stringify(refused));
  }
  // The refused calls after the accepted one have left her choice alone.
  assert.deepEqual((await groups())['current_generic_group'], other);
});

test("another provider's account opens the one with the same address, for good", async () => {
  const guest = new Client(server.url);
  // Relies on the order in which the server lists its providers: Facebook, then Google.
  const [facebook, google] = (await guest.rpc('/web/app/oauth/providers')) as Values[];
  const signIn = async (provider: Values, access_token: string): Promise<Values> =>
    (await guest.rpc('/web/app/oauth/signin', { state: provider['state'], access_token })) as Values;
  // The capitals are meant: the address is folded before it is compared with those of the users.
  const token = 'browser-token:google:Ana.Paredes@velquin.example';
  const { login, access_token } = await signIn(google, token);
  assert.equal(login, 'ana');
  // Signs in twice with the token as password, so a token that worked only once would fail here.
  for (let time = 0; time < 2; time++) {
    const { session } = await Client.of(server.url, 'ana', String(access_token));
    assert.match(session, /^\w{40}$/);
  }
  // Three ways to fail: a Google token under Facebook's state, an address that no user has, and a
  // bare address without the token's form.
  assert.ok((await signIn(facebook, token))['error']);
  assert.ok((await signIn(google, 'browser-token:google:nobody@velquin.example'))['error']);
  assert.ok((await signIn(google, 'ana.paredes@velquin.example'))['error']);
});

test('the contact form becomes a lead, or names what is missing', async () => {
  const filled = { contact_name: 'Eva', email_from: 'eva@velquin.example', description: 'Hola' };
  const { id } = await ana.form('/website_form/crm.lead', filled);
  // Read back as another user, because the form answers with the lead's id only.
  const luis = await Client.of(server.url, 'luis');
  const [lead] = (await luis.call('crm.lead', 'read', [[id], ['contact_name', 'active']])) as Values[];
  assert.deepEqual(lead, { id, contact_name: 'Eva', active: true });
  // A blank counts as missing, since values are trimmed before the check.
  assert.deepEqual(await ana.form('/website_form/crm.lead', { ...filled, email_from: ' ' }), {
    error_fields: ['email_from'],
  });
});
