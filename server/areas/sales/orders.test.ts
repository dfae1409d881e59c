/*
 * Exercises sales orders, their invoices, purchase orders and the answers to form changes through
 * four logged-in users with different rights. The data is reset before each test, so the ids and
 * figures written here hold each time, while the steps inside a test build on each other. Short
 * helpers wrap the remote calls, and many expected totals follow from the two sample lines, coffee
 * and bread.
 */
import assert from 'node:assert/strict';
import { after, before, beforeEach, describe, test } from 'node:test';
import { startServer, type RunningServer } from '../../app.ts';
import { Client } from '../../http/client.ts';
import { now } from '../../orm/dates.ts';
import { toId, toIds, valuesOf, type Value, type Values } from '../../orm/values.ts';

const [SALE, PURCHASE, WIZARD] = ['sale.order', 'purchase.order', 'sale.advance.payment.inv'];
const [COFFEE, BREAD] = [2025, 2001];

let server: RunningServer;
let demo: Client;
let ana: Client;
let luis: Client;
let marta: Client;

before(async () => {
  server = await startServer({ testing: true });
  [demo, ana, luis, marta] = await Promise.all(
    ['demo', 'ana', 'luis', 'marta'].map((who) => Client.of(server.url, who)),
  );
});
after(() => server.close());
beforeEach(() => demo.form('/test/reset'));

async function read(model: string, id: Value, fields: string): Promise<Value[]> {
  const [record] = (await demo.call(model, 'read', [[id], fields.split(' ')])) as Values[];
  return fields.split(' ').map((name) => record[name]);
}
const linesOf = async (model: string, id: Value): Promise<number[]> => toIds((await read(model, id, 'order_line'))[0]);
const press = (model: string, method: string, id: Value, who = demo): Promise<Value> => who.call(model, method, [[id]]);
const write = (model: string, id: Value, values: Values, who = demo): Promise<Value> =>
  who.call(model, 'write', [[id], values]);

/**
 * Ten at 10 make 100, and tax 1 adds 15, so this line comes to 115.
 */
const coffee = { product_id: COFFEE, name: 'Café', product_uom_qty: 10, price_unit: 10, tax_id: [[6, false, [1]]] };
/**
 * Four at 5 less 10% make 18, with 2 as the discount; together with the coffee an order comes to
 * 133.
 */
const bread = { product_id: BREAD, name: 'Pan', product_uom_qty: 4, price_unit: 5, discount: 10 };
const quote = (...lines: Values[]): Promise<Value> =>
  luis.call(SALE, 'create', [{ partner_id: 310, order_line: lines.map((line) => [0, false, line]) }]);

/**
 * Goes the way of the dialog: it makes the wizard record, then presses its button. The order is
 * named by the context alone, which is why both calls carry it.
 */
async function invoice(id: Value): Promise<Value> {
  const context = { active_model: SALE, active_id: id, active_ids: [id] };
  const wizard = await luis.call(WIZARD, 'create', [{ advance_payment_method: 'all', deposit_taxes_id: [] }], context);
  return luis.rpc('/web/dataset/call_button', {
    model: WIZARD,
    method: 'create_invoices',
    args: [[wizard], context],
    domain_id: null,
  });
}

describe('a quotation', () => {
  test('starts from its defaults and gets the next number', async () => {
    const defaults = async (partner: number): Promise<Values> =>
      valuesOf(
        await luis.call(SALE, 'default_get', [['name', 'state', 'supervisory']], { default_supervisory: partner }),
      );
    assert.deepEqual(await defaults(310), { name: 'Nuevo', state: 'draft' });
    const values = { ...(await defaults(102)), partner_id: 310, date_order: '2031-03-01' };
    const id = await luis.call(SALE, 'create', [values]);
    const [name, date, supervisory, user] = await read(SALE, id, 'name date_order supervisory user_id');
    assert.match(String(name), /^PV\d{5}$/);
    assert.equal(await demo.call(SALE, 'search_count', [[['name', '=', name]]]), 1);
    assert.deepEqual([date, toId(supervisory), toId(user)], ['2031-03-01 00:00:00', 2, 4]);
    await assert.rejects(press(SALE, 'action_confirm', id), /sin líneas/);
    assert.deepEqual(await read(SALE, id, 'state'), ['draft']);
  });

  test('is written with the figures of its lines, and by its buttons, but not with a text of theirs', async () => {
    const id = await quote(coffee, bread);
    const [[creator], [line, other]] = [await read(SALE, id, 'create_uid'), await linesOf(SALE, id)];
    // A text on a line leaves the order itself unwritten: write_uid stays with luis, who made the
    // quotation, although demo sent the change.
    await write(SALE, id, { order_line: [[1, line, { name: 'Café molido' }]] });
    assert.deepEqual(await read(SALE, id, 'write_uid'), [creator]);
    // The two users alternate, so that each step has to change write_uid to pass; two steps in a
    // row by one user would prove nothing about the second.
    const steps: [who: Client, step: (who: Client) => Promise<Value>][] = [
      [demo, (who) => write('sale.order.line', line!, { price_unit: 9 }, who)],
      [luis, (who) => who.call('sale.order.line', 'unlink', [[other!]])],
      [demo, (who) => press(SALE, 'action_confirm', id, who)],
    ];
    for (const [who, step] of steps) {
      await step(who);
      const [writer] = await read(SALE, id, 'write_uid');
      // Compared as text because a relation is read as a pair of id and name, and two separate
      // arrays are never identical. Only the step taken by luis brings back the creator.
      assert.equal(String(writer) === String(creator), who === luis);
    }
  });

  test('that was a cart is none once a salesperson has confirmed it', async () => {
    const carts = async () => valuesOf(await demo.rpc('/app/cart_info'))['website_sale_order'] as Values[];
    const [{ id }] = await carts();
    await press(SALE, 'action_confirm', id, luis);
    assert.deepEqual(await carts(), []);
  });

  test('is invoiced once, and again for what was added or comes back', async () => {
    const id = await quote(coffee, bread);
    await assert.rejects(invoice(id), /nada que facturar/);
    await press(SALE, 'action_confirm', id, luis);
    assert.deepEqual(await read(SALE, id, 'invoice_status amount_total amount_discount'), ['to invoice', 133, 2]);
    await invoice(id);
    await assert.rejects(invoice(id), /nada que facturar/);

    const [first] = await linesOf(SALE, id);
    // entries() gives the index with each quantity, and the index is the number of extra invoices
    // made so far: at 12 there is one invoice, at 11 there are two.
    for (const [invoice_count, product_uom_qty] of [12, 11].entries()) {
      // The qty_invoiced of 0 sent along must not be taken over: it would bill all 12 again, 138
      // instead of the 23 expected below.
      await write(SALE, id, { order_line: [[1, first, { id: first, product_uom_qty, qty_invoiced: 0 }]] });
      assert.deepEqual(await read(SALE, id, 'invoice_status invoice_count'), ['to invoice', invoice_count + 1]);
      await invoice(id);
    }
    const invoices = toIds((await read(SALE, id, 'invoice_ids'))[0]);
    // 133 is the whole order; going from 10 to 12 adds 2 at 11.5, or 23; going back to 11 returns
    // one, or -11.5.
    assert.deepEqual(await Promise.all(invoices.map((one) => read('account.invoice', one, 'state amount_total'))), [
      ['draft', 133],
      ['draft', 23],
      ['draft', -11.5],
    ]);
  });

  test('is not cancelled while an invoice is open or paid', async () => {
    const paid = [
      ['invoice_pay_status', '=', true],
      ['state', '=', 'sale'],
    ];
    const [id] = toIds(await demo.call(SALE, 'search', [paid]));
    await assert.rejects(press(SALE, 'action_cancel', id), /facturas/);
    await assert.rejects(press(SALE, 'action_draft', id), /estado actual/);
  });

  test('keeps its lines once confirmed, and all about them once locked', async () => {
    const id = await quote(coffee, { ...bread, tax_id: [[6, false, []]] });
    const [first, second] = await linesOf(SALE, id);
    await press(SALE, 'action_confirm', id);
    // Command 2 deletes the line and 3 detaches it; both are refused. The bread sent in the same
    // write must be dropped as well, as the two lines read at the end show.
    for (const removal of [
      [2, second, false],
      [3, second],
    ]) {
      await assert.rejects(write(SALE, id, { order_line: [[0, false, bread], removal] }), /confirmado/);
    }
    await press(SALE, 'action_done', id);
    const refused: Values[] = [
      { order_line: [[0, false, bread]] },
      { order_line: [[1, first, { price_unit: 9 }]] },
      { order_line: [[1, first, { tax_id: [[6, false, []]] }]] },
      { partner_id: 303 },
    ];
    // The note goes along to show that a refused write leaves nothing behind: it still reads false
    // afterwards.
    for (const values of refused) await assert.rejects(write(SALE, id, { note: 'x', ...values }), /bloqueado/);
    assert.deepEqual(await read(SALE, id, 'order_line note amount_total'), [[first, second], false, 133]);
    // Repeating the stored values is no change, even on a locked order. price_subtotal is sent as
    // 1 though the line makes 100, and must not count as a change either.
    const unchanged = [1, first, { ...coffee, id: first, discount: 0, supervisory: false, price_subtotal: 1 }];
    assert.equal(await write(SALE, id, { partner_id: 310, payment_term_id: 2, order_line: [unchanged] }), true);
  });

  test('is found by the product of any line', async () => {
    const id = await quote(coffee, bread);
    const found = (template: number): Promise<Value> =>
      demo.call(SALE, 'search_count', [
        [
          ['id', '=', id],
          ['product_id.product_tmpl_id', '=', template],
        ],
      ]);
    // 1001 is the product of the second line, so a search over the first line alone would miss it;
    // 1002 is on neither.
    assert.deepEqual([await found(1025), await found(1001), await found(1002)], [1, 1, 0]);
  });

  test('is only read by its buyer', async () => {
    const id = await quote(coffee);
    const [partner] = await read('res.users', 3, 'partner_id');
    await write(SALE, id, { partner_id: toId(partner) });
    const [line] = await linesOf(SALE, id);
    assert.ok(await ana.call('sale.order.line', 'read', [[line], ['price_unit']]));
    // Kept as functions so that each request starts only when its turn comes; started together, a
    // rejection could arrive before anything awaits it.
    const attempts = [
      () => write(SALE, id, { state: 'sale' }, ana),
      () => write('sale.order.line', line, { price_unit: 0 }, ana),
      () => press(SALE, 'action_confirm', id, ana),
      () => ana.call(SALE, 'create', [{ partner_id: toId(partner) }]),
      () => ana.call(WIZARD, 'create', [{}]),
    ];
    for (const attempt of attempts) await assert.rejects(attempt, /not allowed/);
  });
});

describe('a purchase', () => {
  const LARGE = 61;

  test('above the limit waits, unless a manager confirms it', async () => {
    const stateAfter = async (method: string, who: Client): Promise<Value> => {
      await press(PURCHASE, method, LARGE, who);
      return (await read(PURCHASE, LARGE, 'state'))[0];
    };
    // Each step starts from the state that the one before it left, so their order is fixed: to
    // approve, cancel, draft, and then purchase for demo, who holds the manager's right.
    assert.equal(await stateAfter('button_confirm', marta), 'to approve');
    await assert.rejects(stateAfter('button_done', marta), /estado actual/);
    assert.equal(await stateAfter('button_cancel', marta), 'cancel');
    assert.equal(await stateAfter('button_draft', marta), 'draft');
    assert.equal(await stateAfter('button_confirm', demo), 'purchase');
  });

  test('is planned for the earliest of its lines, whose price, unit and day must be known', async () => {
    const added = { product_id: COFFEE, name: 'Café', product_uom: 1, price_unit: 6, date_planned: '2020-01-01' };
    await write(PURCHASE, LARGE, { date_planned: '2031-03-01' });
    assert.deepEqual(await read(PURCHASE, LARGE, 'date_planned'), ['2031-03-01 00:00:00']);
    for (const name of ['price_unit', 'product_uom', 'date_planned']) {
      const { [name as keyof typeof added]: _, ...others } = added;
      await assert.rejects(write(PURCHASE, LARGE, { order_line: [[0, false, others]] }), new RegExp(name));
    }
    // The order asks for 2031 but the new line is due in 2020, and the earliest line wins.
    await write(PURCHASE, LARGE, { date_planned: '2031-03-01', order_line: [[0, false, added]] });
    assert.deepEqual(await read(PURCHASE, LARGE, 'date_planned'), ['2020-01-01 00:00:00']);
  });
});

/** What a form gets for a change, of the fields that it sends empty. */
async function offered(model: string, field: string, values: Values, wanted: string): Promise<Values> {
  // The blank fields serve twice: as the values that the form holds, overlaid with those given,
  // and as the list of fields to answer about. What does not differ from the form stays out of the
  // answer.
  const empty = Object.fromEntries(wanted.split(' ').map((name) => [name, false]));
  return valuesOf(
    valuesOf(await demo.call(model, 'onchange', [[], { ...empty, ...values }, field, empty], { lang: 'es_ES' }))[
      'value'
    ],
  );
}

describe('what a form is told', () => {
  const [DOZEN, MARKET, ABROAD, OFFICE] = [2, 310, 386, 473];
  const DOZEN_OF_ROLLS = 2011;
  // The order is still in its form, so its values travel inside order_id, where asked picks them
  // up.
  const line = (partner_id: number, pricelist_id: number | false) => ({
    product_id: DOZEN_OF_ROLLS,
    product_uom_qty: 2,
    order_id: { partner_id, pricelist_id },
  });

  test('about a customer: where it is billed, its prices and its term, of which a write changes none', async () => {
    const wanted = 'partner_invoice_id partner_shipping_id pricelist_id payment_term_id';
    const terms = await offered(SALE, 'partner_id', { partner_id: ABROAD }, wanted);
    assert.deepEqual(Object.values(terms).map(toId), [OFFICE, ABROAD, 2, 2]);
    const id = await quote(bread);
    // Only the partner is written; the terms that the quotation took from MARKET at its creation
    // must stay.
    await write(SALE, id, { partner_id: ABROAD });
    assert.deepEqual((await read(SALE, id, wanted)).map(toId), [MARKET, MARKET, 1, undefined]);
    await assert.rejects(write(SALE, id, { partner_invoice_id: false }), /dirección de facturación/);
  });

  test('about a product: its price only with a price list, its taxes for that customer', async () => {
    const wanted = 'name price_unit price_subtotal product_uom tax_id';
    const ask = (partner: number, pricelist: number | false) =>
      offered('sale.order.line', 'product_id', line(partner, pricelist), wanted);
    const known = { name: 'Pan de hamburguesa con ajonjolí (docena)', product_uom: [DOZEN, 'Docena(s)'] };
    // Without a price list saleAmounts answers nothing, so no price is told. The taxes come as
    // commands: 5 empties the field, 4 links tax 2.
    assert.deepEqual(await ask(MARKET, false), { ...known, tax_id: [[5], [4, 2]] });
    // Two dozen at 3.78 make 7.56. This customer is exempt, and an empty tax list leaves the blank
    // field as it was, so tax_id is missing.
    assert.deepEqual(await ask(ABROAD, 2), { ...known, price_unit: 3.78, price_subtotal: 7.56 });
  });

  test('about a purchased product: its price only where that vendor has one', async () => {
    const ask = (partner_id: number) =>
      offered(
        'purchase.order.line',
        'product_id',
        { product_id: COFFEE, order_id: { partner_id } },
        'price_unit taxes_id',
      );
    assert.deepEqual(await ask(410), { price_unit: 6.1, taxes_id: [[5], [4, 5]] });
    assert.deepEqual(await ask(MARKET), { taxes_id: [[5], [4, 5]] });
  });

  test('about a quantity: the price goes by it, and a price list may show its discount', async () => {
    const ask = (quantity: number, product_uom = 1) =>
      offered(
        'sale.order.line',
        'product_uom_qty',
        { product_id: COFFEE, product_uom, product_uom_qty: quantity, order_id: { partner_id: 383, pricelist_id: 3 } },
        'price_unit discount price_subtotal',
      );
    // 2 x 9.8 less 10% is 17.64; 12 x 9.8 less 50% is 58.8.
    assert.deepEqual(await ask(2), { price_unit: 9.8, discount: 10, price_subtotal: 17.64 });
    assert.deepEqual(await ask(12), { price_unit: 9.8, discount: 50, price_subtotal: 58.8 });
    // One dozen counts as 12 units and so earns the 50%, at 12 x 9.8 = 117.6 for the dozen.
    assert.deepEqual(await ask(1, DOZEN), { price_unit: 117.6, discount: 50, price_subtotal: 58.8 });
  });

  test('about a typed price: only what the line comes to', async () => {
    const figures = { price_unit: 5, discount: 10, order_id: { partner_id: 383, pricelist_id: 3 } };
    const wanted = 'price_unit discount price_subtotal';
    const sale = { product_id: COFFEE, product_uom_qty: 12, ...figures };
    // 12 x 5 less 10% is 54. Price and discount do not come back, because a typed price must not
    // be replaced by the one from the list.
    assert.deepEqual(await offered('sale.order.line', 'price_unit', sale, wanted), { price_subtotal: 54 });
    const purchase = { product_id: COFFEE, product_qty: 12, ...figures };
    assert.deepEqual(await offered('purchase.order.line', 'price_unit', purchase, wanted), { price_subtotal: 54 });
  });

  test("about a vendor: its price by quantity in the order's currency, and the least that it sells", async () => {
    const [CINNAMON, VENDOR, EXEMPT, [EUR, USD]] = [2040, 437, 3, [1, 3]];
    const date_order = now();
    const ask = (field: string, product_qty: number, order: Values) =>
      offered(
        'purchase.order.line',
        field,
        { product_id: CINNAMON, product_uom: 3, product_qty, order_id: { partner_id: VENDOR, date_order, ...order } },
        'price_unit taxes_id product_qty',
      );
    // A chosen product sets the quantity to 1, the least this vendor sells, so 30.58 is the price
    // at 1 and not at the 12 sent.
    assert.deepEqual(await ask('product_id', 12, { currency_id: USD, fiscal_position_id: EXEMPT }), {
      price_unit: 30.58,
      product_qty: 1,
    });
    // At 12 the price falls to 15, which is 22.93 in the other currency.
    assert.deepEqual(await ask('product_qty', 12, { currency_id: USD }), { price_unit: 22.93 });
    assert.deepEqual(await ask('product_qty', 12, { currency_id: EUR }), { price_unit: 15 });
    await assert.rejects(ask('product_qty', 12, { date_order: false }), /not supported/);
  });

  test('about another partner of a saved order: the taxes of its lines, where the exemption changes', async () => {
    const id = await quote(coffee, { ...bread, tax_id: [[6, false, []]] });
    const [first, second] = await linesOf(SALE, id);
    // The first line arrives with its taxes spelled out, the second only as a link, so exemption
    // has to read the taxes of that one from its stored record.
    const order_line = [
      [1, first, { tax_id: [[6, false, [1]]] }],
      [4, second, false],
    ];
    const ask = (partner_id: number, fiscal_position_id: number) =>
      offered(
        SALE,
        'partner_id',
        { partner_id, fiscal_position_id, order_line },
        'fiscal_position_id order_line order_line.tax_id',
      );
    // Position 1 gives way to 3, which is exempt: the first line loses tax 1, the second had none
    // and is just kept.
    const told = await ask(ABROAD, 1);
    assert.deepEqual(
      [toId(told['fiscal_position_id']), told['order_line']],
      [3, [[5], [1, first, { tax_id: [[5]] }], [4, second, false]]],
    );
    assert.deepEqual(await ask(MARKET, 1), {});
  });

  test('a create fills in too, in the unit that it was given; one of another kind is never confirmed', async () => {
    const made = (partner_id: number, more: Values) =>
      luis.call(SALE, 'create', [
        { partner_id, order_line: [[0, false, { product_id: DOZEN_OF_ROLLS, product_uom_qty: 2, ...more }]] },
      ]);
    const totals = async (id: Value) => (await read(SALE, id, 'amount_untaxed amount_tax')).map(Number);
    // No price was given, so the create fills in 3.78 a dozen; the customer is exempt, hence no
    // tax.
    assert.deepEqual(await totals(await made(ABROAD, {})), [7.56, 0]);
    // Unit 1 is the single roll, so two come to 0.7 at 0.35 each.
    assert.deepEqual(await totals(await made(MARKET, { product_uom: 1 })), [0.7, 0]);
    // Unit 3 is of another kind than the dozen; the create accepts it, and the confirmation is
    // where it stops.
    await assert.rejects(press(SALE, 'action_confirm', await made(MARKET, { product_uom: 3 })), /unidad/);
  });
});
