import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { openApp, until } from './support/app.ts';
import { action, offers, title } from './support/record-parts.ts';
import { agree, arrived, hold, openAs } from './support/records.ts';
import { back, uncover } from './support/walk.ts';

const READ_ORDER = ['"sale.order","method":"read"'];

const retry = (page: Page) => page.locator('app-read-failure.bar:visible').getByRole('button', { name: 'Reintentar' });
const nextRecord = (page: Page) => page.locator('.view-pager:visible button').last();

test('a confirmed sale offers no step until it has been read again', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/sales/quotations');
  await page.locator('order-card', { hasText: 'Cotización' }).first().getByLabel('Ver').tap();
  const name = await title(page).innerText();

  const reading = await hold(page, ...READ_ORDER);
  await action(page, 'Confirmar Venta').tap();
  await agree(page);
  await reading.asked();
  assert.ok(await action(page, 'Cancelar').isDisabled());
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
  const name = await card.locator('.row-item-title').innerText();
  await card.getByLabel('Ver').tap();
  const confirming = await hold(page, 'action_confirm');
  await action(page, 'Confirmar Venta').tap();
  await agree(page);
  await confirming.asked();
  await uncover(page);
  await back(page);
  await arrived(page, 'app-quotation-list');
  await confirming.release();
  // It is no quotation any more.
  await page.locator('order-card', { hasText: name }).waitFor({ state: 'detached' });
});

test('what was asked for one customer opens over no other', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/sales/clients');
  await page.locator('app-search-box:visible input').fill('Café');
  const first = 'Café La Ventana Azul';
  await page.locator('client-card', { hasText: first }).getByLabel('Ver').tap();
  const projects = await hold(page, 'action_view_project');
  await page.locator('app-counter:visible', { hasText: 'Proyectos' }).getByRole('button').tap();
  await projects.asked();
  await uncover(page);
  await nextRecord(page).tap();
  await until(async () => (await title(page).innerText()) !== first);
  const second = await title(page).innerText();
  await projects.release();
  assert.equal(await title(page).innerText(), second);
});
