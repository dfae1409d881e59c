/*
 * Turns confirmed sales orders into draft customer invoices from a dialog. create_invoices takes
 * the active orders, and for each one draftInvoice gathers the lines with something left, builds
 * the invoice from them and then records on lines and order what has been billed. That record is
 * what the next run subtracts, so a repeated run finds nothing until a quantity changes.
 */
import type { Declaration } from '../../orm/declaration.ts';
import type { Words } from '../../orm/env.ts';
import { allOf, floats, integers, many2many, many2one, selection } from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { toIds, type Values } from '../../orm/values.ts';
import { activeRecords, refuse, refuseFor, wizard } from '../../orm/workflow.ts';
import { firstOf } from '../accounting/booking.ts';
import { sells } from '../crm/rights.ts';
import { isConfirmed, leftToInvoice } from './order-rules.ts';

const NOTHING_LEFT: Words = {
  es: 'No hay nada que facturar.',
  en: 'There is nothing to invoice.',
  zh: '沒有可開票的內容。',
};

/**
 * With 12 ordered and 10 invoiced this gives 2; with 11 ordered after 12 were invoiced it gives
 * -1, which becomes a negative invoice line.
 */
const left = (line: Rec): number => leftToInvoice(line, 'product_uom_qty');

const copied = (record: Rec, names: string): Values =>
  Object.fromEntries(names.split(' ').map((name) => [name, record.get(name)]));

/** What is left of an order line, and then its options that cost extra, which bear no tax. */
function invoiceLines(line: Rec): Values[] {
  const quantity = left(line);
  const own = {
    ...copied(line, 'name sequence product_id price_unit discount'),
    quantity,
    uom_id: line.get('product_uom'),
    invoice_line_tax_ids: line.get('tax_id'),
  };
  // Options marked as included are left out; the others take the line's quantity, so 3 of the line
  // bill 3 of each such option.
  const extras = line.many('option_ids').filter((option) => !option.get('is_include'));
  return [
    own,
    ...extras.map((option) => ({
      ...copied(option, 'product_id price_unit'),
      name: option.one('product_id')?.name,
      quantity,
    })),
  ];
}

/** Done on the salesperson's behalf, who needs no right to write invoices. */
function draftInvoice(order: Rec): void {
  // The test is for other than 0, not above it, so that returned quantities are invoiced too.
  const due = isConfirmed(order) ? order.many('order_line').filter((line) => left(line) !== 0) : [];
  if (!due.length) refuseFor(order, NOTHING_LEFT);
  const shared = { ...copied(order, 'company_id currency_id'), origin: order.name };
  const income = firstOf(order, 'account.account', ['code', '>=', '4']);
  const invoice = order.env
    .trust()
    .model('account.invoice')
    .create({
      ...shared,
      ...copied(order, 'partner_shipping_id payment_term_id fiscal_position_id user_id team_id'),
      partner_id: order.get('partner_invoice_id'),
      type: 'out_invoice',
      tipo_factura: 'invoice',
      state: 'draft',
      journal_id: firstOf(order, 'account.journal', ['type', '=', 'sale']),
      account_id: firstOf(order, 'account.account', ['internal_type', '=', 'receivable']),
      invoice_line_ids: due.flatMap(invoiceLines).map((line) => [0, false, { ...shared, ...line, account_id: income }]),
    });
  // Must follow the create, since invoiceLines works out its quantities from qty_invoiced; marked
  // earlier, the lines would be billed at 0.
  for (const line of due) line.model.table.change(line.id, { qty_invoiced: line.get('product_uom_qty') });
  // The status is set here directly: this write holds neither state nor order_line, and
  // followInvoicing acts on those alone.
  order.set({ invoice_ids: [...toIds(order.get('invoice_ids')), invoice.id], invoice_status: 'invoiced' });
}

/** The dialog that invoices orders. It knows no down payments. */
export const invoicing: Declaration = wizard(
  {
    fields: allOf(
      {
        advance_payment_method: selection('all delivered', { initial: 'all' }),
      },
      integers('count', { initial: 1 }),
      floats('amount'),
      {
        product_id: many2one('product.product'),
        deposit_account_id: many2one('account.account'),
        deposit_taxes_id: many2many('account.tax'),
      },
    ),
    methods: {
      create_invoices: ({ env, records }) => {
        const orders = activeRecords(env, 'sale.order');
        if (!records.length || !orders.length) refuse(env, NOTHING_LEFT);
        // The right to write is demanded of the order, because the invoice itself is made through
        // trust().
        for (const order of orders) draftInvoice(order.demand('write'));
        return { type: 'ir.actions.act_window_close' };
      },
    },
  },
  sells,
);
