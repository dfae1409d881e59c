/*
 * Shows a group's memberships as cards and sends a click on one to the inherited onClick_View. The
 * record in the list is the membership, but the profile is that of the user inside it.
 */
import { Component } from '@angular/core';
import type { Membership } from '@data/directory/members.models';
import { type Profile, PROFILES } from '@data/directory/profile-addresses';
import { firstOf } from '@data/directory/records';
import { CardFrameComponent } from './frame/card-frame.component';
import { CardList } from './frame/card-list';
import { CardDirective } from './frame/card.directive';
import { MembershipCardComponent } from './kinds/membership-card.component';

/** A group's memberships as cards, which lead to their users. */
@Component({
  selector: 'members-item-list',
  imports: [CardDirective, CardFrameComponent, MembershipCardComponent],
  template: `
    <card-frame [list]="this">
      <ng-template let-membership [cardOf]="items()">
        <membership-card [membership]="membership" (opened)="onClick_View(membership)" />
      </ng-template>
    </card-frame>
  `,
  styles: ':host { display: block; }',
})
export class MembersItemListComponent extends CardList<Membership> {
  /**
   * The plain profiles prefix would append the membership's id: membership 12 of user 7 must lead
   * to 7, not 12. Without a user the result is undefined, for which LeadingCards.openRecord
   * doesn't navigate.
   */
  protected override profileOf({ user_id }: Membership): Profile | undefined {
    const user = firstOf(user_id);
    return user && [PROFILES.professional, user.id];
  }
}
