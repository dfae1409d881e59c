/*
 * Turns a submitted registration form into registrations and, for tickets with a price, cart
 * lines. The attendees are read first, then the event is checked for all of them together, and
 * after that each ticket is checked and reserved as a group. The answer tells whether the cart has
 * to be paid.
 */
import type { Exchange } from '../../http/routes.ts';
import { dateText, now } from '../../orm/dates.ts';
import { MissingError, UserError } from '../../orm/errors.ts';
import type { Rec } from '../../orm/record.ts';
import { toId, type Values } from '../../orm/values.ts';
import { refuse, refuseFor } from '../../orm/workflow.ts';
import { addToCart } from '../shop/cart.ts';
import { parsed } from '../network/pages.ts';

interface Attendee {
  person: Values;
  ticket: Rec;
}

/** The numbered fields of the form, "1-name", "1-ticket_id" and so on, as people with their tickets. */
function attendeesOf(event: Rec, params: Values): Attendee[] {
  const attendees: Attendee[] = [];
  // Tickets are looked up only among the event's own, so one of another event is refused. The list
  // is read once, so attendees with the same ticket share one object, which the grouping in
  // register relies on.
  const tickets = event.many('event_ticket_ids');
  // Counting ends at the first missing number: with 1 and 3 sent, only 1 is read.
  for (let number = 1; `${number}-ticket_id` in params; number++) {
    const [name, email, phone, ticketId] = ['name', 'email', 'phone', 'ticket_id'].map((part) =>
      parsed(params[`${number}-${part}`]),
    );
    const ticket = tickets.find(({ id }) => id === toId(ticketId));
    if (!ticket) throw new MissingError(`The event ${event.name} has no ticket ${String(ticketId)}.`);
    attendees.push({ person: { name, email, phone }, ticket });
  }
  return attendees;
}

/** Refuses more seats than an event or a ticket has left; a maximum of 0 is none. */
function checkSeats(limited: Rec, wanted: number): void {
  // Drafts count as taken, so seats waiting in a cart are held. With a maximum of 10, six open and
  // three draft, one is left, and a wish for two is refused.
  const taken = limited.number('seats_reserved') + limited.number('seats_unconfirmed');
  const left = Math.max(limited.number('seats_max') - taken, 0);
  if (!limited.get('seats_max') || wanted <= left) return;
  refuse(limited.env, {
    es: `Quedan ${left} lugares de «${limited.name}».`,
    en: `There are ${left} seats of “${limited.name}” left.`,
    zh: `“${limited.name}”還剩 ${left} 個名額。`,
  });
}

function checkEvent(event: Rec, wanted: number): void {
  // Gives the same answer as for an event that does not exist, before anything about its state is
  // told.
  if (!event.get('website_published')) throw new MissingError('There is no such event.');
  if (event.get('state') === 'cancel') {
    refuseFor(event, { es: 'El evento fue cancelado.', en: 'The event was cancelled.', zh: '活動已取消。' });
  }
  if (event.get('state') === 'done' || event.text('date_end') < now()) {
    refuseFor(event, { es: 'El evento ya terminó.', en: 'The event is over.', zh: '活動已結束。' });
  }
  if (event.get('seats_availability') === 'limited') checkSeats(event, wanted);
}

function checkTicket(ticket: Rec, wanted: number): void {
  const deadline = ticket.text('deadline');
  // Only an earlier day is too late; on the day of the deadline itself the ticket is still sold.
  if (deadline && deadline < dateText(new Date())) {
    refuse(ticket.env, {
      es: `La venta de «${ticket.name}» ya terminó.`,
      en: `The sale of “${ticket.name}” has ended.`,
      zh: `“${ticket.name}”已停止銷售。`,
    });
  }
  checkSeats(ticket, wanted);
}

/** Reserves seats. What costs something goes into the cart, and counts once it is paid. */
export function register({ env, params, parts }: Exchange): Values {
  const event = env.record('event.event', toId(parts['id']) ?? 0)?.demand('read');
  if (!event) throw new MissingError('There is no such event.');
  const attendees = attendeesOf(event, params);
  if (!attendees.length) throw new UserError('Nobody was named.');
  checkEvent(event, attendees.length);
  // Members may not create registrations under the model's own rights, so this goes through trust,
  // after the event was read with the user's rights and checked.
  const registrations = env.trust().model('event.registration');
  let isFree = true;
  for (const [ticket, group] of Map.groupBy(attendees, (attendee) => attendee.ticket)) {
    checkTicket(ticket, group.length);
    const product = ticket.one('product_id');
    const name = `${event.name}: ${ticket.name}`;
    const line =
      product && ticket.number('price') > 0
        ? addToCart(env, product, group.length, { name, price_unit: ticket.get('price') })
        : undefined;
    if (line) isFree = false;
    for (const { person } of group) {
      // Only a seat without a cart line, in an event that confirms by itself, is open at once.
      registrations.create({
        ...person,
        event_id: event.id,
        event_ticket_id: ticket.id,
        partner_id: env.partnerId,
        state: !line && event.get('auto_confirm') ? 'open' : 'draft',
        sale_line_id: line?.id ?? false,
      });
    }
  }
  return { checkout: !isFree };
}
