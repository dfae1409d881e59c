/*
 * Checks what a user hears instead of sees, through a Listener on the page. told() hands over the
 * announcements since its last call, so tests call it once just to empty it before the step that
 * counts. here() describes the element that has the focus, which shows where a refusal or a search
 * has left the user. Most comparisons take the whole list, so a surplus announcement fails as well
 * as a missing one.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openApp } from './support/app.ts';
import { openChat, openChats, otherPhone, write } from './support/chats.ts';
import { Listener } from './support/keyboard.ts';
import { agree } from './support/records.ts';
import { searchInSheet } from './support/sheets.ts';
import { back } from './support/walk.ts';

test('a chat tells what is new in it, once, and nothing of what was there', async (t) => {
  const app = await openApp(t, { pollSeconds: 50 });
  const { page } = app;
  const keys = new Listener(page);
  // Two phones talk to each other here, so that a message can arrive from outside while the chat
  // is open.
  const [ana] = await Promise.all([otherPhone(app, 'ana'), app.signIn('demo')]);
  await Promise.all([openChats(page), openChats(ana)]);
  await keys.told();
  await Promise.all([openChat(page, 'Ana Lucía'), openChat(ana, 'María Fernanda')]);
  // An old message must be on the screen first, or the empty list below would prove nothing.
  await page.locator('app-bubble', { hasText: '48.600' }).waitFor();
  assert.deepEqual(await keys.told(), []);

  await write(page, 'Voy en camino');
  // Waits until the message is no longer marked as sending, so that a second announcement on its
  // confirmation would be counted too.
  await page.locator('app-bubble:not(.sending)', { hasText: 'Voy en camino' }).waitFor();
  const isMine = (news: string) => news.includes('Voy en camino');
  assert.equal((await keys.told()).filter(isMine).length, 1);
  await write(ana, 'Te espero');
  await page.locator('app-bubble', { hasText: 'Te espero' }).waitFor();
  // String() joins the announcements with commas, so the pattern may match in whichever of them
  // holds the text.
  assert.match(String(await keys.told()), /Te espero/);

  await back(page);
  // Sends the click straight to the element, without the checks for visibility that a tap makes.
  await page.locator('app-chat-row .action').first().dispatchEvent('click');
  assert.deepEqual(await keys.told(), ['Ha salido del chat: Ana Lucía Paredes']);
});

test('what goes, moves or counts without a word is told', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const keys = new Listener(page);
  await app.signIn('demo');
  await keys.told();

  await app.open('/app/todo/task/tasks');
  // The locator is resolved anew at each use, so once a row has gone it means the one that moved
  // up.
  const first = page.locator('todo-task-row').first();
  const name = await first.locator('.todo-name').innerText();
  await first.locator('.tick').tap();
  // Done when the first row no longer bears this name, even if the task lives on elsewhere.
  await first.filter({ hasText: name }).waitFor({ state: 'detached' });
  assert.deepEqual(await keys.told(), [`Completadas: ${name}`]);
  const next = await first.locator('.todo-name').innerText();
  await first.getByLabel(/^Eliminar/).tap();
  await agree(page);
  assert.deepEqual(await keys.told(), [`Eliminado: ${next}`]);
  // The toolbar counts no groups.
  await page.locator('app-search-box:visible input').fill('pan');
  await page.keyboard.press('Enter');
  await first.filter({ hasText: /pan/i }).waitFor();
  // Anchored at both ends: one announcement such as Buscar: 4 passes, while two joined by a comma
  // do not.
  assert.match(String(await keys.told()), /^Buscar: \d+$/);

  await app.open('/app/wall/wall-list');
  const comment = page.locator('comment-box textarea').first();
  await comment.fill('Qué buena noticia');
  await comment.press('Enter');
  assert.deepEqual(await keys.told(), ['Comentario enviado']);

  await app.open('/app/sales/quotation-edit/3');
  const line = page.locator('line-card').first();
  // Read before the removal, as the card is gone afterwards.
  const product = await line.locator('h3').innerText();
  await line.getByLabel(/^Eliminar/).tap();
  assert.deepEqual(await keys.told(), [`Eliminado: ${product}`]);
  await app.open('/app/sales/quotation-add');
  await page.locator('edit-field[name=partner_id]:visible button').first().tap();
  // Drops what opening the sheet said, so that only the search result is left to compare.
  await keys.told();
  await searchInSheet(page, 'Don Segundo');
  assert.deepEqual(await keys.told(), ['Cliente: 1']);
});

test('a refusal leads to the field that it means, and says why', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const keys = new Listener(page);
  // Reads the focused element, so a right message on a field without the focus would still fail.
  const refusal = async () => {
    const { name, description, states } = await keys.here();
    return [name, description, states['invalid']];
  };
  await app.signIn('demo');
  await app.open('/app/sales/quotation-edit/3');
  await page.locator('line-card .edit').first().tap();
  await page.locator('line-editor edit-field[name=product_uom_qty] input').fill('doce');
  // The second round shows that a field already marked as invalid gets the focus and its message
  // again.
  for (const _ of ['once', 'again']) {
    await keys.press('button', /^Guardar$/);
    assert.deepEqual(await refusal(), ['Cantidad pedida', 'El campo Cantidad pedida debe ser un número', 'true']);
  }

  await app.open('/app/my-events/my-event-view/101');
  await page.getByRole('button', { name: 'Asistir' }).tap();
  const ticket = page.locator('ion-modal section', { hasText: 'Acompañante' });
  await keys.told();
  await ticket.getByLabel('Uno más').tap();
  assert.deepEqual(await keys.told(), ['1']);
  await ticket.getByLabel('Uno menos').tap();
  // Going from 1 back to 0 must not throw the focus off the button just used.
  assert.equal((await keys.here()).name, 'Uno menos');
  // One ticket is needed again, or there would be no guest to ask about.
  await ticket.getByLabel('Uno más').tap();
  await page.getByRole('button', { name: 'Reservar ahora' }).tap();
  const guests = page.locator('app-asistentes-reservation-modal');
  // Only the name is filled in, so the missing e-mail is what gets refused.
  await guests.locator('[name=name]').fill('Inés');
  await guests.locator('.sheet-foot button').last().tap();
  await agree(page);
  const [name, ...rest] = await refusal();
  assert.match(String(name), /^Correo/);
  assert.deepEqual(rest, ['El campo Correo electrónico es obligatorio', 'true']);
});

test('a search keeps its place, and what looks alike has a name of its own', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const keys = new Listener(page);
  await app.signIn('demo');
  await app.open('/app/sales/payments');
  const buttons = page.locator('payment-card card-button button');
  await buttons.first().waitFor();
  const names = await buttons.evaluateAll((all) => all.map(({ ariaLabel }) => ariaLabel));
  // A Set drops repeats: labels a, b, a would shrink to a, b and no longer equal the full list.
  assert.deepEqual([...new Set(names)], names);
  await keys.goTo('textbox', /^Buscar/);
  await page.keyboard.type('CI000548');
  await page.keyboard.press('Enter');
  // Waits for the single hit, so the focus is judged after the list was redrawn.
  await page.getByRole('status').getByText('1 - 1 / 1').waitFor();
  assert.equal((await keys.here()).name, 'Buscar');

  await app.open('/app/events/event-edit/101');
  await page.locator('edit-field[name=date_begin] button').first().tap();
  await page.locator('ion-datetime .time-body').tap();
  const wheels = page.locator('ion-picker-column').getByRole('slider');
  // The order counts too: the hour's wheel comes before the minute's.
  assert.deepEqual(await wheels.evaluateAll((all) => all.map(({ ariaLabel }) => ariaLabel)), ['hora', 'minuto']);
});
