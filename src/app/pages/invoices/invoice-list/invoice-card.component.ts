import { Component, input, output } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import type { InvoiceRow } from '@data/erp/invoices.models';
import { salesInvoiceStatus, salesInvoiceTone } from '@data/erp/labels';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { AmountPipe } from '@ui/basics/filters/amount.pipe';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { IconComponent } from '@ui/basics/icon/icon.component';
import { CardFactComponent } from '@ui/records/card/card-fact.component';

/** An invoice or a bill in a list. */
@Component({
  selector: 'invoice-card',
  imports: [AmountPipe, CardFactComponent, DateMultiFormatPipe, IconComponent, LabelPipe],
  templateUrl: './invoice-card.component.html',
  styleUrl: '../../../../theme/erp/page-list.css',
})
export class InvoiceCardComponent {
  protected readonly salesInvoiceStatus = salesInvoiceStatus;
  readonly invoice = input.required<InvoiceRow>();
  /** What the person in charge is called: a translation key. */
  readonly personLabel = input.required<TextKey>();
  readonly view = output();

  protected readonly tone = salesInvoiceTone;
}
