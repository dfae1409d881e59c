import type { Call, Declaration } from '../../orm/declaration.ts';
import {
  allOf,
  booleans,
  chars,
  computed,
  emptyLists,
  integers,
  many2many,
  many2one,
  untyped,
} from '../../orm/fields.ts';
import type { Value } from '../../orm/values.ts';
import { INVOICED, partnerCounters } from './counters.ts';

/** The fields of a partner that this country's fiscal module adds or relies on. */
export const FISCAL_FIELDS = [
  'tipoprov_ext',
  'parterel',
  'partner_ec_type',
  'identification_type',
  'property_account_position_id',
  'vat',
];

/** A button that answers with the search for the records of a partner and its contacts. */
const listOf =
  (model: string, ...terms: Value[]) =>
  ({ records }: Call) => ({
    type: 'ir.actions.act_window',
    res_model: model,
    domain: [...terms, ['partner_id', 'child_of', records.map(({ id }) => id)]],
  });

/** What a partner has as a customer or a vendor. */
export const customer: Declaration = {
  fields: allOf(
    partnerCounters,
    {
      commercial_partner_id: computed('many2one', (partner) => partner.get('parent_id') || partner.id, {
        relation: 'res.partner',
      }),
      user_id: many2one('res.users'),
      team_id: many2one('crm.team'),
      title: many2one('res.partner.title'),
      category_id: many2many('res.partner.category'),
      property_account_position_id: many2one('account.fiscal.position'),
      property_account_receivable_id: many2one('account.account'),
      property_account_payable_id: many2one('account.account'),
      property_payment_term_id: many2one('account.payment.term'),
      property_supplier_payment_term_id: many2one('account.payment.term'),
      property_product_pricelist: many2one('product.pricelist'),
      property_purchase_currency_id: many2one('res.currency'),
      payment_method_id: many2one('account.payment.method'),
      currency_id: many2one('res.currency'),
    },
    chars('comercial_name identification_type partner_ec_type tipoprov_ext parterel trust company_name partner_uuid'),
    chars('invoice_warn invoice_warn_msg picking_warn picking_warn_msg purchase_warn purchase_warn_msg'),
    chars('sale_warn sale_warn_msg notify_email'),
    booleans('intercompany template_partner'),
    integers('contracts_count contract_count activities_count payment_token_count bank_account_count message_bounce'),
  ),
  placeholders: {
    ...untyped('city_id parish_id property_account_discount_id property_account_customer_advance_id'),
    ...untyped('property_account_supplier_advance_id property_stock_supplier property_stock_customer'),
    ...emptyLists('bank_ids'),
  },
  methods: {
    action_view_project: listOf('project.project'),
    open_partner_history: listOf('account.invoice', ['type', 'in', INVOICED.types], ['state', 'in', INVOICED.states]),
  },
};
