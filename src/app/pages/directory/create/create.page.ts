/*
 * Shows a fixed menu of tiles, each leading to the form at one of the PUBLISH addresses. The page
 * has no state that changes: the tiles are put together once, when it is built, and handed to the
 * tile menu.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { IonContent } from '@ionic/angular/ion-content';
import { HeaderButtonsComponent } from '@ui/basics/header/header-buttons.component';
import { PageHeaderComponent } from '@ui/basics/header/page-header.component';
import type { Tile } from '@ui/basics/tile-menu/tile';
import { TileMenuComponent } from '@ui/basics/tile-menu/tile-menu.component';
import { PUBLISH } from '../publish-links';

/** The last tab: the ways to publish something. Who may do so is for each form to say. */
@Component({
  selector: 'app-create',
  imports: [HeaderButtonsComponent, IonContent, PageHeaderComponent, TileMenuComponent, TranslatePipe],
  template: `
    <app-page-header start="menu" [big]="true" [title]="'CREATE_TITLE' | translate">
      <app-header-buttons showWall showNetworkOrder showQRScan showShoppingCart showSearch />
    </app-page-header>
    <ion-content><app-tile-menu [tiles]="tiles" /></ion-content>
  `,
})
export class CreatePage {
  /**
   * The spread comes first, so that what stands after it wins: the group tile keeps the icon and
   * address of PUBLISH.group but reads CREATE_LABEL_GROUPS. Without its own icon, the business
   * tile would look like the group tile, as both links carry groups-custom.
   */
  protected readonly tiles: Tile[] = [
    { ...PUBLISH.service, label: 'CREATE_LABEL_SERVICES' },
    { ...PUBLISH.event, label: 'CREATE_LABEL_EVENT' },
    { ...PUBLISH.business, label: 'CREATE_LABEL_BUSINESS', icon: 'business-custom' },
    { ...PUBLISH.group, label: 'CREATE_LABEL_GROUPS' },
    { ...PUBLISH.organization, label: 'CREATE_LABEL_ORGANIZATIONS' },
  ];
}
