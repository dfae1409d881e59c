/*
 * Drives the invoice and payment screens in a browser and checks their figures, states and
 * requests against the server. Short helpers find what is visible on the current screen, read a
 * list's sum in cents and run an action up to the badge that confirms it. A test compares sums
 * from before and after an action, or reads the recorded calls to see how often and with which
 * values the server was asked. Calls add up over a test, so forgetRequests has to come before a
 * count that should start at zero.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import type { Values } from '../server/orm/values.ts';
import { type App, openApp, until } from './support/app.ts';
import { action, badge, button } from './support/record-parts.ts';
import { agree, arrived, callsOf, choose, chooseInToolbar, hold, openAs, pick, stored } from './support/records.ts';
import { overlayIsGone, tapTwice, text, uncover } from './support/walk.ts';

const [INVOICE, PAYMENT] = ['account.invoice', 'account.payment'];
/**
 * Ids of payments that the server's data must contain in the state the tests expect; DRAFT, for
 * one, has to be open to posting.
 */
const [CHEQUE, ADVANCE, DRAFT, NO_LONGER_ADVANCE] = [5, 48, 50, 51];

/**
 * Limited to what is visible, as a screen that was left may still be in the page with fields of
 * the same name.
 */
const field = (page: Page, name: string) => page.locator(`edit-field[name=${name}]:visible`);
const cards = (page: Page) => page.locator('invoice-card:visible');
const lastSum = (page: Page) => page.locator('.foot-totals:visible b').last();
const back = (page: Page, screen: string) => page.locator(`${screen} app-back-btn button`).tap();
/**
 * The arguments of a write are the ids and then the values, hence [1]. It throws where no write
 * was made, so use it only after a save that sends one.
 */
const lastWrite = async (app: App) => (await callsOf(app, PAYMENT, 'write')).at(-1)![1] as Values;

async function act(page: Page, label: string, state: string): Promise<void> {
  await action(page, label).tap();
  await agree(page);
  // The badge is what tells that the server has done it, so a caller may read stored records right
  // after act().
  await badge(page, state).waitFor();
}

/** The last figure in a list's foot, in cents, once it is in. */
async function sumOf(page: Page): Promise<number> {
  // The foot can be there before its figure is; reading it early would give Number(''), which is 0
  // and looks like a real sum.
  await lastSum(page).getByText('$').waitFor();
  // Drops all but the digits: '$1,234.50' becomes 123450. A minus sign goes too, so this suits
  // sums that are not negative.
  return Number((await lastSum(page).innerText()).replace(/\D/g, ''));
}
/**
 * Polls, because the list may still show the old sum when its screen has arrived.
 */
const sumBecomes = (page: Page, cents: number) => until(async () => (await sumOf(page)) === cents);

async function save(page: Page): Promise<void> {
  await button(page, 'Guardar').tap();
  // Waits until the form is gone, so it suits saves that succeed; where an error or a question is
  // expected, the tests tap the button themselves.
  await page.locator('record-edit').waitFor({ state: 'detached' });
}

async function addPayment(page: Page, partner: string, journal: string, amount: string): Promise<void> {
  await arrived(page, 'app-payment-list');
  await button(page, 'Agregar').tap();
  await arrived(page, 'app-payment-edit');
  // The day comes with the defaults.
  await field(page, 'payment_date').getByText(/\d{4}/).waitFor();
  // Searches by name instead of choosing from the list as it opens, which need not contain the
  // partner.
  await field(page, 'partner_id').locator('button').tap();
  await page.locator('ion-modal input[type=search]').fill(partner);
  await pick(page, partner);
  await choose(page, 'journal_id', journal);
  // Ends with the form filled but not saved, so that the caller can add fields or provoke an error
  // first.
  await field(page, 'amount').locator('input').fill(amount);
}

test("an order's invoice is read, validated, cancelled and reset", async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/sales/quotation-view/3');
  await action(page, 'Crear Factura').tap();
  await agree(page);
  await button(page, 'Facturas: 1').tap();
  await arrived(page, 'app-invoice-list');
  // The invoice is still a draft, and the list's sum leaves it out; the same place shows the full
  // total once it is validated.
  assert.equal(await sumOf(page), 0);
  await cards(page).tap();
  await arrived(page, 'app-invoice-view');
  await text(page, 'Productos').tap();
  await page.locator('app-invoice-view line-card').getByText('IVA').first().waitFor();
  // Kept as the text on the screen, to be found again in the list and on the entry, and turned
  // into cents only for the subtraction further down.
  const total = await page.locator('ion-footer:visible dd').last().innerText();

  // Two quick taps must lead to one question and one call, which the count below confirms.
  await tapTwice(action(page, 'Validar'));
  await agree(page);
  await badge(page, 'Abierto').waitFor();
  assert.equal((await callsOf(app, INVOICE, 'action_invoice_open')).length, 1);
  const number = await page.locator('.view-title:visible').innerText();
  assert.match(number, /^001-001-\d{9}$/);
  await back(page, 'app-invoice-view');
  await arrived(page, 'app-invoice-list');
  await lastSum(page).getByText(total).waitFor();

  await app.open('/app/accounting/entries');
  await arrived(page, 'app-entries-list');
  await page.locator('entry-card', { hasText: number }).getByText(total).waitFor();
  await app.open('/app/sales/invoices');
  await arrived(page, 'app-invoice-list');
  // A second card shows that the list has more than the new invoice, so the subtraction below
  // leaves other invoices in the sum.
  await cards(page).nth(1).waitFor();
  const due = await sumOf(page);
  await cards(page).getByText(number).tap();
  await arrived(page, 'app-invoice-view');
  await act(page, 'Anular Factura', 'Cancelada');
  await act(page, 'Restablecer a Borrador', 'Borrador');
  await back(page, 'app-invoice-view');
  // Cancelled and reset, the invoice is a draft again, so the sum falls by just its total, both in
  // cents.
  await sumBecomes(page, due - Number(total.replace(/\D/g, '')));
  // The entry that was found by this number before the cancelling is gone from the server as well.
  assert.deepEqual(await stored(app, 'account.move', [['name', '=', number]], ['name']), []);
});

test("while an order's action fails or is slow, no invoice is asked for", async (t) => {
  const app = await openApp(t);
  const { page } = app;
  // Counts requests for the invoice model alone; the order's own action runs on another model and
  // is left out.
  const reads = async () => (await app.requests()).filter(({ params }) => params['model'] === INVOICE);
  await app.server('fail', { match: 'purchase.order.action_view_invoice', how: '500' });
  await openAs(app, 'demo', '/app/purchases/order-view/26');
  await button(page, 'Facturas: 2').tap();
  await agree(page);
  await arrived(page, 'app-invoice-list');

  await overlayIsGone(page);
  const slow = await hold(page, 'action_view_invoice');
  await text(page, 'Reintentar').tap();
  await slow.asked();
  await uncover(page);
  // Changes the filter while the order's action is still unanswered. The list doesn't know yet
  // which invoices belong to the order, so a read now would have to ask for others.
  await chooseInToolbar(page, 'Todos', 'Borrador');
  assert.deepEqual(await reads(), []);
  await slow.release();
  // Both invoices are drafts, so two cards go with a sum of zero.
  await lastSum(page).getByText('$0.00').waitFor();
  assert.equal(await cards(page).count(), 2);

  // The actions don't wait for the lines.
  await app.forgetRequests();
  // Makes the lines fail while the invoice itself can be read, which leaves 'Reintentar' in their
  // place.
  await app.server('fail', { match: 'account.invoice.line.read', how: '500' });
  await cards(page).getByText('#91').tap();
  await arrived(page, 'app-invoice-view');
  await text(page, 'Productos').tap();
  await text(page, 'Reintentar').waitFor();
  await act(page, 'Validar', 'Abierto');
  // Nobody has tapped 'Reintentar': the lines come in with the validation. Each dot after a comma
  // stands for one character of any kind, such as a space that doesn't break.
  await page
    .locator('line-card')
    .getByText(/IVA 15 % en compras,.Retención renta.*,.Retención de IVA 30 %$/)
    .waitFor();
  // A vendor's invoice is validated by budget_invoice_open, whereas the customer's invoice in the
  // test before went through action_invoice_open.
  assert.equal((await callsOf(app, INVOICE, 'budget_invoice_open')).length, 1);
  await back(page, 'app-invoice-view');
  await arrived(page, 'app-invoice-list');
  // The list still filters by draft, so the validated #91 drops out and #92 is left.
  await until(async () => (await cards(page).count()) === 1);
  await cards(page).getByText('#92').waitFor();
  // Requests were forgotten after the first answer: coming back to the list must not run the
  // order's action again.
  assert.deepEqual(await callsOf(app, 'purchase.order', 'action_view_invoice'), []);
});

test('paging against slow answers keeps lines and actions with their invoice', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const title = (name: string) => page.locator('.view-title:visible').getByText(name, { exact: true });
  // Taps the last button of the pager. With two invoices it goes round: #92, #91, #92 and #91
  // again.
  const step = () => page.locator('app-view-pager:visible button').last().tap();
  await openAs(app, 'demo', '/app/purchases/order-view/26');
  await button(page, 'Facturas: 2').tap();
  const lateLines = await hold(page, 'account.invoice.line', '[[146]');
  await cards(page).getByText('#92').tap();
  await text(page, 'Productos').tap();
  await page.locator('app-invoice-view line-list .spinner').waitFor();
  await step();
  await title('#91').waitFor();
  await lateLines.release();
  // This is the amount of the line of #91. Had the late answer been taken for the invoice on the
  // screen, its line would stand here instead or beside it.
  await page.locator('app-invoice-view line-card').getByText('$85.80').waitFor();
  assert.equal(await page.locator('line-card:visible').count(), 1);

  await overlayIsGone(page);
  // Matches the read of #92, so that the view is on its way there when the next step returns it to
  // #91.
  const lateInvoice = await hold(page, '"account.invoice"', '[[92]');
  await step();
  await lateInvoice.asked();
  await uncover(page);
  await step();
  await action(page, 'Anular Factura').tap();
  // The question is open at this moment. The late #92 must not change which invoice the answer
  // applies to.
  await lateInvoice.release();
  await agree(page);
  await badge(page, 'Cancelada').waitFor();
  await title('#91').waitFor();
  // Asks for both invoices, so that a cancelling that went to #92 would show up here.
  const cancelled = await stored(
    app,
    INVOICE,
    [
      ['id', 'in', [91, 92]],
      ['state', '=', 'cancel'],
    ],
    ['id'],
  );
  assert.deepEqual(cancelled, [{ id: 91 }]);
});

test("a customer's advance is entered once, and confirmed; a vendor's payment goes out", async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/sales/payments');
  const before = await sumOf(page);
  // Zero counts as no amount: the save complains that the field is required, as it does for the
  // account that an advance needs.
  await addPayment(page, 'Café del Molino Viejo', 'Caja', '0');
  await field(page, 'advance_ok').locator('input').tap();
  await button(page, 'Guardar').tap();
  for (const name of ['amount', 'advance_account_id']) await field(page, name).getByText('obligatorio').waitFor();
  await choose(page, 'advance_account_id', '2.1.10.01 Anticipos de clientes');
  await field(page, 'observation').locator('textarea').fill('Pan & café <ya>');
  // A negative amount passes as filled in and meets the second check, that it must be greater than
  // zero.
  await field(page, 'amount').locator('input').fill('-5');
  await button(page, 'Guardar').tap();
  await page.locator('ion-alert').getByText('mayor que cero').waitFor();
  await agree(page);

  // Typed with a decimal comma; it has to arrive as 123.45 and raise the sum by 12345 cents.
  await field(page, 'amount').locator('input').fill('123,45');
  await app.forgetRequests();
  await overlayIsGone(page);
  const slow = await hold(page, PAYMENT, '"create"');
  await tapTwice(button(page, 'Guardar'));
  await slow.asked();
  await uncover(page);
  // A dispatched click goes straight to the button, whatever lies over it. With the two taps
  // before, that makes three attempts while one create is under way.
  await button(page, 'Guardar').dispatchEvent('click');
  await slow.release();
  await arrived(page, 'app-payment-list');
  await sumBecomes(page, before + 12345);
  const creates = await callsOf(app, PAYMENT, 'create');
  // The first call's first argument holds the values. Type and method of the journal are sent
  // along, and acquirer_id is undefined because it must not be sent at all.
  const { amount, journal_type, payment_method_id, payment_type, acquirer_id } = creates[0][0] as Values;
  assert.deepEqual(
    [creates.length, amount, journal_type, payment_method_id, payment_type, acquirer_id],
    [1, 123.45, 'cash', 2, 'inbound', undefined],
  );
  await page.locator('payment-card').getByText('$123.45').tap();
  await arrived(page, 'app-payment-view');
  await text(page, 'Pan & café <ya>').waitFor();
  await text(page, '2.1.10.01 Anticipos de clientes').waitFor();
  await act(page, 'Confirmar', 'Contabilizado');
  await act(page, 'Cancelar', 'Cancelado');
  assert.equal(await action(page, 'Cancelar').count(), 0);

  // The name is read from the server, so that the search in the form fits whatever the data calls
  // this vendor.
  const [{ name: vendor }] = await stored(app, 'res.partner', [['id', '=', 413]], ['name']);
  await app.open('/app/purchases/payments');
  await text(page, 'Pagos de Compras').waitFor();
  await addPayment(page, String(vendor), 'Pagos en línea', '77.77');
  await save(page);
  // The amount serves as the key to find the new payment; another one of 77.77 would make the
  // result ambiguous.
  const [paid] = await stored(app, PAYMENT, [['amount', '=', 77.77]], ['payment_type', 'partner_type']);
  assert.deepEqual([paid['payment_type'], paid['partner_type']], ['outbound', 'supplier']);
});

// The zones lie on either side of UTC, so a plain day that is taken for a moment in time would
// slip to its neighbour in one of them.
for (const timezone of ['America/Guayaquil', 'Asia/Shanghai']) {
  test(`a write carries only what was changed, in ${timezone}`, async (t) => {
    const app = await openApp(t, { timezone });
    const { page } = app;
    const cheque = () =>
      stored(app, PAYMENT, [['id', '=', CHEQUE]], ['payment_date', 'payment_method_id', 'observation']);
    const edit = async (id: number) => {
      await app.open(`/app/purchases/payment-edit/${id}`);
      await arrived(page, 'app-payment-edit');
      await field(page, 'amount').waitFor();
    };
    const before = await cheque();
    // Turns the stored day into the one on the screen: '2024-03-09' becomes '09/03/2024'.
    const day = String(before[0]['payment_date']).split('-').reverse().join('/');
    await openAs(app, 'demo', `/app/purchases/payment-view/${CHEQUE}`);
    await arrived(page, 'app-payment-view');
    await text(page, day).waitFor();
    await button(page, 'Editar').tap();
    await arrived(page, 'app-payment-edit');
    await field(page, 'payment_date').getByText(day).waitFor();
    await field(page, 'communication').locator('input').fill('Cheque 88');
    await save(page);
    await text(page, 'Cheque 88').waitFor();
    // Besides the id, the one field that was typed in: date and method don't travel with it,
    // though the form shows them.
    assert.deepEqual(await lastWrite(app), { id: CHEQUE, communication: 'Cheque 88' });
    assert.deepEqual(await cheque(), before);

    await edit(ADVANCE);
    // Switching the advance off has to clear its account too, and the new journal brings its type
    // and method; all of this follows from two changes by the user.
    await field(page, 'advance_ok').locator('input').tap();
    await choose(page, 'journal_id', 'Caja');
    await save(page);
    const { advance_ok, advance_account_id, journal_type, payment_method_code } = await lastWrite(app);
    assert.deepEqual(
      [advance_ok, advance_account_id, journal_type, payment_method_code],
      [false, false, 'cash', 'manual'],
    );

    await edit(NO_LONGER_ADVANCE);
    await app.forgetRequests();
    // The form leaves although nothing was changed, and no write is sent. Earlier saves in this
    // test did write, hence the forgetRequests before.
    await save(page);
    assert.deepEqual(await callsOf(app, PAYMENT, 'write'), []);
  });
}

test('what a payment was booked with stays, also where a colleague has confirmed it meanwhile', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const colleague = await Client.of(app.url, 'demo');
  const figures = ['partner_id', 'journal_id', 'amount', 'payment_date'];
  // Tells whether a field can still be changed, by the first control inside it, be it an input or
  // a button.
  const open = (name: string) => field(page, name).locator('input, button').first().isEnabled();
  const before = await colleague.call(PAYMENT, 'read', [[DRAFT], figures]);
  await openAs(app, 'demo', `/app/sales/payment-edit/${DRAFT}`);
  await arrived(page, 'app-payment-edit');
  await field(page, 'amount').locator('input').fill('2500');
  await field(page, 'communication').locator('input').fill('Cuota de octubre');
  // Posts the payment between typing and saving, so that the form still takes it for a draft when
  // the save is tapped.
  await colleague.call(PAYMENT, 'post', [[DRAFT]]);
  await button(page, 'Guardar').tap();
  await page.locator('ion-alert').getByText('ha cambiado').waitFor();
  await agree(page);
  // Once the notice is answered, the four figures of the booking are closed, while the form itself
  // stays open.
  assert.deepEqual(await Promise.all(figures.map(open)), [false, false, false, false]);
  await save(page);
  // Of the two changes the memo alone is sent; the 2500 typed before the posting is given up.
  assert.deepEqual(await lastWrite(app), { id: DRAFT, communication: 'Cuota de octubre' });
  assert.deepEqual(await stored(app, PAYMENT, [['id', '=', DRAFT]], figures), before);
});

test("a payment is in its journal's currency, and is saved where the server can't tell that", async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const [inEuros, EUR, USD] = ['Banco Colibrí, cuenta en euros', 1, 3];
  const currency = async () => {
    // The odd amount is how the payment is found again, before and after its journal changes.
    const [made] = await stored(app, PAYMENT, [['amount', '=', 100.01]], ['currency_id']);
    return (made!['currency_id'] as number[])[0];
  };
  await openAs(app, 'demo', '/app/sales/payments');
  await addPayment(page, 'Café del Molino Viejo', inEuros, '100.01');
  // The form starts with the journal in euros, so with the server's answer failing, the currency
  // must still turn to dollars with the new journal.
  await app.server('fail', { match: 'account.payment.onchange', how: 'error' });
  await choose(page, 'journal_id', 'Caja');
  await save(page);
  assert.equal(await currency(), USD);
  await page.locator('payment-card').getByText('$100.01').tap();
  await button(page, 'Editar').tap();
  await choose(page, 'journal_id', inEuros);
  await save(page);
  assert.equal(await currency(), EUR);
});

test('credit notes take their part off the total, in their group too', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/sales/invoices');
  const total = await sumOf(page);
  await chooseInToolbar(page, 'Agrupar', 'Tipo');
  const due = await page.locator('.group-sums b:last-child').allInnerTexts();
  // Unlike sumOf, this keeps the minus sign, which credit notes need. The rounding is for
  // fractions: 19.99 * 100 gives 1998.9999999999998, and Math.round makes it 1999. The first group
  // has to be the invoices and the second the credit notes.
  const [invoices, refunds] = due.map((amount) => Math.round(Number(amount.replace(/[$,]/g, '')) * 100));
  assert.ok(refunds! < 0);
  assert.equal(invoices! + refunds!, total);
});
