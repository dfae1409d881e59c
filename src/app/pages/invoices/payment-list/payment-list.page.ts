/*
 * Lists the payments of one side, sales or purchases, with the sum of their amounts. The side's
 * payment context does double duty: it goes with the requests, and its default partner type is the
 * condition that limits the list. Each row becomes a payment card, whose two events open the
 * record or its form through the inherited page.
 */
import { Component } from '@angular/core';
import { paymentStatus } from '@data/erp/labels';
import { paymentListModel, type PaymentRow } from '@data/erp/payments.models';
import { dateFilters, FIRST_RANGES, LAST_RANGES } from '@ui/records/record-list/date-filters';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { injectSideTable } from '../sides';
import { PaymentCardComponent } from './payment-card.component';

/** The payments of customers or to vendors, with their sum. */
@Component({
  selector: 'app-payment-list',
  imports: [PaymentCardComponent, RecordCardDirective, RecordListComponent],
  template: `
    <record-list [heading]="side.payment.listHeading" [page]="this">
      <ng-template [recordCard]="table" let-payment>
        <payment-card [payment]="payment" (view)="openRecord(payment.id)" (edit)="editRecord(payment.id)" />
      </ng-template>
    </record-list>
  `,
})
export class PaymentListPage extends RecordListPage<PaymentRow> {
  /**
   * Initialised first, because the table below puts the side's name into its addresses at once.
   */
  protected readonly side = injectSideTable();

  protected override readonly table: ListTable<PaymentRow> = {
    model: 'account.payment',
    fields: paymentListModel,
    // Takes the partner type from the context, so that the list and the payments made on this side
    // can't drift apart.
    domain: () => [['partner_type', '=', this.side.payment.context.default_partner_type]],
    // The two last entries win over entries of the same name in the side's context. With bin_size,
    // Odoo answers binary fields with their size instead of their content.
    context: () => ({ ...this.side.payment.context, tz: false, bin_size: true }),
    sums: [{ field: 'amount', label: 'COMUN_TOTAL' }],
    orders: [
      [1, 'CRM_COMUN_MORERECENT', 'payment_date DESC'],
      [2, 'CRM_COMUN_LESSRECENT', 'payment_date ASC'],
      [3, ['CRM_COMUN_NAME', 'COMUN_ORDER_AZ'], 'name ASC'],
      [4, ['CRM_COMUN_NAME', 'COMUN_ORDER_ZA'], 'name DESC'],
      [5, ['CRM_COMUN_PARTNER', 'COMUN_ORDER_AZ'], 'partner_id ASC'],
      [6, ['CRM_COMUN_PARTNER', 'COMUN_ORDER_ZA'], 'partner_id DESC'],
    ],
    // The numbers have to stay distinct across the written rows and the date ranges: those
    // starting at 2 must end before 6, and those starting at 20 come after the last written row,
    // 13. 'outbound' is money to pay and 'inbound' money to receive, on either side.
    filters: () => [
      ...dateFilters(2, { day: 'payment_date' }, FIRST_RANGES),
      [6, 'CRM_AMOUNT_TO_PAY', [['payment_type', '=', 'outbound']]],
      [7, 'CRM_AMOUNT_RECEIVABLE', [['payment_type', '=', 'inbound']]],
      [8, 'CRM_TRANSFERS', [['payment_type', '=', 'transfer']]],
      [9, 'CRM_SALE_INVOICES_STATUS_DRAFT', [['state', '=', 'draft']]],
      [10, 'CRM_ACCOUNTED', [['state', '=', 'posted']]],
      [11, 'CRM_SENDED', [['state', '=', 'sent']]],
      [12, 'CRM_RECONCILED', [['state', '=', 'reconciled']]],
      [13, 'CRM_INVOICE_TYPE_ADVANCE', [['advance_ok', '=', true]]],
      ...dateFilters(20, { day: 'payment_date' }, LAST_RANGES),
    ],
    groups: [
      [2, 'CRM_COMMERCIAL_PARTNER', 'partner_id'],
      [3, 'CRM_JOURNAL', 'journal_id'],
      [4, 'CRM_PAYMENT_METHOD', 'payment_method_id'],
      [5, 'COMUN_STATUS', 'state'],
      [6, 'CRM_COMUN_COMPANY', 'company_id'],
      [7, 'CRM_PRODUCT_LABEL_REF', 'communication'],
      [8, 'COMUN_DATE', 'payment_date'],
    ],
    // A grouping by state shows the translated status; journals, partners, dates and empty values
    // keep the title they came with.
    groupTitle: (parameter, value) => (parameter === 'state' && value ? paymentStatus(value, this.translate) : value),
    viewAddress: `/app/${this.side.name}/payment-view/`,
    editAddress: `/app/${this.side.name}/payment-edit/`,
    addAddress: `/app/${this.side.name}/payment-add`,
  };
}
