/*
 * Shows members as slides in a carousel, with a picture, a name and a line about their position.
 * The component passes itself to the carousel frame, which works on the records of the inherited
 * items(). The picture is asked for with equal sides, 175 by 175, because the style here rounds
 * its corners by 50%, which gives a circle only on a square.
 */
import { Component, inject } from '@angular/core';
import { MembersDataService } from '@data/directory/members-data.service';
import type { Member } from '@data/directory/members.models';
import { PROFILES } from '@data/directory/profile-addresses';
import { InsteadDirective } from '@ui/basics/picture/instead.directive';
import { CardDirective } from '../cards/frame/card.directive';
import { positionLine } from '../cards/pieces/card-lines';
import { Carousel, type CarouselTable } from './carousel';
import { CarouselFrameComponent } from './carousel-frame.component';

/** The most viewed professionals. */
@Component({
  selector: 'members-slide-list',
  imports: [CardDirective, CarouselFrameComponent, InsteadDirective],
  template: `
    <carousel-frame [carousel]="this">
      <ng-template let-member [cardOf]="items()">
        <img
          class="slide-logo"
          loading="lazy"
          instead="assets/imgs/user-avatar.svg"
          [alt]="member.display_name"
          [src]="members.getMembersImg(member.id, 175, 175)"
        />
        <h3 class="cut">{{ member.display_name }}</h3>
        <p>
          <b>{{ positionLine(member) }}</b>
        </p>
      </ng-template>
    </carousel-frame>
  `,
  styleUrl: './slide.css',
  styles: `
    .slide-logo {
      border-radius: 50%;
    }
  `,
})
export class MembersSlideListComponent extends Carousel<Member> {
  protected readonly members = inject(MembersDataService);

  readonly table: CarouselTable = {
    title: 'PARTNERS_FAV_TITLE',
    icon: 'professionals-custom',
    listAddress: '/app/professionals',
    votes: 'member',
  };
  /**
   * A template reaches only what its class holds, so the imported function needs this field to be
   * callable there.
   */
  protected readonly positionLine = positionLine;

  protected override readonly profiles = PROFILES.professional;
}
