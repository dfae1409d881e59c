/*
 * Shows groups as slides in a carousel. The component passes itself to the carousel frame and
 * supplies the slide's template, while the records come from the inherited items(). A slide asks
 * the groups service for a picture by the group's own id and has a placeholder to stand in for it.
 */
import { Component, inject } from '@angular/core';
import type { GroupCard } from '@data/directory/business.models';
import { GroupsDataService } from '@data/directory/groups-data.service';
import { PROFILES } from '@data/directory/profile-addresses';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { CardDirective } from '../cards/frame/card.directive';
import { CardCountsComponent } from '../cards/pieces/card-counts.component';
import { Carousel, type CarouselTable } from './carousel';
import { CarouselFrameComponent } from './carousel-frame.component';
import { SLIDE_COUNTS } from './slide-counts';

/** The most viewed groups. */
@Component({
  selector: 'groups-slide-list',
  imports: [CardCountsComponent, CardDirective, CarouselFrameComponent, InsteadDirective],
  template: `
    <carousel-frame [carousel]="this">
      <ng-template let-group [cardOf]="items()">
        <img
          class="slide-logo"
          loading="lazy"
          instead="assets/imgs/placeholder.svg"
          [alt]="group.display_name"
          [src]="groups.getGroupsImg(group.id, 200, 175)"
        />
        <h3>{{ group.display_name }}</h3>
        <card-counts missing="--" [group]="group" [counts]="counts" />
      </ng-template>
    </carousel-frame>
  `,
  styleUrl: './slide.css',
})
export class GroupsSlideListComponent extends Carousel<GroupCard> {
  protected readonly groups = inject(GroupsDataService);

  /**
   * Set only after the constructor of Carousel has run, as with fields of any subclass, so code in
   * that constructor can't read it yet.
   */
  readonly table: CarouselTable = {
    title: 'GROUPS_FAV_TITLE',
    icon: 'groups-custom',
    listAddress: '/app/groups',
    votes: 'group',
  };
  /**
   * Of the three shared counts this leaves member_ids and event_ids, in that order. The filter
   * makes a new array, so the list that organization slides use stays whole.
   */
  protected readonly counts = SLIDE_COUNTS.filter(([field]) => field !== 'product_ids');

  protected override readonly profiles = PROFILES.group;
}
