/*
 * Lists events as cards inside the common card frame, to which the component passes itself.
 * Records come from the inherited items(), and a card's opened output leads to onClick_View with
 * that card's event.
 */
import { Component } from '@angular/core';
import { PROFILES } from '@data/directory/profile-addresses';
import type { SocialEvent } from '@data/events/events.models';
import { CardFrameComponent } from '../cards/frame/card-frame.component';
import { CardList } from '../cards/frame/card-list';
import { CardDirective } from '../cards/frame/card.directive';
import { EventCardComponent } from './event-card.component';
import { injectOwnPartner } from './own-partner';

/** Events as cards, with the signed-in user's own marks. */
@Component({
  selector: 'event-item-list',
  imports: [CardDirective, CardFrameComponent, EventCardComponent],
  template: `
    <card-frame [list]="this">
      <ng-template let-event [cardOf]="items()">
        <event-card [event]="event" [partnerId]="partner()" (opened)="onClick_View(event)" />
      </ng-template>
    </card-frame>
  `,
  styles: ':host { display: block; }',
})
export class EventItemListComponent extends CardList<SocialEvent> {
  /**
   * Read once here and handed to the cards, so they needn't look it up themselves. It is undefined
   * until the user is known.
   */
  protected readonly partner = injectOwnPartner();

  protected override readonly profiles = PROFILES.event;
}
