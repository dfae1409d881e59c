/*
 * Runs invoices and payments through a live test server, as three different users, and checks
 * numbers, states, residuals and booked items. The data is reset before each test, so the literal
 * ids, totals and next numbers hold only for that starting data and for the order of the presses
 * within a test. The helpers go through the same client calls as the tests themselves, so rights
 * and refusals are exercised along with the figures. Refusals by the buttons and the guards are
 * matched on their Spanish words.
 */
import assert from 'node:assert/strict';
import { after, before, beforeEach, describe, test } from 'node:test';
import { startServer, type RunningServer } from '../../app.ts';
import { Client } from '../../http/client.ts';
import { toId, valuesOf, type Value, type Values } from '../../orm/values.ts';

const [INVOICE, PAYMENT] = ['account.invoice', 'account.payment'];
/**
 * Ids in the test data. HALF_PAID is past its draft and has one payment in the books, which blocks
 * its cancelling.
 */
const [DRAFT, THREE_TAXES, NO_LINES, NO_VENDOR, HALF_PAID] = [87, 91, 93, 94, 46];

let server: RunningServer;
let demo: Client;
let ana: Client;
let luis: Client;

before(async () => {
  server = await startServer({ testing: true });
  [demo, ana, luis] = await Promise.all(['demo', 'ana', 'luis'].map((who) => Client.of(server.url, who)));
});
after(() => server.close());
beforeEach(() => demo.form('/test/reset'));

/**
 * Gives the values in the order in which the names were asked for, so that a test can compare them
 * with a plain list.
 */
async function read(model: string, id: Value, fields: string): Promise<Value[]> {
  const [record] = (await demo.call(model, 'read', [[id], fields.split(' ')])) as Values[];
  return fields.split(' ').map((name) => record[name]);
}
const press = (model: string, method: string, id: Value, who = demo): Promise<Value> => who.call(model, method, [[id]]);
const entries = (): Promise<Value> => demo.call('account.move', 'search_count', [[['state', '=', 'posted']]]);

/** Account, debit and credit of each item of a document's entry. */
async function itemsOf(model: string, id: Value): Promise<Value[][]> {
  const [entry] = await read(model, id, 'move_id');
  const search = [[['move_id', '=', toId(entry)]], ['account_id', 'debit', 'credit']];
  const items = (await demo.call('account.move.line', 'search_read', search)) as Values[];
  return items.map(({ account_id, debit, credit }) => [toId(account_id), debit, credit]);
}

describe('an invoice', () => {
  test('is numbered, dated and booked, and cancelling takes that back', async () => {
    const invoiced = async () => Number((await read('res.partner', 361, 'total_invoiced'))[0]);
    const before = [await invoiced(), await entries()];
    await press(INVOICE, 'action_invoice_open', DRAFT);
    const [date, due, ...rest] = await read(
      INVOICE,
      DRAFT,
      'date_invoice date_due state number residual amount_discount',
    );
    // The 22.5 is what the lines together fall short of quantity times price.
    assert.deepEqual(rest, ['open', '001-001-000001218', 637.38, 22.5]);
    // Only the distance is compared, as the date itself may be the day of the run: 30 days of
    // 86,400,000 milliseconds.
    assert.equal(Date.parse(String(due)) - Date.parse(String(date)), 30 * 86_400_000);
    // One debit for the partner, a credit per line and one for the tax: 126.75 + 355.68 + 71.82 +
    // 83.13 = 637.38.
    assert.deepEqual(await itemsOf(INVOICE, DRAFT), [
      [8, 637.38, 0],
      [24, 0, 126.75],
      [24, 0, 355.68],
      [24, 0, 71.82],
      [18, 0, 83.13],
    ]);
    // The partner's figure grows by the amount before tax, 637.38 - 83.13 = 554.25; `toFixed`
    // evens out floating-point noise.
    assert.equal((await invoiced()).toFixed(2), (Number(before[0]) + 554.25).toFixed(2));

    await press(INVOICE, 'action_invoice_cancel', DRAFT);
    assert.deepEqual(await read(INVOICE, DRAFT, 'state number residual move_id'), ['cancel', false, 0, false]);
    assert.deepEqual([await invoiced(), await entries()], before);

    await press(INVOICE, 'action_invoice_draft', DRAFT);
    // Invoice 88 is validated while the first one is back in draft. It takes 1219, since the first
    // still holds 1218 in its `move_name` and gets it back afterwards. The points differ, but the
    // count is shared.
    await press(INVOICE, 'action_invoice_open', 88);
    await press(INVOICE, 'action_invoice_open', DRAFT);
    assert.deepEqual(await read(INVOICE, 88, 'number'), ['001-003-000001219']);
    assert.deepEqual(await read(INVOICE, DRAFT, 'number'), ['001-001-000001218']);
  });

  test('of a vendor is booked the other way, and a refund the other way again', async () => {
    await press(INVOICE, 'budget_invoice_open', THREE_TAXES);
    assert.deepEqual(await read(INVOICE, THREE_TAXES, 'number'), ['FACC/00025']);
    // The vendor's account is credited with 93.95, which is the 85.80 of the line plus the 8.15 of
    // tax.
    assert.deepEqual(await itemsOf(INVOICE, THREE_TAXES), [
      [16, 0, 93.95],
      [11, 85.8, 0],
      [13, 8.15, 0],
    ]);
    // A vendor's refund debits the same account 16 with its full amount.
    await press(INVOICE, 'budget_invoice_open', 66);
    const [number, total] = await read(INVOICE, 66, 'number amount_total');
    assert.deepEqual([number, (await itemsOf(INVOICE, 66))[0]], ['NCRC/00008', [16, total, 0]]);
  });

  // HALF_PAID and invoice 1 fail to cancel for different reasons: the one has a payment in the
  // books, the other is in a state that the button doesn't accept.
  for (const [method, id, words] of [
    ['action_invoice_open', NO_LINES, /no tiene líneas/],
    ['budget_invoice_open', NO_VENDOR, /falta el cliente o proveedor/],
    ['action_invoice_open', HALF_PAID, /en borrador/],
    ['action_invoice_cancel', HALF_PAID, /primero los pagos/],
    ['action_invoice_cancel', 1, /pagada/],
    ['action_invoice_draft', HALF_PAID, /solo una factura anulada/],
  ] as const) {
    test(`refuses ${method}: ${words.source}`, async () => {
      // Read before and after, to show that a refusal leaves no half-made change behind.
      const before = await read(INVOICE, id, 'state number residual move_id');
      await assert.rejects(press(INVOICE, method, id), words);
      assert.deepEqual(await read(INVOICE, id, 'state number residual move_id'), before);
    });
  }

  test('is grouped under the company of its partner', async () => {
    // The group is computed from the partner, so giving the partner a parent moves the invoice,
    // which isn't written itself.
    await demo.call('res.partner', 'write', [[361], { parent_id: 310 }]);
    const field = ['commercial_partner_id'];
    const [group] = (await demo.call(INVOICE, 'read_group', [[['id', '=', DRAFT]], field, field])) as Values[];
    assert.equal(toId(group['commercial_partner_id']), 310);
  });

  test('is found from its order', async () => {
    const answer = async (model: string, id: number) => {
      const { res_id, domain } = valuesOf(await press(model, 'action_view_invoice', id));
      // With a single invoice only the type of the domain is checked; with none or several its
      // content is compared.
      return [res_id, res_id ? typeof domain : domain];
    };
    // Order 3 has no invoice and just closes the window, 50 has one, and 12 has two, whose domain
    // is a list where purchase orders give a text.
    assert.deepEqual(await answer('sale.order', 3), [undefined, undefined]);
    assert.deepEqual(await answer('sale.order', 50), [83, 'string']);
    assert.deepEqual(await answer('sale.order', 12), [0, [['id', 'in', [28, 32]]]]);
    assert.deepEqual(await answer('purchase.order', 18), [0, "[('id', 'in', [])]"]);
    assert.deepEqual(await answer('purchase.order', 26), [0, "[('id', 'in', [91, 92])]"]);
    await assert.rejects(press('sale.order', 'action_view_invoice', 50, ana), /not allowed/);
  });
});

describe('a payment', () => {
  const receipt = { payment_type: 'inbound', partner_type: 'customer', partner_id: 310, journal_id: 12, amount: 80 };
  const write = (id: Value, values: Values) => demo.call(PAYMENT, 'write', [[id], values]);

  test('starts from its defaults, and is numbered and booked once', async () => {
    const context = { default_partner_type: 'supplier', default_payment_type: 'outbound' };
    const defaults = valuesOf(await demo.call(PAYMENT, 'default_get', [], context));
    // `journal_type` is computed from the journal, so the 'cash' sent along has no effect and
    // 'bank' is read back.
    const values = { ...defaults, partner_id: 413, journal_id: 13, amount: 50, journal_type: 'cash' };
    const id = await demo.call(PAYMENT, 'create', [values]);
    await press(PAYMENT, 'post', id);
    assert.deepEqual(await read(PAYMENT, id, 'name state journal_type'), ['CE000547', 'posted', 'bank']);
    // Money going out credits the journal's account 3 and debits the vendor's account 16.
    assert.deepEqual(await itemsOf(PAYMENT, id), [
      [3, 0, 50],
      [16, 50, 0],
    ]);
    await assert.rejects(press(PAYMENT, 'post', id), /en borrador/);
  });

  test('in advance is booked on its own account, which then stays', async () => {
    const id = await demo.call(PAYMENT, 'create', [{ ...receipt, advance_ok: true, advance_account_id: 21 }]);
    await press(PAYMENT, 'post', id);
    assert.deepEqual(await itemsOf(PAYMENT, id), [
      [1, 80, 0],
      [21, 0, 80],
    ]);
    // Sending the same account again is no change, so this write goes through.
    await write(id, { advance_account_id: 21, communication: 'Pedido de junio' });
    for (const values of [{ advance_account_id: 8 }, { advance_ok: false }]) {
      await assert.rejects(write(id, values), /ya no es un borrador/);
    }
  });

  // These cases are tried both on a new payment and on the stored payment 50. The one with the
  // state needs 50 not to be posted yet, or nothing would differ.
  for (const [values, words] of [
    [{ amount: 0 }, /mayor que cero/],
    [{ amount: -5 }, /mayor que cero/],
    [{ advance_ok: true }, /necesita su cuenta/],
    [{ state: 'posted' }, /estado/],
  ] as const) {
    test(`is refused with ${JSON.stringify(values)}`, async () => {
      await assert.rejects(demo.call(PAYMENT, 'create', [{ ...receipt, ...values }]), words);
      await assert.rejects(write(50, values), words);
    });
  }

  test('past the draft takes any figures, which its entry in the books doesn’t follow', async () => {
    const before = await itemsOf(PAYMENT, 5);
    await write(5, { amount: 1, partner_id: 413, journal_id: 12, observation: 'a & b' });
    // Plain text becomes HTML on its way in: a paragraph with the ampersand escaped.
    assert.deepEqual(await read(PAYMENT, 5, 'amount observation'), [1, '<p>a &amp; b</p>']);
    assert.deepEqual(await itemsOf(PAYMENT, 5), before);
    await assert.rejects(demo.call(PAYMENT, 'unlink', [[5]]), /ya no es un borrador/);
  });

  test('that is cancelled leaves the books and reopens its invoice', async () => {
    const before = Number(await entries());
    await press(PAYMENT, 'cancel', 31);
    assert.deepEqual(await read(INVOICE, 49, 'state residual'), ['open', 10.55]);
    assert.equal(await entries(), before - 1);
    // A second press has to be refused, or the amount could be given back to the invoice again.
    await assert.rejects(press(PAYMENT, 'cancel', 31), /ya está cancelado/);
    await press(PAYMENT, 'cancel', 28);
    assert.deepEqual(await read(INVOICE, HALF_PAID, 'residual'), [196.14]);
    // With its one booked payment cancelled, the invoice that is refused further up can now be
    // cancelled.
    await press(INVOICE, 'action_invoice_cancel', HALF_PAID);
  });
});

test('a salesman reads and changes nothing; others see no line, whatever they claim', async () => {
  assert.equal(((await luis.call(INVOICE, 'read', [[DRAFT], ['state']])) as Values[]).length, 1);
  // A salesman may read the plain fields, but this one is reckoned only for those who keep the
  // books.
  await assert.rejects(luis.call(INVOICE, 'read', [[DRAFT], ['state', 'payments_widget']]), /permiso/);
  await assert.rejects(press(INVOICE, 'action_invoice_open', DRAFT, luis), /permiso/);
  await assert.rejects(press(PAYMENT, 'post', 50, luis), /permiso/);
  await assert.rejects(luis.call(PAYMENT, 'write', [[50], { communication: 'x' }]), /permiso/);
  // `asAdmin` travels as an ordinary argument of the call and must not win any rights.
  await assert.rejects(ana.call('account.invoice.line', 'read', [[135], ['name']], { asAdmin: true }), /not allowed/);
});
