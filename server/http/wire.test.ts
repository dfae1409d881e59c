/*
 * Drives a running server over HTTP and checks sessions, error records, long polls, mailed links,
 * files and headers. One server on a temporary folder serves most tests, and `/test/reset` puts
 * its data back between them. `ask` is a plain fetch, `post` adds a JSON body, and `rpc` wraps
 * parameters in an envelope and sends the session id that `sessionOf` got by signing in.
 */
import assert from 'node:assert/strict';
import { mkdtemp, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, before, beforeEach, describe, test } from 'node:test';
import { startServer, type RunningServer } from '../app.ts';
import type { Values } from '../orm/values.ts';
import { Client } from './client.ts';

/**
 * Both may be missing: a method that returns undefined leaves no `result` in the JSON.
 */
interface Reply {
  result?: unknown;
  error?: { code: number; message: string; data: Values };
}

let server: RunningServer;
/**
 * The eight characters after the first dash, `C_u9-JNh`, stand for a hash. They hold a dash and an
 * underscore themselves, so the site's pattern for hashed names has to allow both.
 */
const SCRIPT = '/chunk-C_u9-JNh.js';

before(async () => {
  const www = await mkdtemp(join(tmpdir(), 'www-'));
  await writeFile(join(www, 'index.html'), '<title>The app</title>');
  await writeFile(join(www, SCRIPT), 'let a;'.repeat(1000));
  // The 0.3 seconds are the time after which an idle long poll gives up; the poll test below
  // counts on them.
  server = await startServer({ www, testing: true, pollSeconds: 0.3 });
});
after(() => server.close());
// Drops pending orders and the log and restores the app's data, so a test may change a password or
// add records without disturbing the next.
beforeEach(() => post('/test/reset', {}));

const ask = (path: string, init: RequestInit = {}): Promise<Response> => fetch(server.url + path, init);
const post = (path: string, content: unknown, headers: Record<string, string> = {}): Promise<Response> =>
  ask(path, {
    method: 'POST',
    body: JSON.stringify(content),
    headers: { 'Content-Type': 'application/json', ...headers },
  });
/**
 * Without a session the header goes out empty, which the server treats like a missing one. The
 * caller's headers come last and so win over the session's.
 */
const rpc = async (
  path: string,
  params: Values,
  session = '',
  headers: Record<string, string> = {},
): Promise<Reply> => {
  const content = { jsonrpc: '2.0', method: 'call', params };
  return (await post(path, content, { 'X-Openerp-Session-Id': session, ...headers })).json() as Promise<Reply>;
};
/**
 * The cast hides that a refused sign-in gives false, which some tests compare with.
 */
const signIn = async (login: string, password = login): Promise<Values> =>
  (await rpc('/web/session/app/authenticate', { login, password, version: '2.1.3' })).result as Values;
/**
 * Works for accounts whose password is their login, as `signIn` assumes by default.
 */
const sessionOf = async (login: string): Promise<string> => String((await signIn(login))['session_id']);
const readUser = { model: 'res.users', method: 'read', args: [[2], ['login']], kwargs: {} };

test('signing in tells who one is, under the name as the server knows it', async () => {
  // The session id is random, so it is taken out before the rest is compared. The login is sent
  // with a space and a capital, yet the reply says `demo`.
  const { session_id: session, ...reply } = await signIn(' Demo', 'demo');
  const context = { lang: 'es_ES', tz: 'America/Guayaquil', uid: 2 };
  assert.deepEqual(reply, { uid: 2, username: 'demo', company_id: 2, partner_id: 102, user_context: context });
  // Twenty random bytes, written in hex, make 40 characters.
  assert.match(String(session), /^\w{40}$/);
  // A password, unlike the login, must match in case: `Demo` is refused. Refusals come as a result
  // of false, not as an error.
  for (const [login, password] of [
    ['demo', 'Demo'],
    ['demo', ''],
    ['nobody', 'nobody'],
    ['', ''],
  ]) {
    assert.equal(await signIn(login, password), false, `${login}/${password}`);
  }
});

test('the session comes from its header; where that is empty or missing, from the cookie', async () => {
  // Posted by hand because `rpc` returns the body alone, and the cookie is in the headers.
  const signedIn = await post('/web/session/app/authenticate', {
    jsonrpc: '2.0',
    params: { login: 'demo', password: 'demo' },
  });
  const cookie = String(signedIn.headers.get('set-cookie'));
  assert.match(cookie, /^\w+=\w{40}; Path=\/; HttpOnly; SameSite=Lax$/);
  const session = await sessionOf('demo');
  assert.deepEqual((await rpc('/web/dataset/call_kw', readUser, session)).result, [{ id: 2, login: 'demo' }]);
  // Hides the outer `ask` within this test: it sends the cookie every time and varies the header.
  const ask = (id: string) => rpc('/web/dataset/call_kw', readUser, id, { Cookie: cookie });
  // A wrong id in the header is not made good by the valid cookie beside it.
  const { error } = await ask('wrong');
  assert.deepEqual([error?.code, error?.message], [100, 'Odoo Session Expired']);
  const content = { jsonrpc: '2.0', params: readUser };
  const headerless = await (await post('/web/dataset/call_kw', content, { Cookie: cookie })).json();
  assert.deepEqual(await ask(''), headerless);
  // Without this, two equal errors would pass the comparison above.
  assert.ok((headerless as Reply).result);
  // The empty header makes the cookie name the session to end, so the same cookie fails right
  // after.
  await rpc('/web/session/destroy', {}, '', { Cookie: cookie });
  assert.equal((await ask('')).error?.code, 100);
});

test('the user is the one of the session, whatever uid a request names', async () => {
  // Claims user 2, which is demo, in the context. Were it believed, ana would get true as well.
  const kwargs = { context: { uid: 2, asAdmin: true } };
  const groups = { model: 'res.users', method: 'has_groups', args: [['sales_team.group_sale_salesman']], kwargs };
  // One group is asked about, so the first value of the reply is its answer.
  const held = async (login: string): Promise<unknown> =>
    Object.values(
      (await rpc('/web/dataset/call_kw/res.users/has_groups', groups, await sessionOf(login))).result ?? {},
    )[0];
  assert.deepEqual([await held('demo'), await held('luis'), await held('ana')], [true, true, false]);
  // Partner 102 belongs to demo, as the sign-in test shows: demo may change it, ana may not.
  const token = { model: 'res.partner', method: 'set_token', args: [102], kwargs: { token: 'x', add: true } };
  assert.equal((await rpc('/web/dataset/call_kw', token, await sessionOf('demo'))).result, true);
  const { error } = await rpc('/web/dataset/call_kw', token, await sessionOf('ana'));
  assert.equal(error?.data['exception_type'], 'access_error');
});

describe('a test can make a call fail', () => {
  // `match` is the model and method joined by a dot. As no `times` is given, the order holds for
  // one request.
  const order = (how: string): Promise<Response> =>
    post('/test/fail', { match: 'res.users.read', how, message: 'Because' });
  // `error` is no word that the switch knows, so it falls to the default, a user error. The
  // endings `\n` and `\nNone` are part of the messages that clients receive.
  const cases: [how: string, code: number, message: string, type: string, told: string][] = [
    ['error', 200, 'Odoo Server Error', 'user_error', 'Because\n'],
    ['invalid', 200, 'Odoo Server Error', 'validation_error', 'Because\nNone'],
    ['access', 200, 'Odoo Server Error', 'access_error', 'Because'],
    ['expired', 100, 'Odoo Session Expired', 'internal_error', 'Because'],
  ];
  for (const [how, code, message, type, told] of cases) {
    test(`by "${how}", once`, async () => {
      const session = await sessionOf('demo');
      await order(how);
      const { error } = await rpc('/web/dataset/call_kw', readUser, session);
      assert.deepEqual([error?.code, error?.message], [code, message]);
      assert.deepEqual([error?.data['message'], error?.data['exception_type']], [told, type]);
      // The order's count went from 1 to 0 with the first call, so this one runs normally.
      assert.ok((await rpc('/web/dataset/call_kw', readUser, session)).result);
    });
  }

  test('on the way', async () => {
    const session = await sessionOf('demo');
    // The endpoint isn't run at all; false is delivered in place of its result.
    await order('false');
    assert.equal((await rpc('/web/dataset/call_kw', readUser, session)).result, false);
    await order('500');
    // Uses `post`, since this reply is plain text that `rpc` couldn't parse. No session is needed,
    // because orders take effect before the session is looked up.
    const reply = await post('/web/dataset/call_kw', { jsonrpc: '2.0', params: readUser });
    assert.deepEqual([reply.status, reply.statusText], [500, 'Internal Server Error']);
    // The server destroys the socket without an answer, so the fetch itself rejects.
    await order('drop');
    await assert.rejects(rpc('/web/dataset/call_kw', readUser, session));
  });
});

test('a test reads what was asked, and multiplies records', async () => {
  const session = await sessionOf('demo');
  // Removes the sign-in from the log. Requests to the switch aren't logged themselves, so the
  // first entry read below is the call to `read`.
  await ask('/test/log', { method: 'DELETE' });
  await rpc('/web/dataset/call_kw', readUser, session);
  const [{ path, params, headers, body }] = (await (await ask('/test/log')).json()) as Values[];
  assert.equal(path, '/web/dataset/call_kw');
  assert.deepEqual((params as Values)['params'], readUser);
  assert.equal((headers as Values)['x-openerp-session-id'], session);
  // The log keeps the body as raw text, with the keys in the order in which `rpc` writes them.
  assert.match(String(body), /^\{"jsonrpc":"2.0","method":"call","params"/);
  await post('/test/many', { model: 'res.partner', count: 1000 });
  const search = { model: 'res.partner', domain: [['id', '>', 0]], fields: ['name'], sort: 'name desc', limit: 15 };
  const { length, records } = (await rpc('/web/dataset/search_read', search, session)).result as Values;
  // `length` counts all matches, while `records` stops at the limit of 15.
  assert.deepEqual([length, (records as Values[]).length], [1000, 15]);
});

test('a long poll is held until there is news for its user, or its time is up', async (t) => {
  const poll = async (of: Client, last: number) =>
    (await of.rpc('/longpolling/poll', { channels: [], last, options: {} })) as { id: number }[];
  // Here no poll's time is up before its news, however busy the machine.
  const patient = await startServer({ testing: true, pollSeconds: 30 });
  t.after(() => patient.close());
  const notify = (uid: number) =>
    fetch(`${patient.url}/test/notify`, { method: 'POST', body: JSON.stringify({ uid }) });
  const [demo, ana] = [await Client.of(patient.url, 'demo'), await Client.of(patient.url, 'ana')];
  // Not awaited yet: both polls are to be open before any news exists.
  const [first, second] = [poll(demo, 0), poll(ana, 0)];
  await notify(2);
  const [{ id }] = await first;
  await notify(3);
  // Notices are numbered across users. Demo's had `id`, so ana's is the next number.
  assert.deepEqual(
    (await second).map((notice) => notice.id),
    [id + 1],
  );
  // Asks for news after `id`. The number `id + 1` went to ana and doesn't end this poll; demo's
  // next notice is `id + 2`.
  const next = poll(demo, id);
  await notify(2);
  assert.deepEqual(
    (await next).map((notice) => notice.id),
    [id + 2],
  );

  const hasty = await Client.of(server.url, 'demo');
  const start = Date.now();
  assert.deepEqual(await poll(hasty, 0), []);
  // The poll lasts 300 ms; 10 ms are allowed for the rounding of timers.
  assert.ok(Date.now() - start >= 290);
});

test('a forgotten password is replaced through the mailed link, once', async () => {
  // Opened before the change of password, to show at the end that the change closes it.
  const former = await sessionOf('ana');
  // With no session the browser's language picks that of the messages. Without this header they
  // would come in Spanish, and the comparisons below would fail.
  const reset = async (params: Values): Promise<unknown> =>
    (await rpc('/web/app/reset_password', params, '', { 'Accept-Language': 'en' })).result;
  assert.equal(await reset({ login: 'nobody@velquin.example' }), 'There is no account with this email address.');
  assert.equal(await reset({ login: 'ana.paredes@velquin.example' }), true);
  const [mail] = (await (await ask('/mails', { headers: { Accept: 'application/json' } })).json()) as {
    link: string;
  }[];
  const token = mail.link.split('token=')[1];
  const account = { login: 'ana', name: 'Ana Lucía Paredes' };
  assert.deepEqual((await rpc('/web/app/token_user', { token })).result, account);
  // A mismatch doesn't use up the token: the next call succeeds with the same one.
  assert.equal(await reset({ token, password: 'new', confirm_password: 'old' }), 'Passwords do not match.');
  assert.equal(await reset({ token, password: 'new', confirm_password: 'new' }), true);
  assert.match(String(await reset({ token, password: 'x', confirm_password: 'x' })), /already been used/);
  // Tries the old password, which was the login.
  assert.equal(await signIn('ana'), false);
  assert.ok(await signIn('ana', 'new'));
  // Nobody signed this session out, yet it has expired.
  assert.equal((await rpc('/mail/client_action', {}, former)).error?.code, 100);
});

test('a new account cannot be entered before its link was used', async () => {
  const account = { login: 'eva@velquin.example', name: 'Eva <b>' };
  assert.equal((await rpc('/web/app/signup', account)).result, true);
  // A second sign-up with the same login gets a message in place of true.
  assert.equal(typeof (await rpc('/web/app/signup', account)).result, 'string');
  // Guesses at what an unset password might be taken for: nothing, the word for false, or the
  // login.
  for (const password of ['', 'false', account.login]) assert.equal(await signIn(account.login, password), false);
  assert.match(await (await ask('/mails', { headers: { Accept: 'text/html' } })).text(), /reset_password\?token=/);
});

test('countries are open to everybody, and nothing else is', async () => {
  // Sends no session. The refusal for users is thus an access error and not an expired session.
  const names = (model: string): Promise<Reply> =>
    rpc('/website_search/public/call_kw', { model, method: 'name_search', args: [], kwargs: { limit: 2 } });
  assert.equal(((await names('res.country')).result as unknown[]).length, 2);
  assert.equal((await names('res.users')).error?.data['exception_type'], 'access_error');
});

test('an address unknown to the server is told as such', async () => {
  const { error } = await rpc('/nothing/here', {}, await sessionOf('demo'));
  // A call learns this from the error record in the body, where a GET would get status 404.
  assert.equal(error?.data['name'], 'werkzeug.exceptions.NotFound');
});

describe('a GET brings', () => {
  const html = { Accept: 'text/html,application/xhtml+xml' };
  // The same address brings the page or a 404, depending on whether HTML is accepted. `fetch`
  // shortens `/../app.ts` to `/app.ts` before sending, so only the encoded form reaches the server
  // as written. Pictures don't fail: for no id, an unknown model or a field that isn't a picture,
  // a drawn SVG comes back.
  const cases: [path: string, headers: Record<string, string>, status: number, type: string][] = [
    ['/', html, 200, 'text/html'],
    ['/app/wall', html, 200, 'text/html'],
    ['/web/reset_password?token=1', html, 200, 'text/html'],
    ['/app/wall', { Accept: 'application/json' }, 404, 'text/plain'],
    [SCRIPT, {}, 200, 'text/javascript'],
    ['/main-00000000.js', { Accept: '*/*' }, 404, 'text/plain'],
    ['/../app.ts', {}, 404, 'text/plain'],
    ['/%2e%2e%2fapp.ts', {}, 404, 'text/plain'],
    ['/web/image/res.users/2/image', html, 200, 'image/png'],
    ['/web/image/res.users/2/image/', {}, 200, 'image/png'],
    ['/web/image/res.partner/102/image_medium/128x128/', {}, 200, 'image/png'],
    ['/web/image?model=res.partner&field=background_image&id=102', {}, 200, 'image/jpeg'],
    ['/web/image/res.partner/false/image', {}, 200, 'image/svg+xml'],
    ['/web/image/res.users/2/password', {}, 200, 'image/svg+xml'],
    ['/web/image/no.model/1/image', {}, 200, 'image/svg+xml'],
  ];
  for (const [path, headers, status, type] of cases) {
    test(`${path} as ${type}`, async () => {
      const reply = await ask(path, { headers });
      // The charset after the semicolon is cut off, as only some types carry one.
      assert.deepEqual([reply.status, reply.headers.get('content-type')?.split(';')[0]], [status, type]);
    });
  }

  test('hashed files for ever and packed, the page anew each time', async () => {
    // `fetch` offers gzip by itself and unpacks the body, but leaves the header to be read.
    const script = await ask(SCRIPT);
    assert.equal(script.headers.get('content-encoding'), 'gzip');
    assert.match(String(script.headers.get('cache-control')), /immutable/);
    assert.equal((await ask('/', { headers: html })).headers.get('cache-control'), 'no-cache');
  });
});

test("a task's file is given to who reads the task", async () => {
  // The first four characters show that the content fits its type: a PDF begins with `%PDF`.
  const fetched = async (id: number, login?: string): Promise<string> => {
    const headers = { 'X-Openerp-Session-Id': login ? await sessionOf(login) : '' };
    const reply = await ask(`/web/content/${id}?download=true`, { headers });
    return reply.ok ? `${reply.headers.get('content-type')} ${(await reply.text()).slice(0, 4)}` : 'refused';
  };
  assert.equal(await fetched(5003, 'lucia.chimbo'), 'application/pdf %PDF');
  // Someone without access, nobody signed in, and a file that doesn't exist.
  const others = [await fetched(5003, 'paola.andrade'), await fetched(5003), await fetched(999_999, 'demo')];
  assert.deepEqual(others, ['refused', 'refused', 'refused']);
});

test('the native shell may ask from its own origin, other pages may not', async () => {
  // Sends the preflight that a browser makes before a call from another origin. A missing header
  // reads as null, which means no permission.
  const allowed = async (origin: string): Promise<string | null> =>
    (await ask('/web/dataset/call_kw', { method: 'OPTIONS', headers: { Origin: origin } })).headers.get(
      'access-control-allow-origin',
    );
  assert.deepEqual(
    [
      await allowed('https://localhost'),
      await allowed('capacitor://localhost'),
      await allowed('https://other.example'),
    ],
    ['https://localhost', 'capacitor://localhost', null],
  );
});

test('a button answers false, and a method that returns nothing no result', async () => {
  const session = await sessionOf('demo');
  const asked = { model: 'project.project', method: 'toggle_favorite', args: [[1]] };
  // Compares the whole reply, so a `result` of null or false would fail here.
  assert.deepEqual(await rpc('/web/dataset/call_kw', asked, session), { jsonrpc: '2.0', id: null });
  const saving = { model: 'res.users', method: 'preference_save', args: [[2]] };
  assert.equal((await rpc('/web/dataset/call_button', saving, session)).result, false);
});
