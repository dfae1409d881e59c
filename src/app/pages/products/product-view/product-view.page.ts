/*
 * Shows one product template, with its name as the title and its picture from CrmDataService. The
 * inherited record view reads the fields that the table names, and the template draws them with
 * the labels and formats that the class puts within its reach. Two methods lead on to lists of
 * orders, narrowed to this product by what scoped puts into the address.
 */
import { Component, inject } from '@angular/core';
import { scoped } from '@core/navigation/scope';
import { TONES } from '@data/code-tone';
import { CrmDataService } from '@data/erp/crm-data.service';
import { purchaseMethodType, productType } from '@data/erp/labels';
import { type Product, productViewModel } from '@data/erp/products.models';
import { twoDecimals } from '@ui/basics/filters/amount.pipe';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { TrueFalsePipe } from '@ui/basics/filters/true-false.pipe';
import { FieldRowComponent } from '@ui/records/field-row/field-row.component';
import { CounterComponent } from '@ui/records/record-view/counter.component';
import { RecordTabDirective } from '@ui/records/record-view/record-tab.directive';
import { RecordViewComponent } from '@ui/records/record-view/record-view.component';
import { RecordViewPage } from '@ui/records/record-view/record-view.page';
import type { ViewTable } from '@ui/records/record-view/view-table';

/** One product with its prices and messages, and the ways to its confirmed orders. */
@Component({
  selector: 'app-product-view',
  imports: [CounterComponent, FieldRowComponent, LabelPipe, RecordTabDirective, RecordViewComponent, TrueFalsePipe],
  templateUrl: './product-view.page.html',
  styles: ':host { --picture-radius: 50%; }',
})
export class ProductViewPage extends RecordViewPage<Product> {
  /**
   * Imported constants are out of a template's sight, so they are passed on as fields.
   */
  protected readonly purchaseMethodType = purchaseMethodType;
  protected readonly productType = productType;
  private readonly crm = inject(CrmDataService);

  protected override readonly table: ViewTable<Product> = {
    model: 'product.template',
    fields: productViewModel,
    title: ({ display_name }) => display_name,
    picture: ({ id }) => this.crm.getProductImg(id),
    hasMessages: true,
  };

  /**
   * The const assertion keeps each field name as a literal, so that strict templates accept it as
   * a key of the product; with plain strings the type check would fail.
   */
  protected readonly flags = [
    { field: 'sale_ok', label: 'CRM_PRODUCT_LABEL_SALEOK' },
    { field: 'purchase_ok', label: 'CRM_PRODUCT_LABEL_PURCHASEOK' },
    { field: 'intercompany', label: 'INTERCOMPANY' },
  ] as const;
  protected readonly yes = TONES.settled;
  protected readonly twoDecimals = twoDecimals;

  protected openPurchases({ id }: Product): void {
    void this.router.navigateByUrl(scoped('/app/purchases/orders', { product: id }));
  }

  /**
   * Leads to the same list as the quotations of an opportunity; only the key of the scope differs,
   * product here and opportunity there.
   */
  protected openSales({ id }: Product): void {
    void this.router.navigateByUrl(scoped('/app/sales/quotations', { product: id }));
  }
}
