/*
 * Describes an organization twice, as a card and as a full profile, each with the list of fields
 * to request. The card takes members, products and events as bare ids, while the profile's list
 * nests fields for them. Those nested lists are the ones the cards of other kinds use, so a change
 * to one of them also changes what a profile requests.
 */
import type { Pair, Text } from '@core/server/types';
import { eventListModel } from '../events/events.models';
import { names } from '../names';
import type { GroupProfile } from './business.models';
import { ADDRESS, FOLLOWERS, type NestedFieldSpec, VISIBLE, VOTES } from './field-spec';
import { membershipModel } from './members.models';
import { type Office, officeListModel } from './office.models';
import type { Address, Contact, Named, Nested, SocialCounters } from './records';
import { servicesListModel } from './services.models';

/** When and where an organization meets; `duration` in hours. */
export interface Session {
  id: number;
  frequency: Text;
  day: Text;
  duration: number;
  place: Text;
}

export interface OrganizationCard extends Named, SocialCounters, Address {
  name: string;
  member_ids: number[];
  product_ids: number[];
  event_ids: number[];
  partner_id: Pair;
  session_ids: Nested<Session>;
  rml_header1: Text;
  foundation_date: Text;
  lang: Text;
}

export interface OrganizationProfile extends GroupProfile, Contact {
  name: string;
  session_ids: Nested<Session>;
  office_ids: Nested<Office>;
  rml_header1: Text;
  foundation_date: Text;
  lang: Text;
}

/**
 * Shared by both lists below, so that a session has the same fields on a card and on a profile.
 */
const sessionModel = names('frequency day duration place');

export const organizationListModel: NestedFieldSpec = [
  ...names('display_name name'),
  ...VOTES,
  ...names('member_ids product_ids event_ids partner_id'),
  ...FOLLOWERS,
  'country_id',
  { session_ids: sessionModel },
  ...names('rml_header1 foundation_date'),
  ...ADDRESS,
  'lang',
];

/**
 * `member_ids` goes deepest: `membershipModel` nests the user, whose card fields nest the current
 * place in a group.
 */
export const organizationsModel: NestedFieldSpec = [
  ...FOLLOWERS,
  'website',
  ...ADDRESS,
  ...names('name display_name'),
  ...VOTES,
  { event_ids: eventListModel },
  { session_ids: [] },
  { office_ids: officeListModel },
  { member_ids: membershipModel },
  { product_ids: servicesListModel },
  ...names('partner_id phone mobile email comment'),
  { session_ids: sessionModel },
  ...names('promotional_video_youtube_id website_url rml_header1 foundation_date lang'),
  { specialization_ids: ['display_name'] },
  ...VISIBLE,
  'group_type',
];
