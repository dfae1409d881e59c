/*
 * Drives the app through moments when an answer comes late, fails, or comes after the person has
 * moved on, and checks what the screens then show. Each test opens an app of its own, signs in as
 * demo and walks by taps. Where timing matters, a request is held back before the tap that sends
 * it, the page is moved on while it hangs, and the request is then released or aborted. A hold set
 * after the tap could miss its request. What should stay the same is read from the screen
 * beforehand and compared at the end.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import { openApp } from './support/app.ts';
import { action, button, input, offers, title } from './support/record-parts.ts';
import { agree, arrived, hold, openAs } from './support/records.ts';
import { back, overlayIsGone, sent, uncover } from './support/walk.ts';

/**
 * Model and method form one string, quotes and comma included, so a read of another model, or
 * another method of the order, is not what is meant.
 */
const READ_ORDER = ['"sale.order","method":"read"'];

/**
 * Limited to the visible bar, because a screen that was left may stay in the document with a bar
 * of its own.
 */
const retry = (page: Page) => page.locator('app-read-failure.bar:visible').getByRole('button', { name: 'Reintentar' });
const nextRecord = (page: Page) => page.locator('.view-pager:visible button').last();

// Two requests are held one after the other: the step itself, then the read that follows it.
// "Cancelar" must stay disabled while that read hangs and after it has failed, because until then
// the app does not know what the confirmed order allows.
test('a confirmed sale offers no step until it has been read again', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/sales/quotations');
  await page.locator('order-card', { hasText: 'Cotización' }).first().getByLabel('Ver').tap();
  const name = await title(page).innerText();

  const confirming = await hold(page, 'action_confirm');
  await action(page, 'Confirmar Venta').tap();
  await agree(page);
  await confirming.asked();
  // Set up while the confirmation is still held. Once that is released the app reads the order at
  // once, and a later hold could miss the read.
  const reading = await hold(page, ...READ_ORDER);
  await confirming.release();
  await reading.asked();
  assert.ok(await action(page, 'Cancelar').isDisabled());
  // Aborting makes the read fail as a lost connection would. The title must survive it, and the
  // retry bar must appear.
  await reading.release((route) => route.abort());
  await retry(page).waitFor();
  assert.equal(await title(page).innerText(), name);
  assert.ok(await action(page, 'Cancelar').isDisabled());
  await retry(page).tap();
  await offers(page, 'Cancelar', 'Bloquear', 'Crear Factura');
  assert.ok(await action(page, 'Cancelar').isEnabled());
});

test('a step that ends after its view was left is seen in the list', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/sales/quotations');
  const card = page.locator('order-card', { hasText: 'Cotización' }).first();
  // Taken before the card is opened, since the card must later be found in the list by this name.
  const name = await card.locator('.row-item-title').innerText();
  await card.getByLabel('Ver').tap();
  const confirming = await hold(page, 'action_confirm');
  await action(page, 'Confirmar Venta').tap();
  await agree(page);
  await confirming.asked();
  await uncover(page);
  await back(page);
  await arrived(page, 'app-quotation-list');
  // The answer is let through when the list is already on screen. A list that read its rows just
  // on arrival would go on showing the order as a quotation.
  await confirming.release();
  // It is no quotation any more.
  await page.locator('order-card', { hasText: name }).waitFor({ state: 'detached' });
});

test('the list to which a saved form leads back reads its rows once', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/sales/leads');
  await page.locator('lead-card').first().getByLabel('Editar').tap();
  await page.locator('edit-field[name=name] input').fill('Pan de masa madre');
  // Drops what opening the list and the form has asked, so the count below starts with the save.
  await app.forgetRequests();
  await page.getByRole('button', { name: 'Guardar' }).tap();
  await page.locator('lead-card', { hasText: 'Pan de masa madre' }).waitFor();
  const reads = await sent(app, '/web/dataset/search_read');
  // Model and limit together single out the list's own page of 15 rows; a read of the lead with
  // another limit is not counted. A result of 2 would mean that the return and the save had each
  // reloaded the list.
  assert.equal(reads.filter(({ model, limit }) => model === 'crm.lead' && limit === 15).length, 1);
});

test('what was asked for one ticket opens over no other', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const product = page.locator('app-ticket-view button.link');
  await openAs(app, 'demo', '/app/helpdesks/tickets/0');
  await page.locator('ticket-card .card-text').first().tap();
  await arrived(page, 'app-ticket-view');
  // Not each ticket need have a product link, so the pager moves on until one shows. The loop
  // relies on such a ticket lying ahead.
  while (!(await product.count())) await nextRecord(page).tap();
  const first = await title(page).innerText();
  const reading = await hold(page, '"product.product"');
  await product.tap();
  await reading.asked();
  await uncover(page);
  await nextRecord(page).tap();
  const second = await title(page).innerText();
  // Without this check a pager that had not moved would let the last comparison pass.
  assert.notEqual(second, first);
  // The product's answer arrives while the neighbour is on screen. The title must stay the
  // neighbour's, and no product may open over it.
  await reading.release();
  assert.equal(await title(page).innerText(), second);
});

test('a vote and a follow given on a neighbour show on its card', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/business');
  // Index 2 is the third card, while the tap below opens the second, index 1. One step of the
  // pager then leads to the third, so the vote is given on a record that was not opened from its
  // card.
  const card = page.locator('app-business-list [role=article]').nth(2);
  const [like, follow] = [card.locator('.like'), card.locator('.follow')];
  const before = [await like.innerText(), await follow.innerText()];
  await page.locator('app-business-list [role=article] h2').nth(1).tap();
  await arrived(page, 'app-business-view');
  await nextRecord(page).tap();
  const profile = page.locator('app-business-view');
  // The taps below must land on the third profile, so its name has to be in the heading first.
  await profile
    .locator('h1')
    .getByText(await card.locator('h2').innerText())
    .waitFor();
  await profile.locator('.like').first().tap();
  await profile.locator('.follow').first().tap();
  const given = [
    await profile.locator('.like').first().innerText(),
    await profile.locator('.follow').first().innerText(),
  ];
  // At least one of the two texts must have changed, or finding them equal on the card would prove
  // nothing.
  assert.notDeepEqual(given, before);
  await back(page);
  await arrived(page, 'app-business-list');
  assert.deepEqual([await like.innerText(), await follow.innerText()], given);
});

test('a profile that the line loses leads back to its list as it was left, search and all', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const list = page.locator('app-service-list');
  const titles = () => list.locator('[role=article] h2').allInnerTexts();
  await openAs(app, 'demo', '/app/services');
  await list.locator('app-search-box input').fill('pan');
  // The titles are read once the count shows a slash, which is taken as the sign that the search
  // has been applied.
  await list.locator('.list-toolbar-count').getByText('/').waitFor();
  const found = await titles();

  const reading = await hold(page, '/app/services');
  await list.locator('[role=article] h2').last().tap();
  // The profile fails to load, so the app has to return to the list by itself, with the same rows
  // found.
  await reading.release((route) => route.abort());
  await arrived(page, 'app-service-list');
  assert.deepEqual(await titles(), found);

  // The same is asked of a change of tabs: both the rows and the typed "pan" must still be there.
  await page.locator('app-tabs nav').getByText('Grupos').tap();
  await arrived(page, 'app-group-list');
  await page.locator('app-tabs nav').getByText('Servicios').tap();
  await arrived(page, 'app-service-list');
  assert.deepEqual([await titles(), await list.locator('app-search-box input').inputValue()], [found, 'pan']);
});

test('a post that goes out after its writer went back appears on the wall, and one written from a profile there', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/wall/wall-list');
  await page.locator('publish-entry button').first().tap();
  await arrived(page, 'app-wall-publish');
  await page.locator('app-wall-publish textarea').fill('Hoy hay pan de agua');
  const publishing = await hold(page, '/website_wall/wall/post');
  await page.locator('app-wall-publish .act').tap();
  await publishing.asked();
  // The post has been sent but not answered when its writer leaves, so the wall is on screen
  // before the post is accepted and has to add it afterwards, at the top.
  await uncover(page);
  await back(page);
  await arrived(page, 'app-wall-list');
  await publishing.release();
  await page.locator('app-wall-list wall-post').first().getByText('Hoy hay pan de agua').waitFor();

  await app.open('/app/profile/profile-view');
  await page.locator('app-profile-view publish-entry button').tap();
  await arrived(page, 'app-wall-publish');
  await page.locator('app-wall-publish textarea').fill('Quedan diez panes');
  await page.locator('app-wall-publish .act').tap();
  // A locator searches again at each use, so this one also serves after the next post.
  const newest = page.locator('app-profile-view wall-post').first();
  await newest.getByText('Quedan diez panes').waitFor();

  // Who doesn't find their post there would write it again, so a read that failed is told.
  await page.locator('app-profile-view publish-entry button').tap();
  await arrived(page, 'app-wall-publish');
  await page.locator('app-wall-publish textarea').fill('Queda un pan');
  // The post goes to /website_wall/wall/post, which does not contain /app/wall, so it gets through
  // while reads of the wall answer with 500.
  await app.server('fail', { match: '/app/wall', how: '500', times: 9 });
  await page.locator('app-wall-publish .act').tap();
  // Hides the helper of the same name in this test, as the button is looked for within the list of
  // posts.
  const retry = page.locator('wall-item-list').getByText('Reintentar');
  await retry.waitFor();
  // The failed read must leave the older post in first place.
  assert.equal(await newest.getByText('Quedan diez panes').count(), 1);
  await app.server('reset', {});
});

test('a way back past a tab leads to the record that the pager had reached', async (t) => {
  // The android platform is chosen because the test presses the phone's own back button.
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  for (const [list, card, screen, name] of [
    ['/app/sales/quotations', 'order-card .card-text', 'app-quotation-view', '.view-title'],
    ['/app/business', 'app-business-list [role=article] h2', 'app-business-view', 'h1'],
  ] as const) {
    // In the first round the page has no http address yet and the person must sign in; in the
    // second, opening the address is enough.
    if (page.url().startsWith('http')) await app.open(list);
    else await openAs(app, 'demo', list);
    await page.locator(card).first().tap();
    await arrived(page, screen);
    const heading = page.locator(`${screen}:visible ${name}`).first();
    const first = await heading.innerText();
    await nextRecord(page).tap();
    const chosen = await heading.innerText();
    assert.notEqual(chosen, first);
    await page.locator('.tab-bar').getByText('Grupos').tap();
    await arrived(page, 'app-group-list');
    await app.phone('pressBack');
    await arrived(page, screen);
    // The way back must show the neighbour that the pager reached, and not the record whose card
    // was tapped.
    assert.equal(await heading.innerText(), chosen);
  }
});

test('a record that a colleague has deleted says so, and leads back', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/helpdesks/helpdesks');
  for (const screen of ['view', 'edit']) {
    await app.open(`/app/helpdesks/helpdesk-${screen}/9999`);
    await page.locator('ion-alert').getByText('Este registro ya no existe.').waitFor();
    await agree(page);
    await arrived(page, 'app-helpdesk-list');
  }

  // The pager leads past it, and no retry brings it back.
  await app.open('/app/helpdesks/helpdesk-view/1', { itemsPages: [1, 9999, 2] });
  await nextRecord(page).tap();
  await agree(page);
  await page.locator('app-read-failure:visible').getByText('Este registro ya no existe.').waitFor();
  assert.equal(await page.locator('app-read-failure:visible button').count(), 0);
  assert.equal(await button(page, 'Editar').count(), 0);
  await nextRecord(page).tap();
  await page.locator('.view-title:visible').getByText('Facturación y cobros').waitFor();
  assert.equal(await button(page, 'Editar').count(), 1);

  // What was typed into it can still be read.
  const colleague = await Client.of(app.url, 'demo');
  const id = await colleague.call('helpdesk.team', 'create', [{ name: 'Muelle' }]);
  await app.open(`/app/helpdesks/helpdesk-edit/${id}`);
  await overlayIsGone(page);
  await input(page, 'name').fill('Muelle sur');
  await colleague.call('helpdesk.team', 'unlink', [[id]]);
  await page.locator('.tab-bar').getByText('Grupos').tap();
  await arrived(page, 'app-group-list');
  // Going back returns to the form, whose record is gone by now. Once the notice is agreed to, the
  // typed name must still stand in its field.
  await page.goBack();
  await agree(page);
  assert.equal(await input(page, 'name').inputValue(), 'Muelle sur');
});
