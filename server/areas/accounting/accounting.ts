import type { Area } from '../../area.ts';
import { keepsContacts } from '../../base/people.ts';
import { get } from '../../http/routes.ts';
import type { Right } from '../../orm/declaration.ts';
import {
  booleans,
  chars,
  computed,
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
import type { Rec } from '../../orm/record.ts';
import { either, keptBy, onlyFor, through } from '../../orm/rights.ts';
import { rounded } from '../../orm/values.ts';
import { thread } from '../messaging/thread-fields.ts';
import { lineAmounts, orderAmounts } from './amounts.ts';
import { entries, keepsBooks } from './entries.ts';
import { voucher } from './voucher.ts';

/** Members see the invoices that they have to pay. */
const seesInvoice: Right = either(
  keepsContacts,
  (env, invoice) => !invoice || invoice.get('partner_id') === env.partnerId,
);

/** A partner's confirmed invoices: "out_" to customers, "in_" from vendors. */
const invoices = (partner: Rec, way: 'in_' | 'out_'): Rec[] =>
  partner
    .many('invoice_ids')
    .filter((invoice) => invoice.text('type').startsWith(way) && ['open', 'paid'].includes(invoice.text('state')));
const sum = (records: Rec[], field: string): number =>
  rounded(records.reduce((total, record) => total + record.number(field), 0));

const internal = { visibleTo: keepsContacts };

/** A refund counts the other way. */
const sign = (invoice: Rec): number => (invoice.text('type').endsWith('refund') ? -1 : 1);

const invoiceName = (invoice: Rec): string =>
  [invoice.text('number'), invoice.text('name')].filter(Boolean).join(' ') || `#${invoice.id}`;

/** Invoices, payments and the books. */
export const accounting: Area = {
  models: {
    'res.partner': {
      fields: {
        invoice_ids: one2many('account.invoice', 'partner_id'),
        credit: computed('float', (partner) => sum(invoices(partner, 'out_'), 'residual'), internal),
        debit: computed('float', (partner) => sum(invoices(partner, 'in_'), 'residual'), internal),
      },
    },
    'account.emission.point': {
      access: keptBy(keepsBooks),
      fields: {
        ...chars('name'),
        company_id: many2one('res.company'),
      },
    },
    'account.invoice.authorization': { access: keptBy(keepsBooks), fields: chars('name') },
    'account.invoice': {
      access: { ...keptBy(keepsBooks), read: seesInvoice },
      order: 'date_invoice desc, id desc',
      parts: 'invoice_line_ids',
      display: invoiceName,
      fields: {
        ...chars('type state number move_name origin reference tipo_factura name num_retention ebi_state comment'),
        ...booleans('reconciled has_electronic_emission sent has_outstanding_advance'),
        ...floats('residual'),
        ...dates('date_invoice date_due'),
        partner_id: many2one('res.partner', { required: true }),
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
        ...thread,
        ...orderAmounts('invoice_line_ids'),
        invoice_line_ids: one2many('account.invoice.line', 'invoice_id'),
        amount_subtotal: total('invoice_line_ids', 'price_subtotal'),
        amount_total_signed: computed('float', (invoice) => sign(invoice) * invoice.number('amount_total')),
        residual_signed: computed('float', (invoice) => sign(invoice) * invoice.number('residual')),
        company_currency_id: computed('many2one', (invoice) => invoice.get('currency_id'), {
          relation: 'res.currency',
        }),
        ...floats(
          'amount_discount amount_irbpnr amount_subtotal_ice amount_tip amount_tax_retention amount_ret_vat amount_ice',
        ),
        ...floats(
          'amount_ret_ir t_iva t_bi_iva t_b_excenta_iva t_b_excenta_ret_ir t_b_0_iva t_ret_iva t_ret_ir t_bi_ir',
        ),
        ...chars('ebi_auth_key ebi_environment ebi_access_key num_doc_mod auth_doc_mod invoice_auth tipos_de_egreso'),
        ...chars('not_retention_description intercompany_reference messsage_identification_code'),
        ...dates('ebi_auth_date ebi_last_check_date ebi_send_date date_doc_mod'),
        ...booleans('sent_to_center has_outstanding'),
        ...untyped('xml_file edig_id debit_note_invoice_id ret_voucher_id incoterms_id partner_bank_id'),
        ...untyped('outstanding_advance_widget outstanding_credits_debits_widget payments_widget'),
        ...emptyLists('payment_method_ids additional_info_ids tax_line_ids debit_note_reason_ids ebi_messages_ids'),
      },
    },
    'account.invoice.line': {
      access: { ...keptBy(keepsBooks), read: through('invoice_id', seesInvoice) },
      fields: {
        ...chars('name origin discount_type'),
        ...integers('sequence'),
        ...floats('quantity price_unit discount discount_value'),
        invoice_id: many2one('account.invoice'),
        product_id: many2one('product.product'),
        uom_id: many2one('uom.uom'),
        account_id: many2one('account.account'),
        invoice_line_tax_ids: many2many('account.tax'),
        company_id: many2one('res.company'),
        currency_id: many2one('res.currency'),
        ...lineAmounts('quantity', 'invoice_line_tax_ids'),
        ...untyped('layout_category_id account_analytic_id analytic_distribution_id'),
        ...emptyLists('analytic_tag_ids'),
      },
    },
    'payment.transaction': {
      access: onlyFor(keepsContacts),
      fields: {
        ...chars('reference state'),
        ...floats('amount'),
        ...datetimes('date_create'),
        acquirer_id: many2one('payment.acquirer'),
        currency_id: many2one('res.currency'),
        partner_id: many2one('res.partner'),
      },
    },
    'account.payment': {
      access: { ...keptBy(keepsBooks), read: keepsContacts },
      order: 'payment_date desc, id desc',
      fields: {
        ...chars('name payment_type partner_type state communication observation'),
        ...booleans('advance_ok'),
        ...floats('amount'),
        ...dates('payment_date'),
        partner_id: many2one('res.partner'),
        journal_id: many2one('account.journal'),
        payment_method_id: many2one('account.payment.method'),
        invoice_ids: many2many('account.invoice'),
        company_id: many2one('res.company'),
        currency_id: many2one('res.currency'),
        payment_transaction_id: many2one('payment.transaction'),
        advance_account_id: many2one('account.account'),
        destination_journal_id: many2one('account.journal'),
        ...chars('tipos_de_egreso'),
        ...booleans('hide_payment_method'),
        ...integers('approval_count'),
        ...untyped('comprobante_id bank_transfer_id bank_check_id'),
        ...emptyLists('approvals_ids move_line_ids'),
        ...thread,
        journal_type: computed('char', (payment) => payment.one('journal_id')?.text('type') ?? ''),
        payment_method_code: computed('char', (payment) => payment.one('payment_method_id')?.text('code') ?? ''),
        has_invoices: computed('boolean', (payment) => payment.many('invoice_ids').length > 0),
      },
    },
    ...entries,
    'account.fiscal.position': {
      access: keptBy(keepsBooks),
      fields: {
        ...chars('name'),
        ...booleans('active'),
        company_id: many2one('res.company'),
      },
    },
    'account.tax': {
      access: keptBy(keepsBooks),
      fields: {
        ...chars('name type_tax_use amount_type ec_group_tax_use'),
        ...booleans('active'),
        ...floats('amount'),
        company_id: many2one('res.company'),
      },
    },
    'account.account': {
      access: keptBy(keepsBooks),
      order: 'code',
      display: (account) => `${account.text('code')} ${account.text('name')}`,
      fields: {
        ...chars('code name internal_type'),
        ...booleans('reconcile'),
        company_id: many2one('res.company'),
      },
    },
    'account.payment.term': {
      access: keptBy(keepsBooks),
      fields: {
        ...chars('name note'),
        ...booleans('active'),
      },
    },
    'account.payment.method': { access: keptBy(keepsBooks), fields: chars('name code payment_type') },
    'payment.acquirer': {
      access: keptBy(keepsBooks),
      fields: {
        ...chars('name provider'),
        ...booleans('website_published'),
        journal_id: many2one('account.journal'),
        company_id: many2one('res.company'),
      },
    },
  },
  routes: [get('/report/pdf/multi_l10n_base.multi_account_move_report/:id', voucher)],
};
