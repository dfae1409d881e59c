import { now } from '../../orm/dates.ts';
import type { Declaration } from '../../orm/declaration.ts';
import type { Words } from '../../orm/env.ts';
import { allOf, chars, computed, datetimes, type Fields, many2one, ownCompany } from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import type { Values } from '../../orm/values.ts';
import { differs, nextNumber, refuseFor } from '../../orm/workflow.ts';

// What sales orders and purchase orders have in common.

const UNNUMBERED: Words = { es: 'Nuevo', en: 'New', zh: '新建' };
const LOCKED: Words = {
  es: 'El pedido está bloqueado y no se puede cambiar.',
  en: 'The order is locked and cannot be changed.',
  zh: '訂單已鎖定，無法更改。',
};
const KEEPS_LINES: Words = {
  es: 'No se pueden eliminar líneas de un pedido confirmado.',
  en: 'The lines of a confirmed order cannot be deleted.',
  zh: '無法刪除已確認訂單的明細行。',
};
const INVOICED: Words = {
  es: 'Cancele primero sus facturas.',
  en: 'Cancel its invoices first.',
  zh: '請先取消其發票。',
};

export const WRONG_STATE: Words = {
  es: 'Esta acción no es posible en su estado actual.',
  en: 'This action is not possible in its present state.',
  zh: '當前狀態下無法執行此操作。',
};

export const isConfirmed = (order: Rec): boolean => ['sale', 'purchase', 'done'].includes(order.text('state'));

export const orderFields: Fields = allOf(
  chars('name', { initial: (env) => env.say(UNNUMBERED) }),
  chars('state', { initial: 'draft' }),
  chars('invoice_status', { initial: 'no' }),
  datetimes('date_order', { initial: now, required: true }),
  {
    partner_id: many2one('res.partner', { required: true }),
    company_id: ownCompany,
    currency_id: many2one('res.currency', { initial: (env) => env.user?.one('company_id')?.get('currency_id') }),
    product_id: computed('many2one', (order) => order.one('order_line')?.get('product_id') ?? false, {
      relation: 'product.product',
      searches: 'order_line.product_id',
    }),
  },
);

/** Gives a new order the next number in place of the word that stands for it. */
export function giveNumber(order: Rec, prefix: string): void {
  const name = order.text('name');
  if (name && !Object.values(UNNUMBERED).includes(name)) return;
  order.set({ name: nextNumber(order.model, 'name', prefix, 5) });
}

/** How much of a line no invoice holds yet; below 0 for what comes back. */
export const leftToInvoice = (line: Rec, quantity: string): number =>
  line.number(quantity) - line.number('qty_invoiced');

/** Keeps `invoice_status` true after a write of the state or the lines. */
export function followInvoicing(order: Rec, values: Values, quantity: string): void {
  if (!('state' in values || 'order_line' in values)) return;
  const isDue = order.many('order_line').some((line) => leftToInvoice(line, quantity) !== 0);
  const invoice_status = !isConfirmed(order) ? 'no' : isDue ? 'to invoice' : 'invoiced';
  if (invoice_status !== order.get('invoice_status')) order.set({ invoice_status });
}

export function refuseWhileInvoiced(order: Rec): void {
  const isBooked = (invoice: Rec): boolean => ['open', 'paid'].includes(invoice.text('state'));
  if (order.many('invoice_ids').some(isBooked)) refuseFor(order, INVOICED);
}

/** Forms send the partner with every write: only another one is a change. */
export const guardOrder: NonNullable<Declaration['guard']> = (order, act, { partner_id }) => {
  if (act === 'write' && order.get('state') === 'done' && differs(order, 'partner_id', partner_id)) {
    refuseFor(order, LOCKED);
  }
};

/** A locked order keeps its lines as they are, a confirmed one keeps them all. */
export const guardLine: Declaration['guard'] = (line, act, values) => {
  const order = line.one('order_id');
  if (!order) return;
  const isChange = act !== 'write' || Object.entries(values).some(([name, value]) => differs(line, name, value));
  if (isChange && order.get('state') === 'done') refuseFor(order, LOCKED);
  const leaves = act === 'unlink' || differs(line, 'order_id', values['order_id']);
  if (leaves && isConfirmed(order)) refuseFor(order, KEEPS_LINES);
};
