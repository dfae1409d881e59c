import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { AddressLineComponent } from '@ui/basics/address-line/address-line.component';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import type { Tile } from '@ui/basics/tile-menu/tile';
import { TileScreenComponent } from '@ui/basics/tile-menu/tile-screen.component';
import { USER_GROUP_ACCOUNT_INVOICE } from '../../../config';

/** The address line. */
@Component({
  selector: 'app-small-pieces-trial',
  imports: [AddressLineComponent, IonContent, PageHeaderComponent],
  template: `
    <app-page-header title="Small pieces" />
    <ion-content>
      <div class="form">
        <app-address-line
          [address]="{ street: 'Avenida de los Insurgentes Sur 1602', city: 'Zapopan', country_id: [1, 'México'] }"
        />
      </div>
    </ion-content>
  `,
  styleUrl: '../../../theme/erp/page-edit.css',
})
export class SmallPiecesTrialPage {}

const address = '/trial/small-pieces';

/** A screen of tiles: plain ones, one for a right, and one that unfolds. */
@Component({
  selector: 'app-tiles-trial',
  imports: [TileScreenComponent],
  template: '<app-tile-screen title="MENU_ITEM_SALES" [tiles]="tiles" />',
})
export class TilesTrialPage {
  protected readonly tiles: readonly Tile[] = [
    { icon: 'bulb-outline', label: 'SALES_DASHBOARD_LEADS', address },
    { icon: 'products-custom', label: 'PURCHASES_DASHBOARD_QUOTATIONS_TITLE', address },
    {
      icon: 'cart-outline',
      label: 'MENU_ITEM_PURCHASES',
      links: [
        { icon: 'basket-outline', label: 'CRM_PRODUCTS', address },
        { icon: 'people-outline', label: 'CRM_VENDORS', address },
      ],
    },
    { icon: 'receipt-outline', label: 'SALES_DASHBOARD_INVOICES_CLIENT', address },
    {
      icon: 'cash-outline',
      label: 'SALES_DASHBOARD_SALE_PAYMENTS',
      address,
      right: USER_GROUP_ACCOUNT_INVOICE,
      keepsPlace: true,
    },
    {
      icon: 'people-outline',
      label: 'SALES_DASHBOARD_CUSTOMERS',
      address: '/trial/more-tiles',
      state: { backbtn: true },
    },
  ];
}
