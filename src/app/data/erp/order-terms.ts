import type { RelationCommandList } from '@core/server/types';
import { onchange } from './onchange';
import type { Order, OrderLine } from './orders.models';
import { linkedIds, relation, withoutName } from './relation-commands';

// What an order costs is the server's word: it follows from the partner, and for each line from product and quantity.

type OrderTerms = Omit<Order, 'order_line'>;
type Empty<T> = Readonly<Partial<Record<keyof T, false>>>;
type Part<T> = { readonly [K in keyof T]?: unknown };
type Asking = Parameters<typeof onchange>[0];

/** The server's names for one kind of order. */
export interface OrderKind {
  order: string;
  line: string;
  quantity: 'product_uom_qty' | 'product_qty';
  taxes: 'tax_id' | 'taxes_id';
  /** What an order takes from its partner; another one may have none of it. */
  terms: Empty<Order>;
  /** What it always has, and may take from the partner too. */
  lasting: Empty<Order>;
  /** On these the prices and taxes of its lines depend. */
  pricedBy: readonly (keyof Order)[];
}

export const saleOrders: OrderKind = {
  order: 'sale.order',
  line: 'sale.order.line',
  quantity: 'product_uom_qty',
  taxes: 'tax_id',
  terms: { partner_invoice_id: false, partner_shipping_id: false, pricelist_id: false, payment_term_id: false },
  lasting: {},
  pricedBy: ['partner_id', 'company_id', 'date_order', 'pricelist_id', 'fiscal_position_id'],
};

export const purchaseOrders: OrderKind = {
  order: 'purchase.order',
  line: 'purchase.order.line',
  quantity: 'product_qty',
  taxes: 'taxes_id',
  terms: { payment_term_id: false },
  lasting: { currency_id: false },
  pricedBy: ['partner_id', 'company_id', 'date_order', 'currency_id', 'fiscal_position_id'],
};

/** What a line costs. A server that keeps no discount of a purchase says nothing of it. */
const PRICE: Empty<OrderLine> = { price_unit: false, discount: false, price_subtotal: false };

/** The unit of a product for which the server names none. */
const PIECES = 1;

const specOf = (names: object, ...ruled: string[]) => ({
  ...Object.fromEntries(Object.keys(names).map((name) => [name, '' as const])),
  ...Object.fromEntries(ruled.map((name) => [name, '1' as const])),
});

/**
 * What the partner brings to an order and, where it bears other taxes, to the given saved lines. What the server has to
 * say against the partner is told, unless the question `isRepeated`.
 */
export async function partnerTerms(
  odoo: Asking,
  { order: model, taxes, terms, lasting }: OrderKind,
  { id, partner_id, company_id = false, fiscal_position_id = false }: Part<Order>,
  lines: readonly OrderLine[] = [],
  isRepeated = false,
): Promise<{ order: Partial<OrderTerms>; lines: Map<number, Partial<OrderLine>> }> {
  const wanted = { ...terms, ...lasting, [`order_line.${taxes}`]: false };
  const given = await onchange<OrderTerms & { order_line: RelationCommandList }>(odoo, {
    model,
    id: id as number | undefined,
    field: 'partner_id',
    values: {
      ...terms,
      ...lasting,
      partner_id,
      company_id,
      fiscal_position_id,
      order_line: lines.map((line) =>
        relation.update(line.id, { product_id: line.product_id, [taxes]: line[taxes] ?? [] }),
      ),
    },
    spec: specOf(wanted, 'partner_id', 'fiscal_position_id', 'order_line'),
    isRepeated,
  });
  const { order_line = [], ...order } = given ?? {};
  const changed = order_line.flatMap(([code, line, values]) =>
    code === 1 && taxes in values ? [[line, { [taxes]: values[taxes] } as Partial<OrderLine>] as const] : [],
  );
  return { order: { ...(terms as Partial<OrderTerms>), ...order }, lines: new Map(changed) };
}

/** What a chosen product brings to its line. The price is undefined where nobody tells one. */
export async function productTerms(
  odoo: Asking,
  kind: OrderKind,
  line: Part<OrderLine>,
  order: Part<Order>,
): Promise<Partial<OrderLine>> {
  const { quantity, taxes } = kind;
  const empty = { name: false, product_uom: false, [taxes]: false, ...PRICE };
  const given = await askLine(odoo, kind, 'product_id', { ...empty, [quantity]: line[quantity] }, line, order);
  const { [quantity]: suggested, price_unit, ...others } = given;
  const terms = {
    discount: 0,
    [taxes]: [],
    price_subtotal: undefined,
    ...others,
    price_unit: typeof price_unit === 'number' ? price_unit : undefined,
    product_uom: given.product_uom || PIECES,
  };
  // Without a partner the price would be anybody's.
  if (!order.partner_id) return { ...terms, price_unit: undefined, price_subtotal: undefined };
  // The server may price the least that a vendor sells.
  return suggested === undefined
    ? terms
    : { ...terms, price_subtotal: undefined, ...(await quantityTerms(odoo, kind, { ...line, ...terms }, order)) };
}

/** What it costs in another quantity. What doesn't change is left out. */
export async function quantityTerms(
  odoo: Asking,
  kind: OrderKind,
  line: Part<OrderLine>,
  order: Part<Order>,
): Promise<Partial<OrderLine>> {
  if (!order.partner_id || typeof line[kind.quantity] !== 'number') return {};
  return askLine(odoo, kind, kind.quantity, figuresOf(kind, line), line, order);
}

/** What it comes to at the price and the discount that it has, in which the server's own rules change nothing. */
export async function lineSum(
  odoo: Asking,
  kind: OrderKind,
  line: Part<OrderLine>,
  order: Part<Order>,
): Promise<Partial<OrderLine>> {
  if (typeof line.price_unit !== 'number') return {};
  const { price_subtotal } = await askLine(odoo, kind, 'price_unit', figuresOf(kind, line), line, order, []);
  return { price_subtotal };
}

function figuresOf({ taxes, quantity }: OrderKind, line: Part<OrderLine>): object {
  const { price_unit = false, discount = 0, product_uom } = line;
  return {
    ...PRICE,
    price_unit,
    discount,
    product_uom,
    [taxes]: relation.replace(linkedIds(line[taxes])),
    [quantity]: line[quantity],
  };
}

async function askLine(
  odoo: Asking,
  { line: model, taxes, pricedBy }: OrderKind,
  field: string,
  values: object,
  { id, product_id, product_uom }: Part<OrderLine>,
  order: Part<Order>,
  ruled = [field, 'price_unit', taxes],
): Promise<Partial<OrderLine>> {
  const order_id = Object.fromEntries(pricedBy.map((name) => [name, withoutName(order[name]) || false]));
  const given = await onchange<OrderLine>(odoo, {
    model,
    id: id as number | undefined,
    field,
    values: { ...values, product_id, order_id },
    spec: specOf(values, ...ruled),
    // A product that was just chosen has brought no unit yet. A number is asked about while it is typed.
    isRepeated: !!product_uom || field !== 'product_id',
    context: { field_parent: 'order_id' },
  });
  return given ?? {};
}
