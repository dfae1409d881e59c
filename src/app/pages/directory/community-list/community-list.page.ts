/*
 * Sets up the shared directory list for the network's members. The page holds the list, the card
 * component and the screen's texts, and its template passes the page whole to the shared
 * component, with a `start` of its own.
 */
import { Component, inject } from '@angular/core';
import { communityListModel, type PartnerCard } from '@data/directory/community.models';
import { DirectoryList } from '@data/directory/directory-list';
import { communityOrders } from '@data/directory/directory-orders';
import { VantorDataService } from '@data/directory/vantor-data.service';
import { CommunityItemListComponent } from '@ui/social/cards/community-item-list.component';
import { DirectoryListComponent } from '../directory-list/directory-list.component';
import { DirectoryListPage } from '../directory-list/directory-list.page';
import type { DirectoryScreen } from '../directory-list/directory-screen';

/** Everybody in the network, or those whom the user follows. */
@Component({
  selector: 'app-community-list',
  imports: [DirectoryListComponent],
  template: '<directory-list start="plain-menu" [page]="this" />',
})
export class CommunityListPage extends DirectoryListPage<PartnerCard> {
  private readonly partners = inject(VantorDataService);

  /**
   * The second argument has orders of its own: `slice(0, 1)` gives a new list with just the first
   * community order and leaves the shared one whole.
   */
  readonly list = new DirectoryList<PartnerCard>(
    {
      readPartners: (request) => this.partners.getCommunitys(request),
      fields: communityListModel,
      step: 15,
      orders: communityOrders,
    },
    { orders: communityOrders.slice(0, 1) },
  );
  readonly cards = CommunityItemListComponent;
  /**
   * Only a title: unlike the businesses, this screen sets no `add` and no `filters`.
   */
  readonly screen: DirectoryScreen = { title: 'COMMUNITY_TITLE' };
}
