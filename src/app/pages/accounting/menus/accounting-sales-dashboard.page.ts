/*
 * Shows the sales menu as tiles, whose targets lie outside the accounting routes.
 */
import { Component } from '@angular/core';
import type { Tile } from '@ui/basics/tile-menu/tile';
import { TileScreenComponent } from '@ui/basics/tile-menu/tile-screen.component';

/** The menu of what the books hold about sales. */
@Component({
  selector: 'app-accounting-sales-dashboard',
  imports: [TileScreenComponent],
  template: '<app-tile-screen title="MENU_ITEM_SALES" start="back" [tiles]="tiles" />',
})
export class AccountingSalesDashboardPage {
  /**
   * All four addresses lie under /app/sales, so opening a tile leaves the accounting section, and
   * changes to the sales routes must be carried over here.
   */
  protected readonly tiles: Tile[] = [
    { icon: 'receipt-outline', label: 'SALES_DASHBOARD_INVOICES_CLIENT', address: '/app/sales/invoices' },
    { icon: 'cash-outline', label: 'SALES_DASHBOARD_SALE_PAYMENTS', address: '/app/sales/payments' },
    { icon: 'people-outline', label: 'SALES_DASHBOARD_CUSTOMERS', address: '/app/sales/clients' },
    { icon: 'basket-outline', label: 'CRM_PRODUCTS_SALABLE', address: '/app/sales/products' },
  ];
}
