/*
 * These tests cover chats, channels and notices, with two phones in conversation where one is not
 * enough. They write through the screen, disturb single requests by holding, dropping or rewriting
 * them, and check that what is shown agrees with the other phone or with counts asked from the
 * server directly. The request log shows how often the app called a method, which reveals doubled
 * or needless calls. Most waits are there because sending, polling and page changes go on after a
 * tap has returned.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Locator, Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import { type App, openApp, until } from './support/app.ts';
import { chatRow, openChat, openChats, otherPhone, write } from './support/chats.ts';
import { drag } from './support/drag.ts';
import { arrived, hold } from './support/records.ts';
import { searchInSheet } from './support/sheets.ts';
import { back, overlayIsGone, tapTwice } from './support/walk.ts';

/**
 * The log is not cleared in these tests, so the result covers all matching calls since the app was
 * opened.
 */
const calls = async (app: App, method: string) =>
  (await app.requests()).map(({ params }) => params).filter((params) => params['method'] === method);

const bubble = (page: Page, text: string) => page.locator('app-bubble').filter({ hasText: text });
/**
 * Bubbles that failed or are still on their way are left out, so two phones can be compared by
 * these texts alone.
 */
const sentTexts = (page: Page) => page.locator('app-bubble:not(.failed, .sending) p').allTextContents();

async function closeDialog(page: Page, button = 'OK'): Promise<void> {
  const dialog = page.locator('ion-alert');
  await dialog.getByRole('button', { name: button }).tap();
  // An alert that is still closing would cover the screen and take the next tap.
  await dialog.waitFor({ state: 'detached' });
}

/** Waits for the number on the menu's button for notices (0) or chats (1). */
const menuCounts = (page: Page, button: number, count: number) =>
  until(async () => Number((await page.locator('.menu-user button').nth(button).textContent()) ?? '') === count);

async function scrollToEnd(page: Page, screen: Locator): Promise<void> {
  // The marker for a further page must have been there once. Otherwise its absence before the
  // first load would pass for the end of the list.
  await screen.locator('app-next-page').waitFor({ state: 'attached' });
  // Each try scrolls to the bottom again, since a page that has just loaded moves the bottom
  // further down.
  await until(async () => {
    await screen
      .locator('ion-content')
      .evaluate((content: HTMLElement & { scrollToBottom(): unknown }) => content.scrollToBottom());
    return !(await screen.locator('app-next-page').count());
  });
  await overlayIsGone(page);
}

test('two people talk on a failing line and end with the same messages', async (t) => {
  const app = await openApp(t, { pollSeconds: 50 });
  const demo = app.page;
  const [ana] = await Promise.all([otherPhone(app, 'ana'), app.signIn('demo')]);
  await Promise.all([openChats(demo), openChats(ana)]);
  // Rows without a count add nothing to the result; texts such as 2 and 1 become numbers.
  const unreadOf = async (row: Locator | Page) => (await row.locator('.chat-count').allTextContents()).map(Number);
  // Without a starting value, reduce throws on an empty array, so the test needs at least one chat
  // with unread messages.
  const unread = (await unreadOf(demo)).reduce((sum, count) => sum + count);
  const [fromAna] = await unreadOf(chatRow(demo, 'Ana Lucía'));
  await menuCounts(demo, 1, unread);
  await Promise.all([openChat(demo, 'Ana Lucía'), openChat(ana, 'María Fernanda')]);
  // Both phones must show the earlier message before anyone types, so that the chat is loaded on
  // each side.
  await Promise.all([demo, ana].map((page) => bubble(page, '48.600').waitFor()));

  const burst = async (page: Page, who: string) => {
    // Keys wait for no answer.
    for (const text of ['1 < 2 > 0', '<b>dos</b>', 'tres', 'tres']) {
      await page.keyboard.insertText(`${who} ${text}`);
      await page.keyboard.press('Enter');
    }
  };
  // Both write at once, so their messages mix in an order that is not known beforehand; the test
  // only asks that both phones agree on it.
  await Promise.all([burst(demo, 'M'), burst(ana, 'A')]);
  // Each of the two writers sends "tres" twice, which makes four bubbles. Joining the texts
  // compares the order too, not just the set.
  await until(
    async () =>
      (await bubble(demo, ' tres').count()) === 4 && (await sentTexts(demo)).join() === (await sentTexts(ana)).join(),
  );

  // The wait after this message is dropped, and so is the fetch of the next one.
  await demo.route('**/longpolling/poll', (route) => route.abort(), { times: 1 });
  await write(ana, 'antes del corte');
  await bubble(demo, 'antes del corte').waitFor();
  // The hold is placed before the message is written, or the fetch could slip through first.
  const fetch = await hold(demo, 'message_fetch');
  await write(ana, 'durante el corte');
  await fetch.release((route) => route.abort());
  await closeDialog(demo);
  await bubble(demo, 'durante el corte').waitFor();

  // One post is stored and its answer lost; the next never arrives.
  const [unanswered, lost] = [await hold(demo, 'sin respuesta'), await hold(demo, 'perdido')];
  await write(demo, 'sin respuesta');
  await write(demo, 'perdido');
  // The post reaches the server, but its answer is kept back. The bubble must lose its sending
  // state before the answer is dropped, so the app has to learn from elsewhere that the message
  // was stored.
  await unanswered.release(async (route) => {
    await route.fetch();
    await demo.locator('app-bubble:not(.sending)', { hasText: 'sin respuesta' }).waitFor();
    await route.abort();
  });
  // This one is dropped without being passed on, so the server never gets it.
  await lost.release((route) => route.abort());
  await closeDialog(demo);

  await demo.getByRole('button', { name: 'Emojis' }).tap();
  for (const emoji of ['😀', '😂']) await demo.getByRole('button', { name: emoji }).tap();
  await demo.locator('.send').tap();
  await bubble(ana, '😀😂').waitFor();
  await write(ana, 'adiós');
  await bubble(demo, 'adiós').waitFor();
  await until(async () => (await sentTexts(demo)).join() === (await sentTexts(ana)).join());
  const texts = await sentTexts(demo);
  // The markup comes out as plain text, and the two equal messages both survive.
  assert.deepEqual(
    texts.filter((text) => text.startsWith('M ')),
    ['M 1 < 2 > 0', 'M <b>dos</b>', 'M tres', 'M tres'],
  );
  // The lost message is missing between the last ones because failed bubbles are not counted; the
  // next check finds it marked as unsent.
  assert.deepEqual(texts.slice(-5), ['antes del corte', 'durante el corte', 'sin respuesta', '😀😂', 'adiós']);
  assert.match(await demo.locator('app-bubble.failed').innerText(), /perdido\s+No enviado/);
  assert.equal((await calls(app, 'channel_seen')).length, 2);

  // This draft is never sent, and must still be in the field when the chat is opened again.
  await demo.locator('textarea:visible').fill('a medias');
  await back(demo);
  await demo.locator('app-chat-row').first().locator('.chat-row:not(.new)', { hasText: 'adiós' }).waitFor();
  // Reading one chat takes away only its own share: with 5 unread, 2 of them from Ana, 3 remain.
  await menuCounts(demo, 1, unread - fromAna);

  // Only after the old view has left the document does reopening prove that the draft and the
  // failed message are kept outside it.
  await demo.locator('app-messenger-view').waitFor({ state: 'detached' });
  await openChat(demo, 'Ana Lucía');
  await bubble(demo, 'perdido').getByText('No enviado').waitFor();
  assert.equal(await demo.locator('textarea:visible').inputValue(), 'a medias');
});

test('a contact is found and written to; channels are created, joined and left', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  // By its address alone a chat is looked up, and a foreign one leads to the list.
  await app.open('/app/chat/communication-messenger-view/13');
  await bubble(page, 'MIELDEFLOR').waitFor();
  // The line breaks are part of the pattern, so a message of several lines must keep them.
  assert.match((await sentTexts(page)).at(-1)!, /pedido:\nmiel de café, 30 kg\npolen, 2 kg\nLote: \w+$/);
  await app.open('/app/chat/communication-messenger-view/3');
  // The pattern must match the address to its end, so the address of a single chat does not
  // satisfy it.
  await page.waitForURL('**/communication-messenger');

  await page.getByRole('button', { name: 'Contactos' }).tap();
  const contacts = page.locator('app-messenger-add');
  await contacts.locator('.person-row').first().waitFor();
  await contacts.locator('input').fill('Beatriz');
  // Waiting for a single row keeps the tap from landing on the list before the search has narrowed
  // it.
  await until(async () => (await contacts.locator('.person-row').count()) === 1);
  await contacts.locator('.person-row').tap();
  await page.locator('app-messenger-view').getByText('No hay').waitFor();
  await write(page, 'Hola, Beatriz');
  await page.locator('app-bubble:not(.sending)', { hasText: 'Hola, Beatriz' }).waitFor();
  // The contact screen must be gone from beneath the chat, so that one step back leads to the
  // list.
  await contacts.waitFor({ state: 'detached' });
  await back(page);
  await page.locator('app-chat-row').first().getByText('Hola, Beatriz').waitFor();
  await chatRow(page, 'Beatriz').getByText('Salir').tap();
  await chatRow(page, 'Beatriz').waitFor({ state: 'detached' });

  await page.getByRole('tab', { name: 'Canales' }).tap();
  await page.locator('.fab').tap();
  await page.getByText('Nuevo Canal').tap();
  const name = page.locator('app-channel-create-modal input');
  await name.fill('Horno nuevo');
  // The keyboard's key leads on to the choice below the name.
  await name.press('Enter');
  await page.locator('app-channel-create-modal app-select button').tap();
  await page.locator('app-select-sheet').getByText('Público').tap();
  await page.locator('app-select-sheet .sheet-foot button').last().tap();
  // Asking for an enabled button waits until the form is complete. The double tap must still
  // create one channel, which the check of the calls confirms.
  await tapTwice(page.getByRole('button', { name: 'Crear', disabled: false }));
  await page.locator('app-messenger-view h1', { hasText: 'Horno nuevo' }).waitFor();
  assert.deepEqual(
    (await calls(app, 'channel_create')).map(({ args }) => args),
    [['Horno nuevo', 'public']],
  );

  const members = page.locator('app-channel-add-members');
  const openMembers = () => page.locator('app-messenger-view').getByRole('button', { name: 'Añadir Miembros' }).tap();
  await openMembers();
  await members.locator('app-select button').tap();
  const choice = page.locator('app-select-sheet');
  // The second search replaces the rows of the first, yet both people must remain chosen.
  for (const name of ['Alma Delia Cruz', 'Ana Lucía Paredes']) {
    await searchInSheet(page, name);
    await choice.getByText(name).tap();
  }
  await choice.locator('.sheet-foot button').last().tap();
  await choice.waitFor({ state: 'detached' });
  await members.locator('.sheet-foot button').last().tap();
  await bubble(page, 'invitó a Ana').waitFor();
  await members.waitFor({ state: 'detached' });

  // The member list stays open on this phone while Ana adds someone from hers, so it is out of
  // date by the time Alma is removed.
  await openMembers();
  const alma = members.locator('app-sliding-row', { hasText: 'Alma' });
  await alma.waitFor();
  const ana = await otherPhone(app, 'ana');
  await openChats(ana);
  await ana.locator('.header-tabs button').last().tap();
  await openChat(ana, 'Horno nuevo');
  await ana.locator('app-messenger-view .act').tap();
  await ana.locator('app-select button').tap();
  await searchInSheet(ana, 'Luis Alberto Cárdenas');
  await ana.locator('app-select-sheet').getByText('Luis Alberto Cárdenas').tap();
  await ana.locator('app-select-sheet .sheet-foot button').last().tap();
  await ana.locator('app-select-sheet').waitFor({ state: 'detached' });
  await ana.locator('.sheet-foot button').last().tap();
  await ana.locator('app-bubble', { hasText: 'Luis Alberto' }).waitFor();

  // The first removal is refused and brings up a dialog. The row has to stay, because the same
  // action is tapped once more and then succeeds.
  await app.server('fail', { match: 'mail.channel.write', how: 'false' });
  await alma.locator('.action').tap();
  await closeDialog(page);
  await alma.locator('.action').tap();
  // Luis was added from the other phone, so his name shows that the list was brought up to date
  // after the removal.
  await members.getByText('Luis Alberto').waitFor();
  // The names are sorted before the comparison, so their order on the screen does not matter.
  assert.deepEqual((await members.locator('.option').allInnerTexts()).sort(), [
    'Ana Lucía Paredes',
    'Luis Alberto Cárdenas',
    'María Fernanda Quiñónez',
  ]);
  await members.locator('.sheet-foot button').first().tap();
  await members.waitFor({ state: 'detached' });
  await back(page);

  await chatRow(page, 'Horno nuevo').waitFor();
  await page.locator('.fab').tap();
  await page.locator('app-channel-search').getByText('Fletes compartidos').tap();
  await bubble(page, 'media camioneta').waitFor();
  await back(page);
  await chatRow(page, 'Fletes').getByText('Salir').tap();
  await chatRow(page, 'Fletes').waitFor({ state: 'detached' });
});

test('every notice is seen once, and marks lower the count', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const server = await Client.of(app.url, 'demo');
  const own = [
    ['partner_ids', '=', 102],
    ['subtype_id', '=', 2],
  ];
  // Both numbers come from the server before the app signs in, so later checks are relative to the
  // data and not to fixed totals.
  const all = Number(await server.call('mail.message', 'search_count', [own]));
  const unread = Number(await server.rpc('/website_social_notification/inbox/news_count'));
  await app.signIn('demo');
  await app.open('/app/notifications');
  const screen = page.locator('app-notification-list');
  const notices = screen.locator('.notice');

  await notices.filter({ hasText: 'bandejas quemadas' }).tap();
  await page.waitForURL('**/app/wall/**');
  await screen.waitFor({ state: 'hidden' });
  // Opening an unread notice lowers the count by one, and the next one tapped lowers it by one
  // more.
  await menuCounts(page, 0, unread - 1);
  await back(page);
  await notices.first().getByText('envió una oferta').waitFor();

  // This one leads nowhere, and moves down the server's order while the first page is shown.
  await notices.filter({ hasText: '120 búsquedas' }).tap();
  await menuCounts(page, 0, unread - 2);
  await scrollToEnd(page, screen);
  const texts = await notices.allTextContents();
  // As many texts as the server counts, and as many different ones, means that none was skipped or
  // shown twice. If pages were cut by position, a notice moving down from the first 25 would pull
  // the 26th up, and the next page would miss it.
  assert.deepEqual([texts.length, new Set(texts).size], [all, all]);

  // Who comes back from a look at a notice far down finds it where it was.
  const looked = screen.locator('.notice:not(.new)').nth(-3);
  const place = async () => Math.round((await looked.boundingBox())!.y);
  // Scrolling comes before measuring, so that the tap does not move the list after its place has
  // been noted.
  await looked.scrollIntoViewIfNeeded();
  const before = await place();
  await looked.tap();
  await screen.waitFor({ state: 'hidden' });
  await overlayIsGone(page);
  await page.goBack();
  await arrived(page, 'app-notification-list');
  await overlayIsGone(page);
  assert.deepEqual([await notices.count(), await place()], [all, before]);

  // Opened anew, the screen holds the first page alone.
  await page.locator('app-tabs').getByText('Inicio').tap();
  await screen.waitFor({ state: 'detached' });
  await app.open('/app/notifications');
  await until(async () => (await notices.count()) === 25);
  await screen.getByRole('button', { name: 'Marcar todas' }).tap();
  await page.locator('ion-alert button').last().tap();
  // Marking all reaches the 25 notices that the screen holds, not the whole list: from 40 unread,
  // less the 2 opened before, 13 remain.
  await menuCounts(page, 0, unread - 2 - 25);
  await until(async () => (await screen.locator('.notice.new').count()) === unread - 2 - 25);
});

test("a finger slides a row, an input method keeps its Enter, and a notice's link is the notice's", async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  await openChats(page);
  await openChat(page, 'Ana Lucía');
  // Playwright's keyboard has no composition, so the input method is played through the browser's
  // debugging protocol.
  const keyboard = await app.context.newCDPSession(page);
  await keyboard.send('Input.imeSetComposition', { text: 'nihao', selectionStart: 5, selectionEnd: 5 });
  // This Enter falls within the composition and belongs to the input method, so it must not send
  // anything. The later one, after the text is committed, does.
  await keyboard.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key: 'Enter', windowsVirtualKeyCode: 13 });
  await keyboard.send('Input.insertText', { text: '你好' });
  await page.keyboard.press('Enter');
  await page.locator('app-bubble:not(.sending)', { hasText: '你好' }).waitFor();
  // A second post would mean that the first Enter had sent the unfinished text.
  assert.equal((await calls(app, 'message_post')).length, 1);

  await back(page);
  await page.locator('app-messenger-view').waitFor({ state: 'detached' });
  const row = page.locator('app-sliding-row').first();
  // The finger goes 160 pixels to the left, more than twice as far as the row's resting place.
  await drag(app, [300, (await row.boundingBox())!.y + 30], [-160, 0]);
  // However long the slide, the row comes to rest beside its action.
  assert.ok(await row.evaluate(({ scrollWidth, clientWidth }) => scrollWidth === 2 * clientWidth));
  // The row may still be moving when the finger lifts, so the position is polled until it settles
  // at 72.
  await until(() => row.evaluate(({ scrollLeft }) => Math.round(scrollLeft) === 72));

  await page.route('**/search_read', async (route) => {
    // The real answer is fetched and its first match turned into a link. The single quotes matter:
    // double quotes inside the text would break the JSON.
    const body = (await (await route.fetch()).text()).replace('bandejas', "<a href='/groups/a-35'>bandejas</a>");
    await route.fulfill({ contentType: 'application/json', body });
  });
  await app.open('/app/notifications');
  const link = page.locator('.notice [data-link]');
  await link.waitFor();
  await arrived(page, 'app-notification-list');
  await overlayIsGone(page);
  // The forced tap skips Playwright's checks on the element and goes straight to the link's
  // position.
  await link.tap({ force: true });
  // A tap on the link must count as a tap on the notice, and mark it as read exactly once.
  await until(async () => (await calls(app, 'mark_all_as_read')).length === 1);
  // A handler may still be busy with a request when the test ends; its error is then ignored and
  // does not fail the test.
  await page.unrouteAll({ behavior: 'ignoreErrors' });
});
