/*
 * These tests drive the menu and the ways into screens that lie around it: scanned links, the
 * choice of group, tapped notices and dashboard tiles. Small helpers open the menu from the header
 * on top and read its lines once their number is right. Several tests steer the server, making it
 * refuse a call or send a notification, and then look at the screen or at the list of requests it
 * received. Each test opens an app of its own and signs in before it touches anything.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Locator, Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import type { Values } from '../server/orm/values.ts';
import { type App, openApp, until } from './support/app.ts';
import { openAs } from './support/records.ts';

/** The header that is shown; the pages below it live on. */
const shown = (page: Page, selector: string) => page.locator(`.ion-page:not(.ion-page-hidden) > * ${selector}`).last();
const openMenu = (page: Page) => shown(page, 'app-quor-menu-button button').tap();
/**
 * This reads whatever is there at that moment and does not wait, so callers must first make sure
 * that the lines have arrived.
 */
const textsOf = async (lines: Locator) => (await lines.allTextContents()).map((text) => text.trim());

/** The menu's lines, once there are as many as expected. */
async function entries(page: Page, count: number): Promise<string[]> {
  const lines = page.locator('.menu-list button');
  // A list of the wrong length never gets as far as the comparison of texts; the wait for the
  // count fails first.
  await until(async () => (await lines.count()) === count);
  return textsOf(lines);
}

/** Writes to `demo` in a direct chat. */
async function writeToDemo(url: string): Promise<void> {
  const ana = await Client.of(url, 'ana');
  // The call returns the chat that ana has with 102, and the id in that answer is where the
  // message is posted.
  const chat = (await ana.call('mail.channel', 'channel_get_and_minimize', [[102]])) as Values;
  await ana.call('mail.channel', 'message_post', [chat['id']], { body: 'Hola' });
}

test('each user finds the entries that their rights open', async (t) => {
  const general = [
    'Catálogo',
    'Eventos',
    'Comunidad',
    'Mi Perfil',
    'Configurar Negocios',
    'Mis Peticiones',
    'Contáctenos',
  ];
  // The keys are logins, and the lines must match in order as well as in wording.
  const managed = {
    demo: ['Eventos', 'ToDo', 'Incidencias', 'Proyectos', 'Ventas', 'Compras'],
    ana: ['Events', 'ToDo'],
    luis: ['Eventos', 'ToDo', 'Ventas'],
  };
  const app = await openApp(t);
  const { page } = app;
  // The users take turns in one app. The last step of each round leads to the login page, from
  // which the next sign-in starts.
  for (const [user, titles] of Object.entries(managed)) {
    await app.signIn(user);
    await openMenu(page);
    if (user === 'demo') assert.deepEqual(await entries(page, general.length), general);
    await page.locator('.menu-segment [role=tab]').last().tap();
    // Waiting for the count also tells the two tabs apart: for demo the lines go from seven to
    // six, so the old ones cannot be read by mistake.
    assert.deepEqual(await entries(page, titles.length), titles);
    await page.locator('.menu-boxes button').last().tap();
    await page.waitForURL('**/login');
  }
});

test('the menu opens screens as new beginnings, and shows where the user is', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  await openMenu(page);
  await page.getByText('Gestión').tap();
  await page.getByText('Ventas').tap();
  await page.getByText('Iniciativas').tap();
  await page.waitForURL('**/app/sales/leads');
  // A single page inside the tabs shows that the menu put the new screen in place of the earlier
  // ones and did not stack it on top.
  await until(async () => (await page.locator('app-tabs .ion-page').count()) === 1);
  // This list has a back button in place of the menu's.
  await page.locator('ion-menu.show-menu').waitFor({ state: 'detached' });
  // With no menu button on this screen, the menu element's own method opens it.
  await page.locator('ion-menu').evaluate((menu: HTMLElement & { open(): Promise<boolean> }) => menu.open());
  await page.locator('.menu-list .current').filter({ hasText: 'Iniciativas' }).waitFor();
  assert.deepEqual(await textsOf(page.locator('.menu-list [aria-expanded=true]')), ['Ventas']);
});

test('a message marks the menu button at once; waiting costs little, however many screens are open', async (t) => {
  const app = await openApp(t, { pollSeconds: 50 });
  const { page } = app;
  const counts = ['/website_social_notification/inbox/news_count', '/mail/client_action'];
  // The rules for both counting calls are set before the sign-in, so that they already cover the
  // first counts.
  for (const match of counts) await app.server('fail', { match, how: 'false', times: 100 });
  await app.signIn('demo');
  // The check for the dot below does not wait. Only once the app has begun to poll does a missing
  // dot mean anything.
  await until(async () => (await app.requests()).some(({ path }) => path === '/longpolling/poll'));
  const dot = shown(page, 'app-quor-menu-button .unread');
  assert.equal(await dot.count(), 0);

  await app.server('reset', {});
  // The wait that is under way would outlast this test's patience.
  await writeToDemo(app.url);
  await dot.waitFor();

  await openMenu(page);
  await page.locator('.menu-user button').last().tap();
  await page.waitForURL('**/app/chat/**');
  await page.locator('.chat-row').first().waitFor();
  await openMenu(page);
  await page.locator('.menu-user button').first().tap();
  await page.waitForURL('**/app/notifications');
  await page.locator('.notice').first().waitFor();
  // More than one menu button in the document proves that several screens are alive, which is the
  // condition whose cost is measured next.
  assert.ok((await page.locator('app-quor-menu-button').count()) > 1);

  // The end of each wait, some 50 seconds, costs one count and the next wait: three requests.
  await app.forgetRequests();
  const waits = async () => (await app.requests()).filter(({ path }) => path === '/longpolling/poll').length;
  for (let round = 1; round <= 6; round++) {
    await app.server('notify', { uid: 2 });
    // Each round ends when the next poll has begun. Without this, several notifications could be
    // answered by one poll and the rounds would cost less than they should.
    await until(async () => (await waits()) >= round);
  }
  // The screens' code is fetched with GET.
  const asked = (await app.requests()).filter(({ method }) => method === 'POST').map(({ path }) => path);
  // Six rounds of three requests make 18, and four more are allowed, so the limit is 22. Two
  // further requests per round, as from screens that each ask for themselves, would make 30 and
  // fail.
  assert.ok(asked.length <= 6 * 3 + 4, `${asked.length} requests: ${asked.join(' ')}`);
});

test('a server link, typed in place of a scanned code, opens its record', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  const inCart = await page.locator('app-header-buttons .count').innerText();
  // The number must also be part of a label, not only of the visible text: a count of 3 needs a
  // label with ": 3" in it.
  await page.locator('app-header-buttons').getByLabel(`: ${inCart}`).waitFor();
  const scan = async (text: string) => {
    await page.locator('app-header-buttons').getByLabel('Código QR').tap();
    await page.locator('ion-alert input').fill(text);
    await page.locator('ion-alert').getByText('Ok').tap();
    // The dialog must be gone before the next scan, or its input would be confused with the new
    // one.
    await page.locator('ion-alert').waitFor({ state: 'detached' });
  };
  // Both links end in 35, but this one names another host and must leave the user on the wall.
  await scan('https://other.example/groups/compras-35');
  assert.match(page.url(), /wall\/wall-list$/);
  await scan(`${app.url}/groups/compras-en-conjunto-35`);
  await page.waitForURL('**/app/groups/group-view/35');
});

test('the group for which the user acts is changed in the menu', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  await openMenu(page);
  const place = page.locator('.menu-place p');
  await place.filter({ hasText: 'Panadería' }).waitFor();
  const choose = async (name: string) => {
    await page.locator('.menu-place button').tap();
    await page.locator('.option').getByText(name).tap();
    await page.locator('.sheet-foot').getByText('Cambiar').tap();
    // The menu closes by itself after a choice. Callers open it again, so they need it fully
    // closed first.
    await page.locator('ion-menu.show-menu').waitFor({ state: 'detached' });
  };
  await choose('Finanzas sin miedo');
  await openMenu(page);
  await place.filter({ hasText: 'Finanzas sin miedo' }).waitFor();

  // A refused choice stays until the menu is opened again.
  await app.server('fail', {
    match: 'res.users.change_current_generic_group',
    how: 'error',
    message: 'No es posible.',
  });
  await choose('Recetas de temporada');
  await page.locator('ion-alert').getByText('No es posible.').waitFor();
  await page.locator('ion-alert').getByText('OK').tap();
  // The menu is closed at this point, but textContent also reads text that is not shown.
  assert.match((await place.textContent()) ?? '', /Recetas de temporada/);
  await openMenu(page);
  await place.filter({ hasText: 'Finanzas sin miedo' }).waitFor();
  await until(async () => (await app.requests()).some(({ path }) => path === '/web/session/get_session_info'));
});

test('a tapped notice shows its screen, whatever lay over the one before', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  await app.signIn('demo');
  await openMenu(page);
  await page.locator('.menu-place p').filter({ hasText: 'Panadería' }).waitFor();
  await page.locator('.menu-place button').tap();
  // Waiting for an option makes sure that both the menu and the sheet lie over the screen when the
  // notice is tapped.
  await page.locator('.option').first().waitFor();
  await app.phone('deliverTap', { type: 'notification' });
  await page.waitForURL('**/app/notifications');
  // This is met only when neither a modal nor an open menu is left, because the first match of the
  // two selectors has to be absent.
  await page.locator('ion-modal, ion-menu.show-menu').first().waitFor({ state: 'detached' });
});

test('tiles follow the rights, keep their places, unfold and lead on', async (t) => {
  const ana = await openApp(t);
  const tile = ({ page }: App, name: string) => page.locator('.dashboard-item:visible', { hasText: name });
  const leftEdge = (name: string) => tile(ana, name).evaluate((element: HTMLElement) => element.offsetLeft);
  await openAs(ana, 'ana', '/app/purchases');
  await ana.page.locator('app-purchases-dashboard app-quor-menu-button').waitFor();
  // Besides checking that the tile can be tapped, this waits for the tiles, so that the count of
  // zero below is not taken from an empty screen.
  await tile(ana, 'Products').tap({ trial: true });
  assert.equal(await tile(ana, 'Payments').count(), 0);
  // Equal left edges put both tiles in the same column, although Payments is missing for this
  // user.
  assert.equal(await leftEdge('Products'), await leftEdge('Requests'));

  const demo = await openApp(t);
  await openAs(demo, 'demo', '/app/genericgroups/my-genericgroups');
  const screen = demo.page.locator('app-my-generic-groups');
  await tile(demo, 'Compras').tap();
  await screen.getByRole('link', { name: 'Proveedores', exact: true }).tap();
  // Until the old screen is hidden, the tap on a visible back button could meet the wrong page.
  await screen.waitFor({ state: 'hidden' });
  await demo.page.locator('app-back-btn button:visible').tap();
  // On return the tile must be folded again. Both locators have to match the same element, so the
  // tile itself carries the attribute.
  await tile(demo, 'Compras').and(screen.locator('[aria-expanded=false]')).tap({ trial: true });
  await tile(demo, 'Proyectos').tap();
  await demo.page.locator('app-project-list app-back-btn').waitFor();
});
