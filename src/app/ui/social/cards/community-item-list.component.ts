/*
 * Draws partners as cards whose profile depends on the partner: some lead to a professional,
 * others to the community. The ids for paging have to match the profile that is opened, so both
 * the choice of profile and the list of pages are overridden here.
 */
import { Component } from '@angular/core';
import { PagsTool } from '@core/tools/pags-tool';
import type { PartnerCard } from '@data/directory/community.models';
import { type Profile, profileOf, PROFILES } from '@data/directory/profile-addresses';
import { CardFrameComponent } from './frame/card-frame.component';
import { CardList } from './frame/card-list';
import { CardDirective } from './frame/card.directive';
import { PartnerCardComponent } from './kinds/partner-card.component';

/** Partners of the community as cards. */
@Component({
  selector: 'community-item-list',
  imports: [CardDirective, CardFrameComponent, PartnerCardComponent],
  template: `
    <card-frame [list]="this">
      <ng-template let-partner [cardOf]="items()">
        <partner-card [partner]="partner" (opened)="onClick_View(partner)" />
      </ng-template>
    </card-frame>
  `,
  styles: ':host { display: block; }',
})
export class CommunityItemListComponent extends CardList<PartnerCard> {
  protected override profileOf(partner: PartnerCard): Profile {
    // The bare name is the imported function, not this method, so nothing recurses.
    return profileOf(partner);
  }

  /** The community's profile can show every partner, also one whose own card leads to a professional. */
  protected override pagesOf(address: string): number[] {
    // With partners 40 to 43, opening 41 in the community pages through all four; an address of
    // another profile takes the base class's selection.
    return address === PROFILES.community ? PagsTool.getListofPages(this.items()) : super.pagesOf(address);
  }
}
