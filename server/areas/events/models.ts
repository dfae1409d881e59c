import type { Declaration, Right } from '../../orm/declaration.ts';
import {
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
  pictures,
} from '../../orm/fields.ts';
import type { Fields } from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { creator, either, holders, keptBy, through } from '../../orm/rights.ts';
import { thread } from '../messaging/thread-fields.ts';
import { pageAddress, voteFields } from '../network/votes.ts';

const manages = holders('event.group_event_manager');
const organizes = either(manages, creator);
const attends: Right = (env, registration) => !registration || registration.get('partner_id') === env.partnerId;

/** How many registrations are in one of the states. */
const inState = (record: Rec, ...states: string[]): number =>
  record.many('registration_ids').filter((registration) => states.includes(registration.text('state'))).length;

const seats: Fields = {
  seats_reserved: computed('integer', (record) => inState(record, 'open')),
  seats_unconfirmed: computed('integer', (record) => inState(record, 'draft')),
};

/** Events, their tickets and those who come. */
export const eventModels: Record<string, Declaration> = {
  'event.type': { access: keptBy(manages), fields: chars('name') },
  'event.event': {
    access: keptBy(organizes),
    order: 'date_begin',
    fields: {
      ...chars('name state seats_availability website_short_description date_tz reply_to'),
      ...htmls('description'),
      ...chars('twitter_hashtag'),
      ...booleans('auto_confirm active website_published'),
      ...integers('seats_max seats_min color views'),
      ...datetimes('date_begin date_end'),
      event_type_id: many2one('event.type'),
      address_id: many2one('res.partner'),
      organizer_id: many2one('res.partner'),
      generic_group_id: many2one('generic.group'),
      user_id: many2one('res.users'),
      country_id: many2one('res.country'),
      company_id: many2one('res.company'),
      ...pictures('image_banner'),
      ...thread,
      ...voteFields,
      ...emptyLists('event_mail_ids'),
      event_ticket_ids: one2many('event.event.ticket', 'event_id'),
      registration_ids: one2many('event.registration', 'event_id'),
      ...seats,
      seats_expected: computed('integer', (event) => inState(event, 'draft', 'open', 'done')),
      seats_used: computed('integer', (event) => inState(event, 'done')),
      website_url: computed('char', (event) => pageAddress(event, 'event')),
    },
  },
  'event.event.ticket': {
    access: keptBy(through('event_id', organizes)),
    fields: {
      ...chars('name'),
      ...integers('seats_max'),
      ...floats('price'),
      ...dates('deadline'),
      event_id: many2one('event.event', { onDelete: 'cascade' }),
      product_id: many2one('product.product'),
      registration_ids: one2many('event.registration', 'event_ticket_id'),
      ...seats,
    },
  },
  'event.registration': {
    access: { ...keptBy(through('event_id', organizes)), read: either(attends, through('event_id', organizes)) },
    fields: {
      ...chars('name email phone state'),
      event_id: many2one('event.event', { required: true }),
      event_ticket_id: many2one('event.event.ticket'),
      partner_id: many2one('res.partner'),
    },
  },
};
