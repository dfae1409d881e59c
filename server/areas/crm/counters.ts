import { computed, type Field, type Fields } from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { rounded } from '../../orm/values.ts';
import { keepsBooks } from '../accounting/entries.ts';

/** The invoices that count as invoiced to a customer. */
export const INVOICED = { types: ['out_invoice', 'out_refund'], states: ['open', 'paid'] };

/** The records of a model that name one of the ids in a field, less the archived ones. */
function naming({ env }: Rec, model: string, field: string, ids: number[]): Rec[] {
  const related = env.model(model);
  const rows = ids.flatMap((id) => related.table.where(field, id)).filter((row) => row['active'] !== false);
  return related.browse(rows.map((row) => row.id));
}

/** A partner with all contacts below it. */
function family(partner: Rec): number[] {
  const ids = new Set([partner.id]);
  for (const id of ids) for (const contact of partner.model.table.where('parent_id', id)) ids.add(contact.id);
  return [...ids];
}

const isReadable = (record: Rec): boolean => record.model.allows('read', record);
const ofFamily = (partner: Rec, model: string): Rec[] => naming(partner, model, 'partner_id', family(partner));

/** Counts what its button lists: the records of a model that the user may read. */
const counter = (model: string, records: (owner: Rec) => Rec[]): Field =>
  computed('integer', (owner) => records(owner).filter(isReadable).length, {
    reckonedFor: (env) => env.model(model).allows('read'),
  });
const familyCounter = (model: string, type?: string): Field =>
  counter(model, (partner) => ofFamily(partner, model).filter((record) => !type || record.get('type') === type));

function totalInvoiced(partner: Rec): number {
  const amounts = ofFamily(partner, 'account.invoice')
    .filter(
      (invoice) => INVOICED.types.includes(invoice.text('type')) && INVOICED.states.includes(invoice.text('state')),
    )
    .filter(isReadable)
    .map((invoice) => invoice.number('amount_untaxed') * (invoice.get('type') === 'out_refund' ? -1 : 1));
  return rounded(amounts.reduce((sum, amount) => sum + amount, 0));
}

export const partnerCounters: Fields = {
  meeting_count: counter('calendar.event', (partner) => naming(partner, 'calendar.event', 'partner_ids', [partner.id])),
  opportunity_count: familyCounter('crm.lead', 'opportunity'),
  sale_order_count: familyCounter('sale.order'),
  purchase_order_count: familyCounter('purchase.order'),
  supplier_invoice_count: familyCounter('account.invoice', 'in_invoice'),
  project_count: familyCounter('project.project'),
  // Everybody's tasks, though the list opens on one's own.
  task_count: computed('integer', (partner) => naming(partner, 'project.task', 'partner_id', [partner.id]).length),
  total_invoiced: computed('float', totalInvoiced, { reckonedFor: keepsBooks }),
};

/** The orders in one of the states that hold a variant of the product. */
function ordersOf(product: Rec, lineModel: string, states: string[]): Rec[] {
  const variants = product.env.model('product.product').table.where('product_tmpl_id', product.id);
  const lines = naming(
    product,
    lineModel,
    'product_id',
    variants.map(({ id }) => id),
  );
  const orders = new Map(lines.flatMap((line) => line.many('order_id')).map((order) => [order.id, order]));
  return [...orders.values()].filter((order) => states.includes(order.text('state')));
}

export const productCounters: Fields = {
  sales_count: counter('sale.order', (product) => ordersOf(product, 'sale.order.line', ['sale', 'done'])),
  purchase_count: counter('purchase.order', (product) =>
    ordersOf(product, 'purchase.order.line', ['purchase', 'done']),
  ),
};
