import { Component, inject } from '@angular/core';
import { OdooError } from '@core/server/failures';
import type { Pair } from '@core/server/types';
import { CrmDataService } from '@data/erp/crm-data.service';
import { onchange } from '@data/erp/onchange';
import { isBooked, type Payment, paymentEditModel } from '@data/erp/payments.models';
import { everyName, type FormValues, type Held } from '@ui/forms/form/form-fields';
import type { EditTable } from '@ui/records/record-edit/edit-table';
import { RecordEditComponent } from '@ui/records/record-edit/record-edit.component';
import { RecordEditPage } from '@ui/records/record-edit/record-edit.page';
import { injectSideTable } from '../sides';

const CASH_JOURNAL = 12;
const BANK_JOURNALS: readonly unknown[] = [13, 14, 15, 16];
const MANUAL_METHOD = 2;

/** How a payment that is entered here is made. */
const methodIn = (journal: unknown): FormValues => ({
  journal_type: journal === CASH_JOURNAL ? 'cash' : BANK_JOURNALS.includes(journal) && 'bank',
  payment_method_code: 'manual',
  payment_method_id: MANUAL_METHOD,
});

type PaymentForm = Partial<Payment> & { acquirer_id?: Pair };

/** For what a payment's entry in the books was made from. The server may have booked one without a partner. */
const entered = { required: (payment: Held<PaymentForm>) => !isBooked(payment), locked: isBooked };

/** Enters a payment from a customer or to a vendor, or changes one. */
@Component({
  selector: 'app-payment-edit',
  imports: [RecordEditComponent],
  template: `<record-edit
    editTitle="SALES_DASHBOARD_PAYMENT_EDIT"
    addTitle="SALES_DASHBOARD_PAYMENT_CREATE"
    [page]="this"
  />`,
})
export class PaymentEditPage extends RecordEditPage<PaymentForm> {
  private readonly crm = inject(CrmDataService);
  private readonly side = injectSideTable();

  protected override readonly table: EditTable<PaymentForm> = {
    model: 'account.payment',
    fields: paymentEditModel,
    defaults: () => this.side.payment.defaults(this.crm),
    form: {
      partner_id: {
        kind: 'one',
        label: this.side.partnerLabel,
        model: 'res.partner',
        search: () => this.side.payment.partnerSearch,
        ...entered,
      },
      journal_id: {
        kind: 'one',
        label: 'CRM_JOURNAL_PAYMENT',
        model: 'account.journal',
        search: () =>
          everyName([
            ['at_least_one_outbound', '=', true],
            ['type', 'in', ['bank', 'cash']],
          ]),
        // The amount is in the journal's currency. Where the server can't tell it, the one before any journal stays.
        asks: ({ id, journal_id }, { read }) =>
          onchange(this.odoo, {
            model: 'account.payment',
            id,
            field: 'journal_id',
            values: { journal_id, currency_id: false },
            spec: { journal_id: '1', currency_id: '' },
          }).catch((failure) => {
            if (!(failure instanceof OdooError)) throw failure;
            return { currency_id: read('currency_id') };
          }),
        ...entered,
      },
      amount: { kind: 'money', label: 'CRM_AMOUNT_TO_PAY', ...entered },
      payment_date: { kind: 'day', label: 'CRM_DATE_PAYMENT', ...entered },
      communication: { kind: 'text', label: 'CRM_PAYMENT_CONCEPT' },
      advance_ok: {
        kind: 'switch',
        label: 'CRM_REGISTER_ADVANCES',
        changed: ({ advance_ok }) => (advance_ok ? undefined : { advance_account_id: false }),
      },
      advance_account_id: {
        kind: 'one',
        label: 'CRM_SALE_ORDENLINE_ACCOUNT',
        model: 'account.account',
        search: () => everyName([['reconcile', '=', true]]),
        shown: ({ advance_ok }) => advance_ok,
        required: true,
      },
      payment_transaction_id: { kind: 'one', label: 'CRM_PAYMENT_TRANSACTION', model: 'payment.transaction' },
      observation: { kind: 'html', label: 'CRM_SALE_ORDENLINE_DESC', rows: 6 },
      // Read with the other choices; nothing shows or saves it.
      acquirer_id: { kind: 'one', model: 'payment.acquirer' },
    },
    toSave: (values, _held, id) => (id ? this.toWrite(values) : this.toCreate(values)),
  };

  /** The side travels also where the defaults, which tell it, didn't come. */
  private toCreate(values: FormValues): FormValues {
    const { default_partner_type: partner_type, default_payment_type: payment_type } = this.side.payment.context;
    return { partner_type, payment_type, ...values, ...methodIn(values['journal_id']) };
  }

  /** A cheque stays a cheque for as long as it stays in its journal. */
  private toWrite(values: FormValues): FormValues {
    return 'journal_id' in values ? { ...values, ...methodIn(values['journal_id']) } : values;
  }
}
