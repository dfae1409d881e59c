/*
 * Lists product templates for one of two sides, sales or purchases. The side comes from injectSide
 * and picks the heading and the flag from SIDES; the flag then becomes the base condition of the
 * list. The orders and filters that the user can choose are declared next to it, and the view
 * output of a card opens its record.
 */
import { Component } from '@angular/core';
import { productListModel, type ProductRow } from '@data/erp/products.models';
import { injectSide } from '@data/erp/side';
import type { ListTable } from '@ui/records/record-list/list-table';
import { RecordCardDirective } from '@ui/records/record-list/record-card.directive';
import { RecordListComponent } from '@ui/records/record-list/record-list.component';
import { RecordListPage } from '@ui/records/record-list/record-list.page';
import { ProductCardComponent } from './product-card.component';

const SIDES = {
  sales: { heading: 'CRM_PRODUCTS_SALABLE', flag: 'sale_ok' },
  purchases: { heading: 'CRM_PRODUCTS_SHOPPING', flag: 'purchase_ok' },
} as const;

/** The products that are sold, or those that are bought. */
@Component({
  selector: 'app-product-list',
  imports: [ProductCardComponent, RecordCardDirective, RecordListComponent],
  template: `
    <record-list [heading]="side.heading" [page]="this">
      <ng-template [recordCard]="table" let-product>
        <product-card [product]="product" (view)="openRecord(product.id)" />
      </ng-template>
    </record-list>
  `,
})
export class ProductListPage extends RecordListPage<ProductRow> {
  /**
   * Asked for in a field initialiser, as injection works only while the page is being created. The
   * side then stays the same for the life of the page.
   */
  protected readonly side = SIDES[injectSide()];

  protected override readonly table: ListTable<ProductRow> = {
    model: 'product.template',
    fields: productListModel,
    // On the sales side this gives [['sale_ok', '=', 1]].
    domain: () => [[this.side.flag, '=', 1]],
    orders: [
      [3, ['CRM_COMUN_NAME', 'COMUN_ORDER_AZ'], 'name ASC'],
      [4, ['CRM_COMUN_NAME', 'COMUN_ORDER_ZA'], 'name DESC'],
    ],
    // Filters 9 and 10 overlap: an item of type 'product' at -3 is in both, one at 0 only in 9.
    // The types 'service' and 'consu' are kept out of 9, though a 'consu' at -3 still shows in 10.
    filters: () => [
      [2, 'CRM_SERVICES', [['type', '=', 'service']]],
      [3, 'CRM_PRODUCTS', [['type', 'in', ['consu', 'product']]]],
      [4, 'CRM_CANBESOLD', [['sale_ok', '=', 1]]],
      [5, 'CRM_CANBEPURCHASED', [['purchase_ok', '=', 1]]],
      [6, 'INTERCOMPANY', [['intercompany', '=', 1]]],
      [7, 'CRM_ARCHIVED', [['active', '=', false]]],
      [8, 'CRM_AVAILABLEPRODUCTS', [['qty_available', '>', 0]]],
      [
        9,
        'CRM_EXHAUSTEDSTOCK',
        [
          ['qty_available', '<=', 0],
          ['type', 'not in', ['service', 'consu']],
        ],
      ],
      [10, 'CRM_NEGATIVESTOCK', [['qty_available', '<', 0]]],
    ],
    groups: [[2, 'CRM_COMUN_BY_COMPANY', 'company_id']],
    viewAddress: '/app/purchases/product-view/',
  };
}
