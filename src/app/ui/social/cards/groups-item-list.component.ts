/*
 * Shows each group of the inherited items() as a group-card, inside a card-frame that gets this
 * component itself as its list. A card's opened output carries no value, so the template passes
 * the group of that row to onClick_View.
 */
import { Component, inject } from '@angular/core';
import type { GroupCard } from '@data/directory/business.models';
import { GroupsDataService } from '@data/directory/groups-data.service';
import { PROFILES } from '@data/directory/profile-addresses';
import { CardFrameComponent } from './frame/card-frame.component';
import { CardList } from './frame/card-list';
import { CardDirective } from './frame/card.directive';
import { GroupCardComponent } from './kinds/group-card.component';

/** Groups as cards. */
@Component({
  selector: 'groups-item-list',
  imports: [CardDirective, CardFrameComponent, GroupCardComponent],
  template: `
    <card-frame [list]="this">
      <ng-template let-group [cardOf]="items()">
        <group-card
          [services]="['SERVICES_COLLECTION', 'SERVICES_COLLECTIONS']"
          [group]="group"
          [picture]="groups.getGroupsImg(group.id, 100, 100)"
          (opened)="onClick_View(group)"
        />
      </ng-template>
    </card-frame>
  `,
  styles: ':host { display: block; }',
})
export class GroupsItemListComponent extends CardList<GroupCard> {
  protected readonly groups = inject(GroupsDataService);

  /**
   * Prefix to which the group's own id is appended; without it LeadingCards.profileOf gives
   * undefined and the cards lead nowhere.
   */
  protected override readonly profiles = PROFILES.group;
}
