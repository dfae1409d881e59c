import { Component, input } from '@angular/core';
import type { Loadable } from '@core/tools/loadable';
import type { OrderLine } from '@data/erp/orders.models';
import { LineListComponent } from '@ui/records/lines/line-list.component';
import { lineCard, purchaseLines } from '../order-lines';

/** The lines of a purchase, a card for each; its form changes them through `injectLineTable`. */
@Component({
  selector: 'crm-purchase-product-list',
  imports: [LineListComponent],
  template: `<line-list [lines]="data()" [card]="card" />`,
})
export class PurchaseProductListComponent {
  readonly data = input.required<Loadable<OrderLine[]>>();

  protected readonly card = lineCard(purchaseLines);
}
