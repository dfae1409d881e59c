/*
 * Puts together the card of one event from the head, ribbon, attendance and ticket components. It
 * takes the event and the user's partner from the list around it, and reports through an output
 * when it is opened, leaving navigation to that list.
 */
import { Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@core/i18n/translate';
import { EventsDataService } from '@data/events/events-data.service';
import type { SocialEvent } from '@data/events/events.models';
import { NoFalsePipe } from '@ui/basics/filters/no-false.pipe';
import { CardBodyDirective } from '../cards/frame/card-body.directive';
import { EventAttendanceComponent } from './event-attendance.component';
import { EventHeadComponent } from './event-head.component';
import { EventRibbonComponent } from './event-ribbon.component';
import { EventTicketsComponent } from './event-tickets.component';

/** An event in a list. */
@Component({
  selector: 'event-card',
  imports: [
    CardBodyDirective,
    EventAttendanceComponent,
    EventHeadComponent,
    EventRibbonComponent,
    EventTicketsComponent,
    NoFalsePipe,
    TranslatePipe,
  ],
  templateUrl: './event-card.component.html',
  styleUrls: ['../cards/frame/card.css', './event-card.component.css'],
  host: { role: 'article' },
})
export class EventCardComponent {
  protected readonly events = inject(EventsDataService);

  readonly event = input.required<SocialEvent>();
  readonly partnerId = input<number>();
  /**
   * Carries no value: the list that made the card still has the event at hand and passes it to its
   * own handler.
   */
  readonly opened = output();
}
