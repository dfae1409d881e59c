import { randomBytes } from 'node:crypto';
import { escaped, typed } from '../../http/html.ts';
import type { Exchange } from '../../http/routes.ts';
import { now } from '../../orm/dates.ts';
import type { Env } from '../../orm/env.ts';
import { MissingError } from '../../orm/errors.ts';
import { readAllNested, readNested } from '../../orm/nested.ts';
import type { Rec } from '../../orm/record.ts';
import { toId, toNumber, valuesOf, type Values } from '../../orm/values.ts';
import { refuse } from '../../orm/workflow.ts';
import { parsed } from '../network/pages.ts';
import { cartOf } from './cart.ts';

function filledCart(env: Env): Rec {
  const cart = cartOf(env);
  if (!cart?.many('order_line').length) {
    refuse(env, { es: 'El carrito está vacío.', en: 'The cart is empty.', zh: '購物車是空的。' });
  }
  return cart;
}

const offeredAcquirers = (env: Env): Rec[] => env.model('payment.acquirer').search([['website_published', '=', true]]);

/** What the checkout shows: the order, its buyer and the ways to pay. */
export function paymentInfo({ env, params }: Exchange): Values {
  const fields = valuesOf(parsed(params['fields']));
  return {
    // Read as the buyer: the wanted fields may lead anywhere.
    website_sale_order: readAllNested(env.model('sale.order').browse(filledCart(env).id), fields['website_sale_order']),
    contact: readAllNested(env.model('res.partner').browse(env.partnerId), fields['contact']),
    acquirers: [readAllNested(offeredAcquirers(env), fields['acquirers'])],
    tokens: [],
  };
}

const transactionOf = (env: Env, order: Rec): Rec | undefined =>
  env
    .trust()
    .model('payment.transaction')
    .search([['reference', '=', order.name]])[0];

/** Starts a payment; answers the form that leads to the acquirer. */
export function startPayment({ env, parts }: Exchange): string {
  const order = filledCart(env);
  const acquirer = offeredAcquirers(env).find(({ id }) => id === toId(parts['id']));
  if (!acquirer) throw new MissingError('There is no such way to pay.');
  order.set({ payment_acquirer_id: acquirer.id });
  const token = randomBytes(20).toString('hex');
  const payment: Values = {
    csrf_token: token,
    acquirer_id: acquirer.id,
    amount: order.get('amount_total'),
    currency_id: order.get('currency_id'),
    partner_id: env.partnerId,
    state: 'draft',
  };
  const started = transactionOf(env, order);
  if (started) started.set(payment);
  else {
    const transactions = env.trust().model('payment.transaction');
    transactions.create({ ...payment, reference: order.name, date_create: now() });
  }
  const values = {
    csrf_token: token,
    return_url: '/shop/payment/validate',
    reference: order.name,
    amount: order.number('amount_total').toFixed(2),
    ...(!acquirer.get('omits_currency') && { currency: order.one('currency_id')?.name ?? '' }),
  };
  const inputs = Object.entries(values).map(
    ([name, value]) => `<input type="hidden" name="${name}" value="${escaped(value)}">`,
  );
  return `<form action="/payment/transfer/feedback" method="post">${inputs.join('')}</form>`;
}

/** The form comes back from the acquirer: it must be the last one given, and speak of the order as it stands. */
export function confirmPayment({ env, params }: Exchange): Values {
  const order = filledCart(env);
  const payment = transactionOf(env, order);
  const isRight =
    payment &&
    params['csrf_token'] === payment.get('csrf_token') &&
    params['reference'] === order.name &&
    toNumber(params['amount']) === order.number('amount_total');
  if (!isRight) {
    refuse(env, {
      es: 'El pago no corresponde a este pedido.',
      en: 'The payment does not belong to this order.',
      zh: '付款與此訂單不符。',
    });
  }
  payment.set({ state: 'pending' });
  return { status: true };
}

/** Turns the cart into an order, once its payment was confirmed. */
export function placeOrder({ env }: Exchange): Values {
  const order = filledCart(env);
  const payment = transactionOf(env, order);
  // The cart may have changed since.
  if (payment?.get('state') !== 'pending' || payment.number('amount') !== order.number('amount_total')) {
    refuse(env, { es: 'Falta confirmar el pago.', en: 'The payment is not confirmed.', zh: '付款尚未確認。' });
  }
  // A transfer is still on its way; all other money is there at once.
  const isPaid = order.one('payment_acquirer_id')?.get('provider') !== 'transfer';
  if (isPaid) payment.set({ state: 'done' });
  order.set({ is_cart: false, state: isPaid ? 'sale' : 'sent', confirmation_date: now() });
  for (const line of order.many('order_line')) {
    for (const registration of line.many('registration_ids')) registration.set({ state: 'open' });
  }
  return { order_id: order.id };
}

/** The order that the user placed last. */
export function confirmation({ env }: Exchange): Values {
  const [order] = env.model('sale.order').search(
    [
      ['partner_id', '=', env.partnerId],
      ['name', 'like', 'CAR-'],
      ['is_cart', '=', false],
    ],
    { order: 'confirmation_date desc, id desc', limit: 1 },
  );
  if (!order) throw new MissingError('No order was placed.');
  const amounts = ['amount_untaxed', 'amount_tax', 'amount_service_commission', 'amount_total'];
  return { order: [readNested(order, ['product_id', 'cart_quantity', ...amounts, 'payment_acquirer_id'])] };
}

/** The buyer's words on an order of their own. */
export function noteOrder({ env, params }: Exchange): true {
  const order = env.trust().record('sale.order', toId(params['order_id']) ?? 0);
  if (order?.get('partner_id') !== env.partnerId) throw new MissingError('This is not an order of yours.');
  order.set({ note: typed(String(params['note'] || '')) });
  return true;
}
