import { signal } from '@angular/core';
import type { KeptForm } from '@core/navigation/kept-forms';
import { Delivery } from '@core/server/delivery';
import { DateTool } from '@core/tools/date-tool';
import { OneAtATime } from '@core/tools/one-at-a-time';
import type { EventTicketOffer, SocialEventView } from '@data/events/events.models';

export type ChosenTicket = EventTicketOffer & { qty: number };

export interface Attendee {
  name: string;
  email: string;
  phone: string;
}

/** A chosen ticket with a person for each of its seats. */
export interface Seats {
  ticket: ChosenTicket;
  assistList: Attendee[];
}

export type SeatsOf = Pick<SocialEventView, 'seats_availability' | 'seats_max'>;

/** A ticket goes off sale at the start of its last day. */
export const isOnSale = ({ deadline }: EventTicketOffer, today = DateTool.getThisDayNoHour()): boolean =>
  !deadline || deadline.slice(0, 10) > today;

/** Names the draft that holds how many seats of each of an event's tickets are wanted. */
export const seatsDraft = (eventId: number): string => `seats ${eventId}`;

/** Those on sale of which at least one whole seat is wanted. */
export const chosenTickets = (tickets: readonly EventTicketOffer[]): ChosenTicket[] =>
  tickets
    .map((ticket) => ({ ...ticket, qty: Math.trunc(ticket.qty ?? 0) }))
    .filter((ticket) => ticket.qty > 0 && isOnSale(ticket));

const MOST_SEATS = 1000;

/** How many seats may be asked for at once: those that the event has in all, or a number that a form can take. */
export const mostSeats = ({ seats_availability, seats_max }: SeatsOf): number =>
  (seats_availability !== 'unlimited' && seats_max) || MOST_SEATS;

export const emptySeats = (ticket: ChosenTicket): Seats => ({
  ticket,
  assistList: Array.from({ length: ticket.qty }, () => ({ name: '', email: '', phone: '' })),
});

/** Seats that are being reserved. */
export class Reservation implements KeptForm {
  readonly seats: readonly Seats[];
  /** The server has the attendees: sent again, they would be registered twice. */
  readonly registered = signal<{ checkout?: boolean } | undefined>(undefined);
  readonly confirming = new OneAtATime();
  readonly isSaving = this.confirming.busy;
  readonly delivery = new Delivery();

  constructor(tickets: readonly ChosenTicket[]) {
    this.seats = tickets.map(emptySeats);
  }

  isChanged(): boolean {
    const people = this.seats.flatMap(({ assistList }) => assistList);
    return !this.registered() && people.some(({ name, email, phone }) => name || email || phone);
  }

  /** Its sheet takes another one. */
  setAside(): this {
    return this;
  }
}

/** Whether a seat can't be taken without it, and it isn't there. */
export const isMissing = (attendee: Attendee, field: keyof Attendee): boolean =>
  field === 'name' ? !attendee.name : field === 'email' && attendee.email.length < 2;

/** The fields of the registration, numbered across all tickets; undefined while a name or an address is missing. */
export function registrationFields(seats: readonly Seats[]): Map<string, unknown> | undefined {
  const attendees = seats.flatMap(({ ticket, assistList }) =>
    assistList.map((person) => ({ ...person, ticket_id: ticket.id })),
  );
  if (attendees.some((attendee) => isMissing(attendee, 'name') || isMissing(attendee, 'email'))) return undefined;
  return new Map(
    attendees.flatMap((attendee, index) =>
      Object.entries(attendee).map(([key, value]) => [`${index + 1}-${key}`, value] as const),
    ),
  );
}
