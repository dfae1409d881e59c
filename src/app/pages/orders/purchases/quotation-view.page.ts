/*
 * Shows one request for quotation and stops its confirmation while the planned date is missing. A
 * refusal leaves the record's id in heldBack and moves the view to the information tab, where the
 * template gives the reason. The note depends on both the id and the missing date, so it
 * disappears once the order shown has a date.
 */
import { Component, signal } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { purchase_quotationViewModel, type PurchaseOrder } from '@data/erp/purchase-orders.models';
import { FormFieldInfoComponent } from '@ui/forms/form-field-info/form-field-info.component';
import type { ViewTable } from '@ui/records/record-view/view-table';
import { PURCHASE_VIEW_PARTS, PurchaseViewPage } from './purchase-view';

/** A request for quotation. It isn't confirmed without a planned date. */
@Component({
  selector: 'app-quotation-view',
  imports: [PURCHASE_VIEW_PARTS, FormFieldInfoComponent, TranslatePipe],
  template: `
    <record-view heading="PURCHASES_DASHBOARD_QUOTATION_TITLE" [page]="this">
      <ng-template [recordTab]="table" let-order>
        <purchase-rows [order]="order">
          <app-form-field-info
            msgIcon="information-circle"
            [showWhen]="heldBack() === order.id && !order.date_planned"
            [msgVar]="'FORM_ERROR_NO_FIELD' | translate: { field: 'CRM_DATE_PLANNED' | translate }"
          />
        </purchase-rows>
      </ng-template>
      <ng-template label="CRM_PRODUCTS" [recordTab]="table" [totals]="totals">
        <crm-purchase-product-list [data]="lines" />
      </ng-template>
    </record-view>
  `,
})
export class QuotationViewPage extends PurchaseViewPage {
  protected override readonly table: ViewTable<PurchaseOrder> = {
    ...this.shared,
    fields: purchase_quotationViewModel,
    editAddress: '/app/purchases/quotation-edit/',
  };

  /** The id of the request whose confirmation was refused. */
  protected readonly heldBack = signal<number | undefined>(undefined);

  /**
   * Answers whether a server method may run. For 'button_confirm' on order 7 without a date,
   * heldBack becomes 7 and the answer is false. With a date, or for another method, heldBack is
   * cleared and the answer is true.
   */
  protected override allows(method: string, { id, date_planned }: PurchaseOrder): boolean {
    const isRefused = method === 'button_confirm' && !date_planned;
    this.heldBack.set(isRefused ? id : undefined);
    // Without the switch, a refusal while the products tab is open would give no visible reason.
    if (isRefused) this.view.tab.set('COMUN_INFO');
    return !isRefused;
  }
}
