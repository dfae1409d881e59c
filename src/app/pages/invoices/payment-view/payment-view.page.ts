/*
 * Shows one payment and lets the user confirm or cancel it. The side's table gives the heading,
 * the partner's label and link, and the context that goes with each button. Some rows depend on
 * the payment: the concept is hidden for drafts, and the account appears only for an advance that
 * isn't a transfer. Both buttons go through one method, which calls the server.
 */
import { Component } from '@angular/core';
import { callButton } from '@data/erp/button-call';
import { paymentStatus, paymentTone } from '@data/erp/labels';
import { type Payment, paymentViewModel } from '@data/erp/payments.models';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';
import { injectSideTable } from '../sides';

/** One payment, which is confirmed while it is a draft, and can be cancelled after that. */
@Component({
  selector: 'app-payment-view',
  imports: [FieldRowComponent, RecordTabDirective, RecordViewComponent],
  template: `
    <record-view [heading]="side.payment.viewHeading" [page]="this">
      <ng-template [recordTab]="table" let-payment>
        <app-field-row [label]="side.partnerLabel" [value]="payment.partner_id" [view]="side.partnerView" />
        <app-field-row label="CRM_JOURNAL_PAYMENT" [value]="payment.journal_id" />
        <app-field-row label="CRM_AMOUNT_TO_PAY" type="amount" [value]="payment.amount || false" />
        <app-field-row label="CRM_DATE_PAYMENT" format="DD/MM/YYYY" [value]="payment.payment_date" />
        @if (payment.state !== 'draft' && payment.communication) {
          <app-field-row label="CRM_PAYMENT_CONCEPT" [value]="payment.communication" />
        }
        <app-field-row label="CRM_REGISTER_ADVANCES" type="yes-no" [value]="payment.advance_ok" />
        @if (payment.payment_type !== 'transfer' && payment.advance_ok) {
          <app-field-row label="CRM_SALE_ORDENLINE_ACCOUNT" [value]="payment.advance_account_id" />
        }
        <app-field-row label="CRM_PAYMENT_TRANSACTION" [value]="payment.payment_transaction_id" />
        <app-field-row label="CRM_SALE_ORDENLINE_DESC" type="html" [value]="payment.observation" />
      </ng-template>
    </record-view>
  `,
})
export class PaymentViewPage extends RecordViewPage<Payment> {
  /**
   * Stands before the table because the table's edit address needs the side's name during
   * construction.
   */
  protected readonly side = injectSideTable();

  protected override readonly table: ViewTable<Payment> = {
    model: 'account.payment',
    fields: paymentViewModel,
    // Text and tone both derive from the raw state, which also serves as the code; an empty state
    // gives no badge.
    badge: ({ state }) =>
      !!state && { code: state, text: paymentStatus(state, this.translate), tone: paymentTone(state) },
    actions: [
      { label: 'CRM_CONFIRM', when: ({ state }) => state === 'draft', run: ({ id }) => this.press('post', id) },
      {
        label: 'CRM_CANCEL',
        // Names the states that rule cancelling out, rather than those that permit it: 'posted',
        // 'sent' and 'reconciled' all offer it, and so would a state added later on the server.
        when: ({ state }) => state !== 'draft' && state !== 'cancelled',
        // Sends the server method's name, which is 'cancel' while the state it is compared with
        // above is spelled 'cancelled'.
        run: ({ id }) => this.press('cancel', id),
      },
    ],
    editAddress: `/app/${this.side.name}/payment-edit/`,
  };

  /**
   * Reads the model from the table, which works because a press comes only after all fields are
   * initialised. The side's context goes along, as it does with the list's requests.
   */
  private press(method: string, id: number): Promise<unknown> {
    return callButton(this.odoo, this.table.model, method, id, this.side.payment.context);
  }
}
