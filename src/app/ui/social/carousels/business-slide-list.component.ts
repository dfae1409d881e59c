/*
 * Fills the shared carousel with businesses. The base class cuts the list to five and opens
 * profiles and the full list, the frame draws the title and the votes, and the template here gives
 * only a card's upper part. The businesses appear in the order in which they are bound, as nothing
 * here sorts them.
 */
import { Component, inject } from '@angular/core';
import { BusinessDataService } from '@data/directory/business-data.service';
import type { GroupCard } from '@data/directory/business.models';
import { PROFILES } from '@data/directory/profile-addresses';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { CardDirective } from '../cards/frame/card.directive';
import { CardCountsComponent } from '../cards/pieces/card-counts.component';
import { Carousel, type CarouselTable } from './carousel';
import { CarouselFrameComponent } from './carousel-frame.component';
import { SLIDE_COUNTS } from './slide-counts';

/** The most viewed businesses. */
@Component({
  selector: 'app-business-slide-list',
  imports: [CardCountsComponent, CardDirective, CarouselFrameComponent, InsteadDirective],
  template: `
    <carousel-frame [carousel]="this">
      <ng-template let-business [cardOf]="items()">
        <img
          class="slide-logo"
          loading="lazy"
          instead="assets/imgs/placeholder.svg"
          [alt]="business.display_name"
          [src]="businesses.getBusinessImg(business.id, 100, 100)"
        />
        <h3>{{ business.display_name }}</h3>
        <card-counts missing="--" [group]="business" [counts]="counts" />
      </ng-template>
    </carousel-frame>
  `,
  styleUrl: './slide.css',
})
export class BusinessSlideListComponent extends Carousel<GroupCard> {
  protected readonly businesses = inject(BusinessDataService);

  /**
   * Since votes is set, the frame puts social-actions of the kind "group" under each card;
   * listAddress is where both the title and the tile for more lead.
   */
  readonly table: CarouselTable = {
    title: 'BUSINESS_FAV_TITLE',
    icon: 'organizations-custom',
    listAddress: '/app/business/business',
    votes: 'group',
  };
  /**
   * The template pairs it with "--" for a count that the record lacks.
   */
  protected readonly counts = SLIDE_COUNTS;

  protected override readonly profiles = PROFILES.business;
}
