/*
 * Shows organizations as slides in a carousel, with a logo, a name and counts. The component
 * passes itself to the carousel frame and takes its records from the inherited items(). Unlike the
 * slides of groups, these take the picture by the id of the linked partner, not by the record's
 * own id.
 */
import { Component, inject } from '@angular/core';
import { OrganizationsDataService } from '@data/directory/organizations-data.service';
import type { OrganizationCard } from '@data/directory/organizations.models';
import { PROFILES } from '@data/directory/profile-addresses';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { CardDirective } from '../cards/frame/card.directive';
import { CardCountsComponent } from '../cards/pieces/card-counts.component';
import { Carousel, type CarouselTable } from './carousel';
import { CarouselFrameComponent } from './carousel-frame.component';
import { SLIDE_COUNTS } from './slide-counts';

/** The most viewed organizations. */
@Component({
  selector: 'organizations-slide-list',
  imports: [CardCountsComponent, CardDirective, CarouselFrameComponent, InsteadDirective],
  template: `
    <carousel-frame [carousel]="this">
      <ng-template let-organization [cardOf]="items()">
        <img
          class="slide-logo"
          loading="lazy"
          instead="assets/imgs/placeholder.svg"
          [alt]="organization.display_name"
          [src]="pictureOf(organization)"
        />
        <h3>{{ organization.display_name }}</h3>
        <card-counts missing="--" [group]="organization" [counts]="counts" />
      </ng-template>
    </carousel-frame>
  `,
  styleUrl: './slide.css',
})
export class OrganizationsSlideListComponent extends Carousel<OrganizationCard> {
  private readonly organizations = inject(OrganizationsDataService);

  readonly table: CarouselTable = {
    title: 'ORGANIZATIONS_FAV_TITLE',
    icon: 'organizations-custom',
    listAddress: '/app/organizations',
    votes: 'group',
  };
  /**
   * The shared array itself, not a copy: changing it in place would change the counts of other
   * users of the list too.
   */
  protected readonly counts = SLIDE_COUNTS;

  protected pictureOf({ partner_id }: OrganizationCard): string {
    // The first element of partner_id is the id: [42, 'Club'] asks for picture 42. A record
    // without a partner passes its empty value on, since reading [0] of null or undefined would
    // throw.
    return this.organizations.getOrganizationsImg(partner_id && partner_id[0], 200, 175);
  }

  protected override readonly profiles = PROFILES.organization;
}
