/*
 * Holds two pages. The first shows small widgets whose values live in signals, and prints the two
 * stepper values below them, so that a change can be read at once. Its group switches appear once
 * without inputs and once steered by the page. The second page is only data: a list of tiles
 * handed to the tile screen, served under both 'tiles' and 'more-tiles'.
 */
import { Component, inject, signal } from '@angular/core';
import { CurrentGroupService, type Membership } from '@data/directory/current-group.service';
import { IonContent } from '@ionic/angular/ion-content';
import { AddressLineComponent } from '@ui/basics/address-line/address-line.component';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { TagBadgesComponent } from '@ui/basics/tag-badges/tag-badges.component';
import type { Tile } from '@ui/basics/tile-menu/tile';
import { TileScreenComponent } from '@ui/basics/tile-menu/tile-screen.component';
import { GroupSwitchComponent } from '@ui/forms/group-switch/group-switch.component';
import { StepperComponent } from '@ui/forms/stepper/stepper.component';
import { USER_GROUP_ACCOUNT_INVOICE } from '../../../config';

/** The address line, tags, steppers, and the group switch on its own and as a form's step. */
@Component({
  selector: 'app-small-pieces-trial',
  imports: [
    AddressLineComponent,
    GroupSwitchComponent,
    IonContent,
    PageHeaderComponent,
    StepperComponent,
    TagBadgesComponent,
  ],
  template: `
    <app-page-header title="Small pieces" />
    <ion-content>
      <div class="form">
        <app-address-line
          [address]="{ street: 'Avenida de los Insurgentes Sur 1602', city: 'Zapopan', country_id: [1, 'México'] }"
        />
        <app-tag-badges [tags]="tags" />
        <app-tag-badges [tags]="[]" />
        <app-stepper label="Tickets" [whenEmpty]="0" [(value)]="tickets" />
        <app-stepper label="In the cart" [min]="1" [(value)]="inCart" />
        <output>{{ tickets() }} and {{ inCart() ?? 'none' }}</output>
        <app-group-switch />
        <app-group-switch
          step
          label="EVENT_ADD_GENERIC_SELECT"
          [memberships]="groups.allowed_generic_group()"
          [chosen]="chosen()"
          (switched)="chosen.set($event)"
        />
      </div>
    </ion-content>
  `,
  styleUrl: '../../../theme/erp/page-edit.css',
})
export class SmallPiecesTrialPage {
  /**
   * The template reads the allowed groups from this service for the switch that is a form's step;
   * the other switch gets no inputs from the page.
   */
  protected readonly groups = inject(CurrentGroupService);

  /**
   * Twelve tags with the colours 0 to 11, from "Colour 0" to "Colour 11". The second badge list in
   * the template gets none, to show the empty case.
   */
  protected readonly tags = Array.from({ length: 12 }, (_, color) => ({ name: `Colour ${color}`, color }));
  /**
   * Null is a possible value, and the output then prints nothing for it. This stepper is given 0
   * for when it is empty.
   */
  protected readonly tickets = signal<number | null>(0);
  /**
   * Starts above its minimum of 1. The output writes "none" for null only, so a 0 would still
   * print as 0.
   */
  protected readonly inCart = signal<number | null>(3);
  /**
   * The page keeps the choice itself: it goes down as chosen and comes back through the switched
   * event. Undefined until the first switch.
   */
  protected readonly chosen = signal<Membership | undefined>(undefined);

  constructor() {
    // Not waited for, so the page draws at once with what the service holds at that moment.
    void this.groups.refresh();
  }
}

/**
 * Shared by nearly all tiles, so that a tap lands on a page that exists.
 */
const address = '/trial/small-pieces';

/** A screen of tiles: plain ones, one for a right, and one that unfolds. */
@Component({
  selector: 'app-tiles-trial',
  imports: [TileScreenComponent],
  template: '<app-tile-screen title="MENU_ITEM_SALES" [tiles]="tiles" />',
})
export class TilesTrialPage {
  /**
   * A tile has either an address or links that unfold, here never both. The payments tile also
   * names a right and asks to keep its place. The customers tile leads to '/trial/more-tiles',
   * which loads this same page, and sends backbtn along as state.
   */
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
