/*
 * Declares purchase orders and their lines: the rights on them, their fields, and the functions
 * that run when a record is guarded, changed or saved. Much of that behaviour is shared with sales
 * and accounting and is imported; what is added here is mainly the planned date taken from the
 * lines. Lines point to their order by order_id, and order_line is the reverse side, on which the
 * amounts and the saved hook build.
 */
import { lineAmounts, orderAmounts } from '../accounting/amounts.ts';
import type { Area } from '../../area.ts';
import {
  allOf,
  booleans,
  chars,
  count,
  dates,
  datetimes,
  emptyLists,
  floats,
  integers,
  many2many,
  many2one,
  one2many,
  untyped,
} from '../../orm/fields.ts';
import { holders, onlyFor } from '../../orm/rights.ts';
import { thread } from '../messaging/thread-fields.ts';
import { purchaseAmounts, purchaseOffer, purchaseSum, vendorOffer } from '../sales/offers.ts';
import { followInvoicing, giveNumber, guardLine, guardOrder, orderFields } from '../sales/order-rules.ts';
import { purchaseMethods } from './workflow.ts';

/**
 * Orders and lines each declare their access, both with this right, so that whoever may work on an
 * order can also reach its lines.
 */
const buys = holders('purchase.group_purchase_user');

/** Requests for quotation and purchase orders. */
export const purchases: Area = {
  models: {
    'purchase.order': {
      access: onlyFor(buys),
      order: 'date_order desc, id desc',
      parts: 'order_line',
      guard: guardOrder,
      changes: { partner_id: vendorOffer },
      saved: (order, values) => {
        giveNumber(order, 'PC');
        // The name of the quantity field on the lines, the same that lineAmounts gets below;
        // renaming the field means changing each of these places.
        followInvoicing(order, values, 'product_qty');
        // Whatever date was written, an order is planned for the earliest of its lines.
        const [earliest] = order
          .many('order_line')
          .map((line) => line.text('date_planned'))
          .filter(Boolean)
          .sort();
        // Lines planned for '2026-03-05 08:00:00' and '2026-03-02 08:00:00' give the second, as
        // such texts sort by time. Lines without a date are filtered out beforehand: an empty text
        // would sort first and, being falsy, keep the date from being set. With no dated line, or
        // when the save didn't include order_line, the order's own date stays.
        if (earliest && 'order_line' in values) order.model.table.change(order.id, { date_planned: earliest });
      },
      methods: purchaseMethods,
      fields: allOf(
        orderFields,
        chars('origin partner_ref notes intercompany_reference intercompany_state'),
        booleans('is_shipped has_intercompany_info is_inter_company_document'),
        booleans('requisition'),
        dates('date_approve'),
        datetimes('date_planned'),
        {
          payment_term_id: many2one('account.payment.term'),
          fiscal_position_id: many2one('account.fiscal.position'),
          invoice_ids: many2many('account.invoice'),
          intercompany_user_id: many2one('res.users'),
          req_notify_user_id: many2one('res.users'),
        },
        thread,
        orderAmounts('order_line'),
        {
          order_line: one2many('purchase.order.line', 'order_id'),
          invoice_count: count('invoice_ids'),
          dest_address_id: many2one('res.partner'),
        },
        chars('intercompany_requisition_reference intercompany_sale_reference default_location_dest_id_usage'),
        integers('approval_count picking_count'),
      ),
      placeholders: {
        ...untyped('incoterm_id requisition_id picking_type_id'),
        ...emptyLists('approvals_ids picking_ids'),
      },
    },
    'purchase.order.line': {
      access: onlyFor(buys),
      order: 'sequence, id',
      guard: guardLine,
      changes: {
        product_id: purchaseOffer,
        product_qty: purchaseAmounts,
        product_uom: purchaseAmounts,
        price_unit: purchaseSum,
        discount: purchaseSum,
      },
      fields: allOf(
        chars('name'),
        integers('sequence'),
        floats('product_qty qty_received discount'),
        floats('price_unit', { required: true }),
        floats('qty_invoiced', { fixed: true }),
        datetimes('date_planned', { required: true }),
        {
          order_id: many2one('purchase.order'),
          product_id: many2one('product.product', { onDelete: 'restrict' }),
          product_uom: many2one('uom.uom', { required: true }),
          taxes_id: many2many('account.tax'),
        },
        lineAmounts('product_qty', 'taxes_id'),
      ),
    },
  },
};
