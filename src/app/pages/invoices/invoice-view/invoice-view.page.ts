/*
 * Shows one invoice or bill and offers the steps that its state allows. The side's table decides
 * the validating method, the context sent with a button and the label of the subtotal. Lines are
 * loaded separately, once there is an invoice to take them from, and the names of their taxes
 * follow after that.
 */
import { Component, inject } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import { callButton } from '@data/erp/button-call';
import { CrmDataService } from '@data/erp/crm-data.service';
import { type Invoice, sale_invoiceViewModel } from '@data/erp/invoices.models';
import { invoiceType, salesInvoiceStatus, salesInvoiceTone } from '@data/erp/labels';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import type { SumRow } from '@ui/basics/sums/sums.component';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { RecordAction, ViewTable } from '@ui/records/record-view/view-table';
import { injectSideTable } from '../sides';
import { InvoiceProductListComponent } from './invoice-product-list.component';

/**
 * Shared by the reading of the record and its buttons, so both address the same model.
 */
const MODEL = 'account.invoice';

/** One invoice or bill with its lines and totals, which is validated, cancelled or reset to draft. */
@Component({
  selector: 'app-invoice-view',
  imports: [FieldRowComponent, InvoiceProductListComponent, LabelPipe, RecordTabDirective, RecordViewComponent],
  templateUrl: './invoice-view.page.html',
})
export class InvoiceViewPage extends RecordViewPage<Invoice> {
  protected readonly invoiceType = invoiceType;
  private readonly crm = inject(CrmDataService);
  /**
   * Has to be initialised before the table, which reads the validating method from it while being
   * built.
   */
  protected readonly side = injectSideTable();

  protected override readonly table: ViewTable<Invoice> = {
    model: MODEL,
    fields: sale_invoiceViewModel,
    title: ({ display_name }) => display_name,
    // No badge without a state; the code stays the raw state, and only the text is translated.
    badge: ({ state }) =>
      !!state && { code: state, text: salesInvoiceStatus(state, this.translate), tone: salesInvoiceTone(state) },
    actions: [
      this.step('CRM_VALIDATE', this.side.invoice.validate, ['draft']),
      this.step('CRM_SALE_INVOICE_CANCEL', 'action_invoice_cancel', ['draft', 'proforma2', 'open']),
      this.step('CRM_DRAFT', 'action_invoice_draft', ['cancel']),
    ],
    hasMessages: true,
  };

  /**
   * The taxes are not awaited, so the lines can be shown before the tax names are there.
   */
  protected readonly lines = this.view.agreed(async (invoice) => {
    const lines = await this.crm.getInvoiceIds(invoice);
    void this.crm.getInvoiceTaxesIds(lines);
    return lines;
  });
  /**
   * An amount that is missing or false counts as 0, so all four rows are there for any invoice.
   * The last one is marked as the total.
   */
  protected readonly totals = (invoice: Invoice): SumRow[] => [
    [this.side.invoice.subtotalLabel, invoice.amount_subtotal || 0],
    ['CRM_SALE_ORDENLINE_TAX', invoice.amount_tax || 0],
    ['CRM_SALE_ORDENLINE_DIS', invoice.amount_discount || 0],
    ['COMUN_TOTAL', invoice.amount_total || 0, 'total'],
  ];

  /**
   * Builds one button from the server method and the states it may start from. An 'open' invoice
   * offers only the cancelling, a cancelled one only the reset to draft, a 'paid' one nothing.
   */
  private step(label: TextKey, method: string, from: readonly string[]): RecordAction<Invoice> {
    return {
      label,
      when: ({ state }) => state && from.includes(state),
      // User and language are read at the press, not when the table is built, so the call carries
      // the current ones.
      run: ({ id }) => {
        const { uid, lang } = this.odoo.getContext();
        return callButton(this.odoo, MODEL, method, id, this.side.invoice.buttonContext(uid, lang));
      },
    };
  }
}
