/*
 * Lays out an event's tickets as a row of names and prices. A price of zero becomes a text and one
 * below zero leaves the price blank, both through the ticketPrice pipe.
 */
import { Component, input } from '@angular/core';
import type { EventTicketOffer } from '@data/events/events.models';
import { TicketPricePipe } from './event-filters';

/** An event's tickets with their prices, in a row that scrolls sideways. */
@Component({
  selector: 'event-tickets',
  imports: [TicketPricePipe],
  template: `
    @for (ticket of tickets() || []; track ticket.id) {
      <p>
        {{ ticket.display_name }} <b>{{ ticket.price | ticketPrice }}</b>
      </p>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--vq-space-2);
      overflow: auto hidden;
      scrollbar-width: none;
    }
    :host(:empty) {
      display: none;
    }
    p {
      display: grid;
      flex: 0 0 max(9rem, (100% - var(--vq-space-4)) / 2.1);
      align-content: space-between;
      padding: var(--vq-space-2) var(--vq-space-3);
      border: var(--vq-line);
      border-radius: var(--vq-radius-m);
      font: var(--vq-detail);
      overflow-wrap: anywhere;
    }
    b {
      color: var(--ion-toolbar-color);
      font: var(--vq-head);
    }
  `,
})
export class EventTicketsComponent {
  /**
   * False counts as no tickets. The host then has no child elements or text, so the :empty rule
   * hides it and it takes up no gap in the layout around it. Rows are tracked by id, so ids must
   * differ within one list.
   */
  readonly tickets = input.required<readonly EventTicketOffer[] | false>();
}
