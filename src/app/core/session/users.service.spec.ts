/*
 * Runs the user service with its server client and its storage against a fake server, from signing
 * in to the cached user record. Each test may hand `setUp` a function that answers before the
 * defaults do, to refuse, fail or hold back a single request. Several tests settle such a held
 * answer only after the session has changed, since a late reply must not touch the next user's
 * state.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { expired, fakeServer, result, type Sent } from '../../../testing/fake-server';
import { until } from '../../../testing/waiting';
import { DatabaseTool } from '../database/database-tool';
import { Users } from '../database/users';
import { OdooProvider } from '../server/odoo.provider';
import { LocalConfigProvider } from '../settings/local-config.provider';
import { UsersService } from './users.service';

const context = (uid: number) => ({ lang: 'en_US', uid });
/**
 * The partner is derived from the user, so that user 7 has partner 107, which the record tests
 * look for.
 */
const session = (uid: number, username: string) =>
  result({ uid, username, partner_id: uid + 100, company_id: 1, session_id: `s${uid}`, user_context: context(uid) });

/** A server with the users `ana` (7) and `luis` (8); `over` answers first. */
function setUp(over: (sent: Sent) => unknown = () => undefined) {
  // An override that gives undefined leaves the request to the defaults below. It is awaited, so a
  // promise it returns delays the answer until the test settles it.
  const requests = fakeServer(async ({ url, body, ...rest }) => {
    const answer = await over({ url, body, ...rest });
    if (answer !== undefined) return answer;
    if (url.endsWith('/authenticate')) return body.includes('luis') ? session(8, 'luis') : session(7, 'ana');
    if (url.endsWith('/client_action')) return result({ needaction_inbox_counter: 2, channel_slots: slots });
    if (body.includes('"has_groups"')) return result({ 'sales_team.group_sale_salesman': true });
    if (body.includes('"read"')) return result([{ display_name: 'Somebody', image: 'abc', company_id: [3, 'C'] }]);
    return result(body.includes('"write"') ? true : []);
  });

  return {
    users: TestBed.inject(UsersService),
    settings: TestBed.inject(LocalConfigProvider),
    odoo: TestBed.inject(OdooProvider),
    requests,
    // One refresh of the record sends a single `read`, so this counts the refreshes.
    reads: () => requests.filter(({ body }) => body.includes('"read"')).length,
  };
}

const unread = { message_unread_counter: 1 };
/**
 * Three channels, two of them with one unread message: the expected `userChat` is 2.
 */
const slots = { channel_direct_message: [unread, {}], channel_channel: [unread], channel_private_group: [] };

// The stored settings, the reuse counter and the user records would otherwise reach into the next
// test.
beforeEach(async () => {
  localStorage.clear();
  await DatabaseTool.cleanData();
});

describe('signing in', () => {
  it("announces the user, takes over the language and the server's user name, and keeps no password", async () => {
    const { users, settings } = setUp();
    const states: boolean[] = [];
    // The state is replayed on subscribing, which gives the first false; the sign-in adds the
    // true.
    users.getUserState().subscribe((ready) => states.push(ready));
    // What is typed differs from the server's `ana` in case and has a space before it, so the
    // stored name can only come from the reply.
    await users.login('', ' ANA', 'ana', '2.1.3');
    expect(states).toEqual([false, true]);
    expect([settings.getUser(), settings.getLang(), settings.getPass()]).toEqual(['ana', 'en', '']);
  });

  it('ends the stay where a changed password keeps an ended session from being renewed', async () => {
    let password = 'old';
    const { users, settings, odoo } = setUp(({ url, body }) => {
      if (url.endsWith('/authenticate')) return body.includes(password) ? session(7, 'ana') : result(false);
      return body.includes('"f"') ? expired : undefined;
    });
    const open = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    await users.login('', 'ana', 'old');
    // `login` leaves storing the password to its caller.
    await settings.setPass('old');
    // From here on the stored `old` is refused. The call to `f` finds the session expired, the
    // renewal fails, and `endStay` clears the password and opens the login page.
    password = 'new';
    await expect(odoo.call('m', 'f', [])).rejects.toMatchObject({ title: 'session_expired' });
    expect([settings.getPass(), open.mock.calls[0]![0]]).toEqual(['', '/login']);
  });

  it('by a call makes good what the start has failed to do', async () => {
    let isFailing = true;
    const { users, settings, odoo } = setUp(({ url, headers }) => {
      if (url.endsWith('/authenticate')) return isFailing ? { error: { message: 'Under repair' } } : undefined;
      // Without a session id each call is told that its session has expired, which makes the
      // client sign in first.
      return headers['X-Openerp-Session-Id'] ? undefined : expired;
    });
    settings.setUser('ana');
    await settings.setPass('ana');
    await users.loginPassive('', 'ana', 'ana');
    const states: boolean[] = [];
    users.getUserState().subscribe((ready) => states.push(ready));
    expect(users.signInFailure()).toMatchObject({ title: 'Under repair' });
    isFailing = false;
    // Two calls and a retry want a session at the same time. The last argument marks the retry,
    // which leaves the earlier failure in place, so it is up to `welcome` to clear it.
    await Promise.all([
      odoo.call('m', 'f', []),
      odoo.call('m', 'g', []),
      users.loginPassive('', 'ana', 'ana', '', true),
    ]);
    // A welcome started by `renewed` is awaited by nobody, so the calls may be over before it is.
    await until(() => states.length > 1);
    // A single true, although several have waited: they share one welcome for the session.
    expect([states, users.signInFailure()]).toEqual([[false, true], undefined]);
    expect(odoo.getContext().uid).toBe(7);
  });

  it('in the background ends the stay on the device when the account is refused', async () => {
    const { users, settings } = setUp(({ url }) => (url.endsWith('/authenticate') ? result(false) : undefined));
    const open = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    await settings.setPass('old');
    settings.setUser('ana');
    await new Users(7, 'ana').save();
    await users.loginPassive('', 'ana', 'old');
    // Only the password goes; the user name stays stored.
    expect([settings.getPass(), settings.getUser()]).toEqual(['', 'ana']);
    // `endStay` doesn't wait for the database to be emptied, so the record may still be there for
    // a moment.
    await until(async () => !(await Users.get(7)));
    expect(open.mock.calls[0]![0]).toBe('/login');
  });

  it('in the background changes nothing once somebody else has signed in', async () => {
    let refuse: (reply: unknown) => void = () => undefined;
    // The sign-in with `old` stays open until the test calls `refuse`, which gets its real
    // function only when that request arrives.
    const { users, settings } = setUp(({ body }) =>
      body.includes('"old"') ? new Promise((answer) => (refuse = answer)) : undefined,
    );
    const open = vi.spyOn(TestBed.inject(Router), 'navigateByUrl');
    const states: boolean[] = [];
    const late = users.loginPassive('', 'ana', 'old');
    await users.login('', 'luis', 'luis');
    await settings.setPass('luis');
    // Subscribing after the sign-in of `luis` gives true at once. A false from the late refusal
    // would show up as a second entry.
    users.getUserState().subscribe((ready) => states.push(ready));
    refuse(result(false));
    await late;
    expect(settings.getPass()).toBe('luis');
    expect(states).toEqual([true]);
    expect(open).not.toHaveBeenCalled();
  });
});

describe('the user record', () => {
  it('is read from the server, then reused five times', async () => {
    const { users, reads } = setUp();
    await users.login('', 'ana', 'ana');
    // The sign-in has stored a record without a display name, so this first call must ask the
    // server, which also replaces company 1 by 3.
    const user = await users.getUser();
    expect(user).toMatchObject({ display_name: 'Somebody', company_id: 3, partner_id: 107, userMail: 2, userChat: 2 });
    expect(users.belongsGroup(user, 'sales_team.group_sale_salesman')).toBe(true);
    expect(users.belongsGroup(user, 'purchase.group_purchase_user')).toBe(false);
    // The counter starts at 0 after the refresh and goes up to 5 here. The next call finds 5 < 5
    // false and reads again.
    for (let i = 0; i < 5; i++) await users.getUser();
    expect(reads()).toBe(1);
    await users.getUser();
    expect(reads()).toBe(2);
  });

  it('is refreshed once for all who ask at the same time, and again for whoever signs in next', async () => {
    const { users, reads } = setUp();
    await users.login('', 'ana', 'ana');
    // The unforced call needs the server too, as the record has no display name yet. All three
    // join one run and get the very same object.
    const [one, other] = await Promise.all([users.getUser(true), users.getUser(), users.getUser(true)]);
    expect(other).toBe(one);
    expect(reads()).toBe(1);
    // Depending on how far it gets before `luis` signs in, this ends with the record of `ana` or
    // rejects with null. Both are fine, but not user 8.
    const late = users.getUser(true).catch(() => null);
    await users.login('', 'luis', 'luis');
    expect((await users.getUser(true)).uid).toBe(8);
    expect((await late)?.uid).not.toBe(8);
  });

  it('keeps what a failed part of the refresh would have brought', async () => {
    let down = false;
    const { users } = setUp(({ body }) =>
      down && body.includes('"has_groups"') ? { error: { data: {} } } : undefined,
    );
    await users.login('', 'ana', 'ana');
    await users.getUser();
    // `hasGroups` turns the error into undefined, and `readGroups` then leaves the groups from the
    // first refresh alone.
    down = true;
    expect((await users.getUser(true)).grups).toEqual({ 'sales_team.group_sale_salesman': true });
  });

  it('survives the next sign-in, but for the unread counts', async () => {
    const { users } = setUp();
    await users.login('', 'ana', 'ana');
    await users.getUser();
    // This sign-in saves a record with no more than the ids and the user name, so the name, image
    // and groups must come from the one already stored.
    await users.login('', 'ana', 'ana');
    const grups = { 'sales_team.group_sale_salesman': true };
    const known = { display_name: 'Somebody', image: 'abc', grups, partner_id: 107, userMail: 0, userChat: 0 };
    expect(await users.loadLocalUserInfo()).toMatchObject(known);
  });

  it('does not come back after signing out', async () => {
    let answerLate: () => void = () => undefined;
    const { users, odoo, requests } = setUp(({ body }) =>
      body.includes('"read"') ? new Promise((answer) => (answerLate = () => answer(result([])))) : undefined,
    );
    await users.login('', 'ana', 'ana');
    const refresh = users.getUser();
    // The refresh must have reached the server before the sign-out, or there would be no late
    // answer to test.
    await until(() => requests.some(({ body }) => body.includes('"read"')));
    odoo.logout();
    // An empty list ends `readName` without an error, so part of the refresh has succeeded, and it
    // is the ended session that keeps the record from being saved.
    answerLate();
    await refresh;
    expect(await users.loadLocalUserInfo()).toBeNull();
  });

  it('is refused when nobody is known', async () => {
    // Without a record there is no user id to ask for; the rejection carries null instead of an
    // error.
    await expect(setUp().users.getUser()).rejects.toBeNull();
  });
});
