/*
 * Narrows the shared purchase list to requests for quotation, by state, and gives it the routes of
 * the quotation pages.
 */
import { Component } from '@angular/core';
import type { OrderRow } from '@data/erp/orders.models';
import { purchase_quotationListModel } from '@data/erp/purchase-orders.models';
import type { ListTable } from '@ui/records/record-list/list-table';
import { PURCHASE_LIST_PARTS, PurchaseListPage } from './purchase-list';

/** The requests for quotation. */
@Component({ selector: 'app-quotation-list', imports: [PURCHASE_LIST_PARTS], templateUrl: './purchase-list.html' })
export class QuotationListPage extends PurchaseListPage {
  protected override readonly heading = 'PURCHASES_DASHBOARD_QUOTATIONS_TITLE';

  /**
   * The shared settings are spread first, so a key that is named below replaces the shared one.
   */
  protected override readonly table: ListTable<OrderRow> = {
    ...this.shared,
    fields: purchase_quotationListModel,
    // Cancelled requests stay listed, and a record in a state outside these four doesn't appear.
    domain: () => [['state', 'in', ['draft', 'sent', 'cancel', 'confirmed']]],
    context: () => ({ tz: false, search_default_todo: 1, bin_size: true }),
    viewAddress: '/app/purchases/quotation-view/',
    editAddress: '/app/purchases/quotation-edit/',
    addAddress: '/app/purchases/quotation-add',
  };
}
