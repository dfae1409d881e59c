/*
 * Checks that counters agree with the lists they open, that the lists' addresses carry the filter,
 * and that failed or forbidden data leaves the record usable. Each test opens an app of its own
 * and goes to its first page by openAs(); the helpers then work on whatever page is visible. Where
 * numbers are compared, the figure is read before its counter is tapped, and the cards are counted
 * afterwards. A way back to a record is checked by its title, which the lists do not show.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { openApp, until } from './support/app.ts';
import { title } from './support/record-parts.ts';
import { agree, callsOf, chooseInToolbar, openAs, stored } from './support/records.ts';

/**
 * Pages that were left can stay in the document with the same counters, hence `:visible`.
 */
const counter = (page: Page, label: string) => page.locator(`app-counter:visible button[aria-label^="${label}:"]`);
const figureOf = async (page: Page, label: string) => Number(await counter(page, label).innerText());
/**
 * Waits for exactly this many visible cards, so one too many fails as well as one too few.
 */
const shows = (page: Page, css: string, count: number) =>
  until(async () => (await page.locator(`${css}:visible`).count()) === count);

async function goBack(page: Page, to: string): Promise<void> {
  // The page on show is the one without `ion-page-hidden`; those below it can have back buttons
  // too.
  await page.locator('app-tabs .ion-page:not(.ion-page-hidden) app-back-btn button').tap();
  await title(page).getByText(to).waitFor();
}

/** Taps a counter, which must lead to an address and to records. */
async function follow(page: Page, label: string, address: string, card: string): Promise<void> {
  await counter(page, label).tap();
  await page.waitForURL(`**${address}`);
  // The record's title must go before cards are looked for, so that nothing is taken for the list
  // while the record is still on show.
  await title(page).waitFor({ state: 'hidden' });
  await page.locator(`${card}:visible`).first().waitFor();
}

async function find(page: Page, card: string, name: string): Promise<void> {
  await page.locator('app-search-box:visible input').fill(name);
  // Just one card may be left before the tap, which could otherwise open a record of the list as
  // it was before the search. So `name` has to fit a single record.
  await shows(page, card, 1);
  await page.locator(`${card}:visible`).getByLabel('Ver').tap();
  await title(page).getByText(name).waitFor();
}

test("each counter of a customer opens that customer's records", async (t) => {
  const app = await openApp(t, { timezone: 'Asia/Shanghai' });
  const { page } = app;
  const name = 'Café La Ventana Azul';
  await openAs(app, 'demo', '/app/sales/clients');
  await find(page, 'client-card', name);

  // Its one opportunity is that of a contact.
  const opportunities = await figureOf(page, 'Oportunidades');
  await counter(page, 'Oportunidades').tap();
  await page.getByText('Cruasanes para el turno de la mañana').waitFor();
  await shows(page, 'lead-card', opportunities);
  await page.locator('lead-card').getByText('Cruasanes').tap();
  await title(page).getByText('Cruasanes').waitFor();
  await follow(page, 'Reuniones', '/app/sales/meetings;data=96', 'meeting-card');
  const meeting = page.locator('meeting-card:visible', { hasText: 'dejar muestras' });
  await meeting.getByText(/22:00:00/).waitFor();
  assert.doesNotMatch(await meeting.innerText(), /Fecha de fin/);
  await goBack(page, 'Cruasanes');
  // This step ends at a list, where goBack() would wait in vain for a title. The opportunity's
  // page must have left the document before the list's cards are counted.
  await page.locator('app-opportunity-view app-back-btn button').tap();
  await page.locator('app-opportunity-view').waitFor({ state: 'detached' });
  await shows(page, 'lead-card', opportunities);
  await goBack(page, name);

  const meetings = await figureOf(page, 'Reuniones');
  await counter(page, 'Reuniones').tap();
  await shows(page, 'meeting-card', meetings);
  // A search that finds nothing has to say so, and the way back to the customer stays open.
  await page.locator('app-search-box:visible input').fill('ñ');
  await page.locator('app-meeting-list').getByText('No hay elementos').waitFor();
  await goBack(page, name);

  // Two quick taps ask once.
  const projects = await figureOf(page, 'Proyectos');
  // Both clicks run in one go within the page, so no answer can come between them. Two taps from
  // outside would leave room for one.
  await counter(page, 'Proyectos').evaluate((button: HTMLElement) => [button.click(), button.click()]);
  await shows(page, 'project-card', projects);
  await title(page).waitFor({ state: 'hidden' });
  assert.deepEqual(await callsOf(app, 'res.partner', 'action_view_project'), [[[302], {}]]);
  await goBack(page, name);
  await follow(page, 'Tareas', '/app/projects/tasks/0;client=302', 'task-card');
  await goBack(page, name);

  await page.getByRole('tab', { name: 'Información fiscal' }).tap();
  await page.getByText('0000000302001').waitFor();
  await page.getByRole('tab', { name: 'Información', exact: true }).tap();
  await counter(page, 'Oportunidades').tap();
  await title(page).waitFor({ state: 'hidden' });
  // The menu is used while one customer's list is open. Its entry must drop that filter and show a
  // full page of 15.
  await page.locator('ion-menu').evaluate((menu: HTMLElement & { open(): Promise<void> }) => menu.open());
  const menu = page.locator('ion-menu');
  await menu.getByText('Gestión').tap();
  await menu.getByText('Oportunidades').tap();
  await page
    .getByText(/1 - 15 \/ \d+/)
    .filter({ visible: true })
    .waitFor();
  await shows(page, 'lead-card', 15);
});

test('orders and invoices get the partner or the product as they expect it', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const name = 'Agencia de Viajes Mapa y Mochila';
  await openAs(app, 'demo', '/app/sales/partners');
  await page.locator('client-card', { hasText: name }).getByText('Facturado').waitFor();
  await chooseInToolbar(page, 'Agrupar', 'País');
  await page.locator('.group_title', { hasText: 'Ecuador' }).tap();
  const card = page.locator('client-card', { hasText: name });
  // Waiting for this counter gives the next check its sense: a card still without figures would
  // lack `Facturado` too.
  await card.getByText('Cotizaciones').waitFor();
  assert.doesNotMatch(await card.innerText(), /Facturado/);
  await card.getByLabel('Ver').tap();
  await page.waitForURL('**/partner-view/360');

  // The refusal hits a single call. The tap brings a message to confirm, and the retry then
  // reaches the list that the counter stands for.
  await app.server('fail', { match: 'res.partner.open_partner_history', how: 'access' });
  await counter(page, 'Facturado').tap();
  await agree(page);
  await page.getByText('Reintentar').filter({ visible: true }).tap();
  await page.locator('invoice-card:visible').first().waitFor();
  assert.match(page.url(), /sales\/invoices;client=360$/);
  await page.goBack();
  await follow(page, 'Facturas de Proveedor', '/app/purchases/invoices;client=360', 'invoice-card');
  await page.goBack();
  const sales = await figureOf(page, 'Ventas');
  await follow(page, 'Ventas', '/app/sales/quotations;client=360', 'order-card');
  // What the page held in memory is gone after a reload, so `client=360` in the address must bring
  // the same number of orders.
  await page.reload();
  await shows(page, 'order-card', sales);

  await app.open('/app/sales/products');
  await find(page, 'product-card', 'Café de altura molido 400 g');
  // Found among the sales products, the product still opens under purchases. Its counters pass
  // `product=1025` where a customer's pass `client=360`.
  await page.waitForURL('**/app/purchases/product-view/1025');
  await follow(page, 'Ventas', '/app/sales/quotations;product=1025', 'order-card');
  await page.goBack();
  await follow(page, 'Compras', '/app/purchases/orders;product=1025', 'order-card');
});

test('tags and fiscal data that did not come say so, and the customer stays', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  // Both failures are set before the page opens, so that the first request of each kind meets its
  // error and the retry gets through.
  await app.server('fail', { match: 'res.partner.category.read', how: '500' });
  await app.server('fail', { match: '/l10n/get/partner_fields', how: '500' });
  await openAs(app, 'demo', '/app/sales/client-view/301');
  await title(page).getByText('Cafetería El Portal de las Flores').waitFor();
  await page.getByText('Reintentar').tap();
  // The expected names are read from the server's records and not written down here.
  const tags = await stored(app, 'res.partner.category', [['id', 'in', [1, 8]]], ['name']);
  for (const { name } of tags) await page.locator('app-tag-badges').getByText(String(name)).waitFor();
  assert.deepEqual((await callsOf(app, 'res.partner.category', 'read')).at(-1)![0], [1, 8]);
  await page.getByRole('tab', { name: 'Información fiscal' }).tap();
  // The fiscal data needs a retry of its own, as the one for the tags did not fetch it.
  await page.getByText('Reintentar').tap();
  await page.getByText('SOCIEDAD', { exact: true }).waitFor();
});

// The labels must stand in alphabetical order, because the result is sorted before it is compared:
// for luis the filter yields `Facturado`, `Compras`, and sort() turns them round.
for (const [user, hidden] of [
  ['luis', ['Compras', 'Facturado']],
  ['marta', ['Facturado', 'Oportunidades']],
] as const) {
  test(`what ${user} may not count hides no customer, vendor, product or invoice`, async (t) => {
    const app = await openApp(t);
    const { page } = app;
    // The first line of a counter's text is its label; the rest is cut off.
    const counters = async () =>
      (await page.locator('app-counter').filter({ visible: true }).allInnerTexts()).map((all) => all.split('\n')[0]!);
    await openAs(app, user, '/app/sales/partners');
    const card = page.locator('client-card', { hasText: 'Agencia de Viajes Mapa y Mochila' });
    await card.getByText('Facturas de Proveedor: 2').waitFor();
    // Forgets what the first list asked, so that the count below covers the second list alone.
    await app.forgetRequests();
    await app.open('/app/sales/clients');
    // last() takes one card even if the list before still holds the same customer.
    await card.last().getByText('Facturas de Proveedor: 2').waitFor();
    // What was found out for one list holds for all.
    assert.equal((await app.requests()).filter(({ params }) => params['model'] === 'res.partner').length, 2);
    await card.last().getByLabel('Ver').tap();
    await title(page).getByText('Agencia de Viajes').waitFor();
    const all = ['Facturado', 'Facturas de Proveedor', 'Oportunidades', 'Compras', 'Ventas'];
    const seen = await counters();
    assert.deepEqual(all.filter((label) => !seen.includes(label)).sort(), hidden);

    await app.open('/app/sales/product-view/1025');
    await title(page).getByText('Café de altura').waitFor();
    // Here the labels are compared in the order of the page, without sorting.
    assert.deepEqual(await counters(), user === 'marta' ? ['Compras', 'Ventas'] : ['Ventas']);
    await app.open('/app/sales/invoice-view/87');
    await title(page).getByText('#87').waitFor();
  });
}
