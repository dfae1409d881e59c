/*
 * Draws each business as a group card and leaves paging, "see more" and opening to the base class
 * and the frame. The component hands itself to the frame, which takes its rows from `drawn`;
 * binding `items()` to the template only gives `business` its type. A tap runs `onClick_View`,
 * which emits the record before opening it.
 */
import { Component, inject } from '@angular/core';
import { BusinessDataService } from '@data/directory/business-data.service';
import type { GroupCard } from '@data/directory/business.models';
import { PROFILES } from '@data/directory/profile-addresses';
import { CardFrameComponent } from './frame/card-frame.component';
import { CardList } from './frame/card-list';
import { CardDirective } from './frame/card.directive';
import { GroupCardComponent } from './kinds/group-card.component';

/** Businesses as cards. */
@Component({
  selector: 'business-item-list',
  imports: [CardDirective, CardFrameComponent, GroupCardComponent],
  template: `
    <card-frame [list]="this">
      <ng-template let-business [cardOf]="items()">
        <group-card
          showPlace
          [services]="['SERVICES_ADD_LABEL_SERVICE', 'SERVICES_TITLE']"
          [group]="business"
          [picture]="businesses.getBusinessImg(business.id, 100, 100)"
          (opened)="onClick_View(business)"
        />
      </ng-template>
    </card-frame>
  `,
  styles: ':host { display: block; }',
})
export class BusinessItemListComponent extends CardList<GroupCard> {
  protected readonly businesses = inject(BusinessDataService);

  /**
   * Decides where a card leads: business 3 opens at /app/business/business-view/3.
   */
  protected override readonly profiles = PROFILES.business;
}
