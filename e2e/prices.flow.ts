import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import { type App, openApp } from './support/app.ts';
import { act, addLine, find, formIsLeft, line, lineButton } from './support/order-form.ts';
import { button, input } from './support/record-parts.ts';
import { openAs, pickDay, stored } from './support/records.ts';
import { back, text } from './support/walk.ts';

/** An order that costs the same, in whatever order it is written. */
interface Bill {
  list: string;
  model: string;
  /** Bears no taxes; the other one does. */
  partner: string;
  wrongPartner: string;
  product: string;
  quantity: string;
  total: string;
  /** What else the form asks for. */
  prepare?: (page: Page) => Promise<unknown>;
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
    prepare: (page) => pickDay(page, 'date_planned'),
  },
};

const WAYS: Record<string, (page: Page, bill: Bill) => Promise<unknown>> = {
  'the partner first': async (page, { partner, product }) => {
    await find(page, 'partner_id', partner);
    await addLine(page, product, '12');
  },
  'the line first': async (page, { partner, product }) => {
    await addLine(page, product, '12');
    await find(page, 'partner_id', partner);
  },
  'the partner corrected': async (page, { partner, wrongPartner, product }) => {
    await find(page, 'partner_id', wrongPartner);
    await addLine(page, product, '12');
    await find(page, 'partner_id', partner);
  },
  'the partner corrected beside an open line': async (page, { partner, wrongPartner, product, quantity }) => {
    await find(page, 'partner_id', wrongPartner);
    await lineButton(page, 'Agregar').tap();
    await find(page, 'product_id', product);
    await input(page, quantity).fill('12');
    await find(page, 'partner_id', partner);
    await lineButton(page, 'Guardar').tap();
  },
  'the quantity last': async (page, { partner, product, quantity }) => {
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
    await openAs(app, 'demo', bill.list);
    for (const [way, write] of Object.entries(WAYS)) {
      await t.test(way, async () => {
        await button(page, 'Agregar').tap();
        await lineButton(page, 'Agregar').waitFor();
        await write(page, bill);
        await line(page, bill.product).getByText(bill.total).waitFor();
        await bill.prepare?.(page);
        await button(page, 'Guardar').tap();
        await formIsLeft(page);

        const name = await newest(app, bill.model);
        await page.locator('order-card:visible', { hasText: name }).getByText(bill.total).tap();
        await text(page, 'Productos').tap();
        await line(page, bill.product).getByText(bill.total).waitFor();
        await page.locator('record-view:visible ion-footer').getByText(bill.total).last().waitFor();
        await bill.invoice?.(page);
        await back(page);
      });
    }
  });
}

test("a purchase line is priced in its own unit, and keeps nothing of a former vendor's price", async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const [CINNAMON, SAVED, POUND] = ['Canela en rama', 'Rajas de canela', 5];
  const demo = await Client.of(app.url, 'demo');
  const bought = {
    name: SAVED,
    product_id: 2040,
    product_qty: 2,
    product_uom: POUND,
    price_unit: 4,
    date_planned: '2026-12-01',
  };
  const id = await demo.call('purchase.order', 'create', [{ partner_id: 408, order_line: [[0, false, bought]] }]);
  await openAs(app, 'demo', `/app/purchases/quotation-view/${String(id)}`);
  await button(page, 'Editar').tap();
  await line(page, SAVED).getByLabel('Editar').tap();
  await input(page, 'product_qty').fill('12');
  await lineButton(page, 'Guardar').tap();
  // A kilo costs 9.50.
  await line(page, SAVED).getByText('$4.28').waitFor();

  await addLine(page, CINNAMON, '3');
  await line(page, CINNAMON).getByText('$28.50').waitFor();
  await find(page, 'partner_id', 'Importadora de Moldes Silimolde');
  await line(page, CINNAMON).getByText('$28.50').waitFor({ state: 'detached' });
});

async function newest(app: App, model: string): Promise<string> {
  const orders = await stored(app, model, [], ['name']);
  return String(orders.sort((one, other) => Number(other['id']) - Number(one['id']))[0]!['name']);
}

async function invoice(page: Page): Promise<void> {
  await act(page, 'Confirmar Venta');
  await act(page, 'Crear Factura');
  await text(page, 'Información').tap();
  await button(page, 'Facturas: 1').tap();
  await page.locator('invoice-card:visible').getByText('$58.80').waitFor();
  await back(page);
}
