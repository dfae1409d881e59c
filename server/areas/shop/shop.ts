/*
 * Extends the models of orders, payments and partners with what the shop needs, and binds the
 * addresses of the cart and the checkout to their handlers. The handlers come from cart.ts and
 * checkout.ts; the logic kept here is the right to read a payment and the functions behind the
 * computed fields. Those fields derive from other fields of the record, so website_order_line
 * gives the lines of order_line under a second name. Of the routes, the one for the cart's
 * contents alone is marked open, and a guest who asks there gets no cart.
 */
import type { Area } from '../../area.ts';
import { keepsContacts } from '../../base/people.ts';
import { get, form, json } from '../../http/routes.ts';
import type { Right } from '../../orm/declaration.ts';
import { allOf, booleans, chars, computed, many2one, one2many } from '../../orm/fields.ts';
import { readAllNested } from '../../orm/nested.ts';
import type { Rec } from '../../orm/record.ts';
import { either } from '../../orm/rights.ts';
import { cents } from '../accounting/amounts.ts';
import { cartInfo, clearCart, updateCart } from './cart.ts';
import { confirmation, confirmPayment, noteOrder, paymentInfo, placeOrder, startPayment } from './checkout.ts';

/**
 * Grants the right when no particular payment is given, and otherwise compares its partner with
 * the user's own. It is joined with keepsContacts by either, so a user who passes one of the two
 * may read the payment.
 */
const ownPayment: Right = (env, payment) => !payment || payment.get('partner_id') === env.partnerId;

/**
 * A fraction, not a percentage: an untaxed amount of 245 gives 245 × 0.03 = 7.35. It applies to
 * orders whose name starts with CAR-; others get 0.
 */
const COMMISSION = 0.03;
/** What the network keeps of an order of its shop: a part of the untaxed amount, not an addition to it. */
const commission = (order: Rec): number =>
  order.name.startsWith('CAR-') ? cents(order.number('amount_untaxed') * COMMISSION) : 0;

/** The shop of the network: the cart and its checkout. */
export const shop: Area = {
  models: {
    'sale.order': {
      fields: {
        amount_service_commission: computed('float', commission),
        website_order_line: computed('one2many', (order) => order.get('order_line'), { relation: 'sale.order.line' }),
        cart_quantity: computed('float', (order) => order.sum('order_line', 'product_uom_qty')),
      },
    },
    'sale.order.line': {
      fields: {
        registration_ids: one2many('event.registration', 'sale_line_id'),
        reservation_accommodation_ids: computed('json', (line) =>
          readAllNested(line.many('accommodation_ids'), ['name', 'adults', 'children', 'babies']),
        ),
      },
    },
    'event.registration': { fields: { sale_line_id: many2one('sale.order.line') } },
    'payment.transaction': {
      access: { read: either(keepsContacts, ownPayment) },
      fields: chars('csrf_token', { secret: true }),
    },
    'payment.acquirer': {
      fields: allOf(chars('button pre_msg pending_msg done_msg cancel_msg error_msg'), booleans('omits_currency')),
    },
    'res.partner': {
      fields: {
        contact_address: computed('char', (partner) =>
          [
            partner.text('street'),
            partner.text('street2'),
            `${partner.text('zip')} ${partner.text('city')}`.trim(),
            partner.one('state_id')?.name,
            partner.one('country_id')?.name,
          ]
            .filter(Boolean)
            .join('\n'),
        ),
      },
    },
  },
  routes: [
    json('/app/cart_info', cartInfo, { open: true }),
    json('/shop/cart/update_json', updateCart),
    json('/app/clear_cart', clearCart),
    get('/app/shop/payment', paymentInfo),
    json('/shop/payment/transaction/:id', startPayment),
    form('/app/payment/transfer/feedback', confirmPayment),
    get('/app/shop/payment/validate', placeOrder),
    get('/app/shop/confirmation', confirmation),
    json('/app/shop/order/observation', noteOrder),
  ],
};
