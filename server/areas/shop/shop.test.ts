/*
 * Drives the cart and the checkout over HTTP against one running server, as two logged-in clients
 * and once as a guest. The expected ids, quantities and amounts belong to the data that is in
 * place after the reset, so a change to that data changes the numbers here. The small helpers read
 * the cart afresh at each call, so they show what the server holds after the step before them. The
 * last test is one long sequence in which each step needs the state left by the earlier ones.
 */
import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { startServer, type RunningServer } from '../../app.ts';
import { Client } from '../../http/client.ts';
import type { Value, Values } from '../../orm/values.ts';

let server: RunningServer;
let demo: Client;
let ana: Client;

before(async () => {
  server = await startServer({ testing: true });
  // Promise.all keeps the order of the logins, so the two names on the left match them whichever
  // login finishes first.
  [demo, ana] = await Promise.all(['demo', 'ana'].map((login) => Client.of(server.url, login)));
});
after(() => server.close());
// The tests change quantities and place an order, so without the reset each result would depend on
// which test ran before.
beforeEach(() => demo.form('/test/reset'));

/**
 * An empty list has no first element, so a client without a cart yields undefined here instead of
 * an error.
 */
const cart = async (of: Client): Promise<Values | undefined> =>
  (((await of.rpc('/app/cart_info')) as Values)['website_sale_order'] as Values[])[0];
/**
 * Throws for a client without a cart, because map is called outside the optional chain. An empty
 * result therefore means a cart that exists and has no lines.
 */
const quantities = async (of: Client): Promise<unknown[]> =>
  ((await cart(of))?.['website_order_line'] as Values[]).map((line) => line['product_uom_qty']);
const update = (of: Client, params: Values): Promise<Value> => of.rpc('/shop/cart/update_json', params);

test('everybody has their own cart, guests none', async () => {
  assert.deepEqual(await quantities(demo), [3, 1, 1]);
  assert.equal(await cart(ana), undefined);
  assert.equal(await cart(new Client(server.url)), undefined);
});

test('a line takes the new quantity, goes with none, and is out of reach for others', async () => {
  await update(demo, { product_id: 524, line_id: 9051, set_qty: 2 });
  await update(demo, { product_id: 503, line_id: 9052, set_qty: 0 });
  assert.deepEqual(await quantities(demo), [2, 1]);
  await assert.rejects(update(ana, { product_id: 524, line_id: 9051, set_qty: 5 }));
  await assert.rejects(update(demo, { product_id: 503, line_id: 9052, set_qty: 1 }));
  await demo.rpc('/app/clear_cart');
  assert.deepEqual(await quantities(demo), []);
  await assert.rejects(demo.get('/app/shop/payment?fields={}'));
});

test('the amounts of lines and options add up to the total', async () => {
  const order = (await cart(demo))!;
  // Puts the options of a line right behind it, so three lines and two options give five prices:
  // 179.4 + 54 + 40.25 = 273.65, which is also 245 + 28.65.
  const rows = (order['website_order_line'] as Values[]).flatMap((line) => [
    line,
    ...(line['option_line_ids'] as Values[]),
  ]);
  assert.deepEqual(
    rows.map((row) => row['price_total']),
    [179.4, 0, 54, 40.25, 0],
  );
  assert.deepEqual([order['amount_untaxed'], order['amount_tax'], order['amount_total']], [245, 28.65, 273.65]);
});

test('the way from the cart to a placed order', async () => {
  const total = (await cart(demo))?.['amount_total'];
  const fields = {
    website_sale_order: ['amount_total', { website_order_line: [] }],
    contact: ['display_name', 'contact_address'],
    acquirers: ['name', 'provider'],
  };
  const info = await demo.get(`/app/shop/payment?fields=${encodeURIComponent(JSON.stringify(fields))}`);
  const [order] = info['website_sale_order'] as Values[];
  const [line] = order['website_order_line'] as Values[];
  assert.equal(order['amount_total'], total);
  assert.deepEqual((line['reservation_accommodation_ids'] as Values[])[0]['adults'], 2);
  assert.equal((info['contact'] as Values[])[0]['id'], 102);
  const [acquirers] = info['acquirers'] as Values[][];
  assert.deepEqual([acquirers.length, acquirers[0]['provider']], [5, 'transfer']);

  // The string is the message shown if the promise does not reject; it is not compared with the
  // error.
  await assert.rejects(demo.get('/app/shop/payment/validate'), 'nothing was paid yet');
  await assert.rejects(demo.rpc('/shop/payment/transaction/5', { tx_type: 'form' }), 'not offered');
  const html = String(await demo.rpc('/shop/payment/transaction/1', { tx_type: 'form' }));
  // Collects the fields of the returned form in document order. The pattern needs value to follow
  // name directly, and accepts empty values.
  const form = Object.fromEntries(
    [...html.matchAll(/name="(\w+)" value="([^"]*)"/g)].map(([, name, value]) => [name, value]),
  );
  assert.deepEqual(Object.keys(form), ['csrf_token', 'return_url', 'reference', 'amount', 'currency']);
  await assert.rejects(demo.form('/app/payment/transfer/feedback', { ...form, amount: '1.00' }));
  await assert.rejects(demo.form('/app/payment/transfer/feedback', { ...form, csrf_token: 'guessed' }));
  await demo.form('/app/payment/transfer/feedback', form);
  // Raises the line from 1 to 9 after the payment, so the total exceeds the paid amount; setting
  // it back lets the same payment cover the order.
  await demo.rpc('/shop/cart/update_json', { line_id: 9052, set_qty: 9 });
  await assert.rejects(demo.get('/app/shop/payment/validate'), 'less was paid than the cart now holds');
  await demo.rpc('/shop/cart/update_json', { line_id: 9052, set_qty: 1 });
  await demo.get('/app/shop/payment/validate');
  const [placed] = (await demo.get('/app/shop/confirmation'))['order'] as Values[];
  assert.deepEqual(
    [placed['id'], placed['amount_total'], placed['payment_acquirer_id']],
    [order['id'], total, [1, 'Transferencia bancaria']],
  );
  // 3 % of the untaxed 245 is 7.35, while the total checked above is still that of the cart: the
  // commission is not added to it.
  assert.equal(placed['amount_service_commission'], 7.35);
  assert.equal(await cart(demo), undefined);
  const note = { note: 'Por la tarde', order_id: placed['id'] };
  await assert.rejects(ana.rpc('/app/shop/order/observation', note));
  assert.equal(await demo.rpc('/app/shop/order/observation', note), true);
});
