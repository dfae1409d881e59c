/*
 * Drives the app's pages through sales and purchase orders and compares what they show with what
 * the server has stored. A test opens an app with openApp, signs a user in on a page, works the
 * form through the support helpers, then reads records with stored or recorded calls with callsOf.
 * Trouble is arranged before the tap that meets it: app.server makes a matching call fail, and
 * hold keeps a request back until release. The last test's subtests share one app, and those on
 * order lines also share one order, so they depend on running in sequence.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Client } from '../server/http/client.ts';
import { toIds, type Value, type Values } from '../server/orm/values.ts';
import { type App, openApp, until } from './support/app.ts';
import { act, addLine, find, formIsLeft, line, lineButton } from './support/order-form.ts';
import { action, badge, button, input, offers, row } from './support/record-parts.ts';
import { agree, arrived, callsOf, choose, chooseInToolbar, hold, openAs, pickDay, stored } from './support/records.ts';
import { tapTwice, text, uncover } from './support/walk.ts';

/**
 * These names serve both to search for the product and to find its line in the form, so a line
 * whose description is changed is no longer found by them.
 */
const COFFEE = 'Café de altura molido 400 g';
const BREAD = 'Pan de agua (funda de 10)';
/** A quotation with an archived tax, a withholding and a product that is no longer sold; a request without a date. */
const ODD = 61;

/**
 * Rounds to two decimals and groups thousands, so 1234.5 becomes $1,234.50. The rounding also
 * hides the float error of a sum built by adding amounts.
 */
const money = (amount: Value) => Number(amount).toLocaleString('en-US', { style: 'currency', currency: 'USD' });
/**
 * Turns the stored order of year, month, day into the displayed one: 2024-03-05 becomes
 * 05/03/2024.
 */
const shownDay = (day: string) => day.split('-').reverse().join('/');

const storedLines = (app: App, fields: string[]) => stored(app, 'sale.order.line', [['order_id', '=', ODD]], fields);
/**
 * Takes the second element of the latest recorded write, which holds the values sent. It throws
 * when the model had no write, so call it after a save that reached the server.
 */
const lastWrite = async (app: App, model: string) => (await callsOf(app, model, 'write')).at(-1)![1] as Values;

test('an opportunity gets a quotation, which is confirmed and invoiced once', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const quotations = () => stored(app, 'sale.order', [['opportunity_id', '=', 97]], ['name', 'amount_total']);
  // The list is taken before the new quotation is made, because the difference between the two
  // readings is what identifies it later.
  const before = await quotations();
  await openAs(app, 'demo', '/app/sales/opportunity-view/97');
  await act(page, 'Nueva Cotización');
  await page.locator('edit-field[name=partner_id]').getByText('Café del Molino Viejo').waitFor();
  await addLine(page, COFFEE, '2');
  await addLine(page, BREAD, '3');
  await line(page, COFFEE).getByText('IVA 15 % en ventas').waitFor();
  await line(page, COFFEE).getByLabel('Editar').tap();
  // Ten units at half price come to 49.00, which puts the list price at 9.80. The 15 % tax adds
  // 7.35, giving the 56.35 expected below for the quotation and again for its invoice.
  await input(page, 'product_uom_qty').fill('10');
  await input(page, 'discount').fill('50');
  await lineButton(page, 'Guardar').tap();
  // The last button of a line removes it. The bread therefore must not count in the total, and one
  // line card is expected afterwards.
  await line(page, BREAD).getByRole('button').last().tap();
  // Two taps must still make one quotation: the list compared below holds a single amount, so a
  // second order would fail it.
  await tapTwice(button(page, 'Guardar'));

  await page.getByLabel(new RegExp(`^Cotizaci.*: ${before.length + 1}$`)).tap();
  // Keeps the quotations whose id was not there before. The id comes along with the records
  // although the requested fields don't name it.
  const made = (await quotations()).filter(({ id }) => !toIds(before.map((old) => old['id'])).includes(id as number));
  assert.deepEqual(
    made.map((order) => order['amount_total']),
    [56.35],
  );
  await page.locator('order-card').getByText(String(made[0]['name'])).tap();
  await text(page, 'Productos').tap();
  await line(page, COFFEE).getByText('$49.00').waitFor();
  assert.equal(await page.locator('line-card:visible').count(), 1);
  const sums = page.locator('app-quotation-view ion-footer dd');
  assert.deepEqual(await sums.allInnerTexts(), ['$49.00', '$7.35', '$0.00', '$56.35']);

  await act(page, 'Cancelar');
  await offers(page, 'Cambiarlo a Solicitud');
  await act(page, 'Cambiarlo a Solicitud');
  await offers(page, 'Confirmar Venta', 'Cancelar');
  await act(page, 'Confirmar Venta');
  await offers(page, 'Cancelar', 'Bloquear', 'Crear Factura');
  // The failure has to be set before the tap, since it hits the read that comes ahead of
  // create_invoices. The later check for an empty list of calls shows that nothing was invoiced on
  // the failed attempt.
  await app.server('fail', { match: 'sale.advance.payment.inv.search_read', how: 'false' });
  await action(page, 'Crear Factura').tap();
  await page.locator('ion-alert').getByRole('button', { name: 'Ok' }).tap();
  await page.locator('ion-alert').getByText('Error al cargar').waitFor();
  // The confirmation and the error can be on the page together for a moment. Waiting for a single
  // alert leaves the error as the one that agree answers.
  await until(async () => (await page.locator('ion-alert').count()) === 1);
  await agree(page);
  assert.deepEqual(await callsOf(app, 'sale.advance.payment.inv', 'create_invoices'), []);
  // The failure is spent by now, so this attempt goes through. Tapped twice, it must still leave
  // one invoice, and Crear Factura is then missing from the offered actions.
  await tapTwice(action(page, 'Crear Factura'));
  await agree(page);
  await offers(page, 'Cancelar', 'Bloquear');
  const invoices = await stored(app, 'account.invoice', [['origin', '=', made[0]['name']]], ['amount_total']);
  assert.deepEqual(
    invoices.map((invoice) => invoice['amount_total']),
    [56.35],
  );

  // A confirmed order keeps its customer, and the server its lines.
  await button(page, 'Editar').tap();
  await page.locator('edit-field[name=confirmation_date] button:disabled').waitFor();
  assert.ok(await page.locator('edit-field[name=partner_id] button').isDisabled());
  await line(page, COFFEE).getByRole('button').last().tap();
  await button(page, 'Guardar').tap();
  await page.locator('ion-alert').getByText('No se pueden eliminar líneas').waitFor();
  // The server refused the deletion, so the line has to be back in the form once the message is
  // dismissed.
  await agree(page);
  await line(page, COFFEE).waitFor();
  await page.locator('record-edit app-back-btn button').tap();
  await formIsLeft(page);

  await text(page, 'Información').tap();
  await button(page, 'Facturas: 1').tap();
  await page.waitForURL(`**/app/sales/invoices;dataid=${made[0]['id']}`);
});

test('another customer and other products bring all that is theirs, down to the invoice', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const [ROLLS, CAKE] = ['Pan de hamburguesa con ajonjolí (docena)', 'Torta de chocolate y mora'];
  const luis = await Client.of(app.url, 'luis');
  // The triple starting with 0 is the command that creates a line from the values in its third
  // place. The two products are the coffee and the Torta de tres leches, three of each.
  const order_line = [2025, 2014].map((product_id) => [0, false, { product_id, product_uom_qty: 3 }]);
  const id = await luis.call('sale.order', 'create', [{ partner_id: 310, fiscal_position_id: 1, order_line }]);
  await openAs(app, 'demo', `/app/sales/quotation-view/${String(id)}`);
  await button(page, 'Editar').tap();

  // The customer's answer fails at first: the order waits for it. Then saved lines keep their prices, but not the taxes.
  await app.server('fail', { match: 'sale.order.onchange', how: '500' });
  await find(page, 'partner_id', 'Cooperativa Miel de la Ceiba, Callejón del Sapo 9, Centro, Mérida, México');
  // Saving while the customer's values are still owed must leave the form open. If it closed,
  // there would be no Reintentar to tap on the next line.
  await button(page, 'Guardar').tap();
  await page.locator('edit-field[name=partner_id]').getByText('Reintentar').tap();
  // This term comes from the new customer, and its seven days are checked again at the end as the
  // gap between the invoice's two dates.
  await page.locator('edit-field[name=payment_term_id]').getByText('7 días').waitFor();
  await addLine(page, ROLLS, '2');
  await line(page, ROLLS).getByText('2 Docena(s)').waitFor();

  // So does the product's: nothing of the former one stays on its line.
  await line(page, COFFEE).getByLabel('Editar').tap();
  await app.server('fail', { match: 'sale.order.line.onchange', how: '500' });
  await find(page, 'product_id', CAKE);
  const retry = page.locator('edit-field[name=product_id]').getByText('Reintentar');
  await retry.waitFor();
  // Price and description must be empty while the new product's answer is owed. Had the coffee's
  // values stayed, the line could be saved as a cake at the price of coffee.
  assert.deepEqual(
    [await input(page, 'price_unit').inputValue(), await page.locator('edit-field[name=name] textarea').inputValue()],
    ['', ''],
  );
  await retry.tap();
  // The price arrives after the field is there, so the value is polled. Saving the line earlier
  // would run ahead of the answer that fills it.
  await until(async () => (await input(page, 'price_unit').inputValue()) === '22.05');
  await lineButton(page, 'Guardar').tap();
  await button(page, 'Guardar').tap();
  await formIsLeft(page);
  await act(page, 'Confirmar Venta');
  await action(page, 'Crear Factura').tap();
  await agree(page);
  await button(page, 'Facturas: 1').tap();
  await page.locator('invoice-card:visible').tap();
  await act(page, 'Validar');
  await badge(page, 'Abierto').waitFor();

  const [invoice] = await stored(
    app,
    'account.invoice',
    [['partner_id', '=', 473]],
    ['partner_id', 'date_invoice', 'date_due', 'amount_tax'],
  );
  const { partner_id, date_invoice, date_due, amount_tax } = invoice!;
  // A link to another record is read as a pair of id and name. The zero tax agrees with the empty
  // tax lists of the invoice lines below.
  assert.deepEqual([partner_id, amount_tax], [[473, 'Irene Jaramillo Villavicencio'], 0]);
  // Divides by the milliseconds of a day. Dates without a time are parsed as UTC, so a clock
  // change between them can't make the result a fraction.
  assert.equal((Date.parse(String(date_due)) - Date.parse(String(date_invoice))) / 86_400_000, 7);
  const lines = await stored(
    app,
    'account.invoice.line',
    [['invoice_id', '=', invoice!['id']]],
    ['name', 'quantity', 'price_unit', 'uom_id', 'invoice_line_tax_ids'],
  );
  // The id is dropped because it isn't known beforehand. Object.values follows the order of the
  // keys, so the expected rows are written in the order of the requested fields.
  assert.deepEqual(
    lines.map(({ id: _, ...values }) => Object.values(values)),
    [
      [CAKE, 3, 22.05, [1, 'Unidad(es)'], []],
      ['Torta de tres leches (20 porciones)', 3, 28, [1, 'Unidad(es)'], []],
      [ROLLS, 2, 3.78, [2, 'Docena(s)'], []],
    ],
  );
});

test('the lines that are saved are those that the form showed', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.server('fail', { match: 'sale.order.line.read', how: '500' });
  await openAs(app, 'luis', `/app/sales/quotation-view/${ODD}`);
  await text(page, 'Productos').tap();
  // The hold comes before the retry, as the retry is what asks for the tax names. While they are
  // held, the line is already shown, with -- in place of the name.
  const names = await hold(page, 'account.tax', 'name_get');
  await text(page, 'Reintentar').tap();
  await line(page, COFFEE).getByText('--').waitFor();
  await names.release();
  await line(page, COFFEE).getByText('IVA 12 % en ventas (tarifa anterior)').waitFor();

  // What the choices lack stays on a line that is opened and saved.
  const fields = ['name', 'product_id', 'tax_id', 'price_subtotal', 'supervisory'];
  // Taken before any edit, this is the measure for the whole first half: opening and saving lines
  // unchanged must leave the stored ones equal to it.
  const before = await storedLines(app, fields);
  await button(page, 'Editar').tap();
  await lineButton(page, 'Agregar').waitFor();
  for (const { name } of before) {
    await line(page, String(name)).getByLabel('Editar').tap();
    await lineButton(page, 'Guardar').tap();
  }
  await line(page, BREAD).getByText('IVA 0 % en ventas, Retención renta 1 % en ventas').waitFor();
  await choose(page, 'payment_term_id', '15 días');
  await button(page, 'Guardar').tap();
  await formIsLeft(page);
  // The write carries the changed term and the id, and no order lines, although every line was
  // opened and saved in the form.
  assert.deepEqual(await lastWrite(app, 'sale.order'), { id: ODD, payment_term_id: 3 });
  assert.deepEqual(await storedLines(app, fields), before);

  // An open line that isn't complete holds the order back; a slow answer prices no other product.
  await button(page, 'Editar').tap();
  await lineButton(page, 'Agregar').waitFor();
  await line(page, COFFEE).getByRole('button').last().tap();
  await lineButton(page, 'Agregar').tap();
  await button(page, 'Guardar').tap();
  await page.getByText('El campo Producto es obligatorio').waitFor();
  // Holds back the answer for the coffee while a second product is chosen. The price of 0.35 is
  // awaited before the release, so the coffee's answer surely comes last, and must not overwrite
  // it.
  const slow = await hold(page, 'onchange');
  await find(page, 'product_id', COFFEE);
  await slow.asked();
  await find(page, 'product_id', 'Pan enrollado con queso');
  await until(async () => (await input(page, 'price_unit').inputValue()) === '0.35');
  await slow.release();
  await page.locator('edit-field[name=name] textarea').fill('Cuerda');
  // The comma is the decimal sign here; the saved line is later shown as 2.5.
  await input(page, 'product_uom_qty').fill('2,5');

  // The order's save takes the open line along; a refusal keeps it.
  await app.server('fail', { match: 'sale.order.write', how: '500' });
  // The line's own Guardar isn't tapped: this save has to include the line that is still open. The
  // first attempt meets the failure, and the second must still have the line to send.
  await button(page, 'Guardar').tap();
  await agree(page);
  await button(page, 'Guardar').tap();
  await formIsLeft(page);
  await line(page, 'Cuerda').getByText('2.5 Unidad(es)').waitFor();
  // The coffee is the first stored line and was deleted above, so the rest are the ones kept. Both
  // lists are sorted before comparing, which leaves the order on the page out of the check.
  const kept = before.slice(1).map(({ name }) => name);
  assert.deepEqual((await page.locator('line-card:visible h3').allInnerTexts()).sort(), [...kept, 'Cuerda'].sort());
  const added = (await storedLines(app, ['name', 'price_unit', 'tax_id'])).find(({ name }) => name === 'Cuerda')!;
  assert.deepEqual([added['price_unit'], added['tax_id']], [0.35, [2]]);
});

// One zone lies behind UTC and the other ahead of it. A day that passes through midnight UTC would
// slip to the day before in Bogotá, while local midnight in Shanghai falls on the previous day in
// UTC.
for (const timezone of ['America/Bogota', 'Asia/Shanghai']) {
  test(`a request is written, confirmed, locked and unlocked, in ${timezone}`, async (t) => {
    const app = await openApp(t, { timezone });
    const { page } = app;
    await openAs(app, 'marta', '/app/purchases');
    await text(page, 'Solicitudes de Cotización').tap();
    await button(page, 'Agregar').tap();
    await page.locator('edit-field[name=company_id]').getByText('Espiga').waitFor();
    await find(page, 'partner_id', 'Café del Molino Viejo');
    // This vendor has no price for it, so somebody must name one.
    await lineButton(page, 'Agregar').tap();
    await find(page, 'product_id', COFFEE);
    await input(page, 'product_qty').fill('5');
    await lineButton(page, 'Guardar').tap();
    await page.getByText('El campo Precio unitario es obligatorio').waitFor();
    await input(page, 'price_unit').fill('6.1');
    await lineButton(page, 'Guardar').tap();
    // Five at 6.10 make 30.50. With 15 % on top that is 35.075, the $35.08 by which the order's
    // card is found after saving.
    await line(page, COFFEE).getByText('$30.50').waitFor();
    await button(page, 'Guardar').tap();
    await page.getByText('El campo Fecha prevista es obligatorio').waitFor();
    const day = await pickDay(page, 'date_planned');
    const shown = shownDay(day);
    // The day was picked on the order, yet the line must show it too.
    await line(page, COFFEE).getByText(shown, { exact: true }).waitFor();
    await button(page, 'Guardar').tap();
    await formIsLeft(page);
    await page.locator('order-card', { hasText: 'Café del Molino Viejo' }).getByText('$35.08').tap();
    await row(page, 'Fecha prevista').getByText(shown, { exact: true }).waitFor();

    await button(page, 'Editar').tap();
    await page.locator('edit-field[name=date_planned]').getByText(shown).waitFor();
    await line(page, COFFEE).getByText(shown, { exact: true }).waitFor();
    await input(page, 'partner_ref').fill('COT-1');
    await button(page, 'Guardar').tap();
    await formIsLeft(page);
    await text(page, 'COT-1').waitFor();
    const { id, ...written } = await lastWrite(app, 'purchase.order');
    // Just the changed reference is sent. Had loading the form altered the planned date in this
    // time zone, date_planned would appear among the written values.
    assert.deepEqual([typeof id, written], ['number', { partner_ref: 'COT-1' }]);

    await act(page, 'Confirmar Pedido');
    await offers(page, 'Cancelar', 'Bloquear');
    await act(page, 'Bloquear');
    await offers(page, 'Desbloquear');
    await act(page, 'Desbloquear');
    await badge(page, 'Pedido de compra').waitFor();
  });
}

test('a request without a planned date is held back; the list of orders sums all that matches', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const hint = page.getByText('El campo Fecha prevista es obligatorio');
  await openAs(app, 'marta', '/app/purchases/quotations');
  await page.locator('order-card').getByText('PC00328').tap();
  await text(page, 'Productos').tap();
  await act(page, 'Confirmar Pedido');
  await hint.waitFor();
  // The missing date is caught before the server is asked, so there must be no call to confirm,
  // not even a refused one.
  assert.deepEqual(await callsOf(app, 'purchase.order', 'button_confirm'), []);
  // Paging to another record has to take the hint away, as it belongs to the request that was
  // left. The way back must then show PC00328 again before it is edited.
  await page.locator('.view-pager:visible button').last().tap();
  await hint.waitFor({ state: 'detached' });
  await page.locator('.view-pager:visible button').first().tap();
  await page.locator('.view-title').getByText('PC00328').waitFor();
  await button(page, 'Editar').tap();
  const day = await pickDay(page, 'date_planned');
  await button(page, 'Guardar').tap();
  await formIsLeft(page);
  await row(page, 'Fecha prevista').getByText(shownDay(day)).waitFor();
  await act(page, 'Confirmar Pedido');
  await badge(page, 'Para aprobar').waitFor();

  await app.open('/app/purchases/orders');
  await page.locator('app-order-list order-card').first().waitFor();
  await chooseInToolbar(page, 'Filtrar', 'Para Aprobar');
  // The total is added up from the server's records, not from the cards on the page, so a footer
  // that summed just the loaded cards would differ when more orders match.
  const waiting = await stored(app, 'purchase.order', [['state', '=', 'to approve']], ['amount_total']);
  const total = waiting.reduce((sum, order) => sum + Number(order['amount_total']), 0);
  await page.locator('.foot-totals:visible').getByText(money(total)).waitFor();
  await page.locator('order-card:visible', { hasText: 'PC00328' }).getByLabel('Editar').tap();
  await page.locator('app-order-edit edit-field[name=date_planned] button:disabled').waitFor();
  await page.locator('record-edit app-back-btn button').tap();
  await formIsLeft(page);
  await button(page, 'Agregar').tap();
  await page.locator('edit-field[name=company_id]').getByText('Espiga').waitFor();
  // The company is filled in by itself, but the rest of the new order is empty, so saving must
  // stop with the message about missing fields.
  await button(page, 'Guardar').tap();
  await page.locator('ion-alert').getByText('Faltan campos por llenar').waitFor();
});

test('a save whose answer is lost is neither lost nor made twice', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const luis = await Client.of(app.url, 'luis');
  const lines = [2025, 2014].map((product_id) => [0, false, { product_id, product_uom_qty: 3 }]);
  const id = await luis.call('sale.order', 'create', [{ partner_id: 310, order_line: lines }]);
  const quantities = async () => {
    const held = await stored(app, 'sale.order.line', [['order_id', '=', id]], ['product_uom_qty']);
    return held.map((one) => one['product_uom_qty']);
  };
  /** Saves, and cuts the line once the server has done its part, or before it hears of anything. */
  const saveAndLose = async (isDone: boolean, ...parts: string[]) => {
    // The request has to be held before Guardar is tapped, or it could be answered before there is
    // anything to cut.
    const save = await hold(page, ...parts);
    await button(page, 'Guardar').tap();
    await save.release(async (route) => {
      // Fetching lets the server carry out the save, and aborting then hides the answer from the
      // page. Without the fetch the server never receives the request, yet the page sees the same
      // failure in both cases.
      if (isDone) await route.fetch();
      await route.abort();
    });
    await agree(page);
  };
  const CAKE = 'Torta de tres leches (20 porciones)';
  await openAs(app, 'demo', `/app/sales/quotation-view/${String(id)}`);
  // The expected quantities build on one another: the order starts as 3 and 3, gains a 7, has it
  // changed to 8, then loses the cake and keeps 3 and 8. Reordering the entries breaks them.
  const edits: [string, () => Promise<unknown>, number[]][] = [
    ['an added line', () => addLine(page, BREAD, '7'), [3, 3, 7]],
    [
      'a changed line',
      async () => {
        await line(page, BREAD).getByLabel('Editar').tap();
        await input(page, 'product_uom_qty').fill('8');
        await lineButton(page, 'Guardar').tap();
      },
      [3, 3, 8],
    ],
    ['a deleted line', () => line(page, CAKE).getByRole('button').last().tap(), [3, 8]],
  ];
  for (const [name, edit, expected] of edits) {
    await t.test(name, async () => {
      await button(page, 'Editar').tap();
      await line(page, COFFEE).waitFor();
      await edit();
      // The quotes belong to the matched text: with them, sale.order is not found inside the
      // longer name sale.order.line.
      await saveAndLose(true, '"sale.order"', '"write"');
      assert.deepEqual(await quantities(), expected);
      // The form is still open after the lost answer, so the same edit is saved again. Equal
      // quantities before and after show that it wasn't applied twice.
      await button(page, 'Guardar').tap();
      await formIsLeft(page);
      assert.deepEqual(await quantities(), expected);
    });
  }

  await t.test('a line that was changed again since', async () => {
    await button(page, 'Editar').tap();
    await line(page, COFFEE).waitFor();
    await addLine(page, CAKE, '1');
    await saveAndLose(true, '"sale.order"', '"write"');
    await line(page, CAKE).getByLabel('Editar').tap();
    await input(page, 'product_uom_qty').fill('2');
    // The cake is already stored with 1 when it is changed to 2. The second save has to update
    // that line: a result of 3, 8, 1, 2 would mean it was added again.
    await button(page, 'Guardar').tap();
    await formIsLeft(page);
    assert.deepEqual(await quantities(), [3, 8, 2]);
  });

  await t.test('an added line to which one returns stands there once, and is gone when it is deleted', async () => {
    const BAGUETTE = 'Baguette tradicional';
    await button(page, 'Editar').tap();
    await line(page, COFFEE).waitFor();
    await addLine(page, BAGUETTE, '5');
    await saveAndLose(true, '"sale.order"', '"write"');
    await choose(page, 'payment_term_id', '7 días');
    await page.locator('.tab-bar').getByText('Servicios').tap();
    await arrived(page, 'app-service-list');
    await page.goBack();
    await line(page, COFFEE).waitFor();
    // After leaving and returning, the baguette could come both from the unsaved form and from the
    // server, which already has it. It must show once, and deleting it must also remove the stored
    // one.
    assert.equal(await line(page, BAGUETTE).count(), 1);
    await line(page, BAGUETTE).getByRole('button').last().tap();
    await button(page, 'Guardar').tap();
    await formIsLeft(page);
    assert.deepEqual(await quantities(), [3, 8, 2]);
  });

  const payments = () => stored(app, 'account.payment', [['amount', '=', 1055.5]], ['id']);
  const enterPayment = async () => {
    await app.open('/app/sales/payment-add');
    await find(page, 'partner_id', 'Café del Molino Viejo');
    await choose(page, 'journal_id', 'Caja');
    // The point groups thousands and the comma marks the decimals, so this is the 1055.5 that
    // payments looks for.
    await input(page, 'amount').fill('1.055,50');
  };
  const saveAgain = async () => {
    await button(page, 'Guardar').tap();
    await page.locator('ion-alert').getByText('¿Guardar una vez más?').waitFor();
    await agree(page);
  };
  // If the server had made the payment, a plain second save must close the form without another.
  // If it had not, the user is asked before it is sent again. Either way the count rises by one.
  for (const isDone of [true, false]) {
    await t.test(isDone ? 'a new record' : 'one that never came', async () => {
      const before = (await payments()).length;
      await enterPayment();
      await saveAndLose(isDone, '"account.payment"', '"create"');
      if (isDone) await button(page, 'Guardar').tap();
      else await saveAgain();
      await formIsLeft(page);
      assert.equal((await payments()).length, before + 1);
    });
  }

  await t.test('one that never came, although another like it was saved since it was begun', async () => {
    const before = (await payments()).length;
    await enterPayment();
    // This first payment is held on its way while a second, identical one is entered. It must be
    // released before saveAndLose sets its own hold on the same call.
    const other = await hold(page, '"account.payment"', '"create"');
    await button(page, 'Guardar').tap();
    await other.asked();
    await uncover(page);
    await page.locator('.tab-bar').getByText('Servicios').tap();
    await arrived(page, 'app-service-list');
    await enterPayment();
    await other.release();
    await saveAndLose(false, '"account.payment"', '"create"');
    await saveAgain();
    await formIsLeft(page);
    // Both payments must exist. With one, the second would have been taken for the first, which
    // has the same customer, journal and amount and was stored after the second form was filled
    // in.
    assert.equal((await payments()).length, before + 2);
  });
});
