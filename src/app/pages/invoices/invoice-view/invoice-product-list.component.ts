/*
 * Turns the lines of an invoice into cards by describing to the shared line list how each line's
 * title and rows are made. The lines come in as a Loadable and are handed on untouched; the texts
 * are made here from numbers and id-name pairs.
 */
import { Component, input } from '@angular/core';
import type { Loadable } from '@core/tools/loadable';
import type { InvoiceLine } from '@data/erp/invoices.models';
import { isPair } from '@data/erp/relation-commands';
import { EMPTY } from '@ui/basics/filters/no-false.pipe';
import { LineListComponent } from '@ui/records/lines/line-list.component';
import type { LineCard } from '@ui/records/lines/line-table';

/**
 * Keeps a quantity on one line with its unit, and a tax name with the comma before it.
 */
const NO_BREAK = '\u00a0';

/** Empty until the names have arrived. */
const taxNames = (taxes: readonly unknown[] | false): string =>
  (taxes || [])
    .filter(isPair)
    .map(([, name]) => name || EMPTY)
    .join(`,${NO_BREAK}`);

/** The lines of an invoice or a bill, a card for each; a figure of 0 has no row. */
@Component({
  selector: 'crm-invoice-product-list',
  imports: [LineListComponent],
  template: `<line-list [lines]="data()" [card]="card" />`,
})
export class InvoiceProductListComponent {
  readonly data = input.required<Loadable<InvoiceLine[]>>();

  protected readonly card: LineCard<InvoiceLine> = {
    heading: 'CRM_SALE_INVOICE_LINES',
    // A line without a name gets the placeholder, so its card still has a title.
    title: ({ name }) => name || EMPTY,
    // Each row is a label, a value and perhaps a style; false stands for no value. Quantity 2 with
    // unit [1, 'Box'] gives "2 Box", without a unit just "2", and quantity 0 gives false.
    rows: ({ quantity, uom_id, account_id, price_unit, invoice_line_tax_ids, discount, price_subtotal }) => [
      ['CRM_SALE_ORDENLINE_QTY', !!quantity && `${quantity}${uom_id ? NO_BREAK + uom_id[1] : ''}`],
      ['CRM_SALE_ORDENLINE_ACCOUNT', account_id && account_id[1]],
      ['CRM_SALE_ORDENLINE_PRICEUNIT', price_unit || false],
      ['CRM_SALE_ORDENLINE_TAX', taxNames(invoice_line_tax_ids)],
      ['CRM_SALE_ORDENLINE_DIS', !!discount && String(discount)],
      ['CRM_SALE_ORDENLINE_SUBTOTAL', price_subtotal || false, 'total'],
    ],
  };
}
