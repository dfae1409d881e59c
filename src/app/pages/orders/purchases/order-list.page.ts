/*
 * Lists purchase orders by adding fields, domain, context and addresses to the table that the base
 * class shares. An id in `client` or `product` replaces the usual choice of states.
 */
import { Component, input } from '@angular/core';
import { idOf, type Scoped } from '@core/navigation/scope';
import type { OrderRow } from '@data/erp/orders.models';
import { purchase_orderListModel } from '@data/erp/purchase-orders.models';
import type { ListTable } from '@ui/records/record-list/list-table';
import { ordersOf } from '../order-lists';
import { PURCHASE_LIST_PARTS, PurchaseListPage } from './purchase-list';

/** The purchases that are past their request, or all of one product or vendor. */
@Component({ selector: 'app-order-list', imports: [PURCHASE_LIST_PARTS], templateUrl: './purchase-list.html' })
export class OrderListPage extends PurchaseListPage implements Scoped<'/app/purchases/orders'> {
  readonly client = input(undefined, { transform: idOf });
  readonly product = input(undefined, { transform: idOf });

  protected override readonly heading = 'PURCHASES_DASHBOARD_ORDERS_TITLE';

  protected override readonly table: ListTable<OrderRow> = {
    ...this.shared,
    fields: purchase_orderListModel,
    // Runs when called, as the inputs have no value yet during construction. `client` wins over
    // `product`: client 7 gives its orders in every state, a product only those in 'purchase' or
    // 'done'. Without either, cancelled orders are listed too.
    domain: () =>
      ordersOf('purchase', this.client(), this.product()) ?? [['state', 'not in', ['draft', 'sent', 'confirmed']]],
    context: () => ({ tz: false, search_default_todo: 1, show_purchase: true, purchase: true, bin_size: true }),
    viewAddress: '/app/purchases/order-view/',
    editAddress: '/app/purchases/order-edit/',
    addAddress: '/app/purchases/order-add',
  };
}
