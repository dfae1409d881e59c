/*
 * Declares the sale order, its lines, and the options and accommodations under a line: who may
 * read or write them, their fields, and what happens around a save. An order's guard can refuse
 * values; once saved, the order takes terms it still lacks from its customer, then goes through
 * numbering and invoicing follow-up. A line with a product completes its order first, because its
 * price and taxes are worked out from the order's terms. Rights are looked up the other way, from
 * option to line to order, so the order decides for all of them.
 */
import { cents, lineAmounts, orderAmounts } from '../accounting/amounts.ts';
import type { Area } from '../../area.ts';
import { parseDate } from '../../orm/dates.ts';
import type { Right } from '../../orm/declaration.ts';
import {
  allOf,
  booleans,
  chars,
  computed,
  count,
  dates,
  datetimes,
  emptyLists,
  floats,
  integers,
  many2many,
  many2one,
  one2many,
  total,
  untyped,
} from '../../orm/fields.ts';
import type { Words } from '../../orm/env.ts';
import type { Rec } from '../../orm/record.ts';
import { both, either, keptBy, leaving, through } from '../../orm/rights.ts';
import type { Values } from '../../orm/values.ts';
import { refuseFor } from '../../orm/workflow.ts';
import { sells } from '../crm/rights.ts';
import { thread } from '../messaging/thread-fields.ts';
import { salePrice } from '../products/prices.ts';
import { invoicing } from './invoicing.ts';
import {
  customerOffer,
  customerTerms,
  positionOf,
  saleAmounts,
  saleOffer,
  saleSum,
  taxesUnder,
  textOf,
} from './offers.ts';
import { followInvoicing, giveNumber, guardLine, guardOrder, orderFields } from './order-rules.ts';
import { saleMethods } from './workflow.ts';

/** Members see what they bought or offered, and the offers made to their own requests. */
const ownOrder: Right = (env, order) =>
  !order ||
  order.get('partner_id') === env.partnerId ||
  order.get('create_uid') === env.uid ||
  order.one('network_order_id')?.get('create_uid') === env.uid;
/**
 * Either right is enough, and `ownOrder` also passes when there is no order to judge.
 */
const seesOrder = either(sells, ownOrder);
/** Buyers only read: the shop writes a cart on their behalf. */
const keepsOrder = both(sells, leaving('is_cart'));
/**
 * `read` has to come after the spread, so that it wins over whatever read right `keptBy` brings;
 * buyers see the lines of their orders without being able to write them.
 */
const ofOrder = { ...keptBy(through('order_id', keepsOrder)), read: through('order_id', seesOrder) };
/**
 * Options and accommodations hold no order themselves, so the right is followed in two hops:
 * `line_id`, then `order_id`.
 */
const ofLine = {
  ...keptBy(through('line_id', through('order_id', keepsOrder))),
  read: through('line_id', ofOrder.read),
};

/**
 * An open invoice counts as soon as part of it is settled: a residual of 40 on a total of 100
 * gives true, a residual of 100 gives false. Invoices in other states than open or paid never
 * count.
 */
const hasPayments = (invoice: Rec): boolean =>
  invoice.get('state') === 'paid' ||
  (invoice.get('state') === 'open' && invoice.number('residual') < invoice.number('amount_total'));

/**
 * Fields that a write may change but not empty; the order's guard checks them.
 */
const NEVER_EMPTY = ['partner_invoice_id', 'partner_shipping_id', 'pricelist_id'];
const INCOMPLETE: Words = {
  es: 'faltan la dirección de facturación, la de entrega o la tarifa.',
  en: 'the invoice address, the delivery address or the price list is missing.',
  zh: '缺少發票地址、送貨地址或價目表。',
};

/**
 * The discount is a percentage, so the bare product is already the amount in hundredths and
 * rounding it gives whole cents: 3 × 19.99 × 10 is 599.7, rounded to 600, which makes 6.00.
 */
const discountOf = (line: Rec): number =>
  Math.round(line.number('product_uom_qty') * line.number('price_unit') * line.number('discount')) / 100;

/** Another figure at every read. */
const hoursOld = (order: Rec): number => (Date.now() - parseDate(order.text('date_order')).getTime()) / 3_600_000;

/** Fills in what a new record wasn't given. */
function complete(record: Rec, values: Values, own: () => Values): void {
  // The stored row tells a field that was never written, `undefined`, from one that was emptied on
  // purpose.
  const row = record.model.table.get(record.id);
  // A value given in this save stays even when it is false or 0, because only the presence of its
  // name is tested. With a price of 0 in `values`, the suggested price is dropped while a lacking
  // name is still filled in.
  const missing = Object.entries(own()).filter(([name]) => row?.[name] === undefined && !(name in values));
  if (missing.length) record.set(Object.fromEntries(missing));
}

/**
 * Without a customer there are no terms, and nothing is filled in. The empty default for `values`
 * serves callers that only have the order, where the stored row alone decides what is lacking.
 */
const completeOrder = (order: Rec, values: Values = {}): void =>
  complete(order, values, () => order.many('partner_id').map(customerTerms)[0] ?? {});

/**
 * Lines added by the shop's cart arrive with name, unit, price and taxes, so these suggestions
 * leave them as they are.
 */
const completeLine = (line: Rec, values: Values): void =>
  complete(line, values, () => {
    const [product, order] = [line.one('product_id'), line.one('order_id')];
    if (!product) return {};
    // Must run before the price list and fiscal position are read below, or a line saved on an
    // order still lacking its terms would be priced without them.
    if (order) completeOrder(order);
    // The line's own unit goes first, since the price is asked for in that unit; the product's
    // unit only stands in when the line has none.
    const unit = line.one('product_uom') ?? product.one('uom_id');
    // The order's fiscal position overrides the one derived from its customer.
    const position = order?.one('fiscal_position_id') ?? positionOf(order?.one('partner_id'));
    const quantity = line.number('product_uom_qty');
    return {
      name: textOf(product, 'description_sale'),
      product_uom: unit?.id,
      price_unit: salePrice(product, unit, order?.one('pricelist_id'), quantity, order?.text('date_order')).price_unit,
      tax_id: taxesUnder(position, product, 'taxes_id', order?.get('company_id')),
    };
  });

/** Quotations and orders. */
export const sales: Area = {
  models: {
    'sale.order': {
      access: { ...keptBy(keepsOrder), read: seesOrder },
      order: 'date_order desc, id desc',
      parts: 'order_line',
      guard: (order, act, values) => {
        guardOrder(order, act, values);
        // Only an explicit `false` is refused. A name absent from `values` passes, so a new order
        // may leave these out and have them looked up among its customer's terms after saving.
        if (NEVER_EMPTY.some((name) => values[name] === false)) refuseFor(order, INCOMPLETE);
      },
      changes: { partner_id: customerOffer },
      saved: (order, values) => {
        // Goes first, with the values just written, so that the later steps see the completed
        // order.
        completeOrder(order, values);
        giveNumber(order, 'PV');
        // A cart is a draft among the quotations; once a salesperson has moved it on, the shop begins another.
        if (order.get('is_cart') && order.get('state') !== 'draft') order.set({ is_cart: false });
        followInvoicing(order, values, 'product_uom_qty');
      },
      methods: saleMethods,
      fields: allOf(
        orderFields,
        chars('note picking_policy client_order_ref intercompany_reference'),
        booleans('is_cart'),
        floats('delivery_price'),
        dates('validity_date'),
        datetimes('confirmation_date requested_date'),
        {
          partner_invoice_id: many2one('res.partner'),
          partner_shipping_id: many2one('res.partner'),
          user_id: many2one('res.users', { initial: (env) => env.uid }),
          supervisory: many2one('res.users'),
          team_id: many2one('crm.team'),
          payment_term_id: many2one('account.payment.term'),
          fiscal_position_id: many2one('account.fiscal.position'),
          invoice_ids: many2many('account.invoice'),
          medium_id: many2one('utm.medium'),
          opportunity_id: many2one('crm.lead'),
          tag_ids: many2many('crm.lead.tag'),
          source_id: many2one('utm.source'),
          network_order_id: many2one('network.order'),
          payment_acquirer_id: many2one('payment.acquirer'),
        },
        thread,
        orderAmounts('order_line'),
        {
          order_line: one2many('sale.order.line', 'order_id'),
          invoice_count: count('invoice_ids'),
          total_inactivity_time: computed('float', hoursOld),
          invoice_pay_status: computed('boolean', (order) => order.many('invoice_ids').some(hasPayments)),
          amount_discount: total('order_line', 'price_discount'),
          campaign_id: many2one('utm.campaign'),
          project_id: many2one('project.project'),
          related_project_id: many2one('project.project'),
          intercompany_user_id: many2one('res.users'),
        },
        chars('origin incoterm intercompany_purchase_reference'),
        booleans('has_intercompany_info'),
        integers('delivery_count'),
        floats('employee_commission'),
        datetimes('effective_date commitment_date inactivity_limit_date'),
        {
          pricelist_id: many2one('product.pricelist'),
        },
      ),
      placeholders: { ...untyped('warehouse_id'), ...emptyLists('picking_ids') },
    },
    'sale.order.line': {
      access: ofOrder,
      order: 'sequence, id',
      guard: guardLine,
      changes: {
        product_id: saleOffer,
        product_uom_qty: saleAmounts,
        product_uom: saleAmounts,
        price_unit: saleSum,
        discount: saleSum,
      },
      saved: completeLine,
      fields: allOf(
        chars('name'),
        integers('sequence nights adult_count child_count baby_count'),
        floats('product_uom_qty price_unit qty_delivered discount'),
        floats('qty_invoiced', { fixed: true }),
        {
          price_discount: computed('float', discountOf),
        },
        dates('req_date end_date'),
        {
          order_id: many2one('sale.order'),
          product_id: many2one('product.product', { onDelete: 'restrict' }),
          product_uom: many2one('uom.uom'),
          tax_id: many2many('account.tax'),
          supervisory: many2one('res.users'),
        },
        lineAmounts('product_uom_qty', 'tax_id', 'price_options'),
        {
          price_options: total('option_ids', 'price_total'),
          option_ids: one2many('sale.order.line.option', 'line_id'),
          accommodation_ids: one2many('sale.order.line.accommodation', 'line_id'),
        },
      ),
    },
    'sale.advance.payment.inv': invoicing,
    'sale.order.line.option': {
      access: ofLine,
      fields: allOf(booleans('is_include'), floats('price_unit'), {
        price_total: computed('float', (option) =>
          option.get('is_include') ? 0 : cents(option.number('price_unit') * option.sum('line_id', 'product_uom_qty')),
        ),
        line_id: many2one('sale.order.line'),
        product_id: many2one('product.product'),
      }),
    },
    'sale.order.line.accommodation': {
      access: ofLine,
      fields: allOf(chars('name'), integers('adults children babies'), {
        line_id: many2one('sale.order.line'),
      }),
    },
  },
  // The arrow passes the order alone: handing `completeOrder` straight to `forEach` would make the
  // index its `values`, and `in` throws on a number.
  completeSamples: (env) =>
    env
      .model('sale.order')
      .search()
      .forEach((order) => completeOrder(order)),
};
