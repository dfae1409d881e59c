/*
 * Lays out partner, vendor's reference, dates and company of one purchase as labelled rows. Both
 * dates go through the same pipe, and content placed inside the element is projected right after
 * the planned date, in the same row.
 */
import { Component, input } from '@angular/core';
import type { PurchaseOrder } from '@data/erp/purchase-orders.models';
import { TimeOrDayPipe } from '@ui/basics/filters/time-or-day.pipe';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';

/** The fields of a purchase in its view. What stands inside it comes under the planned date. */
@Component({
  selector: 'purchase-rows',
  imports: [FieldRowComponent, TimeOrDayPipe],
  template: `
    @let order = this.order();
    <app-field-row label="CRM_COMUN_PARTNER" view="/app/sales/partner-view/" [value]="order.partner_id" />
    <app-field-row label="CRM_PURCHASE_PROVIDER_REFERENCE" [value]="order.partner_ref" />
    <app-field-row label="CRM_DATE_ORDER" [value]="order.date_order | timeOrDay" />
    <app-field-row label="CRM_DATE_PLANNED">{{ order.date_planned | timeOrDay }}<ng-content /></app-field-row>
    <app-field-row label="CRM_COMUN_COMPANY" [value]="order.company_id" />
  `,
})
export class PurchaseRowsComponent {
  /**
   * Required, so reading it before the parent has bound an order throws.
   */
  readonly order = input.required<PurchaseOrder>();
}
