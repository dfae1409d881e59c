/*
 * Shows the purchases menu as tiles, whose targets lie outside the accounting routes, in screens
 * shared with other parts of the app.
 */
import { Component } from '@angular/core';
import type { Tile } from '@ui/basics/tile-menu/tile';
import { TileScreenComponent } from '@ui/basics/tile-menu/tile-screen.component';

/** The menu of what the books hold about purchases. */
@Component({
  selector: 'app-accounting-purchases-dashboard',
  imports: [TileScreenComponent],
  template: '<app-tile-screen title="MENU_ITEM_PURCHASES" start="back" [tiles]="tiles" />',
})
export class AccountingPurchasesDashboardPage {
  /**
   * Vendors open under /app/sales, unlike the other three, which lie under /app/purchases; moving
   * either group of routes affects this menu.
   */
  protected readonly tiles: Tile[] = [
    { icon: 'receipt-outline', label: 'SALES_DASHBOARD_INVOICES_PROVIDER', address: '/app/purchases/invoices' },
    { icon: 'cash-outline', label: 'SALES_DASHBOARD_PURCHASE_PAYMENTS', address: '/app/purchases/payments' },
    { icon: 'people-outline', label: 'CRM_VENDORS', address: '/app/sales/partners' },
    { icon: 'basket-outline', label: 'CRM_PRODUCTS_SHOPPING', address: '/app/purchases/products' },
  ];
}
