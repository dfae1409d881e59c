import { lineAmounts, orderAmounts } from '../accounting/amounts.ts';
import type { Area } from '../../area.ts';
import type { Right } from '../../orm/declaration.ts';
import {
  booleans,
  chars,
  computed,
  count,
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
import { creator, either, holders, keptBy, onlyFor, owner, through } from '../../orm/rights.ts';
import { rounded } from '../../orm/values.ts';
import { thread } from '../messaging/thread-fields.ts';

const sells = holders('sales_team.group_sale_salesman');
/** How much of a product was ordered by customers. */
const soldOf = (product: Rec): number =>
  rounded(
    product.many('product_variant_ids').reduce((sum, one) => sum + one.sum('sale_line_ids', 'product_uom_qty'), 0),
  );

/** Members see what they bought or offered, and the offers made to their own requests. */
const ownOrder: Right = (env, order) =>
  !order ||
  order.get('partner_id') === env.partnerId ||
  order.get('create_uid') === env.uid ||
  order.one('network_order_id')?.get('create_uid') === env.uid;
const seesOrder = either(sells, ownOrder);
const throughLine = through('line_id', through('order_id', seesOrder));

/** Leads, opportunities, meetings, quotations and orders. */
export const sales: Area = {
  models: {
    'res.partner': {
      fields: {
        sale_order_ids: one2many('sale.order', 'partner_id'),
        sale_order_count: count('sale_order_ids'),
        opportunity_ids: one2many('crm.lead', 'partner_id'),
        opportunity_count: count('opportunity_ids'),
        meeting_ids: one2many('calendar.event', 'partner_ids'),
        meeting_count: count('meeting_ids'),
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
        payment_method_id: many2one('account.payment.method'),
        currency_id: many2one('res.currency'),
        ...chars(
          'comercial_name identification_type partner_ec_type tipoprov_ext parterel trust company_name partner_uuid',
        ),
        ...chars('invoice_warn invoice_warn_msg picking_warn picking_warn_msg purchase_warn purchase_warn_msg'),
        ...chars('sale_warn sale_warn_msg notify_email'),
        ...booleans('intercompany template_partner'),
        ...integers(
          'contracts_count contract_count activities_count payment_token_count bank_account_count message_bounce',
        ),
        ...untyped('city_id parish_id property_account_discount_id property_account_customer_advance_id'),
        ...untyped('property_account_supplier_advance_id property_stock_supplier property_stock_customer'),
        ...emptyLists('bank_ids'),
      },
    },
    'product.product': { fields: { sale_line_ids: one2many('sale.order.line', 'product_id') } },
    'product.template': {
      fields: {
        sales_count: computed('float', (product) => soldOf(product)),
      },
    },
    'res.partner.category': {
      access: keptBy(sells),
      fields: {
        ...chars('name'),
        ...booleans('active'),
        ...integers('color'),
      },
    },
    'res.partner.title': { access: keptBy(sells), fields: chars('name shortcut') },
    'crm.stage': {
      access: keptBy(sells),
      order: 'sequence',
      fields: {
        ...chars('name'),
        ...booleans('fold'),
        ...integers('sequence'),
        ...floats('probability'),
        team_id: many2one('crm.team'),
      },
    },
    'crm.team': {
      access: keptBy(sells),
      fields: {
        ...chars('name'),
        ...booleans('use_leads use_opportunities use_quotations use_invoices active'),
        user_id: many2one('res.users'),
        member_ids: many2many('res.users'),
        company_id: many2one('res.company'),
      },
    },
    'crm.lead.tag': {
      access: keptBy(sells),
      fields: {
        ...chars('name'),
        ...integers('color'),
        supervisory: many2one('res.users'),
      },
    },
    'crm.lost.reason': {
      access: keptBy(sells),
      fields: {
        ...chars('name'),
        ...booleans('active'),
      },
    },
    'crm.activity': {
      access: keptBy(sells),
      fields: {
        ...chars('name'),
        ...integers('days'),
        team_id: many2one('crm.team'),
      },
    },
    'utm.campaign': { access: keptBy(sells), fields: chars('name') },
    'utm.medium': { access: keptBy(sells), fields: chars('name') },
    'utm.source': { access: keptBy(sells), fields: chars('name') },
    'crm.lead': {
      access: onlyFor(sells),
      order: 'create_date desc, id desc',
      fields: {
        ...chars('type name partner_name contact_name function email_from phone street city zip description'),
        ...chars('priority mobile partner_vat title_action additional_requests_state referred'),
        ...booleans('active message_needaction opt_out additional_requests'),
        ...floats('planned_revenue additional_requests_value'),
        ...dates('date_deadline date_action'),
        ...datetimes('date_open date_conversion date_closed'),
        title: many2one('res.partner.title'),
        state_id: many2one('res.country.state'),
        country_id: many2one('res.country'),
        team_id: many2one('crm.team'),
        user_id: many2one('res.users'),
        supervisory: many2one('res.users'),
        tag_ids: many2many('crm.lead.tag'),
        source_id: many2one('utm.source'),
        medium_id: many2one('utm.medium'),
        company_id: many2one('res.company'),
        stage_id: many2one('crm.stage'),
        partner_id: many2one('res.partner'),
        next_activity_id: many2one('crm.activity'),
        company_currency: many2one('res.currency'),
        campaign_id: many2one('utm.campaign'),
        last_activity_id: many2one('crm.activity'),
        lost_reason: many2one('crm.lost.reason'),
        ...thread,
        ...floats('probability', { mean: true }),
        ...chars('fax street2 state_act quotation_stage'),
        ...booleans('not_need_notification'),
        ...integers('message_bounce doc_count activity_count'),
        ...floats('day_open day_close'),
        ...dates('date_dt_action date_start_action date_action_last'),
        ...untyped('prefeasibility_id current_inactivity_id'),
        ...emptyLists('inactivity_date_ids'),
        meeting_ids: one2many('calendar.event', 'opportunity_id'),
        meeting_count: count('meeting_ids'),
        order_ids: one2many('sale.order', 'opportunity_id'),
        sale_number: count('order_ids'),
        sale_amount_total: total('order_ids', 'amount_untaxed'),
      },
    },
    'calendar.event': {
      access: keptBy(either(sells, creator, owner('user_id'))),
      order: 'start desc',
      fields: {
        ...chars('name location state privacy show_as description'),
        ...booleans('active allday'),
        ...floats('duration'),
        ...datetimes('start stop'),
        user_id: many2one('res.users'),
        partner_ids: many2many('res.partner'),
        opportunity_id: many2one('crm.lead'),
      },
    },
    'sale.order': {
      access: onlyFor(seesOrder),
      order: 'date_order desc, id desc',
      parts: 'order_line',
      fields: {
        ...chars('name state note invoice_status picking_policy client_order_ref intercompany_reference'),
        ...booleans('message_needaction is_cart'),
        ...floats('delivery_price'),
        ...dates('validity_date'),
        ...datetimes('date_order confirmation_date requested_date'),
        partner_id: many2one('res.partner'),
        partner_invoice_id: many2one('res.partner'),
        partner_shipping_id: many2one('res.partner'),
        user_id: many2one('res.users'),
        supervisory: many2one('res.users'),
        team_id: many2one('crm.team'),
        company_id: many2one('res.company'),
        currency_id: many2one('res.currency'),
        payment_term_id: many2one('account.payment.term'),
        fiscal_position_id: many2one('account.fiscal.position'),
        invoice_ids: many2many('account.invoice'),
        medium_id: many2one('utm.medium'),
        opportunity_id: many2one('crm.lead'),
        tag_ids: many2many('crm.lead.tag'),
        source_id: many2one('utm.source'),
        network_order_id: many2one('network.order'),
        payment_acquirer_id: many2one('payment.acquirer'),
        ...thread,
        ...orderAmounts('order_line'),
        order_line: one2many('sale.order.line', 'order_id'),
        invoice_count: count('invoice_ids'),
        campaign_id: many2one('utm.campaign'),
        project_id: many2one('project.project'),
        related_project_id: many2one('project.project'),
        intercompany_user_id: many2one('res.users'),
        ...chars('origin incoterm intercompany_purchase_reference'),
        ...booleans('has_intercompany_info'),
        ...integers('delivery_count'),
        ...floats('amount_discount employee_commission total_inactivity_time'),
        ...datetimes('effective_date commitment_date inactivity_limit_date'),
        ...untyped('warehouse_id pricelist_id'),
        ...emptyLists('picking_ids'),
      },
    },
    'sale.order.line': {
      access: onlyFor(through('order_id', seesOrder)),
      order: 'sequence, id',
      fields: {
        ...chars('name'),
        ...integers('sequence nights adult_count child_count baby_count'),
        ...floats('product_uom_qty price_unit qty_invoiced qty_delivered discount'),
        ...dates('req_date end_date'),
        order_id: many2one('sale.order'),
        product_id: many2one('product.product'),
        product_uom: many2one('uom.uom'),
        tax_id: many2many('account.tax'),
        supervisory: many2one('res.users'),
        ...lineAmounts('product_uom_qty', 'tax_id'),
        option_ids: one2many('sale.order.line.option', 'line_id'),
        accommodation_ids: one2many('sale.order.line.accommodation', 'line_id'),
      },
    },
    'sale.order.line.option': {
      access: onlyFor(throughLine),
      fields: {
        ...booleans('is_include'),
        ...floats('price_unit'),
        line_id: many2one('sale.order.line'),
        product_id: many2one('product.product'),
      },
    },
    'sale.order.line.accommodation': {
      access: onlyFor(throughLine),
      fields: {
        ...chars('name'),
        ...integers('adults children babies'),
        line_id: many2one('sale.order.line'),
      },
    },
  },
};
