/*
 * Describes events in two families, each with its types and the field lists that fill them. The
 * visitors' family nests related records in its answers, such as tickets and registrations. The
 * managers' family has flat lists, so its relations stay pairs or ids. The types and the lists are
 * not tied together by the compiler: a field missing from a list is still promised by its type.
 */
import type { Pair, Text } from '@core/server/types';
import { type NestedFieldSpec, VOTES } from '../directory/field-spec';
import type { Named, Nested, VoteCounters } from '../directory/records';
import { names } from '../names';

/** An event on a card; its times are UTC. */
export interface SocialEvent extends VoteCounters {
  id: number;
  name: string;
  twitter_hashtag: Text;
  message_ids: number[];
  website_short_description: Text;
  address_id: Pair;
  event_type_id: Pair;
  organizer_id: Pair;
  state: string;
  color: number;
  /**
   * eventStatus compares this and date_begin with the current time as text. That works because the
   * parts run from year to second in fixed widths: "2030-01-01 14:59:59" sorts before "2030-01-01
   * 15:00:00".
   */
  date_end: string;
  date_begin: string;
  /** Confirmed seats. */
  seats_reserved: number;
  seats_expected: number;
  seats_used: number;
  seats_unconfirmed: number;
  seats_min: number;
  /** 0 without a limit. */
  seats_max: number;
  country_id: Pair;
  user_id: Pair;
  event_ticket_ids: Nested<EventTicketOffer>;
  website_url: Text;
  registration_ids: Nested<EventRegistration>;
}

/**
 * The fields that the place list below requests, split by what they hold: plain texts, and
 * references to other records.
 */
type Place = Record<'street' | 'street2' | 'city' | 'zip', Text> & Record<'state_id' | 'country_id', Pair>;

/** An event on its own screen. */
export interface SocialEventView extends Omit<SocialEvent, 'address_id' | 'organizer_id'> {
  display_name: string;
  seats_availability: 'limited' | 'unlimited';
  /** Visible unless it says otherwise. */
  address_id: Nested<Place & { id: number; visible_address?: boolean }>;
  /**
   * Only a pair in SocialEvent, hence left out there and declared anew: an extending interface may
   * narrow a property, but not give it another shape.
   */
  organizer_id: Nested<Named & Place & { phone: Text; email: Text }>;
  generic_group_id: Nested<Named & { partner_id: Pair }>;
}

/** An event in the list of its management. */
export interface EventRow {
  id: number;
  name: string;
  country_id: Pair;
  website_published: boolean;
  date_begin: Text;
  date_end: Text;
  seats_expected: number;
  seats_reserved: number;
}

/** An event as its managers see and change it. */
export interface ManagedEvent extends EventRow {
  state: Text;
  user_id: Pair;
  address_id: Pair;
  organizer_id: Pair;
  event_type_id: Pair;
  twitter_hashtag: Text;
  date_tz: Text;
  website_short_description: Text;
  image_banner: Text;
  seats_min: number;
  seats_max: number;
  seats_availability: 'limited' | 'unlimited';
  /**
   * Plain ids, because eventERPViewModel names the field without nesting it. SocialEvent holds
   * whole ticket records under the same name.
   */
  event_ticket_ids: number[];
  message_ids: number[];
}

/**
 * Comes nested inside an event. Both the card's list and the view's request its name, display_name
 * and price.
 */
export interface EventTicketOffer extends Named {
  name: string;
  price: number;
  /** Last day of sale; only the event's own screen asks for it. */
  deadline?: Text;
  /** The seats that the user has chosen, on the device only. */
  qty?: number | null;
}

/**
 * eventStatus takes a registration for the user's when the first element of partner_id is the
 * user's partner id; one without a partner belongs to nobody.
 */
export interface EventRegistration {
  id: number;
  partner_id: Pair;
  /** "draft" until it is confirmed, then "open". */
  state: string;
}

/**
 * A ticket read as a record of its own, with its seat counts, where EventTicketOffer is the
 * shorter form inside an event.
 */
export interface EventTicket {
  id: number;
  name: string;
  product_id: Pair;
  deadline: Text;
  price: number;
  seats_max: number;
  seats_reserved: number;
  seats_unconfirmed: number;
}

/**
 * Both fields are needed by eventStatus: without either, no registration would count and nobody
 * would be shown as attending.
 */
const registrationModel = names('partner_id state');
/**
 * Used alone for an event's address and spread into the organizer's fields, so a change here
 * reaches both.
 */
const place = names('street street2 city state_id zip country_id');

/**
 * The address and the organizer are named plainly here and arrive as pairs; eventViewModel opens
 * them up.
 */
export const eventListModel: NestedFieldSpec = [
  ...names('id twitter_hashtag message_ids website_short_description address_id event_type_id organizer_id state'),
  ...names('color date_end date_begin seats_reserved seats_expected name country_id seats_used seats_min seats_max'),
  ...names('user_id seats_unconfirmed'),
  { event_ticket_ids: names('name display_name price') },
  ...VOTES,
  'website_url',
  { registration_ids: registrationModel },
  ...names('seats_min seats_max'),
];

export const eventViewModel: NestedFieldSpec = [
  ...names('id message_follower_ids'),
  { address_id: place },
  ...names('date_end date_begin company_id message_ids event_ticket_ids state seats_expected date_tz auto_confirm'),
  ...names('name event_type_id twitter_hashtag seats_max'),
  { organizer_id: [...names('display_name phone email'), ...place] },
  ...names('active seats_availability seats_min user_id website_published event_mail_ids website_url reply_to'),
  ...names('display_name description website_short_description seats_reserved country_id seats_used'),
  'seats_unconfirmed',
  { event_ticket_ids: names('name display_name price deadline') },
  ...VOTES,
  'website_url',
  { generic_group_id: names('display_name id partner_id') },
  { registration_ids: registrationModel },
  ...names('seats_min seats_max'),
];

/**
 * Leaves out the tickets, registrations and votes that eventListModel requests.
 */
export const eventERPListModel = names(`
  id twitter_hashtag message_ids description address_id event_type_id organizer_id state color date_end date_begin
  seats_reserved seats_expected name country_id seats_used user_id seats_unconfirmed
`);

/**
 * Covers every field of ManagedEvent, the banner image included.
 */
export const eventERPViewModel = names(`
  id color seats_reserved country_id seats_used seats_unconfirmed message_follower_ids address_id date_end date_begin
  company_id message_ids event_ticket_ids state seats_expected date_tz auto_confirm name event_type_id twitter_hashtag
  seats_max organizer_id active seats_availability seats_min user_id website_published event_mail_ids website_url
  reply_to display_name description website_short_description image_banner
`);

/**
 * Name and dates are not among these, so the server is not asked to propose them for a new event.
 */
export const eventGetDefaults = names(`
  address_id user_id seats_availability date_tz company_id state twitter_hashtag active organizer_id website_published
  event_ticket_ids
`);

export const eventTicketList = names('name product_id deadline price seats_max seats_reserved seats_unconfirmed');
