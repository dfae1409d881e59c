/*
 * Checks what is left when two sessions change the same record: one person has a form open while a
 * client signed in beside it writes to the server directly. The first test takes its forms from
 * the table `shared` and runs the same steps on each, in one app and one after the other. The
 * second deletes an order line while an open quotation still holds a change to it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import type { Values } from '../server/orm/values.ts';
import { openApp } from './support/app.ts';
import { formIsLeft } from './support/order-form.ts';
import { agree, choose, openAs, stored } from './support/records.ts';

/**
 * Returns the step instead of doing it, so that it can stand in the table as a `change` and be
 * given the page later.
 */
const fill = (field: string, text: string) => (page: Page) =>
  page.locator(`edit-field[name=${field}]:visible :is(input, textarea)`).first().fill(text);
const save = (page: Page) => page.getByRole('button', { name: 'Guardar' }).first().tap();

interface Shared {
  form: string;
  model: string;
  id: number;
  /** What a person changes in the form, and what is stored of it. */
  change: (page: Page) => Promise<void>;
  mine: Values;
  /** What a colleague saves meanwhile. */
  theirs: Values;
}

const QUOTATION = 60;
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
    // What is compared here is not the typed text but the notebook's number of tasks, which is 8
    // once the new one is stored.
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

test('who saves a form leaves what a colleague has saved meanwhile', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const colleague = await Client.of(app.url, 'demo');
  await app.signIn('demo');
  for (const [kind, { form, model, id, change, mine, theirs }] of Object.entries(shared)) {
    await t.test(kind, async () => {
      // Reads the fields of both sides, so the comparison also notices when the save puts one of
      // the colleague's values back.
      const read = async () =>
        (await stored(app, model, [['id', '=', id]], [...Object.keys({ ...mine, ...theirs })]))[0]!;
      await app.open(form + id);
      await page.locator('app-form').waitFor();
      await change(page);
      // The order matters: the form has been read and changed before the colleague writes, so it
      // still holds the old values of the other fields.
      await colleague.call(model, 'write', [[id], theirs]);
      // Taken after the colleague's write, so `theirs` is already in it. With `mine` laid over it,
      // this is the exact state that the save must leave.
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
  const [gone, kept] = await lines();
  // Both lines are changed to 7 in the form, though one of them is about to be deleted. The other
  // shows that a change beside it isn't lost.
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
  await save(page);
  // The first save names the missing line. Once that is agreed to, the second goes through, and
  // the remaining line has the quantity 7.
  await page.locator('ion-alert').getByText(String(gone!['name'])).waitFor();
  await agree(page);
  await save(page);
  await formIsLeft(page);
  assert.deepEqual(await lines(), [{ ...kept, product_uom_qty: 7 }]);
});
