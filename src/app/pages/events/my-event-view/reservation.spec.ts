/*
 * Pins down the rules of a reservation: until when a ticket is on sale, which quantities count,
 * how many seats fit, and how the attendees are numbered for the server. The functions are called
 * directly, without a component or a server.
 */
import type { EventTicketOffer } from '@data/events/events.models';
import { describe, expect, it } from 'vitest';
import { chosenTickets, emptySeats, isOnSale, mostSeats, registrationFields } from './reservation';

const ticket = (id: number, more: Partial<EventTicketOffer> = {}) => ({
  id,
  name: '',
  display_name: '',
  price: 0,
  ...more,
});

describe('a reservation', () => {
  // The last case has a time on the deadline's own day. Compared whole, "2030-05-10 23:00:00"
  // would sort after "2030-05-10" and keep the ticket on sale; only its first ten characters are
  // compared.
  it.each([
    [false, true],
    ['2030-05-11', true],
    ['2030-05-10', false],
    ['2030-05-10 23:00:00', false],
  ] as const)('on 10 May, of a ticket with the deadline %s, is possible: %s', (deadline, expected) => {
    expect(isOnSale(ticket(1, { deadline }), '2030-05-10')).toBe(expected);
  });

  it('takes whole seats of tickets that are on sale', () => {
    // Of these, 2.7 is cut to 2, while 0.5 and -1 end up at no seat, the fourth has no quantity
    // and the fifth is past its deadline. That leaves tickets 1 and 6.
    const quantities = [{ qty: 2.7 }, { qty: 0.5 }, { qty: -1 }, {}, { qty: 1, deadline: '2001-01-01' }, { qty: 1 }];
    const chosen = chosenTickets(quantities.map((more, index) => ticket(index + 1, more)));
    expect(chosen.map(({ id, qty }) => `${id}: ${qty}`)).toEqual(['1: 2', '6: 1']);
  });

  // A limited event whose maximum is 0 counts as one without a maximum and gets the general limit
  // of 1000.
  it.each([
    ['limited', 60, 60],
    ['limited', 0, 1000],
    ['unlimited', 60, 1000],
  ] as const)('of %s seats, %i of them, takes %i at most', (seats_availability, seats_max, most) => {
    expect(mostSeats({ seats_availability, seats_max })).toBe(most);
  });

  it('numbers the attendees across the tickets, once each has a name and two characters of an address', () => {
    const seats = chosenTickets([ticket(7, { qty: 2 }), ticket(9, { qty: 1 })]).map(emptySeats);
    const people = seats.flatMap(({ assistList }) => assistList);
    for (const person of people) Object.assign(person, { name: ' ', email: 'ab' });
    // Each attendee gives four fields in the order name, email, phone, ticket_id. Skipping seven
    // leaves the last field of the second person and all four of the third, whose number runs on
    // although the ticket changes.
    expect([...registrationFields(seats)!].slice(7)).toEqual([
      ['2-ticket_id', 7],
      ['3-name', ' '],
      ['3-email', 'ab'],
      ['3-phone', ''],
      ['3-ticket_id', 9],
    ]);
    // The list holds the same objects as the seats, so this change reaches them and one short
    // address is enough to hold back the whole registration.
    people[2]!.email = 'a';
    expect(registrationFields(seats)).toBeUndefined();
  });
});
