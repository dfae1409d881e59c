import type { Env } from '../../orm/env.ts';
import type { Rec } from '../../orm/record.ts';
import { toId, toNumber, valuesOf, type Value, type Values } from '../../orm/values.ts';
import { cents } from '../accounting/amounts.ts';

// What a product and a customer bring to an order. Forms ask for it; a create fills in what it wasn't given.

const PUBLIC_PRICES = 1;

const contact = (partner: Rec, type: string): Rec =>
  partner.many('child_ids').find((child) => child.get('type') === type) ?? partner;

/** Where a customer's orders are billed and delivered, and at which prices. */
export const customerTerms = (partner: Rec): Values => ({
  partner_invoice_id: contact(partner, 'invoice').id,
  partner_shipping_id: contact(partner, 'delivery').id,
  pricelist_id: partner.get('property_product_pricelist') || PUBLIC_PRICES,
});

/** What a form is told besides: when such a customer pays. A create doesn't ask. */
export function customerOffer({ partner_id }: Values, env: Env): Values {
  const partner = env.record('res.partner', toId(partner_id) ?? 0)?.demand('read');
  return partner ? { ...customerTerms(partner), payment_term_id: partner.get('property_payment_term_id') } : {};
}

/** Some customers and vendors bear no taxes. */
export const taxesFor = (partner: Rec | undefined, taxes: Value): Value =>
  partner?.one('property_account_position_id')?.get('is_exempt') ? [] : taxes;

/** Whether one unit can be counted in the other, as pieces in dozens. */
export const isSameKind = (unit: Rec | undefined, other: Rec | undefined): boolean =>
  unit?.get('category') === other?.get('category');

/** The price of a product in a unit, by a price list. */
export function priceOf(product: Rec, unit: Rec | undefined, pricelist: Rec | undefined): number {
  const own = product.one('uom_id');
  const size = own && unit && isSameKind(unit, own) ? unit.number('factor') / own.number('factor') : 1;
  return cents(product.number('list_price') * size * (1 - (pricelist?.number('discount') ?? 0) / 100));
}

export const textOf = (product: Rec, description: string): string =>
  [product.name, product.text(description)].filter(Boolean).join('\n');

/** What a product brings to a line whose order is still in its form. Only a price list tells its price. */
export function saleOffer(values: Values, env: Env): Values {
  const { product, partner, order } = asked(values, env);
  if (!product) return {};
  const pricelist = env.record('product.pricelist', toId(order['pricelist_id']) ?? 0);
  const unit = product.one('uom_id');
  return {
    name: textOf(product, 'description_sale'),
    product_uom: unit?.id,
    tax_id: taxesFor(partner, product.get('taxes_id')),
    ...(pricelist && priced(priceOf(product, unit, pricelist), values, 'product_uom_qty')),
  };
}

/** The same for a purchase: only a vendor with a price for the product tells it. */
export function purchaseOffer(values: Values, env: Env): Values {
  const { product, partner } = asked(values, env);
  if (!product) return {};
  const [vendor] = product.many('seller_ids').filter((one) => !partner || one.get('vendor_id') === partner.id);
  return {
    name: textOf(product, 'description_purchase'),
    product_uom: product.get('uom_po_id'),
    taxes_id: taxesFor(partner, product.get('supplier_taxes_id')),
    ...(vendor && priced(vendor.number('price'), values, 'product_qty')),
  };
}

function asked(values: Values, env: Env) {
  const order = valuesOf(values['order_id']);
  return {
    order,
    product: env.record('product.product', toId(values['product_id']) ?? 0)?.demand('read'),
    partner: env.record('res.partner', toId(order['partner_id']) ?? 0)?.demand('read'),
  };
}

function priced(price_unit: number, values: Values, quantity: string): Values {
  return { price_unit, price_subtotal: cents(price_unit * toNumber(values[quantity])) };
}
