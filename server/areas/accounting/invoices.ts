/*
 * Declares invoices and their lines, the emission points and authorizations they refer to, and
 * what partners and orders gain from them. Amounts build up from below: the invoice adds up its
 * lines, the signed versions turn refunds negative, and a partner's credit and debit sum the
 * signed residuals of open invoices. `residual` itself is a plain field, which the invoice buttons
 * and the payments write. Changes are for those who keep the books; invoices and their lines can
 * also be read by those who keep contacts and by the partner billed.
 */
import { keepsContacts } from '../../base/people.ts';
import type { Call, Declaration, Method, Right } from '../../orm/declaration.ts';
import {
  allOf,
  booleans,
  chars,
  computed,
  dates,
  emptyLists,
  floats,
  integers,
  many2many,
  many2one,
  one2many,
  total,
  untyped,
} from '../../orm/fields.ts';
import { Rec } from '../../orm/record.ts';
import { either, keptBy, through } from '../../orm/rights.ts';
import { toIds } from '../../orm/values.ts';
import { thread } from '../messaging/thread-fields.ts';
import { cents, lineAmounts, orderAmounts } from './amounts.ts';
import { keepsBooks } from './entries.ts';
import { invoiceWorkflow } from './invoice-workflow.ts';

/** Members see the invoices that they have to pay. */
const seesInvoice: Right = either(
  keepsContacts,
  (env, invoice) => !invoice || invoice.get('partner_id') === env.partnerId,
);

/**
 * Put on a partner's credit and debit, which are hidden from users who don't keep contacts.
 */
const internal = { visibleTo: keepsContacts };

/**
 * Rounds once, after adding, because binary fractions drift: 0.1 + 0.2 is 0.30000000000000004
 * before the rounding. An empty list gives 0.
 */
const sum = (amounts: number[]): number => cents(amounts.reduce((all, amount) => all + amount, 0));

/** A refund counts the other way. */
const sign = (invoice: Rec): number => (invoice.text('type').endsWith('refund') ? -1 : 1);

/** What is still due of a partner's open invoices: "out_" to customers, "in_" from vendors. */
const owed = (partner: Rec, way: 'in_' | 'out_'): number =>
  sum(
    partner
      .many('invoice_ids')
      .filter((invoice) => invoice.text('type').startsWith(way) && invoice.get('state') === 'open')
      .map((invoice) => invoice.number('residual_signed')),
  );

/**
 * Works the discount out from the result, without reading the lines' discount fields: 2 at 50.00
 * with a subtotal of 90.00 gives 10.00. The gross amount is rounded before the subtraction, or
 * fractions of a cent would get into the sum.
 */
const discounts = (invoice: Rec): number =>
  sum(
    invoice
      .many('invoice_line_ids')
      .map((line) => cents(line.number('quantity') * line.number('price_unit')) - line.number('price_subtotal')),
  );

/**
 * An invoice that was never validated may have neither number nor name, and a cancelled one loses
 * its number, so the id is the last resort, as in '#87'. The filter keeps an empty part from
 * leaving a stray space.
 */
const invoiceName = (invoice: Rec): string =>
  [invoice.text('number'), invoice.text('name')].filter(Boolean).join(' ') || `#${invoice.id}`;

/**
 * Takes the order ids from the first argument and gathers the invoices of those orders in one flat
 * list. `demand('read')` fails the whole call for a caller who may not read an order, before an
 * answer is built. The model comes from the call, which lets sales and purchases share this.
 */
const invoiceIds = ({ model, args }: Call): number[] =>
  toIds(args[0])
    .flatMap((id) => new Rec(model, id).demand('read').readable('invoice_ids'))
    .map(({ id }) => id);

/**
 * Common start of the answers below. A `res_id` of 0 means that no single invoice is to be opened;
 * a lone invoice overwrites it, which works only because the spread comes first in the object.
 */
const WINDOW = { type: 'ir.actions.act_window', res_model: 'account.invoice', res_id: 0 };

// Where the real server sends an action's domain as a text, these two do so too.
const invoicesOfSale: Method = (call) => {
  const ids = invoiceIds(call);
  // Purchase orders differ here: without a bill they still open the window, on an empty list.
  if (!ids.length) return { type: 'ir.actions.act_window_close' };
  // This domain is a list, not a text: invoices 28 and 32 give [['id', 'in', [28, 32]]], and
  // `res_id` stays 0.
  if (ids.length > 1) return { ...WINDOW, domain: [['id', 'in', ids]] };
  return { ...WINDOW, res_id: ids[0], domain: "[('type','in',('out_invoice', 'out_refund'))]" };
};

const billsOfPurchase: Method = (call) => {
  const ids = invoiceIds(call);
  // Covers none as well as several: no bill gives the text [('id', 'in', [])], which matches
  // nothing, and bills 91 and 92 give [('id', 'in', [91, 92])]. The tests compare this text
  // character by character, so its spaces count.
  if (ids.length !== 1) return { ...WINDOW, domain: `[('id', 'in', [${ids.join(', ')}])]` };
  return { ...WINDOW, res_id: ids[0], domain: "[('type','in',('in_invoice', 'in_refund'))]" };
};

/** Customer invoices and vendor bills, and the ways to them from partners and orders. */
export const invoices: Record<string, Declaration> = {
  'res.partner': {
    fields: {
      invoice_ids: one2many('account.invoice', 'partner_id'),
      credit: computed('float', (partner) => owed(partner, 'out_'), internal),
      debit: computed('float', (partner) => owed(partner, 'in_'), internal),
    },
  },
  'sale.order': { methods: { action_view_invoice: invoicesOfSale } },
  'purchase.order': { methods: { action_view_invoice: billsOfPurchase } },
  'account.emission.point': {
    access: keptBy(keepsBooks),
    fields: allOf(chars('name code'), {
      company_id: many2one('res.company'),
    }),
  },
  'account.invoice.authorization': { access: keptBy(keepsBooks), fields: chars('name') },
  'account.invoice': {
    access: { ...keptBy(keepsBooks), read: seesInvoice },
    order: 'date_invoice desc, id desc',
    parts: 'invoice_line_ids',
    display: invoiceName,
    fields: allOf(
      chars('type state number move_name origin reference tipo_factura name num_retention ebi_state comment'),
      booleans('reconciled has_electronic_emission sent has_outstanding_advance'),
      floats('residual'),
      dates('date_invoice date_due'),
      {
        partner_id: many2one('res.partner', { onDelete: 'restrict' }),
        commercial_partner_id: computed(
          'many2one',
          (invoice) => invoice.one('partner_id')?.get('commercial_partner_id') ?? false,
          { relation: 'res.partner' },
        ),
        journal_id: many2one('account.journal'),
        account_id: many2one('account.account'),
        payment_term_id: many2one('account.payment.term'),
        user_id: many2one('res.users'),
        company_id: many2one('res.company'),
        currency_id: many2one('res.currency'),
        fiscal_position_id: many2one('account.fiscal.position'),
        auth_inv_id: many2one('account.invoice.authorization'),
        refund_invoice_id: many2one('account.invoice'),
        partner_shipping_id: many2one('res.partner'),
        team_id: many2one('crm.team'),
        emision_point_id: many2one('account.emission.point'),
        move_id: many2one('account.move'),
      },
      thread,
      orderAmounts('invoice_line_ids'),
      {
        invoice_line_ids: one2many('account.invoice.line', 'invoice_id'),
        amount_subtotal: total('invoice_line_ids', 'price_subtotal'),
        amount_discount: computed('float', discounts),
        amount_total_signed: computed('float', (invoice) => sign(invoice) * invoice.number('amount_total')),
        residual_signed: computed('float', (invoice) => sign(invoice) * invoice.number('residual')),
        company_currency_id: computed('many2one', (invoice) => invoice.get('currency_id'), {
          relation: 'res.currency',
        }),
      },
      floats('amount_irbpnr amount_subtotal_ice amount_tip amount_tax_retention amount_ret_vat amount_ice'),
      floats('amount_ret_ir t_iva t_bi_iva t_b_excenta_iva t_b_excenta_ret_ir t_b_0_iva t_ret_iva t_ret_ir t_bi_ir'),
      chars('ebi_auth_key ebi_environment ebi_access_key num_doc_mod auth_doc_mod invoice_auth tipos_de_egreso'),
      chars('not_retention_description intercompany_reference messsage_identification_code'),
      dates('ebi_auth_date ebi_last_check_date ebi_send_date date_doc_mod'),
      booleans('sent_to_center has_outstanding'),
    ),
    placeholders: {
      ...untyped('xml_file edig_id debit_note_invoice_id ret_voucher_id incoterms_id partner_bank_id'),
      ...untyped('outstanding_advance_widget outstanding_credits_debits_widget'),
      ...untyped('payments_widget', { reckonedFor: keepsBooks }),
      ...emptyLists('payment_method_ids additional_info_ids tax_line_ids debit_note_reason_ids ebi_messages_ids'),
    },
    methods: invoiceWorkflow,
  },
  'account.invoice.line': {
    access: { ...keptBy(keepsBooks), read: through('invoice_id', seesInvoice) },
    fields: allOf(
      chars('name origin discount_type'),
      integers('sequence'),
      floats('quantity price_unit discount discount_value'),
      {
        invoice_id: many2one('account.invoice'),
        product_id: many2one('product.product'),
        uom_id: many2one('uom.uom'),
        account_id: many2one('account.account'),
        invoice_line_tax_ids: many2many('account.tax'),
        company_id: many2one('res.company'),
        currency_id: many2one('res.currency'),
      },
      lineAmounts('quantity', 'invoice_line_tax_ids'),
    ),
    placeholders: {
      ...untyped('layout_category_id account_analytic_id analytic_distribution_id'),
      ...emptyLists('analytic_tag_ids'),
    },
  },
};
