/*
 * Shows organizations as cards in a card-frame, which gets this component as its list, and passes
 * the chosen record on to the inherited onClick_View.
 */
import { Component } from '@angular/core';
import type { OrganizationCard } from '@data/directory/organizations.models';
import { PROFILES } from '@data/directory/profile-addresses';
import { CardFrameComponent } from './frame/card-frame.component';
import { CardList } from './frame/card-list';
import { CardDirective } from './frame/card.directive';
import { OrganizationCardComponent } from './kinds/organization-card.component';

/** Organizations as cards. */
@Component({
  selector: 'organizations-item-list',
  imports: [CardDirective, CardFrameComponent, OrganizationCardComponent],
  template: `
    <card-frame [list]="this">
      <ng-template let-organization [cardOf]="items()">
        <organization-card [organization]="organization" (opened)="onClick_View(organization)" />
      </ng-template>
    </card-frame>
  `,
  styles: ':host { display: block; }',
})
export class OrganizationsItemListComponent extends CardList<OrganizationCard> {
  /**
   * Completed with the organization's own id, not with the partner_id that its card uses for the
   * picture.
   */
  protected override readonly profiles = PROFILES.organization;
}
