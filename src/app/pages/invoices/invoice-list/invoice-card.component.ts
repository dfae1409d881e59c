/*
 * Draws one invoice or bill as a card from the row that the list hands in, and reports a wish to
 * open it through an output. It reads nothing from the server itself.
 */
import { Component, input, output } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import type { InvoiceRow } from '@data/erp/invoices.models';
import { salesInvoiceStatus, salesInvoiceTone } from '@data/erp/labels';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { CardAmountComponent } from '@ui/records/card/card-amount.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';
import { RecordCardComponent } from '@ui/records/card/record-card.component';

/** An invoice or a bill in a list. */
@Component({
  selector: 'invoice-card',
  imports: [CardAmountComponent, CardFactComponent, DateMultiFormatPipe, LabelPipe, RecordCardComponent],
  templateUrl: './invoice-card.component.html',
})
export class InvoiceCardComponent {
  /**
   * Held as a member because a template reaches only what its class has, not the file's imports.
   */
  protected readonly salesInvoiceStatus = salesInvoiceStatus;
  readonly invoice = input.required<InvoiceRow>();
  /** What the person in charge is called: a translation key. */
  readonly personLabel = input.required<TextKey>();
  /**
   * Carries no value: the list page already knows the row and adds the invoice's id itself.
   */
  readonly view = output();

  protected readonly tone = salesInvoiceTone;
}
