import { Component, input } from '@angular/core';
import type { Loadable } from '@core/tools/loadable';
import type { SaleOrderLine } from '@data/erp/sale-orders.models';
import { LineListComponent } from '@ui/records/lines/line-list.component';
import type { LineCard } from '@ui/records/lines/line-table';
import { lineCard, saleLines } from '../order-lines';

/** The lines of a quotation or sales order, a card for each; its form changes them through `injectLineTable`. */
@Component({
  selector: 'crm-product-list',
  imports: [LineListComponent],
  template: `<line-list [lines]="data()" [card]="card" />`,
})
export class ProductListComponent {
  readonly data = input.required<Loadable<SaleOrderLine[]>>();

  protected readonly card: LineCard<SaleOrderLine> = lineCard(saleLines);
}
