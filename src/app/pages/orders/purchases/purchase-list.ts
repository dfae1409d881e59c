/*
 * Holds the model, sums, sort orders, filters and groups common to lists of purchases. A subclass
 * spreads `shared` into its own table and adds the fields, which the type leaves out, so the
 * compiler asks for them. Groups by planned date are read in UTC: a day saved as 00:00 would fall
 * on the day before in a zone five hours behind.
 */
import { Directive } from '@angular/core';
import { purchasesStatus, purchasesTone } from '@data/erp/labels';
import type { OrderRow } from '@data/erp/orders.models';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { OrderCardComponent } from '../order-card.component';
import { orderSorts } from '../order-lists';

export const PURCHASE_LIST_PARTS = [LabelPipe, OrderCardComponent, RecordCardDirective, RecordListComponent];

/** What the lists of requests for quotation and of purchase orders share. */
@Directive()
export abstract class PurchaseListPage extends RecordListPage<OrderRow> {
  protected abstract readonly heading: string;

  /**
   * A template reaches only members of its class, so the imported functions are held as fields.
   */
  protected readonly purchasesStatus = purchasesStatus;
  protected readonly tone = purchasesTone;
  protected readonly shared: Omit<ListTable<OrderRow>, 'fields'> = {
    model: 'purchase.order',
    sums: [
      { field: 'amount_untaxed', label: 'CRM_AMOUNTUNTAXE', as: 'number' },
      { field: 'amount_total', label: 'COMUN_TOTAL' },
    ],
    orders: orderSorts('CRM_COMUN_PARTNER'),
    // Filters may overlap: an order in 'to approve' is found by both the quotes filter and the one
    // for approval.
    filters: () => [
      [2, 'CRM_QUOTES', [['state', 'in', ['draft', 'sent', 'to approve']]]],
      [3, 'PURCHASES_DASHBOARD_ORDERS_TITLE', [['state', 'in', ['purchase', 'done']]]],
      [5, 'CRM_TO_APPROVE', [['state', '=', 'to approve']]],
      [7, 'CRM_TO_INVOICE', [['invoice_status', '=', 'to invoice']]],
      [8, 'CRM_BILLSRECEIVED', [['invoice_status', '=', 'invoiced']]],
      [9, 'CRM_UNREADMESSAGES', [['message_needaction', '=', true]]],
    ],
    groups: [
      [2, 'CRM_COMUN_PARTNER', 'partner_id'],
      [3, 'CRM_DATE_ORDER', 'date_order'],
      [4, 'CRM_DATE_PLANNED', 'date_planned'],
    ],
    // People pick a day for it; the order date mostly holds real times.
    groupRead: (parameter) => (parameter === 'date_planned' ? { tz: 'UTC' } : {}),
  };
}
