/*
 * Shows one sale order with its state, lines and sums, and offers the steps that suit it. STEPS
 * holds the workflow as data, and workflowAction turns each row into an action. Creating an
 * invoice stands apart because it depends on invoice_status and runs through invoiceOrder. The
 * lines are fetched separately, from what the record holds in order_line.
 */
import { Component, inject } from '@angular/core';
import { scoped } from '@core/navigation/scope';
import { CrmDataService } from '@data/erp/crm-data.service';
import { invoiceOrder } from '@data/erp/invoice-order';
import { salesStatus, salesTone } from '@data/erp/labels';
import { isSaleOrder, type Quotation, sale_quotationViewModel } from '@data/erp/sale-orders.models';
import { TimeOrDayPipe } from '@ui/basics/filters/time-or-day.pipe';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { CounterComponent } from '@ui/records/record-view/counter.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';
import { orderSums, type Step, workflowAction } from '../order-views';
import { ProductListComponent } from './product-list.component';

const MODEL = 'sale.order';
/**
 * Each row gives a label, a server method and the states it belongs to. A draft can be confirmed
 * or cancelled, a sale cancelled or blocked, and a cancelled order set back to a quotation.
 */
const STEPS: readonly Step[] = [
  ['CRM_SALE_CONFIRM', 'action_confirm', ['draft']],
  ['COMUN_BTN_CANCEL', 'action_cancel', ['draft', 'sent', 'sale']],
  ['CRM_SALE_SET_TO_QUOTATION', 'action_draft', ['cancel']],
  ['CRM_SALE_BLOCK', 'action_done', ['sale']],
];

/** A quotation, or the sales order that it has become. */
@Component({
  selector: 'app-quotation-view',
  imports: [
    CounterComponent,
    FieldRowComponent,
    ProductListComponent,
    RecordTabDirective,
    RecordViewComponent,
    TimeOrDayPipe,
  ],
  templateUrl: './quotation-view.page.html',
})
export class QuotationViewPage extends RecordViewPage<Quotation> {
  private readonly crm = inject(CrmDataService);

  protected override readonly table: ViewTable<Quotation> = {
    model: MODEL,
    fields: sale_quotationViewModel,
    // Gives false for a record without a state, so neither text nor tone is looked up for it.
    badge: ({ state }) => !!state && { code: state, text: salesStatus(state, this.translate), tone: salesTone(state) },
    actions: [
      ...STEPS.map((step) => workflowAction(this.odoo, MODEL, step)),
      {
        label: 'CRM_CREATE_INVOICE',
        when: ({ invoice_status }) => invoice_status === 'to invoice',
        run: ({ id }) => invoiceOrder(this.odoo, id),
      },
    ],
    hasMessages: true,
    editAddress: '/app/sales/quotation-edit/',
  };

  protected readonly isSaleOrder = isSaleOrder;
  protected readonly lines = this.view.agreed(({ order_line }) => this.crm.getProductData(order_line));
  /**
   * A commission that is missing or false counts as 0, so that row gets a number.
   */
  protected readonly totals = (order: Quotation) =>
    orderSums(order, ['CRM_SALE_EMPLOYEE_COMMISSION', order.employee_commission || 0]);

  /**
   * The order's id goes along as dataid. Nothing here waits for the navigation, hence the void.
   */
  protected onClick_Invoices({ id }: Quotation): void {
    void this.router.navigateByUrl(scoped('/app/sales/invoices', { dataid: id }));
  }
}
