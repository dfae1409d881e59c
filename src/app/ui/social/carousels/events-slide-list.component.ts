/*
 * Shows up to five events on the home screen, each with its name, a badge for its state, the
 * person responsible and its start. It sorts and filters nothing, so the host must bind the events
 * in the order in which they should appear. The date and the time are two formats of the same
 * date_begin.
 */
import { Component } from '@angular/core';
import { PROFILES } from '@data/directory/profile-addresses';
import type { SocialEvent } from '@data/events/events.models';
import { eventState, eventTone } from '@data/events/labels';
import { DateMultiFormatPipe } from '@ui/basics/filters/date-multi-format.pipe';
import { LabelPipe } from '@ui/basics/filters/label.pipe';
import { NoFalsePipe } from '@ui/basics/filters/no-false.pipe';
import { CardDirective } from '../cards/frame/card.directive';
import { nameOf } from '../cards/pieces/card-lines';
import { Carousel, type CarouselTable } from './carousel';
import { CarouselFrameComponent } from './carousel-frame.component';

/** The next events. */
@Component({
  selector: 'events-slide-list',
  imports: [CardDirective, CarouselFrameComponent, DateMultiFormatPipe, LabelPipe, NoFalsePipe],
  template: `
    <carousel-frame [carousel]="this">
      <ng-template let-event [cardOf]="items()">
        <h3 class="event-name">{{ event.name }}</h3>
        <span class="badge" [style.--tone]="tone(event.state)">{{ event.state | label: eventState }}</span>
        <p class="responsible">{{ nameOf(event.user_id) | noFalse }}</p>
        <time
          ><b>{{ event.date_begin | dateMultiFormat: 'DD MMM YYYY' }}</b>
          {{ event.date_begin | dateMultiFormat: 'h:mm A' }}</time
        >
      </ng-template>
    </carousel-frame>
  `,
  styleUrl: './slide.css',
  styles: `
    /* an event has no picture: its date is the foot */
    .event-name {
      min-height: 48px;
    }
    .badge {
      align-self: center;
      margin-block: var(--vq-space-1);
    }
    .responsible {
      margin-bottom: var(--vq-space-2);
    }
    time {
      margin-top: auto;
      padding: var(--vq-space-1) 0;
      background: var(--vq-fill);
      color: var(--ion-toolbar-color);
    }
    time b {
      display: block;
      font: var(--vq-head);
    }
  `,
})
export class EventsSlideListComponent extends Carousel<SocialEvent> {
  /**
   * Gives the badge its text, while tone gives it its colour from the same state.
   */
  protected readonly eventState = eventState;
  /**
   * Leaves out votes, so the frame shows no social-actions under an event.
   */
  readonly table: CarouselTable = {
    title: 'EVENTS_NEXT_TITLE',
    icon: 'events-custom',
    listAddress: '/app/my-events',
  };
  /**
   * The result goes into the CSS variable --tone on the badge, for the style sheets to use.
   */
  protected readonly tone = eventTone;
  /**
   * Turns an absent user into an empty string before noFalse gets it.
   */
  protected readonly nameOf = nameOf;

  protected override readonly profiles = PROFILES.event;
}
