/*
 * Declares a fixed list of tiles and hands it to the tile screen, which shows the menu; no data is
 * read and no method runs here.
 */
import { Component } from '@angular/core';
import type { Tile } from '@ui/basics/tile-menu/tile';
import { TileScreenComponent } from '@ui/basics/tile-menu/tile-screen.component';
import { USER_GROUP_ACCOUNT_INVOICE } from '../../../../config';

/** The menu of the purchases area. */
@Component({
  selector: 'app-purchases-dashboard',
  imports: [TileScreenComponent],
  template: '<app-tile-screen title="PURCHASES_TITLE" [tiles]="tiles" />',
})
export class PurchasesDashboardPage {
  /**
   * The payments tile names a right, while the others name none. Vendors are reached through the
   * partner list under sales, so a change to that route has to be made here as well.
   */
  protected readonly tiles: Tile[] = [
    { icon: 'podium-outline', label: 'PURCHASES_DASHBOARD_QUOTATIONS_TITLE', address: '/app/purchases/quotations' },
    { icon: 'cart-outline', label: 'PURCHASES_DASHBOARD_ORDERS_TITLE', address: '/app/purchases/orders' },
    { icon: 'receipt-outline', label: 'SALES_DASHBOARD_INVOICES_PROVIDER', address: '/app/purchases/invoices' },
    {
      icon: 'cash-outline',
      label: 'SALES_DASHBOARD_PURCHASE_PAYMENTS',
      address: '/app/purchases/payments',
      right: USER_GROUP_ACCOUNT_INVOICE,
      keepsPlace: true,
    },
    { icon: 'basket-outline', label: 'CRM_PRODUCTS', address: '/app/purchases/products' },
    { icon: 'people-outline', label: 'CRM_VENDORS', address: '/app/sales/partners' },
  ];
}
