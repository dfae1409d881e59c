/*
 * Shows one purchase order in two tabs, its fields and its lines with their sums. The table, lines
 * and totals come from the base class; this page adds its fields, its edit address and a counter
 * that opens the invoices. The counter shows for any numeric `invoice_count`, so 0 keeps it and a
 * missing count hides it.
 */
import { Component } from '@angular/core';
import { scoped } from '@core/navigation/scope';
import { purchase_orderViewModel, type PurchaseOrder } from '@data/erp/purchase-orders.models';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { CounterComponent } from '@ui/records/record-view/counter.component';
import type { ViewTable } from '@ui/records/record-view/view-table';
import { PURCHASE_VIEW_PARTS, PurchaseViewPage } from './purchase-view';

/** A purchase order, with the way to its vendor bills. */
@Component({
  selector: 'app-order-view',
  imports: [PURCHASE_VIEW_PARTS, CounterComponent, FieldRowComponent],
  template: `
    <record-view heading="CRM_PURCHASE_QUOTATIONS_STATUS_PURCHASE" [page]="this">
      <ng-template [recordTab]="table" let-order>
        @if (typeof order.invoice_count === 'number') {
          <app-field-row label="CRM_COMUN_ACTIONS">
            <app-counter
              icon="receipt-outline"
              label="SALES_DASHBOARD_INVOICES"
              [count]="order.invoice_count"
              (open)="onClick_Invoices(order)"
            />
          </app-field-row>
        }
        <purchase-rows [order]="order" />
      </ng-template>
      <ng-template label="CRM_PRODUCTS" [recordTab]="table" [totals]="totals">
        <crm-purchase-product-list [data]="lines" />
      </ng-template>
    </record-view>
  `,
})
export class OrderViewPage extends PurchaseViewPage {
  /**
   * `shared` can be spread here because the fields of a base class are set before those of its
   * subclass.
   */
  protected override readonly table: ViewTable<PurchaseOrder> = {
    ...this.shared,
    fields: purchase_orderViewModel,
    editAddress: '/app/purchases/order-edit/',
  };

  /**
   * The order's id travels in the address as `dataid`, which is how the invoice list learns whose
   * bills are wanted.
   */
  protected onClick_Invoices({ id }: PurchaseOrder): void {
    void this.router.navigateByUrl(scoped('/app/purchases/invoices', { dataid: id }));
  }
}
