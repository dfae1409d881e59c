/*
 * Lists members as professionals, either all that the service returns or those whose ids the page
 * was opened with. The ids become the list's scope, a condition separate from the user's choices;
 * the rest of the work is done by DirectoryListPage.
 */
import { Component, inject, input } from '@angular/core';
import { idsOf, type Scoped } from '@core/navigation/scope';
import { DirectoryList } from '@data/directory/directory-list';
import { directoryOrders } from '@data/directory/directory-orders';
import { MembersDataService } from '@data/directory/members-data.service';
import { type Member, membersListModel } from '@data/directory/members.models';
import { ProfessionalsItemListComponent } from '@ui/social/cards/professionals-item-list.component';
import { DirectoryListComponent } from '../directory-list/directory-list.component';
import { DirectoryListPage } from '../directory-list/directory-list.page';
import type { DirectoryScreen } from '../directory-list/directory-screen';

/** The users who belong to a group; opened with `member_filter_ids`, these only. */
@Component({
  selector: 'app-professional-list',
  imports: [DirectoryListComponent],
  template: '<directory-list [page]="this" />',
})
export class ProfessionalListPage
  extends DirectoryListPage<Member>
  implements Scoped<'/app/professionals/professionals'>
{
  /**
   * Angular runs the transform on values that are set, not on this initial undefined.
   */
  readonly member_filter_ids = input(undefined, { transform: idsOf });

  private readonly members = inject(MembersDataService);

  readonly list = new DirectoryList<Member>({
    read: (request) => this.members.getMembers(request),
    fields: membersListModel,
    step: 10,
    orders: directoryOrders,
    // Ids 3 and 8 give ['id', 'in', [3, 8]]; without ids the && passes undefined on. It is a
    // function because the input gets its value after this field is built.
    scope: () => this.member_filter_ids() && ['id', 'in', this.member_filter_ids()],
  });
  readonly cards = ProfessionalsItemListComponent;
  /**
   * There is no `add`, as PUBLISH has no form for people.
   */
  readonly screen: DirectoryScreen = {
    title: 'MENU_ITEM_PROFESSIONALS',
    filters: ['country_Generic'],
  };
}
