/*
 * Takes the app through start, sign-in and sign-out, in a browser window or as an Android phone,
 * often while the line breaks, the server refuses or an answer comes late. No test shares its app
 * with another. Failures come from app.server, from routes and holds in the browser, or from
 * taking the whole context offline. The helpers at the end fill in the sign-in form and read what
 * is left on the device: localStorage, the users in IndexedDB, and the steps noted by
 * velquinPhone.
 */
import assert from 'node:assert/strict';
import { createDecipheriv, createHash } from 'node:crypto';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { openApp, until } from './support/app.ts';
import { agree, arrived, hold } from './support/records.ts';
import { overlayIsGone } from './support/walk.ts';

const AUTHENTICATE = '/web/session/app/authenticate';
const DESTROY = '/web/session/destroy';
const dialog = (page: Page) => page.locator('ion-alert .alert-message');

test('a person signs in, closes the app and is still signed in', async (t) => {
  const app = await openApp(t);
  await app.signIn('demo');
  await app.page.waitForURL('**/app/wall/wall-list');

  const [signIn] = (await app.requests()).filter(({ path }) => path === AUTHENTICATE);
  // Compared as raw text, so the order of the keys and the version count too, not just the values.
  assert.equal(
    signIn?.body,
    '{"jsonrpc":"2.0","method":"call","params":{"login":"demo","password":"demo","version":"2.1.3"}}',
  );
  assert.equal(decrypted((await stored(app.page))['pass']!), 'demo');

  // A new page in the same context keeps cookies and localStorage but gets a fresh sessionStorage,
  // as when the app is closed and opened again.
  await app.page.close();
  const again = await app.context.newPage();
  await again.goto(app.url);
  await again.locator('app-tabs').getByText('Empresarios').tap();
  await again.waitForURL('**/app/professionals/professionals');
  await arrived(again, 'app-professional-list');
  assert.deepEqual(await again.locator('.tab-bar .selected').allInnerTexts(), ['Empresarios']);

  await again.locator('app-quor-menu-button button').last().tap();
  await again.getByText('Salir').tap();
  await again.waitForURL('**/login');
  assert.equal(await again.locator('input[name=user]').inputValue(), 'demo');
  // The user's name stays in the form, but the password must go; an empty entry counts as gone,
  // just as an absent one does.
  await again.waitForFunction(() => !localStorage.getItem('pass'));
  await until(async () => (await app.context.cookies()).length === 0);
  await until(async () => (await storedUsers(again)) === 0);

  // The server has forgotten the session too.
  const ends = async () => (await app.requests()).filter(({ path }) => path === DESTROY);
  await until(async () => (await ends()).length >= 2);
  // Signing out ends two sessions: the first call names one by its id of 40 characters, the second
  // has an empty header.
  const [session, cookie] = (await ends()).map(({ headers }) => headers['x-openerp-session-id']);
  assert.deepEqual([session?.length, cookie], [40, '']);
  // Node's fetch has none of the browser's cookies, so the id in the header alone names the
  // session, and it must be refused.
  const late = await fetch(`${app.url}/mail/client_action`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', 'X-Openerp-Session-Id': session! },
    body: '{"jsonrpc":"2.0","params":{}}',
  });
  assert.match(await late.text(), /Session Expired/);
});

test("the interface speaks the user's language", async (t) => {
  const app = await openApp(t);
  await app.signIn('ana');
  await app.page.locator('app-tabs').getByText('Professionals').waitFor();
  // The first wait covers the language after a sign-in, the second a start from what the device
  // has stored.
  await app.page.reload();
  await app.page.locator('app-tabs').getByText('Professionals').waitFor();
});

test('a list that is there before its texts names its filters once they have come', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  // Set before the load, so that the rows appear while the texts are still held; the filter must
  // then take up texts that come after it.
  const texts = await hold(page, '/quor_mobile_app_todo_lang/');
  await page.goto(`${app.url}/app/todo/task/tasks`);
  await page.locator('todo-task-row').first().waitFor();
  await texts.release();
  await page.locator('.choice', { hasText: 'Filtrar' }).tap();
  await page.locator('.option', { hasText: 'Activ' }).first().waitFor();
});

test('each failure of a sign-in has its own words, and leaves the form usable', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const match = AUTHENTICATE;
  await page.goto(app.url);
  await page.locator('input[name=user]').fill('demo');
  await page.locator('input[name=password]').fill('wrong');
  const attempt = async (text: RegExp) => {
    await page.locator('.submit').tap();
    await dialog(page).filter({ hasText: text }).waitFor();
    await page.locator('ion-alert').getByText('OK').tap();
    // first() over both selectors is gone only when neither an alert nor a loading sign is left,
    // so nothing lies over the form at the next attempt.
    await page.locator('ion-alert, ion-loading').first().waitFor({ state: 'detached' });
  };
  await attempt(/Verifique su usuario y contraseña/);
  await app.server('fail', { match, how: '500' });
  await attempt(/Verifique su conexión a Internet/);
  // Dropped many times over, so that a repeated call can't succeed and hide the failure.
  await app.server('fail', { match, how: 'drop', times: 99 });
  // The anchors demand the whole text, so a longer message that merely contains these words
  // doesn't pass.
  await attempt(/^Error al iniciar sesión\.$/);
  assert.equal((await stored(page))['pass'] ?? '', '');
});

test('a line that breaks on the sign-in screen is told, and the next attempt works', async (t) => {
  const { page, context, url } = await openApp(t, { fetchesAhead: true });
  // The screens are fetched behind the dialogs.
  const firstScreen = page.waitForResponse(
    async (response) => response.url().endsWith('.js') && (await response.text()).includes('app-config'),
  );
  await page.goto(url);
  await page.locator('input[name=user]').fill('demo');
  await page.locator('input[name=password]').fill('demo');
  // The predicate has read the whole body of the script, so that code has arrived in full before
  // the line is cut.
  await firstScreen;
  await context.setOffline(true);
  await page.locator('.submit').tap();
  await dialog(page)
    .filter({ hasText: /^Error al iniciar sesión\.$/ })
    .waitFor();
  await context.setOffline(false);
  await page.locator('ion-alert').getByText('OK').tap();
  await page.locator('ion-alert, ion-loading').first().waitFor({ state: 'detached' });
  await page.locator('.submit').tap();
  await page.locator('app-tabs').waitFor();
});

test('a start without a line keeps the stay, says so, and goes on by itself', async (t) => {
  const app = await openApp(t);
  const { page, context } = app;
  await app.signIn('demo');
  // Without cookies the reload has to authenticate again, and that is the call which the route
  // breaks.
  await context.clearCookies();
  await page.route(`**${AUTHENTICATE}`, (route) => route.abort());
  await page.reload();
  await page.locator('app-wall-list app-read-failure').getByText('verifique su conexión').waitFor();
  // A broken line is no refusal, so the stored password must survive it.
  assert.equal(decrypted((await stored(page))['pass']!), 'demo');

  await page.locator('app-quor-menu-button button').last().tap();
  await page.locator('app-side-menu').getByText('Contáctenos').tap();
  await page.locator('app-info app-read-failure').waitFor();
  // Nothing is tapped or reloaded after this: the screen has to repeat its read by itself.
  await page.unrouteAll();
  await page.locator('app-info .columns').waitFor();
  assert.equal(await page.locator('app-read-failure').count(), 0);
});

test('a start that the server fails shows its words; the user tries again, or signs out', async (t) => {
  const app = await openApp(t);
  const { page, context } = app;
  // The screen must show the inner message, not the general one beside it.
  const error = { code: 200, message: 'Odoo Server Error', data: { message: 'En mantenimiento' } };
  const startFailing = async () => {
    await context.clearCookies();
    // The next call would make good a single failure.
    await page.route(`**${AUTHENTICATE}`, (route) => route.fulfill({ json: { jsonrpc: '2.0', error } }));
    await page.reload();
    await page.locator('app-read-failure').getByText('En mantenimiento').waitFor();
    // The server can answer again from here, so what follows depends on the user: first the button
    // of the failure, later a sign-out and another user.
    await page.unrouteAll();
  };
  await app.signIn('demo');
  await startFailing();
  await page.locator('app-read-failure button').tap();
  await page.locator('wall-post').first().waitFor();

  await startFailing();
  await page.locator('app-quor-menu-button button').last().tap();
  await page.getByText('Salir').tap();
  await page.waitForURL('**/login');
  await submit(page, 'luis');
  await page.locator('wall-post').first().waitFor();
  assert.equal(await page.locator('app-read-failure').count(), 0);
});

test('a browser opens a screen by its address, without state, and back leads to the start page', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const entry = `${app.url}/app/accounting/entries-view/1`;
  const back = page.locator('app-entries-view app-back-btn button');
  // Nobody is signed in yet, so the sign-in comes first and must then lead on to this address, not
  // to the start page.
  await page.goto(entry);
  await submit(page, 'demo');
  await back.tap();
  await page.locator('wall-post').first().waitFor();

  // A list hands the ids of its records to the view; a reload forgets them, but not which one was shown.
  await page.goto(`${app.url}/app/accounting/entries`);
  await page.locator('app-entries-list .quor-card').first().tap();
  const shown = page.locator('app-entries-view .view-title');
  const first = await shown.innerText();
  const view = page.url();
  await page.locator('.view-pager button').last().tap();
  const next = await shown.innerText();
  assert.notEqual(next, first);
  await app.open('/app/config');
  await page.locator('app-config app-back-btn button').tap();
  await app.forgetRequests();
  await page.reload();
  await page.locator('app-entries-view app-field-row').first().waitFor();
  // Paging leaves the address at the first record, yet the reload shows the second, so the record
  // shown is remembered apart from the address.
  assert.deepEqual([page.url(), await shown.innerText()], [view, next]);
  assert.equal(await page.evaluate(() => 'itemsPages' in history.state), false);
  // The ids of the list are gone after the reload, so there is nothing to page through.
  assert.equal(await page.locator('.view-pager, app-wall-list').count(), 0);
  await page.goBack();
  await page.locator('wall-post').first().waitFor();

  // The address outlasts a stored password that is refused, and no error of the screen lies over the sign-in.
  await app.server('fail', { match: AUTHENTICATE, how: 'false' });
  // Held so that the view is on the screen before the refusal arrives; the sign-in then has to
  // replace a screen that already stands.
  const signIn = await hold(page, AUTHENTICATE);
  await page.goto(entry);
  await page.locator('app-entries-view').waitFor();
  await signIn.release();
  await page.locator('ion-alert').getByText('El servidor ya no acepta').waitFor();
  await agree(page);
  await submit(page, 'demo');
  // This button belongs to the entries view, so finding it proves that the sign-in led back to the
  // address first asked for.
  await back.waitFor();
});

test('neither the sign-in screen nor an address without a screen is a way back', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await page.goto(`${app.url}/app/genericgroups`);
  await page.getByText('Configuración').tap();
  await page.locator('app-config app-back-btn button').tap();
  await page.locator('app-config').waitFor({ state: 'detached' });
  await submit(page, 'demo');
  await page.locator('wall-post').first().waitFor();
  await app.open('/login');
  await page.waitForURL('**/app/wall/wall-list');

  // Puts both addresses into the way back, so that leaving the settings has to pass over them to
  // reach the start page.
  for (const address of ['/app', '/app/genericgroups']) await app.open(address);
  await app.open('/app/config');
  await page.locator('app-config app-back-btn button').tap();
  await page.waitForURL('**/app/wall/wall-list');
  await page.goto(`${app.url}/app/genericgroups`);
  await page.locator('wall-post').first().waitFor();
});

test('a wide browser window shows one column; a phone keeps its width and starts on the start page', async (t) => {
  // The number is the width expected of the column, not that of the window, which is 1280 both
  // times.
  for (const [platform, width, screen] of [
    [undefined, 560, 'app-config'],
    ['android', 1280, 'app-wall-list'],
  ] as const) {
    const app = await openApp(t, { width: 1280, platform });
    await app.signIn('demo');
    await app.page.goto(`${app.url}/app/config`);
    await app.page.locator(screen).waitFor();
    const box = await app.page.locator('app-tabs').boundingBox();
    // The column stands in the middle: (1280 - 560) / 2 = 360 on the left in the browser, and 0
    // for the phone, which fills the window.
    assert.deepEqual([box?.x, box?.width], [(1280 - width) / 2, width]);
  }
});

test("a failure is told even where the dialog's own code doesn't come", async (t) => {
  const { page, url } = await openApp(t);
  await page.route(`**${AUTHENTICATE}`, (route) => route.abort());
  // The alert's own code is among these chunks, so the app has to fall back on the browser's plain
  // dialog.
  await page.route('**/chunk-*', (route) => route.abort());
  await page.goto(url);
  // Listens before the sign-in is submitted, and dismisses at once, because an open browser dialog
  // stops the page until it is closed.
  const told = page.waitForEvent('dialog').then(async (alert) => (await alert.dismiss(), alert.message()));
  await submit(page, 'demo');
  assert.equal(await told, 'Error al iniciar sesión.');
});

test('a line that breaks during the start ends on the sign-in screen, and the next start is signed in', async (t) => {
  const { page, signIn } = await openApp(t);
  await signIn('demo');
  await page.route('**/chunk-*', (route) => route.abort());
  await page.reload();
  await page.waitForURL('**/login');
  await page.unrouteAll();
  // Nothing is typed in before the tabs appear, so the failed start can't have dropped the stored
  // sign-in.
  await page.reload();
  await page.locator('app-tabs').waitFor();
});

test('a first screen whose code does not come is told, and asked for again', async (t) => {
  const { page, signIn } = await openApp(t);
  const code = page.waitForResponse(
    async (response) => response.url().endsWith('.js') && (await response.text()).includes('app-wall-list'),
  );
  await signIn('demo');
  // The script is recognised by its content; its address is then used to block this one file and
  // no other.
  const address = (await code).url();
  await page.route(address, (route) => route.abort());
  await page.reload();
  await page.locator('ion-alert').last().getByText('OK').tap();
  // Lifted only after the alert was answered, so the wall can appear only if the script is asked
  // for once more.
  await page.unroute(address);
  await page.locator('wall-post').first().waitFor();
});

test('a damaged store on the device is no blank page', async (t) => {
  const app = await openApp(t);
  await app.context.addInitScript(() => {
    // An init script runs at every load. The mark in sessionStorage limits the damage to the first
    // one, so that what the sign-in stores afterwards stays whole.
    if (sessionStorage.getItem('damaged')) return;
    sessionStorage.setItem('damaged', '1');
    // The value is the beginning of a JSON object without its end, so parsing it throws.
    for (const key of ['pass', 'user_context', 'lang', 'objectnumeruserserverget']) localStorage.setItem(key, '{"');
    // A database of another shape, left open by nobody.
    const request = indexedDB.open('velquindb', 900);
    // Whoever asks for a lower version than 900 now gets an error, and the store has no key path.
    request.onupgradeneeded = () => request.result.createObjectStore('users');
    // A connection left open would block any later upgrade or deletion of the database.
    request.onsuccess = () => request.result.close();
  });
  await app.signIn('demo');
});

test('a late answer to an earlier session changes nothing', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  // Holds the call that the reload makes for demo. The sign-in of luis further down goes to the
  // same path and isn't stopped.
  const late = await hold(page, AUTHENTICATE);
  await page.reload();
  await late.asked();
  await page.locator('app-quor-menu-button button').last().tap();
  await page.getByText('Salir').tap();
  await page.waitForURL('**/login');
  await submit(page, 'luis');
  await page.locator('app-tabs').waitFor();
  await late.release();
  // The tabs of luis stand before demo's answer is let go, so taking it up would show here as a
  // changed user or address.
  assert.equal((await stored(page))['user'], 'luis');
  assert.match(page.url(), /wall-list$/);
});

test('a phone gets its notices, follows links and leaves by the back key', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  await app.signIn('demo');
  await app.phone('deliverToken', 'token-1');
  const filed = async () => (await app.requests()).filter(({ params }) => params['method'] === 'set_token');
  await until(async () => (await filed()).length > 0);
  const kwargs = (await filed())[0]!.params['kwargs'] as Record<string, unknown>;
  // The token is filed together with the user's language, and add tells that it is to be added.
  assert.deepEqual([kwargs['token'], kwargs['lan'], kwargs['add']], ['token-1', 'es', true]);

  await app.phone('deliverTap', { type: 'comment' });
  await page.waitForURL('**/app/chat/**');
  await page.locator('.chat-row').first().waitFor();
  await overlayIsGone(page);
  await app.phone('pressBack');
  await arrived(page, 'app-wall-list');
  // The first press may only show a hint; the app leaves at the second, which is why no exit may
  // be counted at the hint.
  assert.deepEqual(await page.evaluate(pressBackTwice), { exitsAtHint: 0 });
  await until(async () => (await left(page, 'exit')).length === 1);

  // A foreign address goes out to the browser, while the app's own reset link opens a screen
  // inside.
  await app.phone('openLink', 'https://example.org/about');
  await until(async () => (await left(page, 'browser')).length > 0);
  await app.phone('openLink', `${app.url}/web/reset_password?db=x&token=abc&login=demo`);
  await page.waitForURL('**/reset-password');
});

test('a phone whose user has left without a line gives its token back, and again before the next one gets notices', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  // Gives two counts, the tokens given back and the registrations, in this order.
  const tokenSteps = async () =>
    (await Promise.all(['push-unregister', 'push-register'].map((kind) => left(page, kind)))).map(
      ({ length }) => length,
    );
  await app.signIn('demo');
  await app.phone('deliverToken', 'token-1');
  await page.route('**/web/**', (route) => route.abort());
  await page.locator('app-quor-menu-button button').last().tap();
  const before = await tokenSteps();
  await page.getByText('Salir').tap();
  await page.waitForURL('**/login');
  // Leaving without a line gives the token back once and registers nothing.
  assert.deepEqual(await tokenSteps(), [before[0]! + 1, before[1]]);
  await page.reload();
  await page.locator('.submit').waitFor();
  // The reload starts the counts afresh, so this 1 is a second return of the token, made by the
  // start itself.
  assert.deepEqual(await tokenSteps(), [1, 0]);
  await page.unrouteAll();
  await submit(page, 'ana');
  await page.locator('app-tabs').waitFor();
  await until(async () => (await tokenSteps())[1] === 1);
  // One more return came before ana's registration, 1 + 1 = 2, so her notices begin with a token
  // that the earlier user no longer holds.
  assert.deepEqual(await tokenSteps(), [2, 1]);
});

test('what a sign-out without a line has left ends when that is back, at the next start, or before anybody signs in', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  // page.request shares the browser's cookies but passes by the routes of the page, so it tells
  // whose session the cookie still opens, even while the page's own calls fail. Without a session
  // the name is undefined.
  const asksAs = async () => {
    const reply = await page.request.post(`${app.url}/web/session/get_session_info`, { data: { jsonrpc: '2.0' } });
    return ((await reply.json()) as { result?: { username: string } }).result?.username;
  };
  // A sign-out makes two such calls, so two holds are needed. They are never released here, and
  // the function returns only when both calls have left the page. The button is a parameter
  // because its text follows the user's language.
  const leaveUnheard = async (button: string) => {
    const calls = [await hold(page, DESTROY), await hold(page, DESTROY)];
    await page.locator('app-quor-menu-button button').last().tap();
    await page.getByText(button, { exact: true }).tap();
    for (const call of calls) await call.asked();
  };
  await app.signIn('demo');
  await leaveUnheard('Salir');
  await page.route('**/web/**', (route) => route.abort());
  await page.reload();
  await page.locator('.submit').waitFor();
  // The users stored on the device go even though no call reaches the server.
  await until(async () => (await storedUsers(page)) === 0);
  await page.unrouteAll();
  const end = await hold(page, DESTROY);
  await submit(page, 'ana');
  await end.asked();
  // The only authentication so far is demo's at the beginning: ana's waits until the old session
  // has been ended.
  assert.equal((await app.requests()).filter(({ path }) => path === AUTHENTICATE).length, 1);
  // While that call is held, the cookie still belongs to demo; signing in now would mix the two
  // sessions.
  assert.equal(await asksAs(), 'demo');
  await end.release();
  await page.locator('app-tabs').getByText('Professionals').waitFor();
  assert.deepEqual([await asksAs(), await storedUsers(page)], ['ana', 1]);

  await leaveUnheard('Exit');
  await page.unrouteAll();
  await page.reload();
  // The second way: nobody signs in, and the next start alone ends the session.
  await until(async () => !(await asksAs()) && (await storedUsers(page)) === 0);

  await submit(page, 'demo');
  await page.locator('app-quor-menu-button button').last().tap();
  await app.context.setOffline(true);
  await page.getByText('Salir', { exact: true }).tap();
  await page.locator('.submit').waitFor();
  assert.equal(await asksAs(), 'demo');
  // The third way: no reload and no sign-in follow, so the return of the line must be enough to
  // end the session.
  await app.context.setOffline(false);
  await until(async () => !(await asksAs()));
});

test('little is sent before the sign-in screen works', async (t) => {
  const app = await openApp(t);
  // What is fetched once the screen stands doesn't count, however late the test looks.
  await app.context.addInitScript(() => {
    // Looks again at each frame until an icon is drawn among the links, then waits for the fonts,
    // and only then sets the mark that the test waits for.
    const look = () => {
      if (!document.querySelector('.links app-icon svg')) requestAnimationFrame(look);
      else void document.fonts.ready.then(() => performance.mark('works'));
    };
    look();
  });
  await app.page.goto(app.url);
  await app.page.waitForFunction(() => performance.getEntriesByName('works').length);
  const sent = await app.page.evaluate(() => {
    const [works] = performance.getEntriesByName('works');
    // The page itself is a navigation entry and its files are resource entries, so both lists are
    // needed for the whole sum.
    const files = [...performance.getEntriesByType('navigation'), ...performance.getEntriesByType('resource')];
    // Only what had fully arrived by the mark is added up. transferSize is the size on the wire,
    // so compressed files count as compressed.
    return (files as PerformanceResourceTiming[])
      .filter(({ responseEnd }) => responseEnd <= works!.startTime)
      .reduce((sum, { transferSize }) => sum + transferSize, 0);
  });
  // Tells the size even when the test passes, so that growth towards the limit of 200,000 bytes
  // can be seen.
  t.diagnostic(`${Math.round(sent / 1000)} kB`);
  assert.ok(sent <= 200_000, `${sent} bytes are sent before the sign-in screen works`);
});

/**
 * Fills both fields with the same word, as the test users have it. It doesn't wait for an outcome,
 * so callers can expect a failure as well as a success.
 */
async function submit(page: Page, user: string): Promise<void> {
  await page.locator('input[name=user]').fill(user);
  await page.locator('input[name=password]').fill(user);
  await page.locator('.submit').tap();
}

/**
 * The spread copies the entries into a plain object, which can be handed from the page to the
 * test.
 */
const stored = (page: Page) => page.evaluate(() => ({ ...localStorage }) as Record<string, string>);

const storedUsers = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<number>((done) => {
        // Opened without a version, an existing database keeps the one it has, so looking at it
        // starts no upgrade.
        const open = indexedDB.open('velquindb');
        open.onsuccess = () => {
          const count = open.result.transaction('users').objectStore('users').count();
          count.onsuccess = () => done(count.result);
        };
      }),
  );

/**
 * The function runs in the page and can't see the test's variables, so the kind is passed along as
 * an argument. The list lives in the page, and a reload begins a new one.
 */
const left = (page: Page, kind: string) =>
  page.evaluate(
    (wanted) =>
      (globalThis as never as { velquinPhone: { left: { kind: string }[] } }).velquinPhone.left.filter(
        (what) => what.kind === wanted,
      ),
    kind,
  );

/** Runs in the page, where no busy machine comes between the hint and the second press. */
async function pressBackTwice() {
  const { velquinPhone } = globalThis as never as { velquinPhone: { left: { kind: string }[]; pressBack(): void } };
  // The listener is set before the key is pressed, or a quick hint could be missed and the wait
  // would never end.
  await new Promise((hinted) => {
    addEventListener('ionToastDidPresent', hinted);
    velquinPhone.pressBack();
  });
  // Counted between the two presses, so an exit found here would come from the first one.
  const exitsAtHint = velquinPhone.left.filter(({ kind }) => kind === 'exit').length;
  velquinPhone.pressBack();
  return { exitsAtHint };
}

/** The stored password as any other tool reads the common salted format. */
function decrypted(text: string): string {
  // The first 16 bytes are a mark of 8 and a salt of 8; the ciphertext begins after them.
  const bytes = Buffer.from(text, 'base64');
  const key = [Buffer.alloc(0)];
  // Each round hashes the digest before it, the passphrase and the salt. The first has no digest
  // before it, hence the empty buffer. Three MD5 digests of 16 bytes give the 48 that are needed.
  for (let i = 0; i < 3; i++) {
    const block = Buffer.concat([key.at(-1)!, Buffer.from('DevelopmentKeyOfVelquin00'), bytes.subarray(8, 16)]);
    key.push(createHash('md5').update(block).digest());
  }
  const derived = Buffer.concat(key);
  // The first 32 bytes are the AES-256 key and the next 16 the initialization vector, so the order
  // of the digests matters.
  const decipher = createDecipheriv('aes-256-cbc', derived.subarray(0, 32), derived.subarray(32, 48));
  // final checks the padding, so a text encrypted with another key mostly throws here instead of
  // giving a wrong password.
  return decipher.update(bytes.subarray(16), undefined, 'utf8') + decipher.final('utf8');
}
