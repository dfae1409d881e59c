import type { Exchange } from '../../http/routes.ts';
import { now } from '../../orm/dates.ts';
import type { Env } from '../../orm/env.ts';
import { MissingError } from '../../orm/errors.ts';
import type { Rec } from '../../orm/record.ts';
import { rounded, toId, toNumber, type Values } from '../../orm/values.ts';
import { nextNumber, refuse } from '../../orm/workflow.ts';

/** The order that the session's user is still filling. */
export function cartOf(env: Env): Rec | undefined {
  const orders = env.trust().model('sale.order');
  const [row] = env.uid ? orders.table.where('partner_id', env.partnerId).filter((order) => order['is_cart']) : [];
  return row && orders.browse(row.id)[0];
}

function openCart(env: Env): Rec {
  const orders = env.trust().model('sale.order');
  return orders.create({
    name: nextNumber(orders, 'name', 'CAR-', 5),
    partner_id: env.partnerId,
    company_id: env.user?.get('company_id'),
    currency_id: env.user?.one('company_id')?.get('currency_id'),
    date_order: now(),
    state: 'draft',
    invoice_status: 'no',
    is_cart: true,
  });
}

/** Adds a line to the cart; `more` may give it another price or name than the product's. */
export function addToCart(env: Env, product: Rec, quantity: number, more: Values = {}): Rec {
  const cart = cartOf(env) ?? openCart(env);
  return env
    .trust()
    .model('sale.order.line')
    .create({
      order_id: cart.id,
      product_id: product.id,
      name: product.name,
      product_uom: product.get('uom_id'),
      price_unit: product.get('list_price'),
      tax_id: product.get('taxes_id'),
      product_uom_qty: quantity,
      ...more,
    });
}

/** Takes lines out of the cart, and gives back the seats they were to pay. */
function drop(lines: Rec[]): void {
  for (const line of lines) {
    for (const registration of line.many('registration_ids')) registration.set({ state: 'cancel' });
    line.model.unlink(line.id);
  }
}

/** Each ticket has its attendee, so the number of tickets is the reservation's to tell. */
function resize(line: Rec, quantity: number): void {
  if (line.many('registration_ids').length && quantity !== line.number('product_uom_qty')) {
    refuse(line.env, {
      es: 'Cada entrada lleva el nombre de su asistente. Para cambiar la cantidad, elimine la línea y reserve de nuevo.',
      en: 'Each ticket bears the name of its attendee. To change the quantity, remove the line and reserve again.',
      zh: '每張門票都記有參加者姓名。如需更改數量，請刪除此行並重新預訂。',
    });
  }
  line.set({ product_uom_qty: quantity });
}

/** Sets how many of a line are wanted, none removing it; without a line the product is added. */
export function updateCart({ env, params }: Exchange): Values {
  const quantity = Math.max(toNumber(params['set_qty']), 0);
  const lines = cartOf(env)?.many('order_line') ?? [];
  const wanted = toId(params['line_id']);
  const line = lines.find(({ id }) => id === wanted);
  if (line && quantity) resize(line, quantity);
  else if (line) drop([line]);
  else if (quantity && wanted) throw new MissingError('The cart no longer holds this line.');
  else if (quantity) {
    const product = env.record('product.product', toId(params['product_id']) ?? 0);
    if (!product?.get('sale_ok')) throw new MissingError('This product is not for sale.');
    addToCart(env, product, quantity);
  }
  return { quantity };
}

export function clearCart({ env }: Exchange): true {
  drop(cartOf(env)?.many('order_line') ?? []);
  return true;
}

/** A product as it stands in the cart: at the price of its line. */
const sold = (line: Rec, name: string): Values[] =>
  line.many('product_id').map((product) => ({
    id: product.id,
    website_price: line.get('price_unit'),
    product_tmpl_id: [{ id: product.get('product_tmpl_id'), name: name || product.name }],
  }));

const lineInfo = (line: Rec): Values => ({
  id: line.id,
  product_uom_qty: line.get('product_uom_qty'),
  product_id: sold(line, line.text('name')),
  // Its options tell their own amounts.
  price_total: rounded(line.number('price_subtotal') - line.number('price_options') + line.number('price_tax')),
  option_line_ids: line.many('option_ids').map((option) => ({
    id: option.id,
    product_id: sold(option, ''),
    price_total: option.get('price_total'),
    is_include: option.get('is_include'),
  })),
});

export function cartInfo({ env }: Exchange): Values {
  const orders = [cartOf(env)].filter((order) => order !== undefined);
  return {
    website_sale_order: orders.map((order) => ({
      id: order.id,
      amount_untaxed: order.get('amount_untaxed'),
      amount_tax: order.get('amount_tax'),
      amount_total: order.get('amount_total'),
      website_order_line: order.many('order_line').map(lineInfo),
    })),
  };
}
