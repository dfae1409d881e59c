/*
 * Shows the group switch and, below it, a menu of tiles. Opening the page refreshes the current
 * group through the inherited `load`. If that fails, a note with a retry appears above the switch,
 * while the tiles stay, since they are fixed and do not depend on the read. The user is passed to
 * the menu together with the tiles, as some of them name a right.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IonContent } from '@ionic/angular/ion-content';
import { HeaderButtonsComponent } from '@ui/basics/header/header-buttons.component';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import { ReadFailureComponent } from '@ui/basics/info-box/read-failure.component';
import { PURCHASES_LINKS, SALES_LINKS } from '@ui/basics/tile-menu/erp-links';
import type { Tile } from '@ui/basics/tile-menu/tile';
import { TileMenuComponent } from '@ui/basics/tile-menu/tile-menu.component';
import { GroupSwitchComponent } from '@ui/forms/group-switch/group-switch.component';
import { SectionHeadingComponent } from '@ui/social/profile/section-heading.component';
import { USER_GROUP_PROJECT_USER, USER_GROUP_PURCHASE_USER, USER_GROUP_SALE_SALESMAN } from '../../../../config';
import { CurrentGroupPage } from '../current-group.page';

/** "My Business": the current group, and the ways into the areas that the user's rights allow. */
@Component({
  selector: 'app-my-generic-groups',
  imports: [
    GroupSwitchComponent,
    HeaderButtonsComponent,
    IonContent,
    PageHeaderComponent,
    ReadFailureComponent,
    SectionHeadingComponent,
    TileMenuComponent,
    TranslatePipe,
  ],
  template: `
    <app-page-header start="menu" [big]="true" [title]="'GENERIC_GROUP_TITLE' | translate">
      <app-header-buttons showWall showNetworkOrder showQRScan showShoppingCart showSearch />
    </app-page-header>
    <ion-content>
      <div class="current-group">
        <section-heading label="GENERIC_GROUP_LIST_TITLE" />
        @if (content.state() === 'failed') {
          <app-read-failure class="bar note" [failure]="content.failure()" (retry)="init()" />
        }
        <app-group-switch />
      </div>
      <app-tile-menu [tiles]="tiles" [user]="user()" />
    </ion-content>
  `,
  styleUrl: '../current-group.css',
})
export class MyGenericGroupsPage extends CurrentGroupPage<void> {
  /**
   * A tile has either an `address` or a set of `links`: sales and purchases open links, the others
   * lead straight to a screen. The first three name no `right`, so they are not tied to one. The
   * projects tile also hands a scope to its screen.
   */
  protected readonly tiles: readonly Tile[] = [
    { icon: 'events-custom', label: 'MENU_ITEM_EVENTS', address: '/app/events' },
    { icon: 'document-text-outline', label: 'MENU_ITEM_TODO', address: '/app/todo' },
    { icon: 'help-buoy-outline', label: 'MENU_ITEM_HELPDESK', address: '/app/helpdesks' },
    {
      icon: 'flask-outline',
      label: 'MENU_ITEM_PROJECTS',
      address: '/app/projects/projects',
      scope: { backbtn: 1 },
      right: USER_GROUP_PROJECT_USER,
    },
    { icon: 'card-outline', label: 'MENU_ITEM_SALES', links: SALES_LINKS, right: USER_GROUP_SALE_SALESMAN },
    { icon: 'cart-outline', label: 'MENU_ITEM_PURCHASES', links: PURCHASES_LINKS, right: USER_GROUP_PURCHASE_USER },
  ];

  /**
   * The refresh is handed over as a function, so `load` decides when it starts. There is nothing
   * more to read, and the template uses only the state and the failure of `content`. The retry
   * button calls this without an argument, so a retry counts as a fresh load and not as a return.
   */
  protected override init(isReturn?: boolean): void {
    void this.load(() => this.currentGroup.refresh(), isReturn);
  }
}
