/*
 * These tests check what becomes of running calls, unsaved text, history and chosen settings when
 * a session ends, the user changes or a file fails to load. They bring the app into a state, hold
 * or break a call, and then read the screen or the server's record of requests. endSession and
 * changePassword act on the server directly, so the app learns of the change only through a later
 * call of its own. Order matters throughout: a hold or a listener must stand before the tap that
 * sets off the call, and the record must be emptied before requests are counted.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import { type App, openApp, until } from './support/app.ts';
import { line } from './support/order-form.ts';
import { action, input } from './support/record-parts.ts';
import { agree, arrived, callsOf, choose, hold, openAs, pick } from './support/records.ts';
import { back, overlayIsGone, uncover } from './support/walk.ts';

const AUTHENTICATE = '/web/session/app/authenticate';
const SESSION = 'x-openerp-session-id';

/**
 * Pages in the background keep their own menu button, so only visible ones are considered, and the
 * last of these is tapped.
 */
const openMenu = (page: Page) => page.locator('app-quor-menu-button:visible button').last().tap();

/** Ends the session of the app on the server, as a long rest does. */
async function endSession(app: App): Promise<void> {
  // The newest recorded request that carries a session id names the session to end; requests
  // without one are dropped. The app must therefore have made such a call since the record was
  // last emptied.
  const ids = (await app.requests()).map(({ headers }) => headers[SESSION]).filter(Boolean);
  await fetch(`${app.url}/web/session/destroy`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', [SESSION]: ids.at(-1)! },
    body: '{"jsonrpc":"2.0","params":{}}',
  });
  // With the record emptied, the next entry is the first call the app makes after the end of its
  // session.
  await app.forgetRequests();
}

async function changePassword(app: App, login: string, password: string): Promise<void> {
  const server = new Client(app.url);
  await server.rpc('/web/app/reset_password', { login });
  // Takes the first mail in the list, which must be the one just asked for. The token in its link
  // is what allows the new password to be set.
  const [mail] = (await server.get('/mails')) as unknown as { link: string }[];
  const token = new URL(mail!.link, app.url).searchParams.get('token');
  await server.rpc('/web/app/reset_password', { password, confirm_password: password, token });
}

test('files and a checkout come although the session has ended', async (t) => {
  // No poll ends meanwhile, after which other calls would renew the session.
  const app = await openApp(t, { pollSeconds: 60 });
  const { page } = app;
  await openAs(app, 'demo', '/app/accounting/entries-view/1');
  await page.locator('app-entries-view app-field-row').first().waitFor();
  await endSession(app);
  // The listener is set up before the tap, since a quick download could otherwise be over before
  // anyone waits for it.
  const download = page.waitForEvent('download');
  await page.locator('app-view-toolbar').getByText('Imprimir').tap();
  await agree(page);
  assert.match((await download).suggestedFilename(), /\.pdf$/);

  await app.open('/app/projects/task-view/6');
  await page.locator('app-task-view').getByRole('tab', { name: 'Adjuntos' }).tap();
  await page.getByRole('button', { name: /^Descargar/ }).waitFor();
  await endSession(app);
  const attachment = page.waitForEvent('download');
  await page.getByRole('button', { name: /^Descargar/ }).tap();
  assert.equal((await attachment).suggestedFilename(), 'plano.pdf');

  await app.open('/app/shopping-cart');
  const confirm = page.getByRole('button', { name: 'Confirmar Orden' });
  // The cart must have loaded before the session ends. A call still to come from loading would
  // renew the session, and the checkout would no longer be the first to meet its end.
  await confirm.waitFor();
  await endSession(app);
  await confirm.tap();
  await page.locator('app-onepage').waitFor();
  const asked = (await app.requests()).map(({ path }) => path);
  // The order shows the recovery: the payment call meets the ended session, the app looks at the
  // session, signs in, looks again and repeats the payment call. Later requests are cut off by the
  // slice.
  assert.deepEqual(asked.slice(0, 5), [
    '/app/shop/payment',
    '/web/session/get_session_info',
    AUTHENTICATE,
    '/web/session/get_session_info',
    '/app/shop/payment',
  ]);
});

test('the first call that signs in makes good what the start has failed to do', async (t) => {
  const app = await openApp(t);
  const { page, context } = app;
  await app.signIn('demo');
  // Without cookies the next start can't take up the old session and has to sign in, which the
  // route below turns into an error.
  await context.clearCookies();
  const error = { code: 200, message: 'Odoo Server Error', data: { message: 'En mantenimiento' } };
  // The reply is a normal HTTP answer with a JSON-RPC error inside, so the server seems reachable
  // but unwilling. The inner message is the one the page shows.
  await page.route(`**${AUTHENTICATE}`, (route) => route.fulfill({ json: { jsonrpc: '2.0', error } }));
  await page.goto(`${app.url}/app/projects`);
  await page.locator('app-project-list app-read-failure').getByText('En mantenimiento').waitFor();
  await app.open('/app/profile/profile-view');
  await page.locator('app-profile-view app-read-failure').waitFor();
  // One failure gets one notice: the page's own, with no alert on top. The project list keeps its
  // notice too, but it lies in the background and isn't counted.
  assert.equal(await page.locator('ion-alert, app-read-failure').filter({ visible: true }).count(), 1);
  await page.goBack();
  await page.unrouteAll();
  await openMenu(page);
  await page.locator('app-side-menu').getByText('Contáctenos').tap();
  await page.locator('app-info .columns').waitFor();
  // Nobody taps to try again. Once the call of the info page has signed in, the notices on the
  // waiting pages must go by themselves, and the project list must fill.
  await page.locator('app-read-failure').waitFor({ state: 'detached' });
  await page.goBack();
  await page.locator('app-project-list .quor-card').first().waitFor();
});

test('who signs in again after a refused password goes on with what they wrote, and nobody else finds it', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  const name = input(page, 'name');
  const submit = async (user: string, password: string) => {
    await page.locator('input[name=user]').fill(user);
    await page.locator('input[name=password]').fill(password);
    await page.locator('.submit').tap();
  };
  // Both steps are needed. With only the session ended the app would quietly sign in again, and
  // with only the password changed the running session would go on working.
  const refuse = async (password: string) => {
    await changePassword(app, 'demo', password);
    await endSession(app);
    // The next poll finds out.
    await page.locator('ion-alert').getByText('El servidor ya no acepta').waitFor();
    await agree(page);
  };
  const comment = page.locator('app-wall-list comment-box textarea').first();
  await app.signIn('demo');
  await comment.fill('A medias');
  await app.open('/app/helpdesks/helpdesks');
  await page.locator('app-page-header:visible').getByLabel('Agregar').tap();
  await overlayIsGone(page);
  await name.fill('Muelle');
  await refuse('nueva');
  // This login is refused, and the text must survive the failed attempt as well as the successful
  // one after it.
  await submit('dmeo', 'nueva');
  await agree(page);
  await submit('demo', 'nueva');
  // The same user returns to the very form that was open, and the half-written comment on the wall
  // is kept as well.
  await arrived(page, 'app-helpdesk-edit');
  await overlayIsGone(page);
  assert.equal(await name.inputValue(), 'Muelle');
  await page.locator('.tab-bar').getByText('Inicio').tap();
  await arrived(page, 'app-wall-list');
  assert.equal(await comment.inputValue(), 'A medias');

  await refuse('otra');
  await submit('lucia.chimbo', 'lucia.chimbo');
  await page.locator('wall-post').first().waitFor();
  // For another user the back key must not lead to the form of the one before, and a new form must
  // start empty.
  await app.phone('pressBack');
  await arrived(page, 'app-wall-list');
  await app.open('/app/helpdesks/helpdesk-add');
  await overlayIsGone(page);
  assert.equal(await name.inputValue(), '');
});

test('a sign-out during the sign-in leaves no session behind', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  // Holding the sign-in that the reload sets off gives the time to sign out while it is still
  // unanswered.
  const signIn = await hold(page, AUTHENTICATE);
  await page.reload();
  await signIn.asked();
  await openMenu(page);
  // The id of the late session appears only in this reply, so the listener must stand before the
  // release.
  const reply = page.waitForResponse(`**${AUTHENTICATE}`);
  await page.getByText('Salir').tap();
  await signIn.release();
  const { result } = (await (await reply).json()) as { result: { session_id: string } };
  await page.waitForURL('**/login');
  // Asks from the test's own process with the id in the header, so the cookies and state of the
  // page play no part.
  const read = () =>
    fetch(`${app.url}/mail/client_action`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', [SESSION]: result.session_id },
      body: '{"jsonrpc":"2.0","params":{}}',
    }).then((response) => response.text());
  // The app ends the late session in its own time after the login page has appeared, so the
  // question is repeated until the server reports the session expired.
  await until(async () => (await read()).includes('Session Expired'));
});

test('the tabs of a browser have one user', async (t) => {
  const app = await openApp(t);
  const { page, context } = app;
  await openAs(app, 'demo', '/app/projects');
  await page.locator('app-project-list .quor-card').first().waitFor();
  // Pages of one context share cookies and storage, as the tabs of a browser do.
  const other = await context.newPage();
  await other.goto(app.url);
  await openMenu(other);
  await other.getByText('Salir').tap();
  await other.waitForURL('**/login');
  // Nobody touches this tab; it must follow the sign-out made in the other one.
  await page.waitForURL('**/login');

  await other.locator('input[name=user]').fill('ana');
  await other.locator('input[name=password]').fill('ana');
  // This call belongs to the sign-in, so holding it leaves the sign-in half done while a third tab
  // opens.
  const groups = await hold(other, 'has_groups');
  await other.locator('.submit').tap();
  await groups.asked();
  // One that is opened during the sign-in doesn't end it.
  const third = await context.newPage();
  await third.goto(app.url);
  // A trial taps nothing and force skips the usual checks, so this only waits until the button is
  // there.
  await third.locator('.submit').tap({ trial: true, force: true });
  await groups.release();
  for (const tab of [other, page, third]) await tab.locator('wall-post').first().waitFor();
  await openMenu(page);
  await page.locator('app-side-menu').getByText('Ana Lucía Paredes').waitFor();
  await endSession(app);
  // count() also finds hidden elements, so the list that demo had open must be gone from the DOM,
  // not just covered.
  assert.equal(await page.locator('app-project-list').count(), 0);
});

test('who signs in next finds nothing of the one before on the way back of the browser', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const signOut = async () => {
    await openMenu(page);
    await page.getByText('Salir').tap();
    await page.waitForURL('**/login');
  };
  const showsNothing = async () => {
    await arrived(page, 'app-wall-list');
    // The browser keeps the state of a history entry beyond a sign-out, so whatever one page
    // handed to the next there must have been removed.
    assert.equal(await page.evaluate(() => (history.state as { data?: unknown }).data), undefined);
  };
  await openAs(app, 'demo', '/app/shopping-cart');
  // The visit to the checkout comes first so that the history has entries of demo's behind the
  // wall when the user changes.
  await page.getByRole('button', { name: 'Confirmar Orden' }).tap();
  await page.locator('app-onepage .total').waitFor();
  await back(page);
  await arrived(page, 'app-shopping-cart');
  await back(page);
  await arrived(page, 'app-wall-list');
  await signOut();
  await page.locator('input[name=user]').fill('ana');
  await page.locator('input[name=password]').fill('ana');
  await page.locator('.submit').tap();
  await arrived(page, 'app-wall-list');
  for (let steps = 0; steps < 3; steps++) {
    await page.goBack();
    await showsNothing();
  }
  // The browser loads the app anew where it was left for another page.
  await page.goto(`${app.url}/mails`);
  // This entry is loaded from scratch with the state the browser has kept for it, so the start of
  // the app must let go of that data too, not just its navigation.
  await page.evaluate(() => history.go(-2));
  await showsNothing();
});

test('what somebody has begun to save is not sent by who signs in next', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/sales/opportunity-edit/52');
  await overlayIsGone(page);
  // Choosing the contact asks the server for an onchange, and the save tapped meanwhile has to
  // wait for it. So the save is still pending when the user changes.
  const contact = await hold(page, 'crm.lead', 'onchange');
  await choose(page, 'partner_id', 'Abarrotes Don Segundo');
  await page.getByRole('button', { name: 'Guardar' }).first().tap();
  // The waiting save covers the page, and the cover has to go before the tab bar and the menu can
  // be tapped.
  await uncover(page);
  await page.locator('.tab-bar').getByText('Servicios').tap();
  await openMenu(page);
  await page.getByText('Salir').tap();
  for (const name of ['user', 'password']) await page.locator(`input[name=${name}]`).fill('luis');
  await page.locator('.submit').tap();
  await arrived(page, 'app-wall-list');
  await contact.release();
  // The released answer would let the save go on, now in the session of luis. No write may reach
  // the server, and no alert may tell luis about it.
  assert.deepEqual(await callsOf(app, 'crm.lead', 'write'), []);
  assert.equal(await page.locator('ion-alert').count(), 0);
});

test('who signs in next hears nothing of what was still waiting for an answer, and asks nothing for it', async (t) => {
  // A long interval keeps polls out of the requests counted at the end.
  const app = await openApp(t, { pollSeconds: 60 });
  const { page } = app;
  await openAs(app, 'demo', '/app/shopping-cart');
  const waiting = [await hold(page, '/app/shop/payment')];
  const begin = async (tap: () => Promise<void>) => {
    await tap();
    // The newest hold is the one that matters, so each must be pushed before begin is called.
    // Waiting for it makes sure that the call is really under way.
    await waiting.at(-1)!.asked();
    await uncover(page);
  };
  await begin(() => page.getByText('Confirmar Orden').tap());
  await app.open('/app/events');
  waiting.push(await hold(page, 'website_publish_button'));
  await begin(() =>
    page
      .getByRole('button', { name: /^Publicado/ })
      .first()
      .tap(),
  );
  await app.open('/app/sales/quotation-edit/61');
  await line(page, '').first().getByRole('button').last().tap();
  // The quotes around the model keep the hold from catching calls for models whose names merely
  // start the same, such as "sale.order.line".
  waiting.push(await hold(page, '"sale.order"', '"write"'));
  await begin(() => page.getByRole('button', { name: 'Guardar' }).first().tap());
  // What one agrees to is read once more.
  await app.open('/app/sales/quotation-view/61');
  await overlayIsGone(page);
  // Set only after the page has loaded, or it would catch the page's own reading of the order
  // instead of the one that follows the agreement.
  waiting.push(await hold(page, '"sale.order"', '"read"'));
  await begin(async () => {
    await action(page, 'Cancelar').tap();
    await agree(page);
  });

  await app.open('/app/wall');
  await openMenu(page);
  await page.getByText('Salir').tap();
  for (const name of ['user', 'password']) await page.locator(`input[name=${name}]`).fill('luis');
  await page.locator('.submit').tap();
  await arrived(page, 'app-wall-list');
  await overlayIsGone(page);
  // Held calls reach the server only on release, so emptying the record here leaves just them and
  // whatever they set off.
  await app.forgetRequests();
  for (const call of waiting) await call.release();
  assert.equal(await page.locator('ion-alert').count(), 0);
  // Four calls were held, so four requests may arrive. A fifth would be a follow-up, such as the
  // cancellation that comes after the read, made in the name of luis.
  assert.equal((await app.requests()).length, waiting.length);
});

test('the last language chosen counts everywhere, however slow the line is', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  // Within this test the name hides the imported choose, which fills a field of a record.
  const choose = async (language: string) => {
    await page.locator('app-config app-field-button button').tap();
    await pick(page, language);
  };
  // Checks a language in three places: the title on the screen, the user's record on the server,
  // and the context sent with the next call. The record is polled, since the write may come later
  // than the change on the screen.
  const speaks = async (title: string, code: string) => {
    await page.locator('app-config h1').getByText(title).waitFor();
    const demo = await Client.of(app.url, 'demo');
    await until(async () => {
      const [user] = (await demo.call('res.users', 'read', [[2], ['lang']])) as { lang: string }[];
      return user?.lang === code;
    });
    await app.forgetRequests();
    await app.open('/app/info');
    await page.locator('app-info .columns').waitFor();
    const [call] = (await app.requests()).filter(({ params }) => params['model'] === 'res.company');
    assert.equal((call!.params['kwargs'] as { context: { lang: string } }).context.lang, code);
    await page.goBack();
  };
  await app.signIn('demo');
  await overlayIsGone(page);
  // The first choice is made while the sign-in is still unanswered, so it can be written only
  // after the release.
  const signIn = await hold(page, AUTHENTICATE);
  await page.goto(`${app.url}/app/config`);
  await signIn.asked();
  await choose('English');
  await signIn.release();
  await speaks('Configuration', 'en_US');
  await page.reload();

  // A choice that the line has lost outlasts a new start, and is written after it.
  await page.route('**/web/dataset/call_kw', (route) =>
    route.request().postData()?.includes('"lang":"es_ES"}]') ? route.abort() : route.fallback(),
  );
  const lost = page.waitForEvent('requestfailed');
  await choose('Español');
  await lost;
  await page.reload();
  await page.unrouteAll();
  await speaks('Configuración', 'es_ES');

  // The write of English is under way when Chinese is chosen. If both writes ran side by side,
  // en_US could arrive last and win; the server must end with zh_CN.
  const write = await hold(page, '"lang":"en_US"}]');
  await choose('English');
  await write.asked();
  await choose('中文');
  await write.release();
  await speaks('設定', 'zh_CN');
});

test('a lost file takes neither the menu nor the registration away', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  // Finds a script by a text inside it, so the test doesn't depend on the names of the built
  // files.
  const codeWith = (text: string) =>
    page
      .waitForResponse(async (response) => response.url().endsWith('.js') && (await response.text()).includes(text))
      .then((response) => response.url());
  const requests = codeWith('LOGIN_RESETPASS_LOADDING');
  // Both searches begin before the first load, since a response that has already passed can't be
  // found afterwards.
  const menu = codeWith('menu-segment');
  await page.goto(app.url);
  const first = await requests;
  await page.route(first, (route) => route.abort());
  await page.reload();
  await page.getByText('Registrarse').tap();
  await agree(page);
  await page.unroute(first);
  // Once the file can be had again, a second tap must be enough, without loading the page anew.
  await page.getByText('Registrarse').tap();
  await page.locator('input[formcontrolname=name]').waitFor();

  await app.signIn('demo');
  const second = await menu;
  await page.route(second, (route) => route.abort());
  await page.reload();
  // The wall must appear although the menu's file is lost; the loss is reported only when the menu
  // is opened, and the next tap fetches the file.
  await page.locator('wall-post').first().waitFor();
  await openMenu(page);
  await agree(page);
  await page.unroute(second);
  await openMenu(page);
  await page.locator('app-side-menu').getByText('Salir').waitFor();
});
