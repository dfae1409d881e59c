/*
 * Turns one order line into rows of label and value, which `app-sums` draws in a card. The rows
 * are one computed value, built again when the input or a signal read on the way changes.
 */
import { Component, computed, input } from '@angular/core';
import type { SaleOrderLine } from '@data/erp/sale-orders.models';
import { live } from '@data/live-record';
import { EMPTY, noFalse } from '@ui/basics/filters/no-false.pipe';
import { type SumRow, SumsComponent } from '@ui/basics/sums/sums.component';

/** A line of an offer. Its taxes show as "--" until their names have come. */
@Component({
  selector: 'offer-line',
  imports: [SumsComponent],
  template: `<article class="quor-card"><app-sums class="compact" [rows]="rows()" /></article>`,
  styleUrl: '../../../../theme/erp/page-list.css',
  styles: `
    .quor-card {
      margin: var(--vq-space-2) 0 var(--vq-space-3);
      white-space: pre-line;
    }
  `,
})
export class OfferLineComponent {
  readonly line = input.required<SaleOrderLine>();

  protected readonly rows = computed((): SumRow[] => {
    const line = live(this.line());
    // A tax that is still a bare id has no name to show: `[[3, 'VAT'], 5]` gives "- VAT" and,
    // below it, "- " with `EMPTY`. The line breaks of the later join show only because the card's
    // style keeps them with `pre-line`.
    const taxes = (line.tax_id || []).map((tax) => `- ${Array.isArray(tax) ? noFalse(tax[1]) : EMPTY}`);
    return [
      ['CRM_SALE_ORDENLINE_NAME', noFalse(line.name)],
      ['CRM_SALE_ORDENLINE_QTY', String(noFalse(line.product_uom_qty))],
      ['CRM_SALE_ORDENLINE_INVOICED', String(noFalse(line.qty_invoiced))],
      ['CRM_SALE_ORDENLINE_UNIT', noFalse(line.product_uom && line.product_uom[1])],
      ['CRM_SALE_ORDENLINE_PRICEUNIT', line.price_unit],
      ['CRM_SALE_ORDENLINE_TAX', noFalse(taxes.join('\n'))],
      ['CRM_SALE_ORDENLINE_DIS', String(noFalse(line.discount))],
      ['CRM_SALE_ORDENLINE_SUBTOTAL', line.price_subtotal, 'total'],
    ];
  });
}
