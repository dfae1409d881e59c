import { Component, input } from '@angular/core';
import type { Loadable } from '@core/tools/loadable';
import type { EventTicket } from '@data/events/events.models';
import { LineListComponent } from '@ui/records/lines/line-list.component';
import { ticketCard } from '../event-tickets';

/** The tickets of an event, a card for each; its form changes them through `injectTicketEditor`. */
@Component({
  selector: 'event-ticket-list',
  imports: [LineListComponent],
  template: `<line-list [lines]="data()" [card]="card" />`,
})
export class EventTicketListComponent {
  readonly data = input.required<Loadable<EventTicket[]>>();

  protected readonly card = ticketCard();
}
