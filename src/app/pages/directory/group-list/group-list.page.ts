/*
 * Lists groups by giving the DirectoryListPage base class what it works with: a list with its
 * reader, a card component and the screen's texts. Opening, renewing and keeping the choices
 * happen in the base class, while DirectoryListComponent takes this page as its input and draws
 * it.
 */
import { Component, inject } from '@angular/core';
import type { GroupCard } from '@data/directory/business.models';
import { DirectoryList } from '@data/directory/directory-list';
import { directoryOrders } from '@data/directory/directory-orders';
import { GroupsDataService } from '@data/directory/groups-data.service';
import { groupsListModel } from '@data/directory/groups.models';
import { GroupsItemListComponent } from '@ui/social/cards/groups-item-list.component';
import { DirectoryListComponent } from '../directory-list/directory-list.component';
import { DirectoryListPage } from '../directory-list/directory-list.page';
import type { DirectoryScreen } from '../directory-list/directory-screen';
import { PUBLISH } from '../publish-links';

/** The network's groups. */
@Component({
  selector: 'app-group-list',
  imports: [DirectoryListComponent],
  template: '<directory-list [page]="this" />',
})
export class GroupListPage extends DirectoryListPage<GroupCard> {
  private readonly groups = inject(GroupsDataService);

  /**
   * The base constructor runs before this field is set, so it may touch `list` only inside
   * callbacks, as it does now.
   */
  readonly list = new DirectoryList<GroupCard>({
    read: (request) => this.groups.getGroups(request),
    fields: groupsListModel,
    step: 10,
    orders: directoryOrders,
  });
  readonly cards = GroupsItemListComponent;
  readonly screen: DirectoryScreen = { title: 'MENU_ITEM_GROUPS', add: PUBLISH.group, filters: ['country_Generic'] };
}
