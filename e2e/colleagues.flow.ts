/*
 * Sets a person at the page against a colleague who writes to the same records through a separate
 * client, and checks that neither loses work or agrees to something unseen. A test opens a screen,
 * lets the colleague write at a chosen moment, then looks again, takes a step or saves. Results
 * are read back from the server as well as from the screen. The moment of the write is the point
 * of each test: before the screen has read the record, it would show nothing. Two tables, one of
 * forms and one of orders with partners, feed the tests that repeat the same course for several
 * models.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import type { Values } from '../server/orm/values.ts';
import { openApp } from './support/app.ts';
import { find, formIsLeft, line } from './support/order-form.ts';
import { action, input, offers, title } from './support/record-parts.ts';
import { agree, arrived, choose, hold, openAs, pick, stored } from './support/records.ts';
import { lookAgain, overlayIsGone } from './support/walk.ts';

/**
 * Returns a function that still wants the page, so it can stand as a change in the table below;
 * elsewhere it is called with both pairs of brackets.
 */
const fill = (field: string, text: string) => (page: Page) =>
  page.locator(`edit-field[name=${field}]:visible :is(input, textarea)`).first().fill(text);
/**
 * Only taps. A save may lead to a question instead of the list, so each caller waits for what it
 * expects.
 */
const save = (page: Page) => page.getByRole('button', { name: 'Guardar' }).first().tap();

interface Shared {
  form: string;
  model: string;
  id: number;
  /** What a person changes in the form, and what is stored of it. */
  change: (page: Page) => Promise<void>;
  /**
   * Written as the server returns it: a chosen record is a pair of id and name, such as 2 and "7
   * días".
   */
  mine: Values;
  /** What a colleague saves meanwhile. */
  theirs: Values;
}

const QUOTATION = 60;
const QUANTITY = 'product_uom_qty';
/**
 * In each entry the fields of mine and theirs must differ. The test lays mine over what was stored
 * after the colleague's write, so a field in both would hide the loss of the colleague's value.
 */
const shared: Record<string, Shared> = {
  quotation: {
    form: '/app/sales/quotation-edit/',
    model: 'sale.order',
    id: QUOTATION,
    change: (page) => choose(page, 'payment_term_id', '7 días'),
    mine: { payment_term_id: [2, '7 días'] },
    theirs: { partner_id: 386, validity_date: '2027-01-15' },
  },
  ticket: {
    form: '/app/helpdesks/ticket-edit/',
    model: 'helpdesk.ticket',
    id: 70,
    change: fill('name', 'No encuentro la hora'),
    mine: { name: 'No encuentro la hora' },
    theirs: { user_id: 3, description: '<p>Ya la atiendo yo.</p>' },
  },
  minutes: {
    form: '/app/todo/review-edit/',
    model: 'note.note',
    id: 9,
    change: fill('name', 'Otro título'),
    mine: { name: 'Otro título' },
    theirs: { memo: '<p>Un párrafo más.</p>' },
  },
  notebook: {
    form: '/app/todo/notebook-edit/',
    model: 'note.book',
    id: 1,
    // The new task is typed but not entered, so the save has to take the waiting text along. It
    // shows in the notebook as a count of 8.
    change: (page) => page.getByLabel('Nueva tarea').fill('Comprar levadura'),
    mine: { todo_book_count: 8 },
    theirs: { name: 'Otra libreta', responsible_id: 4, description: '<p>De todos.</p>' },
  },
  'to-do task': {
    form: '/app/todo/task-edit/',
    model: 'note.note',
    id: 148,
    change: (page) => choose(page, 'user_id', 'Ana Lucía Paredes'),
    mine: { user_id: [3, 'Ana Lucía Paredes'] },
    theirs: { memo: '<p>Con sello.</p>', name: 'Con sello.', agreement_state_id: 2, open: false },
  },
};

test('what others have changed shows when the app is seen again', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  const colleague = await Client.of(app.url, 'demo');

  for (const [screen, address, model, id, field] of [
    ['app-project-list', '/app/projects/projects', 'project.project', 64, 'name'],
    ['app-project-view', '/app/projects/project-view/1', 'project.project', 1, 'name'],
    ['app-business-list', '/app/business', 'generic.group', 1, 'name'],
    ['app-business-view', '/app/business/business-view/1', 'generic.group', 1, 'name'],
    ['app-my-generic-groups-config', '/app/genericgroups/my-genericgroups-config', 'generic.group', 1, 'name'],
    ['app-wall-list', '/app/wall/wall-list', 'wall.news', 2, 'content'],
  ] as const) {
    await t.test(address, async () => {
      // The text carries the name of the screen, because three of the rounds write to the same
      // group and a name left from an earlier round must not count.
      const now = `Ahora en ${screen}`;
      await app.open(address);
      await arrived(page, screen);
      await overlayIsGone(page);
      // The write has to come after the screen has read its data, or the new text would show
      // without another look.
      await colleague.call(model, 'write', [[id], { [field]: now }]);
      await lookAgain(page);
      await page.locator(screen).getByText(now).first().waitFor();
    });
  }
});

test('a form follows its record while nothing is typed, under an open sheet too', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/projects/project-edit/1');
  const colleague = await Client.of(app.url, 'demo');
  const rename = (name: string) => colleague.call('project.project', 'write', [[1], { name }]);
  await arrived(page, 'app-project-edit');
  await overlayIsGone(page);

  const manager = page.locator('edit-field[name=user_id] button').first();
  await manager.tap();
  const chosen = await page.locator('ion-modal .option').nth(2).innerText();
  // The name changes while the sheet for the manager is open and nothing has been typed. The form
  // must take it over underneath, without a loading sign and without closing the sheet.
  await rename('Horno nuevo');
  await lookAgain(page);
  assert.equal(await page.locator('ion-loading').count(), 0);
  await pick(page, chosen);
  // Both must hold after the sheet is confirmed: the manager picked here and the name the
  // colleague gave.
  assert.equal(await input(page, 'name').inputValue(), 'Horno nuevo');

  await input(page, 'name').fill('Horno de leña');
  await rename('Horno viejo');
  await lookAgain(page);
  // From the first typed text on, a new look may not replace what is in the form, neither the name
  // nor the manager chosen before.
  assert.equal(await input(page, 'name').inputValue(), 'Horno de leña');
  assert.ok((await manager.innerText()).includes(chosen));
});

test('the word that a message has arrived stays until it is read', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/services');
  await page.locator('service-card:visible .contacto').first().tap();
  await arrived(page, 'app-contact-information');
  await input(page, 'subject').fill('Horario');
  await page.locator('edit-field[name=comment]:visible textarea').fill('¿Abren el lunes?');
  await page.getByRole('button', { name: 'ENVIAR' }).tap();
  const dialog = page.locator('ion-alert', { hasText: 'Solicitud de contacto enviada' });
  await dialog.waitFor();
  // Looking again reloads what is on screen, and this must not carry off the dialog or the page
  // beneath it. The way back to the list is taken by "OK" alone.
  await lookAgain(page);
  assert.match(page.url(), /contact-information/);
  await dialog.getByText('OK').tap();
  await arrived(page, 'app-service-list');
});

test('a view takes no step on what a colleague has made of its record', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/sales/quotations');
  const colleague = await Client.of(app.url, 'demo');
  await page.locator('order-card', { hasText: 'Cotización' }).first().getByLabel('Ver').tap();
  await arrived(page, 'app-quotation-view');
  const name = await title(page).innerText();
  // The card was the first that came, so the id of its order is found through the name in the
  // title.
  const [order] = await stored(app, 'sale.order', [['name', '=', name]], ['order_line']);
  // Hides the imported helper of the same name: here it is the id of the first line of the order.
  const line = (order!['order_line'] as number[])[0]!;
  await page.locator('app-tab-row:visible').getByText('Productos').tap();
  const total = page.locator('ion-footer app-sums:visible .total');
  // Asks the server and not the page, since the point is whether the step was carried out.
  const state = async () => (await stored(app, 'sale.order', [['name', '=', name]], ['state']))[0]!['state'];

  const before = await total.innerText();
  // The first change touches only the text of a line, the second its price and quantity. Either
  // must be enough to refuse the step.
  for (const change of [{ name: 'Sin gluten' }, { price_unit: 1000, product_uom_qty: 7 }]) {
    await action(page, 'Confirmar Venta').tap();
    // Written while the question is open: the person is about to agree to an order that is no
    // longer the one on screen. The app has to notice between the "Ok" and the step.
    await colleague.call('sale.order.line', 'write', [[line], change]);
    await page.locator('ion-alert').getByRole('button', { name: 'Ok' }).tap();
    await page.locator('ion-alert').getByText('ha cambiado').waitFor();
    await agree(page);
    assert.equal(await state(), 'draft');
  }
  // The refusal must also bring the view up to date, so that the next question is asked about the
  // new text and the new total.
  await page.locator('crm-product-list').getByText('Sin gluten').waitFor();
  assert.notEqual(await total.innerText(), before);

  // A comment changes nothing of what one agrees to, though the server stamps the order.
  await action(page, 'Confirmar Venta').tap();
  await colleague.call('sale.order', 'message_post', [[order!['id'] as number]], { body: '¿Ya está?' });
  await agree(page);
  await offers(page, 'Cancelar', 'Bloquear', 'Crear Factura');

  // Locked meanwhile, while the app was put away.
  await colleague.call('sale.order', 'action_done', [[order!['id'] as number]]);
  const reading = await hold(page, '"sale.order","method":"read"');
  await lookAgain(page);
  await reading.asked();
  // While the order is read again the old steps stay in sight but disabled, and no loading sign
  // covers the view.
  assert.ok(await action(page, 'Cancelar').isDisabled());
  assert.equal(await page.locator('ion-loading').count(), 0);
  await reading.release();
  // Locked by the colleague, the order goes from three steps to "Crear Factura".
  await offers(page, 'Crear Factura');
});

test('no step is taken once a colleague has changed the text of a line', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  const colleague = await Client.of(app.url, 'demo');
  // Each round names the field that holds the ids of the lines; the model of the lines is the
  // model of the record with ".line" added, which fits all three.
  for (const [model, id, lines, view, step] of [
    ['purchase.order', 56, 'order_line', '/app/purchases/quotation-view/', 'Confirmar Pedido'],
    ['account.invoice', 90, 'invoice_line_ids', '/app/sales/invoice-view/', 'Validar'],
    ['account.move', 69, 'line_ids', '/app/accounting/entries-view/', 'Contabilizar'],
  ] as const) {
    await t.test(model, async () => {
      const read = async () => (await stored(app, model, [['id', '=', id]], ['state', lines]))[0]!;
      const before = await read();
      await app.open(view + id);
      await action(page, step).tap();
      // Only the text of a line is written. Neither the state nor the list of line ids changes by
      // it, so the app cannot rely on these two to notice it.
      await colleague.call(`${model}.line`, 'write', [[(before[lines] as number[])[0]!], { name: 'Otra cosa' }]);
      await page.locator('ion-alert').getByRole('button', { name: 'Ok' }).tap();
      await page.locator('ion-alert').getByText('ha cambiado').waitFor();
      await agree(page);
      // The ids of the lines are compared and not their texts, so the colleague's new text does
      // not disturb the comparison; a step taken all the same would show in the state.
      assert.deepEqual(await read(), before);
    });
  }
});

test('a card takes no step on what a colleague has made of its record', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/todo/task/reviews');
  const colleague = await Client.of(app.url, 'demo');
  const card = page.locator('todo-review-list record-card').first();
  // The label reads "Ver " followed by the name, so cutting off its first four characters leaves
  // the name by which the record is found.
  const name = (await card.getByLabel(/^Ver/).getAttribute('aria-label'))!.slice('Ver '.length);
  const [review] = await stored(app, 'note.note', [['name', '=', name]], ['name']);
  // Here the write comes before the tap, so the card still shows the old name when its record is
  // to be deleted.
  await colleague.call('note.note', 'write', [[review!['id'] as number], { name: 'Acta corregida' }]);
  await card.getByLabel(/^Eliminar/).tap();
  await page.locator('ion-alert').getByRole('button', { name: 'Eliminar' }).tap();
  await page.locator('ion-alert').getByText('ha cambiado').waitFor();
  await agree(page);
  // The new name in the list shows both that the record was spared and that the list was read
  // again after the notice.
  await page.locator('todo-review-list').getByText('Acta corregida').waitFor();
});

test('a tick on what a colleague has deleted takes it off the list', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/todo/task/tasks');
  const row = page.locator('todo-task-row', { hasText: 'Contar las mesas que prestan' });
  await row.waitFor();
  const colleague = await Client.of(app.url, 'demo');
  // Task 81 is the one in the row above. It is deleted once the row is on screen, so the tick is
  // sent for a record that no longer exists.
  await colleague.call('note.note', 'unlink', [[81]]);
  await row.getByRole('checkbox').tap();
  await agree(page);
  await row.waitFor({ state: 'detached' });
});

test('who saves a form leaves what a colleague has saved meanwhile', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const colleague = await Client.of(app.url, 'demo');
  await app.signIn('demo');
  for (const [kind, { form, model, id, change, mine, theirs }] of Object.entries(shared)) {
    await t.test(kind, async () => {
      // Reads the fields of both sides, since the result has to show what was saved here and what
      // was left alone.
      const read = async () =>
        (await stored(app, model, [['id', '=', id]], [...Object.keys({ ...mine, ...theirs })]))[0]!;
      await app.open(form + id);
      await page.locator('app-form').waitFor();
      await change(page);
      await colleague.call(model, 'write', [[id], theirs]);
      // Read after the colleague's write, so it already holds their values. For the ticket the
      // save may then change the name and nothing else: the user and the description stay as the
      // colleague left them.
      const before = await read();
      await save(page);
      await formIsLeft(page);
      assert.deepEqual(await read(), { ...before, ...mine });
    });
  }
});

test('a line that a colleague has deleted is named, and goes; all else is saved', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const lines = () => stored(app, 'sale.order.line', [['order_id', '=', QUOTATION]], ['name', 'product_uom_qty']);
  await openAs(app, 'demo', `/app/sales/quotation-edit/${QUOTATION}`);
  // The last comparison expects one line to remain, so the quotation must have exactly two.
  const [gone, kept] = await lines();
  // The line that will be deleted is edited as well, so the form holds a change for which there is
  // no record when it is saved.
  for (const { name } of [gone!, kept!]) {
    await page
      .locator('line-card', { hasText: String(name) })
      .getByRole('button', { name: 'Editar' })
      .tap();
    await fill('product_uom_qty', '7')(page);
    await page.locator('line-editor').getByRole('button', { name: 'Guardar' }).tap();
  }
  const colleague = await Client.of(app.url, 'demo');
  await colleague.call('sale.order.line', 'unlink', [[gone!['id'] as number]]);
  // The first save is answered with the name of the lost line. Agreeing takes it out of the form,
  // and the second save stores the rest.
  await save(page);
  await page.locator('ion-alert').getByText(String(gone!['name'])).waitFor();
  await agree(page);
  await save(page);
  await formIsLeft(page);
  // The kept line was read before the edit, so its old quantity is replaced by 7 for the
  // comparison; its id and name must be as before.
  assert.deepEqual(await lines(), [{ ...kept, product_uom_qty: 7 }]);
});

interface Traded {
  form: string;
  line: Values;
  /**
   * The name of the field that holds a line's taxes, which differs between sales and purchases.
   */
  taxes: string;
  partner: [id: number, name: string];
  /** Has other terms, and bears no taxes. */
  mistaken: string;
  /** Whom a colleague chooses meanwhile. */
  theirs: number;
  /**
   * The fields that may follow from the partner. They are read along with him, to see that nothing
   * of the mistaken one is left.
   */
  terms: string[];
}

/**
 * The lines are values for a new record. Inside them, a command that begins with 6 sets the whole
 * list of taxes, here to tax 3 alone. The partners are written out in full because the tests look
 * them up by name in the form.
 */
const traded: Record<string, Traded> = {
  'sale.order': {
    form: '/app/sales/quotation-edit/',
    line: { product_id: 2025, product_uom_qty: 3 },
    taxes: 'tax_id',
    partner: [310, 'Café del Molino Viejo, Av. Doce Álamos s/n, frente al parque, Guayaquil, Ecuador'],
    mistaken: 'Cooperativa Miel de la Ceiba, Callejón del Sapo 9, Centro, Mérida, México',
    theirs: 386,
    terms: ['partner_invoice_id', 'partner_shipping_id', 'pricelist_id', 'payment_term_id', 'fiscal_position_id'],
  },
  'purchase.order': {
    form: '/app/purchases/quotation-edit/',
    line: {
      name: 'Canela',
      product_id: 2040,
      product_qty: 2,
      product_uom: 5,
      price_unit: 4,
      date_planned: '2026-12-01',
      taxes_id: [[6, false, [3]]],
    },
    taxes: 'taxes_id',
    partner: [408, 'Especias El Clavo de Olor'],
    mistaken: 'Vainilla Flor de Totonaca',
    theirs: 407,
    terms: ['currency_id', 'payment_term_id', 'fiscal_position_id'],
  },
};

test('a partner who was chosen by mistake leaves nothing on an order that a colleague gives to another', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const colleague = await Client.of(app.url, 'demo');
  await app.signIn('demo');
  // What the rest leaves in order is the line alone. It is kept there because its own name would
  // hide the imported helper that finds a line on the page.
  for (const [model, { form, taxes, partner, mistaken, theirs, terms, ...order }] of Object.entries(traded)) {
    await t.test(model, async () => {
      const [partner_id, name] = partner;
      const id = (await colleague.call(model, 'create', [
        { partner_id, order_line: [[0, false, order.line]] },
      ])) as number;
      const lines = () => stored(app, `${model}.line`, [['order_id', '=', id]], ['price_unit', taxes]);
      const read = async () => [await stored(app, model, [['id', '=', id]], ['partner_id', ...terms]), await lines()];
      await app.open(form + id);
      await line(page, 'Ca').waitFor();
      // The wrong partner is chosen and then the right one again, so the form has passed through
      // other terms and taxes and stands where it began. None of this may count as a change by the
      // person.
      await find(page, 'partner_id', mistaken);
      await find(page, 'partner_id', name);
      await line(page, 'Ca').getByLabel('Editar').tap();
      // A real change, so that there is something to save. The name of the line is not among the
      // fields compared below, so it may differ afterwards.
      await fill('name', 'Canasta')(page);
      // The command 1 updates the line with this id, and the 6 with an empty list takes all its
      // taxes away. A form that sent back the taxes it had loaded would undo this.
      const untaxed = [1, (await lines())[0]!['id'] as number, { [taxes]: [[6, false, []]] }];
      await colleague.call(model, 'write', [[id], { partner_id: theirs, order_line: [untaxed] }]);
      const before = await read();
      await save(page);
      await formIsLeft(page);
      // Partner, terms, price and taxes must be what the colleague stored, although the form still
      // showed the former partner when it was saved.
      assert.deepEqual(await read(), before);
    });
  }
});

test('a text that a colleague has changed, too, is replaced only if its writer agrees', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const colleague = await Client.of(app.url, 'demo');
  const id = 9;
  const memo = async () => (await stored(app, 'note.note', [['id', '=', id]], ['memo']))[0]!['memo'];
  const question = page.locator('ion-alert', { hasText: 'también ha cambiado' });
  await openAs(app, 'demo', `/app/todo/review-edit/${id}`);
  const text = page.locator('app-rich-text [role=textbox]');
  await text.fill('Se abre a las ocho.');
  // Both have now changed the same field since the form was opened, so neither text may win
  // without a question.
  await colleague.call('note.note', 'write', [[id], { memo: '<p>Se cierra a las dos.</p>' }]);
  await save(page);
  await question.getByText('Se cierra a las dos.').waitFor();
  // A "No" stores nothing and clears nothing: the server keeps the colleague's text, and the
  // editor keeps the typed one.
  await question.getByRole('button', { name: 'No' }).tap();
  assert.equal(await memo(), '<p>Se cierra a las dos.</p>');
  assert.equal(await text.innerText(), 'Se abre a las ocho.');

  // After the refusal the colleague's text is shown at the field, so the writer can join the two.
  await page.locator('edit-field[name=memo]').getByText('Se cierra a las dos.').waitFor();
  await text.fill('Se abre a las ocho. Se cierra a las dos.');
  await save(page);
  // The form is left without a second question, as the writer has already seen the colleague's
  // text.
  await formIsLeft(page);
  assert.match(String(await memo()), /Se abre a las ocho. Se cierra a las dos./);
});

test('a quantity that a colleague has corrected, too, is replaced only if its user agrees', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const colleague = await Client.of(app.url, 'demo');
  // The first line of the quotation; it supplies the id for the colleague's write and afterwards
  // the stored quantity.
  const read = async () =>
    (await stored(app, 'sale.order.line', [['order_id', '=', QUOTATION]], ['name', QUANTITY]))[0]!;
  await openAs(app, 'demo', `/app/sales/quotation-edit/${QUOTATION}`);
  const { id, name } = await read();
  await line(page, String(name)).first().getByRole('button', { name: 'Editar' }).tap();
  await fill(QUANTITY, '7')(page);
  // This "Guardar" belongs to the line editor and puts the 7 into the form only. The server gets
  // it with the save of the form, so the colleague's 9 comes in between.
  await page.locator('line-editor').getByRole('button', { name: 'Guardar' }).tap();
  await colleague.call('sale.order.line', 'write', [[id as number], { [QUANTITY]: 9 }]);
  // The first save is refused, and 9 stays. The second asks again, since a "No" does not settle
  // the matter, and agreeing stores the 7.
  for (const [answer, quantity] of [
    ['No', 9],
    ['Guardar', 7],
  ] as const) {
    await save(page);
    const question = page.locator('ion-alert', { hasText: 'Cantidad pedida: 9' });
    // Looked for within the question, because the form has a button named "Guardar" as well.
    await question.getByRole('button', { name: answer }).tap();
    await question.waitFor({ state: 'detached' });
    assert.equal((await read())[QUANTITY], quantity);
  }
  await formIsLeft(page);
});

test('a partner who was chosen before a colleague took the order on stays off it', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const colleague = await Client.of(app.url, 'demo');
  await app.signIn('demo');
  // Both kinds of order are tried with a step that carries them on and one that cancels them;
  // after either, the partner chosen here comes too late.
  for (const [model, step] of [
    ['sale.order', 'action_confirm'],
    ['sale.order', 'action_cancel'],
    ['purchase.order', 'button_confirm'],
    ['purchase.order', 'button_cancel'],
  ] as const) {
    await t.test(step, async () => {
      // The line is renamed because the helper called line is needed below.
      const { form, line: sold, partner, mistaken } = traded[model]!;
      const values = { partner_id: partner[0], order_line: [[0, false, sold]] };
      const id = (await colleague.call(model, 'create', [values])) as number;
      const read = async () => stored(app, model, [['id', '=', id]], ['partner_id', 'amount_total', 'payment_term_id']);
      await app.open(form + id);
      await line(page, 'Ca').waitFor();
      await find(page, 'partner_id', mistaken);
      // The step is taken after the partner was changed in the form but before the save, so the
      // form was filled in for a draft that has since moved on.
      await colleague.call(model, step, [[id]]);
      const before = await read();
      await save(page);
      await page.locator('ion-alert').getByText('ha cambiado').waitFor();
      await agree(page);
      // Read after the step and again after the refused save: partner, total and payment terms
      // must be those the colleague acted on.
      assert.deepEqual(await read(), before);
    });
  }
});

test('a line that a colleague adds gets the taxes of the partner who is chosen here', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const colleague = await Client.of(app.url, 'demo');
  await app.signIn('demo');
  for (const [model, state] of [
    ['sale.order', 'draft'],
    ['sale.order', 'sent'],
    ['purchase.order', 'draft'],
  ] as const) {
    await t.test(`${model}, ${state}`, async () => {
      // The mistaken partner bears no taxes, so it is easy to see whether his terms reached a
      // line: its list of taxes must be empty.
      const { form, line: sold, taxes, partner, mistaken } = traded[model]!;
      const values = { partner_id: partner[0], order_line: [[0, false, sold]] };
      const id = (await colleague.call(model, 'create', [values])) as number;
      const taxesNow = async () =>
        (await stored(app, `${model}.line`, [['order_id', '=', id]], [taxes])).map((line) => line[taxes]);
      await app.open(form + id);
      await line(page, 'Ca').waitFor();
      await find(page, 'partner_id', mistaken);
      // The command 0 adds a second line like the first. The form was opened before and holds just
      // one, so the save must deal with a line it has not loaded.
      await colleague.call(model, 'write', [[id], { state, order_line: [[0, false, sold]] }]);
      // At least one line must have taxes at this point, or the empty lists at the end would prove
      // nothing.
      assert.notDeepEqual(await taxesNow(), [[], []]);
      await save(page);
      if (state === 'sent') {
        // What has gone on is shown first.
        await agree(page);
        await save(page);
      }
      await formIsLeft(page);
      // One empty list for each line: the one the form had opened with and the one the colleague
      // added.
      assert.deepEqual(await taxesNow(), [[], []]);
    });
  }
});
