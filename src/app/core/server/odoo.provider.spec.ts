/*
 * Checks what the provider puts on the wire and what it makes of the replies, with a fake server
 * in place of the network. A test gives that server a function that answers each request, calls
 * the provider and then reads the list of sent requests, whose order and number matter as much as
 * their content. The later groups follow a session through its life: expiry, renewal, a sign-in
 * still under way, a change of user and the time limits. Sign-ins are mostly answered by the
 * shared set-up, so that the tests only answer what comes after them.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { expired, fakeServer, result, type Sent } from '../../../testing/fake-server';
import { until } from '../../../testing/waiting';
import { LocalConfigProvider } from '../settings/local-config.provider';
import { isAccessRefused } from './failure-words';
import { hasOutlived, HttpFailure, isUnanswered, OdooError } from './failures';
import { OdooProvider } from './odoo.provider';
import { isSaved } from './results';

/**
 * `CONTEXT` is the `user_context` of this reply as JSON. Request bodies are compared as strings,
 * so both must keep the same keys in the same order.
 */
const SESSION = { uid: 7, username: 'ana', session_id: 'abc', user_context: { lang: 'es_ES', tz: 'UTC', uid: 7 } };
const CONTEXT = '{"lang":"es_ES","tz":"UTC","uid":7}';

/** Each sign-in gets the next of the session ids. */
function setUp(answer: (sent: Sent) => unknown, sessionIds: string[] = []) {
  // `requests` also holds the sign-ins, so after one `login` the first call of a test is
  // `requests[1]`.
  const requests = fakeServer((sent) => {
    if (!sent.url.endsWith('/authenticate')) return answer(sent);
    // A body with the password "wrong" is answered with the result `false`, which has no `uid` and
    // so becomes a `wrong_login`. Otherwise the ids are used up in order, and "abc" serves once
    // none is left.
    return result(!sent.body.includes('"wrong"') && { ...SESSION, session_id: sessionIds.shift() ?? 'abc' });
  });

  return { odoo: TestBed.inject(OdooProvider), requests };
}

// The provider may start from what the device has stored, so a context or an account left by one
// test would change the requests of the next.
beforeEach(() => localStorage.clear());

describe('a request on the wire', () => {
  it('signs in without a session and goes on with the one it got', async () => {
    const { odoo, requests } = setUp(() => result([]));
    await odoo.login('ana', 'ana', '2.1.3');
    await odoo.call('res.users', 'read', [[7]], { context: { lang: 'en_US', active_id: 3 } });

    // The character before `/web` must not be a slash: server address and path are joined by
    // exactly one.
    expect(requests[0]!.url).toMatch(/^http.*[^/]\/web\/session\/app\/authenticate$/);
    expect(requests[0]!.body).toBe(
      '{"jsonrpc":"2.0","method":"call","params":{"login":"ana","password":"ana","version":"2.1.3"}}',
    );
    // The whole set of headers is compared, so an `Authorization` without credentials set would
    // fail here too. The session id is empty but still sent.
    expect(requests[0]!.headers).toEqual({
      'Content-Type': 'application/json',
      'X-Openerp-Session-Id': '',
      'X-Openerp': '10',
    });
    expect(requests[1]!.headers['X-Openerp-Session-Id']).toBe('abc');
    // The session's context is spread over the caller's. `lang` keeps its first place but changes
    // from "en_US" to "es_ES", `active_id` stays because the session has none, and `tz` and `uid`
    // are added at the end.
    expect(requests[1]!.body).toContain(
      '"params":{"model":"res.users","method":"read","args":[[7]],"kwargs":{"context":{"lang":"es_ES","active_id":3,"tz":"UTC","uid":7}}}',
    );
  });

  // The word CONTEXT stands for the session's context without its braces, so that it can be put
  // among other keys, before or after them.
  const list =
    '{"model":"m","domain":[],"fields":["id"],"sort":"name","offset":15,"limit":15,"context":{"a":1,CONTEXT}}';
  // Each case has a name, the call, the end of the path and the exact `params`. The XML id is the
  // one that goes out without any context.
  const cases: [string, (odoo: OdooProvider) => Promise<unknown>, string, string][] = [
    [
      'a list page',
      (o) => o.searchRead4List('m', [], ['id'], { a: 1 }, 'name', 15, 15),
      '/web/dataset/search_read',
      list,
    ],
    [
      'a read as administrator',
      (o) => o.searchRead('m', [], ['id'], 0, true),
      '/web/dataset/search_read',
      '{"model":"m","domain":[],"fields":["id"],"limit":0,"context":{CONTEXT,"asAdmin":true}}',
    ],
    [
      'an XML id',
      (o) => o.getXmlId('base.group'),
      '/web/dataset/call_kw',
      '{"model":"ir.model.data","method":"xmlid_to_res_id","args":["base.group"],"kwargs":{}}',
    ],
    [
      'a write',
      (o) => o.objectupdate('m', 4, { name: 'x' }),
      '/web/dataset/call_kw',
      '{"model":"m","method":"write","args":[[4],{"name":"x"}],"kwargs":{"context":{CONTEXT}}}',
    ],
  ];
  it.each(cases)('%s', async (_name, ask, path, params) => {
    const { odoo, requests } = setUp(() => result([]));
    await odoo.login('ana', 'ana');
    await ask(odoo);
    await odoo.call('m', 'after', []);
    // `slice(1, -1)` takes the braces off: `{"a":1,CONTEXT}` becomes
    // `{"a":1,"lang":"es_ES","tz":"UTC","uid":7}`. `replace` with a string changes the first match
    // alone, so a case may name CONTEXT once.
    const expected = params.replace('CONTEXT', CONTEXT.slice(1, -1));
    expect(requests[1]!.url.endsWith(path)).toBe(true);
    expect(requests[1]!.body).toBe(`{"jsonrpc":"2.0","method":"call","params":${expected}}`);
    // What one request carries beside the session's context stays with that request.
    expect(requests[2]!.body).toContain(`"context":${CONTEXT}`);
  });

  // The reply has no `jsonrpc`, `result`, `error` or `data`, so it is handed over whole. The
  // form's own content type has to replace the JSON one, or the server would be told the wrong
  // format.
  it('sends forms as forms, without an envelope', async () => {
    const { odoo, requests } = setUp(() => ({ items: [1], pager: {} }));
    const body = new URLSearchParams([
      ['page', '1'],
      ['search', '["ñ"]'],
    ]);
    expect(await odoo.sendRequestNormal('/app/events', body)).toEqual({ items: [1], pager: {} });
    expect(requests[0]!.body).toBe('page=1&search=%5B%22%C3%B1%22%5D');
    expect(requests[0]!.headers).toMatchObject({
      'Content-Type': 'application/x-www-form-urlencoded',
      Accept: 'application/json',
    });
  });
});

describe('an answer', () => {
  // A reply with `jsonrpc` gives its `result` whatever that is. The fallback with `||`, meant for
  // bare JSON, would turn `false`, 0, `null` or an empty string into the whole reply.
  it.each([false, 0, null, '', undefined])('of %j arrives as it is', async (value) => {
    const { odoo } = setUp(() => result(value));
    expect(await odoo.call('m', 'f', [])).toBe(value);
  });

  // Being truthy isn't enough: -1, "ok", an empty list and a record all count as not saved.
  it('counts as saved only when it is true or a new id', () => {
    expect([true, 12, -1, 0, 'ok', [], { id: 3 }].map(isSaved)).toEqual([
      true,
      true,
      false,
      false,
      false,
      false,
      false,
    ]);
  });

  // The number is both the expected return value and the count of further requests: after `true` a
  // second one follows, after `false` or an error none does. The error comes back as 0 and doesn't
  // reject.
  it.each([
    [result(true), 1],
    [result(false), 0],
    [{ jsonrpc: '2.0', error: { data: {} } }, 0],
  ])('of %j to a change of company gives %i', async (reply, changed) => {
    const { odoo, requests } = setUp(() => reply);
    expect(await odoo.setCompany(7, 3)).toBe(changed);
    expect(requests).toHaveLength(1 + changed);
  });

  // Nobody signs in or out through the provider here, so `session` is never aborted. What makes
  // the second failure an outlived one is that the stored account is gone once the password is
  // empty.
  it('that fails once nobody is signed in any more has outlived its stay', async () => {
    const { odoo } = setUp(() => new Response('', { status: 500 }));
    const settings = TestBed.inject(LocalConfigProvider);
    const failed = () => odoo.call('m', 'f', []).catch(hasOutlived);
    await settings.setPass('ana');
    expect(await failed()).toBe(false);
    await settings.setPass('');
    expect(await failed()).toBe(true);
  });

  // The details most cases start from. Each case overrides the one field that should decide, which
  // shows that it wins over the others left in place.
  const said = { name: 'x', message: 'No', debug: 'Trace\nline', exception_type: 'warning' };
  const errors: [string, object, Partial<OdooError>][] = [
    [
      'an unknown page',
      { code: 200, message: 'Odoo Server Error', data: { ...said, name: 'werkzeug.exceptions.NotFound' } },
      { title: 'page_not_found', message: 'HTTP Error' },
    ],
    [
      'a missing database',
      { code: 200, message: 'Odoo Server Error', data: { ...said, message: 'FATAL:  database "x" does not exist' } },
      { title: 'database_not_found' },
    ],
    [
      'an old access error',
      { code: 200, message: 'Odoo Server Error', data: { ...said, name: 'openerp.exceptions.AccessError' } },
      { title: 'AccessError', message: 'No' },
    ],
    [
      'a fault code',
      { code: 200, message: 'Odoo Server Error', data: { fault_code: 'warning -- Late\nagain' } },
      { title: 'warning', message: 'Late<br />again' },
    ],
    [
      'anything else',
      { code: 200, message: 'Odoo Server Error', data: said },
      { title: 'Odoo Server Error', message: 'Trace<br />line' },
    ],
    ['an error without details', { code: 1, message: 'Odd' }, { title: 'Odd', message: '' }],
  ];
  // Line breaks in a message arrive as `<br />`. A fault code is split at its dashes: "warning --
  // Late\nagain" gives the title "warning" and the message "Late<br />again". Without any special
  // sign the title is the error's own message, and the text comes from `debug`, not from
  // `message`.
  it.each(errors)('with %s rejects', async (_name, error, expected) => {
    const { odoo } = setUp(() => ({ jsonrpc: '2.0', error }));
    await expect(odoo.call('m', 'f', [])).rejects.toMatchObject(expected);
  });

  it('of a broken server, a dead line or no JSON is a failed exchange', async () => {
    // The status line arrives with 200, but reading the body fails. That has to count as a broken
    // line with status 0, not as an answer.
    const cutOff = new ReadableStream({ start: (body) => body.error(new TypeError('network error')) });
    // These are functions so that each reply is made only when its request comes. A promise
    // rejected in advance would be reported as unhandled.
    const replies = [
      () => new Response('Oops', { status: 500 }),
      () => Promise.reject(new Error()),
      () => new Response('<p>'),
      () => new Response(cutOff),
    ];
    const { odoo } = setUp(() => replies.shift()!());
    const failures = [];
    // One call after the other, since each takes the next reply off the list. The loop ends
    // because none of these failures makes the call go out a second time.
    while (replies.length) failures.push(await odoo.sendRequest('/x', {}).catch((failure: unknown) => failure));
    expect(failures.every((failure) => failure instanceof HttpFailure)).toBe(true);
    expect(failures).toMatchObject([
      { status: 500, statusText: 'Internal Server Error', body: 'Oops' },
      { status: 0 },
      { status: 200, body: '<p>' },
      { status: 0 },
    ]);
  });
});

describe('a session', () => {
  // No account is stored, so nothing can be renewed: the refused call only drops the session id.
  // "abc" is sent once, the next call goes out with an empty id, and neither is repeated.
  it('is forgotten when the server says that it has expired', async () => {
    const { odoo, requests } = setUp(() => expired);
    await odoo.login('ana', 'ana');
    await odoo.call('m', 'f', []).catch(() => undefined);
    await odoo.call('m', 'f', []).catch(() => undefined);
    expect(requests.map((sent) => sent.headers['X-Openerp-Session-Id'])).toEqual(['', 'abc', '']);
  });

  describe('that the server has ended', () => {
    const sessionIds = (requests: Sent[]) => requests.map(({ headers }) => headers['X-Openerp-Session-Id']);

    /** The first session has ended, the second is live. */
    async function setUpMember(get?: (isLive: boolean) => unknown) {
      // Only "def" is live, and the first sign-in gets "abc". Any call after it is therefore
      // refused until a second sign-in has taken place.
      const all = setUp(
        ({ headers, method }) => {
          const isLive = headers['X-Openerp-Session-Id'] === 'def';
          if (method === 'GET') return get!(isLive);
          return isLive ? result([1]) : expired;
        },
        ['abc', 'def'],
      );
      // Without a stored account the provider wouldn't sign in anew. Its login must equal the
      // `username` of the reply, or it would be taken for another user's.
      const settings = TestBed.inject(LocalConfigProvider);
      settings.setUser('ana');
      await settings.setPass('ana');
      return all;
    }

    it('is followed by another, in which the refused calls are made again', async () => {
      const { odoo, requests } = await setUpMember();
      await odoo.login('ana', 'ana');
      const { session } = odoo;
      expect(await Promise.all([odoo.call('m', 'f', []), odoo.call('m', 'g', [])])).toEqual([[1], [1]]);
      // Both calls are refused with "abc" but share one sign-in, the single empty id in the
      // middle, and then both are repeated with "def". The renewal runs under the same `session`,
      // which is why that isn't aborted.
      expect(sessionIds(requests)).toEqual(['', 'abc', 'abc', '', 'def', 'def']);
      expect(session.aborted).toBe(false);
    });

    // The provider remembers "ana" from the sign-in and finds "luis" stored. It lets the refusal
    // through instead of going on in his name, so only the sign-in and the refused call are sent.
    it('is not renewed for somebody else, who has signed in in another tab', async () => {
      const { odoo, requests } = await setUpMember();
      await odoo.login('ana', 'ana');
      TestBed.inject(LocalConfigProvider).setUser('luis');
      await expect(odoo.call('m', 'f', [])).rejects.toMatchObject({ title: 'session_expired' });
      expect(requests).toHaveLength(2);
    });

    // Gives a function, not a response: a body can be read only once, and each request needs a
    // fresh one.
    const page = (status: number) => () =>
      new Response('<!doctype html><title>Sign in</title>', { status, headers: { 'Content-Type': 'text/html' } });
    const turnedAway: [string, () => Response][] = [
      ['a status', () => new Response('{}', { status: 401 })],
      ['a page', page(200)],
      ['a page that says "not found"', page(404)],
    ];
    const gets: [string, (odoo: OdooProvider) => Promise<unknown>][] = [
      ['a reply', (odoo) => odoo.sendRequestGetNormal('/get')],
      ['a file', (odoo) => odoo.sendRequestGet('/get').then(async (file) => JSON.parse(await file.text()) as unknown)],
    ];
    // Two kinds of GET times three ways to be turned away make six cases, and both tests below run
    // through all of them.
    const cases = gets.flatMap(([what, get]) => turnedAway.map(([how, refuse]) => [what, how, get, refuse] as const));

    // A refused GET doesn't say whether the session is at fault. The provider therefore makes a
    // call for the session info, which is refused as expired and brings the renewal; only then is
    // the GET sent a second time.
    it.each(cases)('is renewed for %s that it had answered with %s', async (_what, _how, get, refuse) => {
      const { odoo, requests } = await setUpMember((isLive) => (isLive ? [7] : refuse()));
      await odoo.login('ana', 'ana');
      expect(await get(odoo)).toEqual([7]);
      expect(requests.filter(({ url }) => url.endsWith('/get'))).toHaveLength(2);
    });

    it.each(cases)('is not to blame where %s is answered with %s in a live one', async (_what, _how, get, refuse) => {
      const { odoo, requests } = await setUpMember(refuse);
      await odoo.login('ana', 'ana');
      // This call is refused with "abc" and so moves the provider on to "def". The GET then meets
      // a live session: asking for the session info opens no new one, so the GET isn't repeated
      // and its refusal reaches the caller.
      await odoo.call('m', 'f', []);
      await expect(get(odoo)).rejects.toSatisfy(isAccessRefused);
      expect(requests.filter(({ url }) => url.endsWith('/get'))).toHaveLength(1);
    });
  });

  describe('that is on its way', () => {
    // Sign-ins stay open until a test calls the matching entry of `signIns`; everything else is
    // answered at once.
    function setUpSlow() {
      const signIns: ((reply: unknown) => void)[] = [];
      const requests = fakeServer(({ url }) =>
        url.endsWith('/authenticate') ? new Promise((answer) => signIns.push(answer)) : result([1]),
      );
      return { odoo: TestBed.inject(OdooProvider), requests, signIns };
    }

    it('is awaited by what needs it, and by nothing else', async () => {
      const { odoo, requests, signIns } = setUpSlow();
      const signingIn = odoo.login('ana', 'ana');
      const list = odoo.searchRead4List('m', [], ['id']);
      await odoo.sendRequest('/web/app/token_user', { token: 'x' });
      // The sign-in and the call to the open path have gone out, while the list is still held
      // back.
      expect(requests).toHaveLength(2);
      signIns[0]!(result({ ...SESSION, user_context: { lang: 'zh_CN', uid: 7 } }));
      await Promise.all([signingIn, list]);
      expect(requests[2]!.headers['X-Openerp-Session-Id']).toBe('abc');
      // The parameters are built only when the list is sent, so they carry the language of the
      // session it waited for, not the one known when it was called.
      expect(requests[2]!.body).toContain('"context":{"lang":"zh_CN","uid":7}');
    });

    it('leaves nobody in doubt about what has waited for it, where its answer is lost', async () => {
      const { odoo, signIns } = setUpSlow();
      const outcomes = Promise.allSettled([odoo.login('ana', 'ana'), odoo.call('m', 'create', [{}])]);
      // The sign-in goes out only after a few asynchronous steps, so there is nothing to answer
      // right after the call.
      await until(() => signIns.length === 1);
      signIns[0]!(new Response('', { status: 504 }));
      const [, create] = (await outcomes) as PromiseRejectedResult[];
      // The `create` was never sent. Its failure is the sign-in's `HttpFailure`, but it must not
      // count as unanswered, which would suggest that the record may exist.
      expect([create!.reason, isUnanswered(create!.reason)]).toEqual([expect.any(HttpFailure), false]);
    });

    it('takes what waits for it along when it fails', async () => {
      const { odoo, requests, signIns } = setUpSlow();
      const outcomes = Promise.allSettled([odoo.login('ana', 'ana'), odoo.call('m', 'f', [])]);
      await until(() => signIns.length === 1);
      signIns[0]!({ jsonrpc: '2.0', error: { code: 200, message: 'Under repair' } });
      expect(await outcomes).toMatchObject([
        { reason: { title: 'Under repair' } },
        { reason: { title: 'Under repair' } },
      ]);
      // Only the sign-in was sent; the call that waited for it failed without reaching the server.
      expect(requests).toHaveLength(1);
    });

    it('is ended where its answer comes after the sign-out', async () => {
      const { odoo, requests, signIns } = setUpSlow();
      const signingIn = odoo.login('ana', 'ana').catch((failure: unknown) => failure);
      await until(() => signIns.length === 1);
      // This aborts the sign-in's signal, so `login` rejects although its answer is still to come.
      await odoo.destroySession(new AbortController().signal);
      signIns[0]!(result({ ...SESSION, session_id: 'late' }));
      expect(await signingIn).toBeInstanceOf(HttpFailure);
      const sessionsOf = (path: string) =>
        requests.filter(({ url }) => url.endsWith(path)).map(({ headers }) => headers['X-Openerp-Session-Id']);
      // The session opened too late is ended in the background, which no promise here reports, so
      // the test has to watch for the request.
      await until(() => sessionsOf('/web/session/destroy').includes('late'));
      await odoo.call('m', 'f', []);
      // The late id was used to end that session, but never became the provider's own.
      expect(sessionsOf('/web/dataset/call_kw')).toEqual(['']);
    });
  });

  it.each([
    ['a refusal', expired],
    ['a result', result(12)],
  ])('survives %s that comes late to an earlier one, and which no further step follows', async (_what, reply) => {
    // Set only when the held request reaches the server, hence the wait for the second request
    // before the next sign-in.
    let answerLate: (reply: unknown) => void = () => undefined;
    const { odoo, requests } = setUp((sent) =>
      sent.body.includes('"late"') ? new Promise((answer) => (answerLate = answer)) : result([]),
    );
    await odoo.login('ana', 'ana');
    const { session } = odoo;
    const steps = odoo.call('m', 'late', []).then(() => odoo.call('m', 'next', []));
    const outcome = steps.catch(hasOutlived);
    await until(() => requests.length === 2);
    await odoo.login('luis', 'luis');
    answerLate(reply);
    // A late refusal must not start a renewal, and a late result must not resolve, or `next` would
    // run as the new user.
    expect(await outcome).toBe(true);
    await odoo.call('m', 'f', []);
    expect(session.aborted).toBe(true);
    // Two sign-ins, the late call and the last one: neither `next` nor a repeated call is among
    // them.
    expect(requests).toHaveLength(4);
    expect(requests.at(-1)!.headers['X-Openerp-Session-Id']).toBe('abc');
  });

  it('stays as it is while an account of another server is proved', async () => {
    const { odoo, requests } = setUp(() => result([]));
    await odoo.login('ana', 'ana');
    await odoo.proveAccount('https://other.example/', 'eva', 'eva', '2.1.3');
    await expect(odoo.proveAccount('https://other.example', 'eva', 'wrong')).rejects.toMatchObject({
      title: 'wrong_login',
    });
    await odoo.call('m', 'f', []);
    // The headers equal those of the first sign-in, so the running session's "abc" wasn't sent to
    // the other server. The slash at the end of the address is dropped as well.
    expect(requests[1]).toMatchObject({
      url: 'https://other.example/web/session/app/authenticate',
      headers: requests[0]!.headers,
    });
    expect(requests.at(-1)).toMatchObject({
      url: expect.not.stringContaining('other'),
      headers: { 'X-Openerp-Session-Id': 'abc' },
    });
  });

  it('goes by the newest cookie that the page can read, and takes it away at the sign-out', async () => {
    const { odoo, requests } = setUp(() => result([]));
    await odoo.login('ana', 'ana');
    // Stands for a cookie set by the server after the sign-in; it takes precedence over the "abc"
    // of the reply.
    document.cookie = 'session_id=new';
    await odoo.call('m', 'f', []);
    expect(requests.at(-1)!.headers['X-Openerp-Session-Id']).toBe('new');
    odoo.logout();
    expect(document.cookie).toBe('');
  });

  // The old session id is dropped before the new account is tried, so after the refusal the next
  // call has none, rather than that of the user before.
  it('is not left behind by a refused sign-in', async () => {
    const { odoo, requests } = setUp(() => result([]));
    await odoo.login('ana', 'ana');
    await expect(odoo.login('ana', 'wrong')).rejects.toMatchObject({ title: 'wrong_login' });
    await odoo.call('m', 'f', []);
    expect(requests.at(-1)!.headers['X-Openerp-Session-Id']).toBe('');
  });
});

describe('a call that is never answered', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  // The seconds are the limit expected for each kind of call. The upload differs from the save
  // only in its size: 200,000 characters are enough for the longer time.
  it.each<[string, number, (odoo: OdooProvider) => Promise<unknown>]>([
    ['a save', 60, (odoo) => odoo.objectSave('m', { name: 'x' })],
    ['a form', 60, (odoo) => odoo.sendRequestNormal('/form', new URLSearchParams({ a: 'b' }))],
    ['an upload', 300, (odoo) => odoo.objectSave('m', { image: 'x'.repeat(200_000) })],
    ['a download', 300, (odoo) => odoo.sendRequestGet('/file')],
    ['a call with a time of its own', 90, (odoo) => odoo.sendRequest('/slow', {}, 90_000)],
  ])('%s fails as the line does after %i s', async (_, seconds, call) => {
    const failed = vi.fn();
    call(setUp(() => new Promise(() => undefined)).odoo).catch(failed);
    // Stops one millisecond short of the limit, where nothing may have failed yet; the next
    // millisecond has to bring the failure, so the limit is checked exactly.
    await vi.advanceTimersByTimeAsync(seconds * 1000 - 1);
    expect(failed).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(failed).toHaveBeenCalledWith(expect.any(HttpFailure));
  });
});
