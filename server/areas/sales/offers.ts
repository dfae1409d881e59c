import { isCommand } from '../../orm/commands.ts';
import type { Env } from '../../orm/env.ts';
import type { Rec } from '../../orm/record.ts';
import { toId, toIds, toNumber, valuesOf, type Value, type Values } from '../../orm/values.ts';
import { cents } from '../accounting/amounts.ts';
import { salePrice, vendorPrice, vendorPrices } from '../products/prices.ts';

// What a product and a partner bring to an order. Forms ask for it; a create fills in what it wasn't given.

const PUBLIC_PRICES = 1;

const contact = (partner: Rec, type: string): Rec =>
  partner.many('child_ids').find((child) => child.get('type') === type) ?? partner;

/** Where a customer's orders are billed and delivered, and at which prices. */
export const customerTerms = (partner: Rec): Values => ({
  partner_invoice_id: contact(partner, 'invoice').id,
  partner_shipping_id: contact(partner, 'delivery').id,
  pricelist_id: partner.get('property_product_pricelist') || PUBLIC_PRICES,
});

const recordOf = (env: Env, model: string, value: Value): Rec | undefined =>
  env.record(model, toId(value) ?? 0)?.demand('read');

/** What somebody has noted against a partner or a product. A blocked one is taken out of its field. */
function noted(record: Rec, field: string, note: string): Values {
  const [kind, { name }] = [record.text(note), record];
  if (kind !== 'warning' && kind !== 'block') return {};
  const title = record.env.say({ es: `Advertencia para ${name}`, en: `Warning for ${name}`, zh: `${name}的警告` });
  return { warning: { title, message: record.text(`${note}_msg`) }, ...(kind === 'block' && { [field]: false }) };
}

/** What a form is told besides, of which a create asks nothing: when such a customer pays, and with which taxes. */
export function customerOffer(values: Values, env: Env): Values {
  const partner = recordOf(env, 'res.partner', values['partner_id']);
  if (!partner) return {};
  return {
    ...customerTerms(partner),
    payment_term_id: partner.get('property_payment_term_id'),
    ...noted(partner, 'partner_id', 'sale_warn'),
    ...exemption(partner, values, env, { model: 'sale.order.line', taxes: 'tax_id', own: 'taxes_id' }),
  };
}

export function vendorOffer(values: Values, env: Env): Values {
  const partner = recordOf(env, 'res.partner', values['partner_id']);
  if (!partner) return {};
  return {
    payment_term_id: partner.get('property_supplier_payment_term_id'),
    currency_id: partner.get('property_purchase_currency_id') || env.user?.one('company_id')?.get('currency_id'),
    ...noted(partner, 'partner_id', 'purchase_warn'),
    ...exemption(partner, values, env, { model: 'purchase.order.line', taxes: 'taxes_id', own: 'supplier_taxes_id' }),
  };
}

/** A product's taxes in a company; without one, those of all. Some customers and vendors bear none. */
export const taxesUnder = (position: Rec | undefined, product: Rec | undefined, own: string, company: Value): Value =>
  position?.get('is_exempt')
    ? []
    : (product?.many(own) ?? [])
        .filter((tax) => !company || tax.get('company_id') === toId(company))
        .map(({ id }) => id);

export const positionOf = (partner: Rec | undefined): Rec | undefined => partner?.one('property_account_position_id');

/** Where taxes are kept: in a line, and in the product from which the line has them. */
interface TaxFields {
  model: string;
  taxes: string;
  own: string;
}

/** Another exemption than the order's gives all its lines the taxes of their products anew. Prices stay. */
function exemption(partner: Rec, values: Values, env: Env, { model, taxes, own }: TaxFields): Values {
  const position = positionOf(partner);
  if (position?.id === (toId(values['fiscal_position_id']) || undefined)) return {};
  const sent = Array.isArray(values['order_line']) ? values['order_line'].filter(isCommand) : [];
  const lines = sent.flatMap(([code, id, content]): Value[] => {
    if (code !== 0 && code !== 1 && code !== 4) return [];
    const line = code ? recordOf(env, model, id) : undefined;
    const held = { product_id: line?.get('product_id'), [taxes]: line?.get(taxes), ...valuesOf(content) };
    const given = toIds(
      taxesUnder(position, recordOf(env, 'product.product', held.product_id), own, values['company_id']),
    );
    const before = [held[taxes]].flat().flatMap((item) => (isCommand(item) ? toIds(item[2]) : toIds(item)));
    if (String(given) === String(before)) return line ? [[4, line.id, false]] : [];
    return [[code && 1, id, { [taxes]: [[5], ...given.map((tax) => [4, tax])] }]];
  });
  return { fiscal_position_id: position?.id ?? false, order_line: [[5], ...lines] };
}

export const textOf = (product: Rec, description: string): string =>
  [product.name, product.text(description)].filter(Boolean).join('\n');

/** What a product brings to a line whose order is still in its form. Only a price list tells its price. */
export function saleOffer(values: Values, env: Env): Values {
  const { product, order } = asked(values, env);
  if (!product) return {};
  const partner = recordOf(env, 'res.partner', order['partner_id']);
  const position = recordOf(env, 'account.fiscal.position', order['fiscal_position_id']) ?? positionOf(partner);
  const unit = product.one('uom_id');
  return {
    name: textOf(product, 'description_sale'),
    product_uom: unit?.id,
    tax_id: taxesUnder(position, product, 'taxes_id', order['company_id']),
    ...saleAmounts({ ...values, product_uom: unit?.id }, env),
    ...noted(product, 'product_id', 'sale_line_warn'),
  };
}

/** What follows from another quantity or unit. */
export function saleAmounts(values: Values, env: Env): Values {
  const { product, order } = asked(values, env);
  const pricelist = recordOf(env, 'product.pricelist', order['pricelist_id']);
  if (!product || !pricelist) return {};
  const quantity = toNumber(values['product_uom_qty']);
  const unit = recordOf(env, 'uom.uom', values['product_uom']);
  const price = salePrice(product, unit, pricelist, quantity, dateOf(order));
  return { ...price, ...saleSum({ ...values, ...price }) };
}

/** What follows from another price or discount, and so from all that brings one. */
const sumOf = (quantity: string) => (values: Values) => ({
  price_subtotal: cents(
    toNumber(values[quantity]) * toNumber(values['price_unit']) * (1 - toNumber(values['discount']) / 100),
  ),
});
export const saleSum = sumOf('product_uom_qty');
export const purchaseSum = sumOf('product_qty');

/** The same for a purchase, whose taxes go by the order alone. The quantity becomes the least that the vendor sells. */
export function purchaseOffer(values: Values, env: Env): Values {
  const { product, order } = asked(values, env);
  if (!product) return {};
  const least = vendorPrices(product, recordOf(env, 'res.partner', order['partner_id']), dateOf(order)).at(-1);
  const suggested = { product_qty: least?.number('min_qty') || 1, product_uom: product.get('uom_po_id') };
  const position = recordOf(env, 'account.fiscal.position', order['fiscal_position_id']);
  return {
    ...suggested,
    name: textOf(product, 'description_purchase'),
    taxes_id: taxesUnder(position, product, 'supplier_taxes_id', order['company_id']),
    ...purchaseAmounts({ ...values, ...suggested }, env),
    ...noted(product, 'product_id', 'purchase_line_warn'),
  };
}

/** Only a vendor with a price for the product and the quantity tells it. */
export function purchaseAmounts(values: Values, env: Env): Values {
  const { product, order } = asked(values, env);
  if (!product) return {};
  const quantity = toNumber(values['product_qty']);
  const price_unit = vendorPrice(
    product,
    recordOf(env, 'uom.uom', values['product_uom']),
    vendorPrices(product, recordOf(env, 'res.partner', order['partner_id']), dateOf(order)),
    quantity,
    recordOf(env, 'res.currency', order['currency_id']),
  );
  return price_unit === undefined ? {} : { price_unit, ...purchaseSum({ ...values, price_unit }) };
}

const dateOf = (order: Values): string => String(order['date_order'] || '');

const asked = (values: Values, env: Env) => ({
  order: valuesOf(values['order_id']),
  product: recordOf(env, 'product.product', values['product_id']),
});
