/*
 * Walks through the event screens in a browser page: a manager creates, publishes and confirms an
 * event, members reserve and pay for seats, and the calendar is browsed. The tests check both what
 * the page shows and, through stored and callsOf, what the server was sent or has kept. Each test
 * opens an app of its own, and the steps inside it build on one another, so their order matters.
 * Failures are arranged before the tap that meets them, either with app.server or by holding a
 * request and releasing it with loseAnswer. Between steps the helpers wait for something visible,
 * because a tap sent too early could land on an overlay or an unfinished form.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import { answered, type App, openApp, until } from './support/app.ts';
import { otherPhone } from './support/chats.ts';
import { drag } from './support/drag.ts';
import { agree, callsOf, choose, chooseInToolbar, hold, loseAnswer, openAs, pick, stored } from './support/records.ts';
import { rest } from './support/rest.ts';
import { listen, overlayIsGone } from './support/walk.ts';

/**
 * Shifts dates by whole days and turns the gap between two midnights in UTC back into a number of
 * days.
 */
const DAY_MS = 86_400_000;

/**
 * The name must match in full and hidden buttons are dropped, since Playwright refuses to tap when
 * a locator matches more than one element.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).filter({ visible: true });
/**
 * The event form and the ticket form both have a field called name, so the ticket's is reached by
 * passing 'line-editor' as the last argument.
 */
const field = (page: Page, name: string, within = 'record-edit') =>
  page.locator(`${within} edit-field[name=${name}] input`).first();
/**
 * hasText accepts any part of the text, so a name given here must not be contained in another
 * card: 'vino' would match both 'Con vino' and 'Sin vino'.
 */
const ticket = (page: Page, name: string) => page.locator('line-editor line-card', { hasText: name });
const sheet = (page: Page) => page.locator('ion-modal');
/** The calendar day in a time zone, some days from now. */
const dayIn = (timeZone: string, days = 0) =>
  new Date(Date.now() + days * DAY_MS).toLocaleDateString('sv', { timeZone });

/**
 * Fails by timeout if no alert carries the text. It ends when the alert has left the page, so that
 * the next tap doesn't meet it.
 */
async function told(page: Page, text: string): Promise<void> {
  await page.locator('ion-alert', { hasText: text }).waitFor();
  await page.locator('ion-alert button').last().tap();
  await page.locator('ion-alert').waitFor({ state: 'detached' });
}

/** Gives what the calendar has opened with. */
async function pickTime(page: Page, name: string, value: string): Promise<string> {
  await page.locator(`edit-field[name=${name}] button`).first().tap();
  const offered = await sheet(page)
    .locator('ion-datetime')
    .evaluate((picker: HTMLElement & { value?: string }, value) => {
      // Read before the event goes out, because the page may change the picker's value while
      // handling it.
      const before = String(picker.value);
      // The calendar itself isn't operated: the page learns the new value from the detail of this
      // event, sent by hand.
      picker.dispatchEvent(new CustomEvent('ionChange', { detail: { value } }));
      return before;
    }, value);
  await page.locator('ion-modal').getByRole('button', { name: 'Aceptar' }).tap();
  await page.locator('ion-modal').waitFor({ state: 'detached' });
  return offered;
}

/** Fills the ticket that is open, and takes it among the others. */
async function fillTicket(page: Page, values: Record<string, string>): Promise<void> {
  // Fields are filled in the order in which the caller wrote them. A name must be among them,
  // because the wait after saving finds the new card by it.
  for (const [name, value] of Object.entries(values)) await field(page, name, 'line-editor').fill(value);
  await page.locator('line-editor').getByRole('button', { name: 'Guardar' }).tap();
  await ticket(page, values['name']).waitFor();
}

async function addTicket(page: Page, name: string): Promise<void> {
  await page.locator('line-editor .lines-head button').tap();
  await page.getByRole('heading', { name: 'Agregar Entrada' }).waitFor();
  await choose(page, 'product_id', 'Inscripción a evento');
  // Choosing the product fills in the name as well. Typing before that has happened would let the
  // product's name replace the one typed.
  await until(async () => (await field(page, 'name', 'line-editor').inputValue()) === 'Inscripción a evento');
  await fillTicket(page, { name });
}

/**
 * Returns right after the tap, so each caller waits for its own outcome: a notice, a hidden form,
 * an alert or a new card.
 */
const save = (page: Page) => page.locator('record-edit ion-header .act').tap();

async function search(page: Page, text: string): Promise<void> {
  const box = page.locator('app-search-box:visible input');
  // fill replaces the former text, so an empty string clears the search.
  await box.fill(text);
  await box.press('Enter');
}

/** Chooses seats on the event's screen and names those who take them. */
async function reserve(page: Page, seats: Record<string, number>): Promise<void> {
  await button(page, 'Attend').tap();
  for (const [name, count] of Object.entries(seats)) {
    // Counts are typed as they are given, so a test can enter 0 or 2.7 and see what becomes of it.
    await sheet(page).locator('section', { hasText: name }).locator('input').fill(String(count));
  }
  await button(page, 'Order now').tap();
  // The list of fieldsets below is taken at once, without waiting, so the first one has to be
  // there already.
  await sheet(page).locator('fieldset').first().waitFor();
  for (const [index, card] of (await page.locator('ion-modal fieldset').all()).entries()) {
    // The double quotes belong to the name and have to survive the form; seatStates finds the
    // seats by the word before them.
    await card.locator('[name=name]').fill(`Invitada "${index + 1}"`);
    await card.locator('[name=email]').fill('invitada@velquin.example');
  }
}

/** Of the seats that `reserve` has named. */
async function seatStates(app: App, event: number): Promise<unknown[]> {
  // Both conditions must hold, which leaves out seats of the same event that stand under other
  // names.
  const seats = await stored(
    app,
    'event.registration',
    [
      ['event_id', '=', event],
      ['name', 'ilike', 'Invitada'],
    ],
    ['state'],
  );
  // Sorting makes the comparison independent of the order of the records; 'draft' comes before
  // 'open'.
  return seats.map(({ state }) => state).sort();
}

test('a manager creates and publishes an event, which a member finds in her own time and reserves', async (t) => {
  // Bogotá is five hours behind UTC and Taipei eight ahead, so 20:00 here is 01:00 UTC and 09:00
  // in Taipei, both on the following day. The checks on the member's phone rest on these thirteen
  // hours.
  const app = await openApp(t, { timezone: 'America/Bogota' });
  const { page } = app;
  const name = 'Velada de quesos';
  const day = dayIn('America/Bogota', 3);
  await openAs(app, 'demo', '/app/events');
  await page.locator('record-list ion-header .act').tap();

  // Only groups whose role grants it are offered, and a refused one isn't shown as chosen.
  await page.getByText('El evento debe tener una ubicación').waitFor();
  const chooseGroup = async (place: number) => {
    await page.locator('group-step app-group-switch button').tap();
    // Options are taken by their place and their label is read off, so the test needs no group
    // names of its own and can compare the label with the saved record.
    const option = sheet(page).locator('.option').nth(place);
    const group = (await option.innerText()).trim();
    await pick(page, group);
    return group;
  };
  const switchGroup = async (place: number) => {
    // The hold has to stand before the group is chosen, since the choice sets off the request for
    // default values.
    const defaults = await hold(page, '"event.event"', 'default_get');
    const group = await chooseGroup(place);
    await defaults.release();
    await overlayIsGone(page);
    return group;
  };
  await switchGroup(0);
  await field(page, 'name').fill(name);
  await ticket(page, 'Inscripción a evento').getByRole('button', { name: 'Editar' }).tap();
  await page.getByRole('heading', { name: 'Editar Entrada' }).waitFor();
  await fillTicket(page, { name: 'Con vino', price: '15' });
  await addTicket(page, 'Sin vino');
  // The name and the tickets are already filled in when the group changes, so new defaults must
  // not wipe them: the event is later found by that name and the seat 'Sin vino' reserved.
  const group = await switchGroup(1);
  // The third choice is refused, so the second group has to remain, which is also the one expected
  // in the saved record.
  await app.server('fail', { match: 'res.users.change_current_generic_group', how: 'error', message: 'Ese grupo no.' });
  await chooseGroup(2);
  await told(page, 'Ese grupo no.');
  await page.locator('group-step', { hasText: group }).waitFor();

  // The wait starts before the tap and is awaited after it; begun later, it could miss the
  // chooser.
  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Galería').tap();
  await (await choosing).setFiles('server/data/pictures/priorities/1.png');
  await page.locator('app-picture-choice .remove').waitFor();
  await pickTime(page, 'date_begin', `${day}T20:00:00`);
  // The end opens with the start that was just taken, which the returned value proves before the
  // end moves to 22:00.
  assert.equal(await pickTime(page, 'date_end', `${day}T22:00:00`), `${day}T20:00:00`);
  // Listening starts before the save, so that the notice can't pass unheard.
  const said = await listen(page);
  await save(page);
  await until(async () => (await said()).includes('Evento guardado, aún no publicado'));
  await page.locator('app-event-edit').waitFor({ state: 'hidden' });
  const [created] = await stored(app, 'event.event', [['name', '=', name]], ['generic_group_id', 'image_banner']);
  // Takes the first argument of the first create call, which is the record as the form sent it.
  const [[sent]] = (await callsOf(app, 'event.event', 'create')) as Record<string, unknown>[][];
  // A relation is read as a pair of id and name, so the second element is compared with the label
  // from the switch.
  assert.equal((created['generic_group_id'] as string[])[1], group);
  // Without this check, two missing pictures would pass as equal on the next line.
  assert.ok(sent['image_banner']);
  assert.equal(created['image_banner'], sent['image_banner']);

  // A server that answers without publishing is found out; a double tap switches once.
  await search(page, name);
  const card = page.locator('managed-event-card', { hasText: name });
  await until(async () => (await page.locator('managed-event-card').count()) === 1);
  // The manager reads the start as it was entered, 20:00 in Bogotá.
  assert.match(await card.innerText(), /8:00 PM/);
  await app.server('fail', { match: '/website/publish', how: 'false' });
  await card.getByRole('button', { name: /^Publicado/ }).tap();
  await told(page, 'No tiene permisos');
  await overlayIsGone(page);
  // Leaves the attempt that published nothing out of the count of publish requests further down.
  await app.forgetRequests();

  // What somebody else has switched meanwhile stays as they left it.
  const demo = await Client.of(app.url, 'demo');
  const [{ id }] = await stored(app, 'event.event', [['name', '=', name]], ['id']);
  for (const website_published of [true, false]) {
    // The write changes the server while the card still shows the former state. The tap then has
    // to end in the state just written, instead of switching it back.
    await demo.call('event.event', 'write', [[id], { website_published }]);
    await card.getByRole('button', { name: /^Publicado/ }).tap();
    await card.getByRole('button', { name: /^Publicado/, pressed: website_published }).waitFor();
  }
  await card.getByRole('button', { name: /^Publicado/ }).dblclick();
  await card.getByRole('button', { name: /^Publicado/, pressed: true }).waitFor();
  // An answer that was lost isn't asked for by toggling back.
  for (const pressed of [false, true]) {
    // The event is published at this point, so the two rounds lead to unpublished and back again.
    // It has to end published, because a member looks for it next.
    const publishing = await hold(page, '/website/publish');
    await card.getByRole('button', { name: /^Publicado/ }).tap();
    await publishing.release(loseAnswer);
    await card.getByRole('button', { name: /^Publicado/, pressed }).waitFor();
  }
  await card.locator('.card-text').tap();
  // 'Finalizar Evento' is the step after confirming, so its appearance shows that the confirmation
  // took hold.
  await button(page, 'Confirmar Evento').tap();
  await agree(page);
  await button(page, 'Finalizar Evento').waitFor();
  // One request comes from the double tap and two from the lost answers, so the taps that met
  // somebody else's change sent none.
  assert.equal((await app.requests()).filter(({ path }) => path === '/website/publish').length, 3);

  // Eight in the evening there is nine the next morning here.
  const ana = await otherPhone(app, 'ana', 'Asia/Taipei');
  await ana.goto(`${app.url}/app/my-events/my-events`);
  await ana.locator('day-list button').first().waitFor();
  await overlayIsGone(ana);
  await ana.locator('month-grid [aria-pressed=true]').focus();
  // The event falls on the day after `day` in Taipei, hence the 1. On a Monday at 10:00 in Bogotá
  // it is still Monday in Taipei: `day` is Thursday, and 3 + 1 steps lead to Friday. From 11:00 on
  // it is Tuesday there, and 2 + 1 steps reach the same Friday.
  const daysAhead = (Date.parse(day) - Date.parse(dayIn('Asia/Taipei'))) / DAY_MS + 1;
  for (let step = 0; step < daysAhead; step++) await ana.keyboard.press('ArrowRight');
  assert.match(await ana.locator('day-list button', { hasText: name }).innerText(), /09:00 am/);
  await button(ana, 'Week').tap();
  const block = ana.locator('week-grid .day .event', { hasText: name });
  // An hour takes 48 pixels, so nine o'clock lies 432 pixels down; the manager's 20:00 would lie
  // at 960.
  assert.equal(await block.evaluate(({ style }) => style.top), `${9 * 48}px`);
  // Date.parse reads a bare day as midnight UTC, so the day of the month must be read in UTC too,
  // or a machine west of Greenwich would get the day before.
  const date = new Date(Date.parse(day) + DAY_MS).getUTCDate();
  // The space in the pattern keeps a 5 from matching a label that ends in 15.
  assert.match((await block.locator('..').getAttribute('aria-label'))!, new RegExp(` ${date}$`));
  await block.tap();
  await reserve(ana, { 'Sin vino': 1 });
  await button(ana, 'Next').tap();
  await told(ana, 'successfully registered');
  await ana.locator('app-my-event-view app-back-btn button').tap();
  await ana.locator('app-my-event-view').waitFor({ state: 'detached' });
  // Going back has to show the same week again, with the event still in it.
  await block.waitFor();
  await ana.getByRole('tab', { name: 'Events' }).tap();
  await button(ana, 'Events I will attend').tap();
  await button(ana, 'Upcoming').waitFor();
  const found = ana.locator('event-card', { hasText: name });
  await found.locator('event-ribbon', { hasText: 'I will attend' }).waitFor();
  assert.equal(Number(await found.locator('time b').textContent()), date);
});

test('a member reserves paid and free seats once, whatever fails on the way to the checkout, and pays', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'ana', '/app/my-events/my-event-view/101');

  await reserve(page, { 'Mesa del jurado': 1 });
  // The seat can be ordered on the sheet, and the refusal comes at this later step. The sheet then
  // has to stay open with the guest's name as typed.
  await button(page, 'Next').tap();
  await told(page, 'There are 0 seats');
  assert.equal(await page.locator('ion-modal [name=name]').inputValue(), 'Invitada "1"');
  await button(page, 'Close').tap();
  await page.locator('ion-modal').waitFor({ state: 'detached' });

  // The quantities stay; the sale that ends today isn't offered.
  await button(page, 'Attend').tap();
  assert.equal(await sheet(page).locator('section', { hasText: 'jurado' }).locator('input').inputValue(), '1');
  assert.equal(await page.locator('ion-modal section', { hasText: 'Preventa' }).count(), 0);
  // Far too many seats are turned down at 'Order now', before any names are asked for.
  await sheet(page).locator('section', { hasText: 'jurado' }).locator('input').fill('99999999999');
  await button(page, 'Order now').tap();
  await told(page, 'seats at most');
  await button(page, 'Close').tap();
  await page.locator('ion-modal').waitFor({ state: 'detached' });

  // The quantity for the jury's table was kept, so it is set back to 0. Of 2.7 seats 2 are taken,
  // which with the companion makes the three seats counted below.
  await reserve(page, { 'Mesa del jurado': 0, 'Cata completa': 2.7, Acompañante: 1 });
  await app.server('fail', { match: '/app/shop/payment', how: '500' });
  // Both clicks happen in one go inside the page, so no answer from the server can come between
  // them.
  await button(page, 'Next').evaluate((next: HTMLElement) => [next.click(), next.click()]);
  await told(page, 'internet connection');
  await button(page, 'Next').tap();
  await page.locator('app-onepage app-sums .total', { hasText: '$25.00' }).waitFor();
  await page.locator('ion-modal').waitFor({ state: 'detached' });
  // Three seats and not six: neither the second click nor the retry after the failed payment step
  // has registered them again. Two wait for payment, and one is open already.
  assert.deepEqual(await seatStates(app, 101), ['draft', 'draft', 'open']);

  await page.getByLabel('Bank transfer').tap();
  await button(page, 'Pay').tap();
  await page.locator('app-onepage-confirmation .total', { hasText: '$25.00' }).waitFor();
  // Paying opens the two seats that were still drafts.
  assert.deepEqual(await seatStates(app, 101), ['open', 'open', 'open']);
});

test('a seat whose answer was lost shows on the event, and is taken again only if the member wants it', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'ana', '/app/my-events/my-event-view/101');
  await reserve(page, { Acompañante: 1 });
  const registration = await hold(page, '/registration/confirm');
  await button(page, 'Next').tap();
  // The server takes the seat although the page never hears of it, as the single stored seat at
  // the end shows.
  await registration.release(loseAnswer);
  await told(page, 'internet connection');
  await button(page, 'Next').tap();
  await page.locator('ion-alert').getByText('Save once more?').waitFor();
  // Declining must send nothing more; a second request would leave two seats.
  await page.locator('ion-alert').getByRole('button', { name: 'Cancel' }).tap();
  await page.locator('ion-alert').waitFor({ state: 'detached' });
  await button(page, 'Close').tap();
  await page.locator('event-ribbon', { hasText: 'I will attend' }).waitFor();
  assert.equal((await seatStates(app, 101)).length, 1);
});

test('changed tickets survive a failed save, and a save without changes moves no date', async (t) => {
  const app = await openApp(t, { timezone: 'Asia/Taipei' });
  const { page } = app;
  // With the page eight hours ahead of UTC, a date converted wrongly on opening or saving would
  // come back shifted, so the stored values are compared before and after.
  const times = () =>
    stored(app, 'event.event', [['id', '=', 102]], ['date_begin', 'date_end', 'website_short_description']);
  const before = await times();
  await openAs(app, 'demo', '/app/events/event-view/102');
  await page.locator('app-html-view b', { hasText: 'sus costos' }).waitFor();
  const edit = async () => {
    await page.locator('record-view ion-header .act').tap();
    // A ticket card shows that the form has its record, so what follows acts on a filled form.
    await page.locator('line-editor line-card').first().waitFor();
    await overlayIsGone(page);
  };
  await edit();
  await save(page);
  await page.locator('app-event-edit').waitFor({ state: 'hidden' });
  assert.deepEqual(await times(), before);

  await page.getByRole('tab', { name: 'Entradas' }).tap();
  await edit();
  await ticket(page, 'Con asesoría').getByRole('button', { name: 'Editar' }).tap();
  await fillTicket(page, { name: 'Con tutoría', price: '30' });
  await ticket(page, 'Oyente').getByRole('button', { name: 'Eliminar' }).tap();
  await addTicket(page, 'Becada');
  // The refusal holds for one call. The second save passes without entering anything again, so the
  // renamed, removed and added tickets must all have stayed in the form.
  await app.server('fail', { match: 'event.event.write', how: 'error', message: 'Ahora no.' });
  await save(page);
  await told(page, 'Ahora no.');
  await save(page);
  await page.locator('line-list line-card', { hasText: 'Becada' }).waitFor();
  // The renamed ticket has product 502, the added one the product chosen in addTicket, 531, and a
  // price of 0 because none was entered. 'Oyente' must be gone.
  const tickets = await stored(app, 'event.event.ticket', [['event_id', '=', 102]], ['name', 'price', 'product_id']);
  assert.deepEqual(
    tickets.map(({ name, price, product_id }) => [name, price, (product_id as number[])[0]]),
    [
      ['Con tutoría', 30, 502],
      ['Becada', 0, 531],
    ],
  );
});

test('the calendar moves without asking, and never shows the events of an earlier choice', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const title = page.locator('app-my-event-list .list-toolbar-count');
  const reads = async () => (await app.requests()).filter(({ path }) => path === '/app/events');
  await app.signIn('ana');
  // Started here, no home page reads events of its own.
  await page.goto(`${app.url}/app/my-events`);
  await page.locator('day-list button').first().waitFor();
  await overlayIsGone(page);

  await app.forgetRequests();
  const month = await title.innerText();
  await drag(app, [300, 420], [-200, 0]);
  await title.filter({ hasNotText: month }).waitFor();
  await rest(page);
  // The way back is made with the mouse; the intermediate moves let the page see a drag instead of
  // one jump.
  await page.mouse.move(100, 420);
  await page.mouse.down();
  await page.mouse.move(300, 420, { steps: 4 });
  await page.mouse.up();
  await title.filter({ hasText: month }).waitFor();
  // Today must be the chosen day again, so both marks have to sit on the same cell.
  await page.locator('month-grid [aria-pressed=true][aria-current]').waitFor();
  assert.deepEqual(await reads(), []);

  await app.server('fail', { match: '/app/events', how: '500' });
  await chooseInToolbar(page, 'Date', 'Confirmed');
  await page.locator('app-my-event-list app-read-failure').waitFor();
  // The entries of the former choice must not remain under the new one when its read has failed.
  assert.equal(await page.locator('day-list button').count(), 0);
  await page.locator('app-my-event-list app-read-failure button').tap();
  await page.locator('day-list button').first().waitFor();
  await overlayIsGone(page);

  // The answers come last first: the newest hold takes the first call.
  const late = [];
  // Five holds for the five changes that follow: a search, the tab, a search, the filter and a
  // last search.
  for (let count = 0; count < 5; count++) late.push(await hold(page, '/app/events'));
  await search(page, 'secadero');
  await page.getByRole('tab', { name: 'Events' }).tap();
  await search(page, 'taller');
  await chooseInToolbar(page, 'Date', 'Upcoming');
  await search(page, 'molino viejo');
  // The first hold in the list has the last call, so 'molino viejo' is answered first and
  // 'secadero' last. The late answers must not replace the newest result.
  for (const read of late) await read.release();
  await page.locator('event-card').first().waitFor();
  assert.deepEqual(await page.locator('event-card h2').allTextContents(), ['Visita al molino viejo']);

  // A country keeps one heading through the pages, and a return keeps the cards.
  await search(page, '');
  await chooseInToolbar(page, 'Group', 'Country');
  await until(async () => {
    // Each try scrolls to the end to bring up a further page, until more than ten cards are there
    // and no next page is offered.
    await page.locator('.events > :last-child').evaluate((last) => last.scrollIntoView({ block: 'end' }));
    return (await page.locator('event-card').count()) > 10 && !(await page.locator('app-next-page:visible').count());
  });
  const countries = await page.locator('.events section > h2').allTextContents();
  // The text before the bracket is the country, so two headings that differ just in what follows
  // it would count as a repeat.
  assert.equal(new Set(countries.map((text) => text.split('(')[0])).size, countries.length);
  const cards = await page.locator('event-card').count();
  await page.locator('event-card h2').last().tap();
  await page.locator('app-my-event-view h1').waitFor();
  await overlayIsGone(page);
  // Returning reads the list again, and the cards are counted after that answer, when a list cut
  // back to its first page would show.
  const renewed = page.waitForRequest('**/app/events');
  await page.locator('app-my-event-view app-back-btn button').tap();
  await answered(await renewed);
  assert.equal(await page.locator('event-card').count(), cards);

  // A look at another tab ends the page, but not what was chosen there.
  await search(page, 'molino viejo');
  await until(async () => (await page.locator('event-card').count()) === 1);
  await page.locator('app-tabs').getByText('Groups').tap();
  await page.locator('app-my-event-list').waitFor({ state: 'detached' });
  await page.goBack();
  // The card stands inside a section, so the grouping by country has been kept along with the
  // search text.
  await page.locator('.events section event-card', { hasText: 'Visita al molino viejo' }).waitFor();
  assert.equal(await page.locator('app-my-event-list app-search-box input').inputValue(), 'molino viejo');
});
