/*
 * Lists invoices of the side, sales or purchases, under which the page is opened. The side's table
 * supplies the invoice types, context, labels and address, while the two inputs narrow the list to
 * one order or one partner. The inherited list page takes all this through the table, and each row
 * is drawn by an invoice card whose view event opens the record.
 */
import { Component, input } from '@angular/core';
import { idOf, type Scoped } from '@core/navigation/scope';
import type { Domain } from '@core/server/types';
import { type InvoiceRow, sale_invoiceListModel } from '@data/erp/invoices.models';
import { salesInvoiceStatus } from '@data/erp/labels';
import { invoicesOfOrder } from '@data/erp/order-invoices';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { injectSideTable } from '../sides';
import { InvoiceCardComponent } from './invoice-card.component';
import { invoiceFilters, invoiceGroups, invoiceOrders } from './invoice-choices';

/** Customer invoices or vendor bills, all or those of one order or partner, with their total and what is still due. */
@Component({
  selector: 'app-invoice-list',
  imports: [InvoiceCardComponent, RecordCardDirective, RecordListComponent],
  template: `
    <record-list heading="SALES_DASHBOARD_INVOICES" [page]="this">
      <ng-template [recordCard]="table" let-invoice>
        <invoice-card [invoice]="invoice" [personLabel]="side.invoice.personLabel" (view)="openRecord(invoice.id)" />
      </ng-template>
    </record-list>
  `,
})
export class InvoiceListPage
  extends RecordListPage<InvoiceRow>
  implements Scoped<'/app/sales/invoices' | '/app/purchases/invoices'>
{
  /** An order of this side. */
  readonly dataid = input(undefined, { transform: idOf });
  /**
   * Counts only where no order is given.
   */
  readonly client = input(undefined, { transform: idOf });

  /**
   * Must stand above the table: fields are initialised in order, and the table reads the side's
   * labels and name at once.
   */
  protected readonly side = injectSideTable();

  protected override readonly table: ListTable<InvoiceRow> = {
    model: 'account.invoice',
    fields: sale_invoiceListModel,
    // A function, because the inputs have no values yet while the class is being constructed.
    domain: () => this.scope(),
    context: () => this.side.invoice.listContext,
    search: { fields: ['partner_id'] },
    sums: [
      { field: 'amount_total_signed', label: 'COMUN_TOTAL', as: 'number' },
      { field: 'residual_signed', label: this.side.invoice.dueLabel },
    ],
    orders: invoiceOrders,
    filters: () => invoiceFilters(this.uid),
    groups: invoiceGroups,
    // Only states have a translated title; an empty state and the values of other groupings pass
    // unchanged.
    groupTitle: (parameter, value) =>
      parameter === 'state' && value ? salesInvoiceStatus(value, this.translate) : value,
    viewAddress: `/app/${this.side.name}/invoice-view/`,
  };

  /**
   * The order goes before the partner, and with neither the whole side is listed. May be a
   * promise, since some conditions have to be asked from the server first.
   */
  private scope(): Domain | Promise<Domain> {
    const { types, order, of } = this.side.invoice;
    const ofSide: Domain = [['type', 'in', types]];
    const [orderId, client] = [this.dataid(), this.client()];
    if (orderId) return invoicesOfOrder(this.odoo, order, orderId, ofSide);
    // The side's "of" doesn't get the type condition, so it has to bring its own. For client 7,
    // purchases give type 'in_invoice' and partner_id 'child_of' 7.
    return client ? of(this.odoo, client) : ofSide;
  }
}
