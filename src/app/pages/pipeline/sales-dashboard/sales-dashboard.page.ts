/*
 * Shows the entries of the sales area by handing a fixed list to the tile screen. Each tile pairs
 * an icon and a label with the address it leads to.
 */
import { Component } from '@angular/core';
import type { Tile } from '@ui/basics/tile-menu/tile';
import { TileScreenComponent } from '@ui/basics/tile-menu/tile-screen.component';
import { USER_GROUP_ACCOUNT_INVOICE } from '../../../../config';

/** The menu of the sales area. */
@Component({
  selector: 'app-sales-dashboard',
  imports: [TileScreenComponent],
  template: '<app-tile-screen title="MENU_ITEM_SALES" [tiles]="tiles" />',
})
export class SalesDashboardPage {
  /**
   * The payments are the one tile that names a right. The others carry none, so a new tile for a
   * restricted area has to bring its own.
   */
  protected readonly tiles: Tile[] = [
    { icon: 'bulb-outline', label: 'SALES_DASHBOARD_LEADS', address: '/app/sales/leads' },
    { icon: 'star-outline', label: 'SALES_DASHBOARD_OPPORTUNITYS', address: '/app/sales/opportunitys' },
    { icon: 'podium-outline', label: 'SALES_DASHBOARD_QUOTATIONS', address: '/app/sales/quotations' },
    { icon: 'receipt-outline', label: 'SALES_DASHBOARD_INVOICES_CLIENT', address: '/app/sales/invoices' },
    {
      icon: 'cash-outline',
      label: 'SALES_DASHBOARD_SALE_PAYMENTS',
      address: '/app/sales/payments',
      right: USER_GROUP_ACCOUNT_INVOICE,
    },
    { icon: 'people-outline', label: 'SALES_DASHBOARD_CUSTOMERS', address: '/app/sales/clients' },
  ];
}
