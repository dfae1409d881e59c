/*
 * Checks that the sums of sales and purchase orders follow from what is written and not from the
 * order in which it is written, and that agreed prices, dated lists, credits, warnings and units
 * are kept. BILLS and WAYS work as a table: each bill is entered in each way and has to end on the
 * same figures in the form, in the list and in the saved record. Where a test needs a certain
 * record or warning, it writes it straight to the server through Client before the form is opened.
 * A form has to be left, which formIsLeft waits for, before the stored order is looked up.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import type { Values } from '../server/orm/values.ts';
import { type App, openApp, until } from './support/app.ts';
import { act, addLine, find, formIsLeft, line, lineButton } from './support/order-form.ts';
import { button, input } from './support/record-parts.ts';
import { agree, openAs, pickDay, stored } from './support/records.ts';
import { back, lookAgain, text } from './support/walk.ts';

/** An order that costs the same, in whatever order it is written. */
interface Bill {
  /**
   * Each way starts from this list and has to end there, because the next one taps its button for
   * a new order.
   */
  list: string;
  model: string;
  /** One of them bears taxes, the other doesn't. */
  partner: string;
  /**
   * Some ways choose this one first and then replace it, so nothing that it brought to the line
   * may remain.
   */
  wrongPartner: string;
  product: string;
  /**
   * The name of the field, which differs between the two models, and not an amount; the ways fill
   * in the amounts.
   */
  quantity: string;
  /** Of its line; the order's total when missing. */
  subtotal?: string;
  total: string;
  /** What else the form asks for. */
  prepare?: (page: Page) => Promise<unknown>;
  /**
   * Runs from the saved order's view and has to come back to it, as a single step back to the list
   * follows.
   */
  invoice?: (page: Page) => Promise<unknown>;
}

const BILLS: Record<string, Bill> = {
  // 9.80 each, half from 10 pieces on.
  'a quotation': {
    list: '/app/sales/quotations',
    model: 'sale.order',
    partner: 'Talavera Manos de Barro Azul, Av. Mezquite 640, col. Arboledas, Puebla, México',
    wrongPartner: 'Café del Molino Viejo, Av. Doce Álamos s/n, frente al parque, Guayaquil, Ecuador',
    product: 'Café de altura molido 400 g',
    quantity: 'product_uom_qty',
    total: '$58.80',
    // Twelve pieces pass the limit, so 12 × 4.90 = 58.80. The invoice has to repeat that sum.
    invoice: (page) => invoice(page),
  },
  // 15 EUR from 10 kg on, which are 22.93 USD.
  'a purchase': {
    list: '/app/purchases/quotations',
    model: 'purchase.order',
    partner: 'Vainilla Flor de Totonaca',
    wrongPartner: 'Especias El Clavo de Olor',
    product: 'Canela en rama',
    quantity: 'product_qty',
    total: '$275.16',
    // 12 × 22.93 = 275.16. A purchase line also asks for a planned day, which a sales line
    // doesn't.
    prepare: (page) => pickDay(page, 'date_planned'),
  },
  'a purchase with taxes': {
    list: '/app/purchases/quotations',
    model: 'purchase.order',
    partner: 'Especias El Clavo de Olor',
    wrongPartner: 'Vainilla Flor de Totonaca',
    product: 'Canela en rama',
    quantity: 'product_qty',
    subtotal: '$114.00',
    total: '$131.10',
    // 114.00 is 12 × 9.50 before taxes, and the taxes add 17.10 to the order. The line therefore
    // shows another sum than the foot, unlike in the other bills.
    prepare: (page) => pickDay(page, 'date_planned'),
  },
};

/**
 * Whatever the sequence, each way ends with the right partner and 12 of the product, and leaves
 * the saving to the caller. The keys become the names of the subtests.
 */
const WAYS: Record<string, (page: Page, bill: Bill) => Promise<unknown>> = {
  'the partner first': async (page, { partner, product }) => {
    await find(page, 'partner_id', partner);
    await addLine(page, product, '12');
  },
  'the line first': async (page, { partner, product }) => {
    // The line exists before a partner is known, so choosing one afterwards has to price it again.
    await addLine(page, product, '12');
    await find(page, 'partner_id', partner);
  },
  'the line first, its typed price emptied': async (page, { partner, product, quantity }) => {
    await lineButton(page, 'Agregar').tap();
    await find(page, 'product_id', product);
    await input(page, quantity).fill('12');
    // A price is typed and taken out again. The empty field must count as no price of one's own,
    // so that the line ends at the list's price and neither at 5 nor at zero.
    for (const price of ['5', '']) await input(page, 'price_unit').fill(price);
    await lineButton(page, 'Guardar').tap();
    await find(page, 'partner_id', partner);
  },
  'the partner corrected': async (page, { partner, wrongPartner, product }) => {
    await find(page, 'partner_id', wrongPartner);
    await addLine(page, product, '12');
    await find(page, 'partner_id', partner);
  },
  'the partner corrected beside an open line': async (page, { partner, wrongPartner, product, quantity }) => {
    // The partner changes while the line is still open and not yet part of the order, so the new
    // prices have to reach the open line as well.
    await find(page, 'partner_id', wrongPartner);
    await lineButton(page, 'Agregar').tap();
    await input(page, quantity).fill('12');
    await find(page, 'product_id', product);
    await find(page, 'partner_id', partner);
    await lineButton(page, 'Guardar').tap();
  },
  'the quantity last': async (page, { partner, product, quantity }) => {
    // One piece lies below the limits of 10 that two of the bills have, so the correction to 12
    // has to fetch the lower price anew.
    await find(page, 'partner_id', partner);
    await addLine(page, product, '1');
    await line(page, product).getByLabel('Editar').tap();
    await input(page, quantity).fill('12');
    await lineButton(page, 'Guardar').tap();
  },
};

for (const [name, bill] of Object.entries(BILLS)) {
  test(`${name} costs the same, whatever was written first`, async (t) => {
    const app = await openApp(t);
    const { page } = app;
    // Without taxes the line and the order come to the same sum, so the total serves for both.
    const { subtotal = bill.total } = bill;
    await openAs(app, 'demo', bill.list);
    for (const [way, write] of Object.entries(WAYS)) {
      await t.test(way, async () => {
        await button(page, 'Agregar').tap();
        await lineButton(page, 'Agregar').waitFor();
        await write(page, bill);
        // The right sum has to stand in the form before it is saved; the checks after saving then
        // show that the server agrees.
        await line(page, bill.product).getByText(subtotal).waitFor();
        await bill.prepare?.(page);
        await button(page, 'Guardar').tap();
        await formIsLeft(page);

        // This hides the bill's name from the outer loop: here it is the name of the saved order.
        // Orders of the earlier ways show the same total, so only the name tells the cards apart.
        const name = await newest(app, bill.model);
        await page.locator('order-card:visible', { hasText: name }).getByText(bill.total).tap();
        await text(page, 'Productos').tap();
        await line(page, bill.product).getByText(subtotal).waitFor();
        await page.locator('record-view:visible ion-footer').getByText(bill.total).last().waitFor();
        await bill.invoice?.(page);
        await back(page);
      });
    }
  });
}

test('an agreed price and discount stay when a quantity is corrected', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const demo = await Client.of(app.url, 'demo');
  // The agreed price differs from the 9.80 of the list, so a form that prices the line again would
  // show in the sum.
  const agreed = { name: 'Café', product_id: 2025, price_unit: 7.5, discount: 15 };
  // The quantity has to be the first key of each last entry, because the test takes the field to
  // correct from there.
  const cases: [string, string, number, Values][] = [
    ['sale.order', '/app/sales', 383, { product_uom_qty: 2 }],
    ['purchase.order', '/app/purchases', 410, { product_qty: 2, product_uom: 1, date_planned: '2026-12-01' }],
  ];
  await app.signIn('demo');
  for (const [model, area, partner_id, counted] of cases) {
    // In a one2many value of the server's ORM, 0 at the head of the triple creates a new line
    // together with the order.
    const id = await demo.call(model, 'create', [{ partner_id, order_line: [[0, false, { ...agreed, ...counted }]] }]);
    await app.open(`${area}/quotation-view/${String(id)}`);
    await button(page, 'Editar').tap();
    await line(page, 'Café').getByLabel('Editar').tap();
    // Waits until the line's own values are in the form; a quantity typed earlier could meet
    // fields that are still being filled.
    await until(async () => (await input(page, 'discount').inputValue()) === '15');
    await input(page, Object.keys(counted)[0]!).fill('3');
    await lineButton(page, 'Guardar').tap();
    // 3 × 7.50 = 22.50, less 15 percent makes 19.125, which is shown as 19.13.
    await line(page, 'Café').getByText('$19.13').waitFor();
    await button(page, 'Guardar').tap();
    await formIsLeft(page);
    const [saved] = await stored(app, `${model}.line`, [['order_id', '=', id]], ['price_unit', 'discount']);
    assert.deepEqual([saved!['price_unit'], saved!['discount']], [7.5, 15]);
  }
});

test('an older quotation is priced by the list that was valid at its time', async (t) => {
  // There the last hours of a year belong to the next one for the server.
  const app = await openApp(t, { timezone: 'America/Guayaquil' });
  const { page } = app;
  const COFFEE = 'Café de altura molido 400 g';
  const demo = await Client.of(app.url, 'demo');
  // Half the price from 10 pieces on, but only up to the last day of 2025.
  const half = { pricelist_id: 2, min_quantity: 10, percent_price: 50, date_end: '2025-12-31' };
  await demo.call('product.pricelist.item', 'create', [half]);
  await app.signIn('demo');
  // Both lines end at 8.82 a piece: 3 make 26.46 and 12 make 105.84. The first falls from 12 to 3
  // and so loses the half. The second is dated 01:00 on the first of January, which is 20:00 the
  // evening before in Guayaquil; it passes 10 pieces, yet by the server's date the half has ended.
  for (const [date_order, before, now, subtotal] of [
    ['2025-12-20 15:00:00', 12, '3', '$26.46'],
    ['2026-01-01 01:00:00', 3, '12', '$105.84'],
  ] as const) {
    const order_line = [[0, false, { product_id: 2025, product_uom_qty: before }]];
    const id = await demo.call('sale.order', 'create', [{ partner_id: 386, date_order, order_line }]);
    await app.open(`/app/sales/quotation-view/${String(id)}`);
    await button(page, 'Editar').tap();
    await line(page, COFFEE).getByLabel('Editar').tap();
    await input(page, 'product_uom_qty').fill(now);
    await lineButton(page, 'Guardar').tap();
    await line(page, COFFEE).getByText(subtotal).waitFor();
    await button(page, 'Guardar').tap();
    await formIsLeft(page);
  }
});

test('what comes back and what is taken off lower an order, down to a credit', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const [COFFEE, BAGUETTE] = ['Café de altura molido 400 g', 'Baguette tradicional'];
  await openAs(app, 'demo', '/app/sales/quotations');
  await button(page, 'Agregar').tap();
  await lineButton(page, 'Agregar').waitFor();
  await find(page, 'partner_id', BILLS['a quotation']!.partner);
  await addLine(page, BAGUETTE, '-2');
  await line(page, BAGUETTE).getByText('-$2.80').waitFor();
  await lineButton(page, 'Agregar').tap();
  await find(page, 'product_id', COFFEE);
  // Typed with a point for thousands and a comma for decimals, so it has to be read as minus
  // 1250.50.
  await input(page, 'price_unit').fill('-1.250,50');
  await lineButton(page, 'Guardar').tap();
  // The line shows 90 percent of the typed price: 0.9 × 1,250.50 = 1,125.45. Together with the
  // 2.80 for the baguettes that makes the 1,128.25 of the order.
  await line(page, COFFEE).getByText('-$1,125.45').waitFor();
  await button(page, 'Guardar').tap();
  await formIsLeft(page);
  await page.locator('order-card:visible').getByText('-$1,128.25').tap();
  await text(page, 'Productos').tap();
  await line(page, COFFEE).getByText('-$1,250.50').waitFor();
  await page.locator('record-view:visible ion-footer').getByText('-$1,128.25').last().waitFor();
});

test('what the server has to say against a choice is told once, and a blocked one is not taken', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const [COFFEE, BAGUETTE] = ['Café de altura molido 400 g', 'Baguette tradicional'];
  const demo = await Client.of(app.url, 'demo');
  // The server keeps a warning in two fields, the kind and the text; sale_warn goes with
  // sale_warn_msg, for instance.
  const note = (model: string, id: number, field: string, kind: string, message: string) =>
    demo.call(model, 'write', [[id], { [field]: kind, [`${field}_msg`]: message }]);
  // The tags belong to the text and have to appear literally, which the comparison further down
  // checks.
  await note('product.product', 2025, 'sale_line_warn', 'warning', 'Quedan <b>pocas</b>');
  await note('res.partner', 386, 'sale_warn', 'block', 'No paga');
  // Compares the headings and texts of all alerts that are open, so a second alert fails the check
  // just as a wrong word does. It closes the alert at the end, since an open one would cover the
  // next step.
  const isTold = async (...words: string[]) => {
    await until(async () => (await page.locator('ion-alert').count()) > 0);
    assert.deepEqual(await page.locator('ion-alert :is(h2, .alert-message)').allInnerTexts(), words);
    await agree(page);
  };
  await note('res.partner', 310, 'sale_warn', 'warning', 'Paga tarde');
  await openAs(app, 'demo', '/app/sales/quotation-add;opportunity=97');
  await isTold('Advertencia para Café del Molino Viejo', 'Paga tarde');
  await lookAgain(page);
  // Coming back to the form must not repeat the warning that was already confirmed.
  assert.equal(await page.locator('ion-alert').count(), 0);

  await app.open('/app/sales/quotations');
  await button(page, 'Agregar').tap();
  await lineButton(page, 'Agregar').tap();
  // The first question fails, and its user goes on.
  await app.server('fail', { match: 'sale.order.line.onchange', how: '500' });
  await find(page, 'product_id', COFFEE);
  // Typed between the failed question and its repetition. The line is found by this text later, so
  // the repeated answer must not overwrite it.
  await page.locator('edit-field[name=name] textarea').fill('Café');
  await page.locator('edit-field[name=product_id]').getByText('Reintentar').tap();
  await isTold(`Advertencia para ${COFFEE}`, 'Quedan <b>pocas</b>');
  await lineButton(page, 'Guardar').tap();
  await line(page, 'Café').waitFor();

  await find(page, 'partner_id', 'Cooperativa Miel de la Ceiba, Callejón del Sapo 9, Centro, Mérida, México');
  await isTold('Advertencia para Cooperativa Miel de la Ceiba', 'No paga');
  await button(page, 'Guardar').tap();
  // The blocked customer was told but not taken, so the field is empty and the save is refused.
  await page.getByText('El campo Cliente es obligatorio').waitFor();
  await find(page, 'partner_id', BILLS['a quotation']!.partner);

  await note('product.product', 2005, 'sale_line_warn', 'block', 'Retirado');
  await lineButton(page, 'Agregar').tap();
  await find(page, 'product_id', BAGUETTE);
  await isTold(`Advertencia para ${BAGUETTE}`, 'Retirado');
  await button(page, 'Guardar').tap();
  // The same rule inside an open line: saving the order complains about the line's missing
  // product.
  await page.getByText('El campo Producto es obligatorio').waitFor();
});

test("a purchase line is priced in its own unit, and keeps nothing of a former vendor's price", async (t) => {
  const app = await openApp(t);
  const { page } = app;
  // SAVED is the text of the line that is already stored. It differs from CINNAMON so that the two
  // lines can be told apart.
  const [CINNAMON, SAVED, POUND] = ['Canela en rama', 'Rajas de canela', 5];
  const demo = await Client.of(app.url, 'demo');
  const bought = {
    name: SAVED,
    product_id: 2040,
    product_qty: 2,
    product_uom: POUND,
    price_unit: 4.28,
    date_planned: '2026-12-01',
  };
  const id = await demo.call('purchase.order', 'create', [{ partner_id: 408, order_line: [[0, false, bought]] }]);
  await openAs(app, 'demo', `/app/purchases/quotation-view/${String(id)}`);
  await button(page, 'Editar').tap();
  await line(page, SAVED).getByLabel('Editar').tap();
  // The price per pound has to stay: 12 × 4.28 = 51.36, whereas the price of a kilo would make
  // 114.00.
  await input(page, 'product_qty').fill('12');
  await lineButton(page, 'Guardar').tap();
  // A kilo costs 9.50.
  await line(page, SAVED).getByText('$51.36').waitFor();

  // A new line takes the kilo and its price: 3 × 9.50 = 28.50.
  await addLine(page, CINNAMON, '3');
  await line(page, CINNAMON).getByText('$28.50').waitFor();
  await find(page, 'partner_id', 'Importadora de Moldes Silimolde');
  // The sum came from the former vendor's price and has to vanish with that vendor, even though
  // the product and quantity stay.
  await line(page, CINNAMON).getByText('$28.50').waitFor({ state: 'detached' });
});

/**
 * The highest id is taken as the newest order, and its name is returned because the cards show it.
 * At least one order has to be stored, so this is called after a save.
 */
async function newest(app: App, model: string): Promise<string> {
  const orders = await stored(app, model, [], ['name']);
  return String(orders.sort((one, other) => Number(other['id']) - Number(one['id']))[0]!['name']);
}

/**
 * Expects the order's view on the screen. The count in the button's label shows that exactly one
 * invoice was made, and the step back at the end returns to the order, where the caller goes on.
 */
async function invoice(page: Page): Promise<void> {
  await act(page, 'Confirmar Venta');
  await act(page, 'Crear Factura');
  await text(page, 'Información').tap();
  await button(page, 'Facturas: 1').tap();
  await page.locator('invoice-card:visible').getByText('$58.80').waitFor();
  await back(page);
}
