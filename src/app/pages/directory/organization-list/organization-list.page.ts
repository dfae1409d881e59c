/*
 * Lists organizations on top of DirectoryListPage, which drives the reading, the choices and the
 * return to the page. What is given here is the query, the card component and the texts around
 * them; the template hands the page itself to DirectoryListComponent.
 */
import { Component, inject } from '@angular/core';
import { DirectoryList } from '@data/directory/directory-list';
import { directoryOrders } from '@data/directory/directory-orders';
import { OrganizationsDataService } from '@data/directory/organizations-data.service';
import { type OrganizationCard, organizationListModel } from '@data/directory/organizations.models';
import { OrganizationsItemListComponent } from '@ui/social/cards/organizations-item-list.component';
import { DirectoryListComponent } from '../directory-list/directory-list.component';
import { DirectoryListPage } from '../directory-list/directory-list.page';
import type { DirectoryScreen } from '../directory-list/directory-screen';
import { PUBLISH } from '../publish-links';

/** The network's organizations. */
@Component({
  selector: 'app-organization-list',
  imports: [DirectoryListComponent],
  template: '<directory-list [page]="this" />',
})
export class OrganizationListPage extends DirectoryListPage<OrganizationCard> {
  private readonly organizations = inject(OrganizationsDataService);

  readonly list = new DirectoryList<OrganizationCard>({
    // The arrow keeps the method bound to its service; passed bare, it would lose its `this`.
    read: (request) => this.organizations.getOrganizations(request),
    fields: organizationListModel,
    step: 10,
    orders: directoryOrders,
  });
  /**
   * The class, not an instance: the frame creates it and binds itemsList, hasLoadList, showLoading
   * and itemClicked, so a replacement must offer these four.
   */
  readonly cards = OrganizationsItemListComponent;
  readonly screen: DirectoryScreen = {
    title: 'MENU_ITEM_ORGANIZATIONS',
    add: PUBLISH.organization,
    filters: ['country_Generic'],
  };
}
