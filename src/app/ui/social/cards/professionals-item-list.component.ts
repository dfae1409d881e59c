/*
 * Shows members as professional cards in a card-frame, which gets this component as its list, and
 * passes the chosen one on to the inherited onClick_View.
 */
import { Component } from '@angular/core';
import type { Member } from '@data/directory/members.models';
import { PROFILES } from '@data/directory/profile-addresses';
import { CardFrameComponent } from './frame/card-frame.component';
import { CardList } from './frame/card-list';
import { CardDirective } from './frame/card.directive';
import { ProfessionalCardComponent } from './kinds/professional-card.component';

/** Professionals as cards. */
@Component({
  selector: 'professionals-item-list',
  imports: [CardDirective, CardFrameComponent, ProfessionalCardComponent],
  template: `
    <card-frame [list]="this">
      <ng-template let-member [cardOf]="items()">
        <professional-card [member]="member" (opened)="onClick_View(member)" />
      </ng-template>
    </card-frame>
  `,
  styles: ':host { display: block; }',
})
export class ProfessionalsItemListComponent extends CardList<Member> {
  /**
   * The items here are the members themselves, so their own id completes the address;
   * members-item-list must first take the user out of a membership.
   */
  protected override readonly profiles = PROFILES.professional;
}
