/*
 * Shows the top accounting menu as tiles and leaves drawing and navigation to the tile screen. It
 * starts with "plain-menu", where the three menus below it start with "back".
 */
import { Component } from '@angular/core';
import type { Tile } from '@ui/basics/tile-menu/tile';
import { TileScreenComponent } from '@ui/basics/tile-menu/tile-screen.component';

/** The accounting home. */
@Component({
  selector: 'app-accounting-dashboard',
  imports: [TileScreenComponent],
  template: '<app-tile-screen title="MENU_ITEM_ACCOUNTING" start="plain-menu" [tiles]="tiles" />',
})
export class AccountingDashboardPage {
  /**
   * Sales, purchases and reports lead to further menus, while entries goes straight to the list.
   * The addresses must match the accounting routes.
   */
  protected readonly tiles: Tile[] = [
    { icon: 'card-outline', label: 'MENU_ITEM_SALES', address: '/app/accounting/sales' },
    { icon: 'cart-outline', label: 'MENU_ITEM_PURCHASES', address: '/app/accounting/purchases' },
    { icon: 'bar-chart-outline', label: 'CRM_ACCOUNTING_REPORTS', address: '/app/accounting/reports' },
    { icon: 'book-outline', label: 'CRM_ACCOUNTING_ENTRIES', address: '/app/accounting/entries' },
  ];
}
