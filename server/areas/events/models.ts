/*
 * Declares events with their tickets and registrations, the defaults of a new event and the rights
 * on each model. A registration points both to its event and to its ticket, so either can count
 * its seats from the states of its own registrations. Rights on tickets and registrations are
 * asked of the event they belong to, and attendees may also read their own registrations. Deleting
 * an event takes its tickets along, but a ticket that a registration refers to cannot be deleted.
 */
import type { Declaration, Right } from '../../orm/declaration.ts';
import type { Env } from '../../orm/env.ts';
import {
  allOf,
  booleans,
  chars,
  computed,
  dates,
  datetimes,
  emptyLists,
  floats,
  htmls,
  integers,
  many2one,
  one2many,
  ownCompany,
  pictures,
  selection,
} from '../../orm/fields.ts';
import type { Fields } from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { both, creator, either, keptBy, leaving, through } from '../../orm/rights.ts';
import { toId, type Value, type Values } from '../../orm/values.ts';
import { thread } from '../messaging/thread-fields.ts';
import { pageAddress, voteFields } from '../network/votes.ts';
import { eventMethods, eventSaved, manages, managesInGroup, organizes } from './management.ts';

/**
 * Passes when no registration is given, where the question is about the model as a whole; for a
 * given one the partner has to be the user's own.
 */
const attends: Right = (env, registration) => !registration || registration.get('partner_id') === env.partnerId;

/** How many registrations are in one of the states. */
const inState = (record: Rec, ...states: string[]): number =>
  record.many('registration_ids').filter((registration) => states.includes(registration.text('state'))).length;

/**
 * Shared by events and tickets, which both have registration_ids; the seat check of a reservation
 * reads these two fields from either. With three open, two draft and one cancelled registration,
 * three seats are reserved and two unconfirmed, and the cancelled one is free again.
 */
const seats: Fields = {
  seats_reserved: computed('integer', (record) => inState(record, 'open')),
  seats_unconfirmed: computed('integer', (record) => inState(record, 'draft')),
};

/** A new event takes place at its group's address, and is organized in its name. */
const groupPartner = (env: Env): Value => env.user?.one('current_generic_group_id')?.get('partner_id');

/**
 * Searches with trust, so the default does not depend on the user's own right to read products.
 * The first product marked for events is taken, and undefined is the result if there is none.
 */
const ticketProduct = (env: Env): Value =>
  env
    .trust()
    .model('product.product')
    .search([['event_ok', '=', true]])[0]?.id;

/**
 * The default for an event that is created without a ticket list; an empty list that was sent
 * stays empty. The command 0 makes a new ticket from the values after it. At a price of 0 it never
 * leads to a cart line, so reserving it is free until someone sets a price.
 */
function firstTicket(env: Env): Value {
  const name = env.say({ es: 'Inscripción', en: 'Registration', zh: '報名' });
  return [[0, 0, { name, product_id: ticketProduct(env), price: 0 }]];
}

/**
 * Answers a change of the product in a ticket's form with the values to fill in. A product called
 * "Seat" with a list price of 12 gives the name "Seat" and the price 12.
 */
function productChosen(values: Values, env: Env): Values {
  const product = env.record('product.product', toId(values['product_id']) ?? 0)?.demand('read');
  // An emptied product becomes the id 0, finds no record and leaves the name and the price as they
  // were.
  if (!product) return {};
  return { name: product.text('name'), price: product.number('list_price') };
}

/** Events, their tickets and those who come. */
export const eventModels: Record<string, Declaration> = {
  'event.type': { access: keptBy(manages), fields: chars('name') },
  'event.event': {
    access: {
      create: either(manages, managesInGroup),
      write: either(manages, both(creator, leaving('generic_group_id'))),
      unlink: organizes,
    },
    order: 'date_begin',
    fields: allOf(
      chars('name', { required: true }),
      {
        state: selection('draft confirm done cancel', { initial: 'draft' }),
        seats_availability: selection('limited unlimited', { initial: 'unlimited' }),
      },
      chars('website_short_description reply_to'),
      chars('date_tz', { initial: (env) => env.timeZone }),
      htmls('description'),
      chars('twitter_hashtag'),
      booleans('auto_confirm active website_published'),
      integers('seats_max seats_min color views'),
      datetimes('date_begin date_end', { required: true }),
      {
        event_type_id: many2one('event.type'),
        address_id: many2one('res.partner', { initial: groupPartner }),
        organizer_id: many2one('res.partner', { initial: groupPartner }),
        generic_group_id: many2one('generic.group'),
        user_id: many2one('res.users', { initial: (env) => env.uid }),
        country_id: many2one('res.country'),
        company_id: ownCompany,
      },
      pictures('image_banner'),
      thread,
      voteFields,
      {
        event_ticket_ids: { ...one2many('event.event.ticket', 'event_id'), initial: firstTicket },
        registration_ids: one2many('event.registration', 'event_id'),
      },
      seats,
      {
        seats_expected: computed('integer', (event) => inState(event, 'draft', 'open', 'done')),
        seats_used: computed('integer', (event) => inState(event, 'done')),
        website_url: computed('char', (event) => pageAddress(event, 'event')),
      },
    ),
    placeholders: { ...emptyLists('event_mail_ids') },
    saved: eventSaved,
    methods: eventMethods,
  },
  'event.event.ticket': {
    access: keptBy(through('event_id', organizes)),
    fields: allOf(
      chars('name', { required: true }),
      integers('seats_max'),
      floats('price'),
      dates('deadline'),
      {
        event_id: many2one('event.event', { onDelete: 'cascade' }),
        product_id: many2one('product.product', { initial: ticketProduct }),
        registration_ids: one2many('event.registration', 'event_ticket_id'),
      },
      seats,
    ),
    changes: { product_id: productChosen },
  },
  'event.registration': {
    access: { ...keptBy(through('event_id', organizes)), read: either(attends, through('event_id', organizes)) },
    fields: allOf(chars('name email phone state'), {
      event_id: many2one('event.event', { required: true }),
      event_ticket_id: many2one('event.event.ticket', { onDelete: 'restrict' }),
      partner_id: many2one('res.partner'),
    }),
  },
};
