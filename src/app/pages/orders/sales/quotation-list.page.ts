/*
 * Lists sale orders, with the inputs from the address deciding which. Customer and product go to
 * ordersOf first; where that gives nothing, ownDomain chooses by opportunity or else by state.
 * Cards report view and edit to the page, which opens the routes named in the table. Adding from
 * here passes the opportunity on, so that the new quotation can start from it.
 */
import { Component, input } from '@angular/core';
import { idOf, type ScopeOf, type Scoped } from '@core/navigation/scope';
import type { Domain } from '@core/server/types';
import { salesStatus, salesTone } from '@data/erp/labels';
import type { OrderRow } from '@data/erp/orders.models';
import { sale_quotationListModel } from '@data/erp/sale-orders.models';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { dateFilters, FIRST_RANGES, LAST_RANGES } from '@ui/records/record-list/date-filters';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { OrderCardComponent } from '../order-card.component';
import { orderSorts, ordersOf } from '../order-lists';

/** The quotations that aren't confirmed, or all sales of one product, customer or opportunity. */
@Component({
  selector: 'app-quotation-list',
  imports: [OrderCardComponent, RecordCardDirective, RecordListComponent, LabelPipe],
  template: `
    <record-list heading="SALES_DASHBOARD_QUOTATIONS" [page]="this">
      <ng-template [recordCard]="table" let-order>
        <order-card
          [order]="order"
          [status]="order.state | label: salesStatus"
          [tone]="tone(order.state)"
          (view)="openRecord(order.id)"
          (edit)="editRecord(order.id)"
        />
      </ng-template>
    </record-list>
  `,
})
export class QuotationListPage extends RecordListPage<OrderRow> implements Scoped<'/app/sales/quotations'> {
  /**
   * Kept on the class because a template can't reach an imported function by itself; the same goes
   * for tone.
   */
  protected readonly salesStatus = salesStatus;
  readonly client = input(undefined, { transform: idOf });
  readonly product = input(undefined, { transform: idOf });
  readonly opportunity = input(undefined, { transform: idOf });

  protected readonly tone = salesTone;

  protected override readonly table: ListTable<OrderRow> = {
    model: 'sale.order',
    fields: sale_quotationListModel,
    // The fallback applies to null and undefined alone, so an empty domain from ordersOf would be
    // kept.
    domain: () => ordersOf('sale', this.client(), this.product()) ?? this.ownDomain(),
    sums: [{ field: 'amount_total', label: 'COMUN_TOTAL' }],
    orders: orderSorts('CRM_COMUN_CLIENT'),
    // Being a function, it reads this.uid when the filters are asked for, not while the page is
    // built. The date ranges are given 2 and 20 as their numbers, with the fixed entries numbered
    // in between, so a new entry needs a number that is still free.
    filters: () => [
      ...dateFilters(2, { dayOfTime: 'date_order' }, FIRST_RANGES),
      [6, 'CRM_MYORDERS', [['user_id', '=', this.uid]]],
      [7, 'CRM_SALE_STATUS_QUOTE', [['state', '=', 'draft']]],
      [8, 'CRM_SALE_STATUS_QUOTE_SENT', [['state', '=', 'sent']]],
      [9, 'CRM_SALES', [['state', 'in', ['sale', 'done']]]],
      [11, 'CRM_UNREADMESSAGES', [['message_needaction', '=', true]]],
      [12, 'CRM_QUOTATIONSPAYSTATUS', [['invoice_pay_status', '=', true]]],
      ...dateFilters(20, { dayOfTime: 'date_order' }, LAST_RANGES),
    ],
    groups: [
      [2, 'CRM_COMUN_SALEPERSON', 'user_id'],
      [3, 'CRM_COMUN_CLIENT', 'partner_id'],
      [4, 'CRM_COMUN_ORDER_MONTH', 'date_order'],
      [9, 'COMUN_STATUS', 'state'],
    ],
    // A state code such as 'draft' is put into words; for another grouping the value is shown as
    // it came.
    groupTitle: (parameter, value) => (parameter === 'state' ? salesStatus(value, this.translate) : value),
    viewAddress: '/app/sales/quotation-view/',
    editAddress: '/app/sales/quotation-edit/',
    addAddress: '/app/sales/quotation-add',
  };

  /** One that is added to an opportunity's quotations is for that. */
  protected override handOver(): ScopeOf<'/app/sales/quotation-add'> {
    // The key matches the opportunity input of the add page. Its value is undefined when this list
    // isn't limited to an opportunity.
    return { opportunity: this.opportunity() };
  }

  /**
   * For opportunity 12 this gives [['opportunity_id', '=', 12]] with no limit on the state, so its
   * confirmed sales appear too. Without an opportunity, the states 'sale' and 'done' are left out.
   */
  private ownDomain(): Domain {
    if (this.opportunity()) return [['opportunity_id', '=', this.opportunity()]];
    return [['state', 'in', ['draft', 'sent', 'cancel', 'offer_confirm', 'offer']]];
  }
}
