/*
 * Sets up the shared directory list for businesses. `list` says how records are read and ordered,
 * `cards` which component draws them, and `screen` what stands around them; the template passes
 * the page itself to the shared component.
 */
import { Component, inject } from '@angular/core';
import { BusinessDataService } from '@data/directory/business-data.service';
import { businessListModel, type GroupCard } from '@data/directory/business.models';
import { DirectoryList } from '@data/directory/directory-list';
import { directoryOrders } from '@data/directory/directory-orders';
import { BusinessItemListComponent } from '@ui/social/cards/business-item-list.component';
import { DirectoryListComponent } from '../directory-list/directory-list.component';
import { DirectoryListPage } from '../directory-list/directory-list.page';
import type { DirectoryScreen } from '../directory-list/directory-screen';
import { PUBLISH } from '../publish-links';

/** The network's businesses. */
@Component({
  selector: 'app-business-list',
  imports: [DirectoryListComponent],
  template: '<directory-list [page]="this" />',
})
export class BusinessListPage extends DirectoryListPage<GroupCard> {
  private readonly businesses = inject(BusinessDataService);

  readonly list = new DirectoryList<GroupCard>({
    // The arrow function calls the method on its service; passed on bare, the method would lose
    // its `this`.
    read: (request) => this.businesses.getBusiness(request),
    fields: businessListModel,
    step: 10,
    orders: directoryOrders,
  });
  /**
   * The component class itself, not an instance.
   */
  readonly cards = BusinessItemListComponent;
  readonly screen: DirectoryScreen = {
    title: 'MENU_ITEM_BUSINESS',
    add: PUBLISH.business,
    filters: ['country_Generic'],
  };
}
