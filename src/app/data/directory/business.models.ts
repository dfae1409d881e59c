/*
 * Describes businesses and groups at two depths, each as a type with the field list that fills it.
 * A card asks for little and gets bare ids for its relations, while a profile asks for the related
 * records along with it. Type and list have to change together, because the compiler doesn't
 * compare them.
 */
import type { Pair, Text } from '@core/server/types';
import { eventListModel, type SocialEvent } from '../events/events.models';
import { names } from '../names';
import { ADDRESS, FOLLOWERS, type NestedFieldSpec, VISIBLE, VOTES } from './field-spec';
import { type Membership, membershipModel } from './members.models';
import { type Office, officeListModel } from './office.models';
import type { Contact, Named, Nested, SocialCounters, SocialLinks } from './records';
import { type Service, servicesListModel } from './services.models';

/** A business or a group on a card; the lists of ids show as their number. */
export interface GroupCard extends Named, SocialCounters {
  /**
   * Plain ids, because the list model names this field without a nested list; in `GroupProfile`
   * the same field holds whole records.
   */
  member_ids: number[];
  event_ids: number[];
  product_ids: number[];
  partner_id: Pair;
  specialization_ids: Nested<Named>;
  state_id: Pair;
  country_id: Pair;
}

/** What every profile of a business, organization or group shows. */
export interface GroupProfile extends Named, SocialCounters {
  member_ids: Nested<Membership>;
  event_ids: Nested<SocialEvent>;
  product_ids: Nested<Service>;
  partner_id: Pair;
  specialization_ids: Nested<Named>;
  comment: Text;
  promotional_video_youtube_id: Text;
  website_url: Text;
  group_type: string;
}

/**
 * Adds to the common profile what the business screen needs beyond it: contact details, social
 * links and offices.
 */
export interface BusinessProfile extends GroupProfile, Contact, SocialLinks {
  rml_header1: Text;
  office_ids: Nested<Office>;
}

export const businessListModel: NestedFieldSpec = [
  'display_name',
  ...VOTES,
  ...names('member_ids event_ids product_ids partner_id'),
  ...FOLLOWERS,
  { specialization_ids: ['display_name'] },
  ...names('state_id country_id'),
];

/**
 * An object entry names a relation and the fields wanted of its records, so `member_ids` brings
 * memberships here. Turning it into a plain name would break `GroupProfile`.
 */
export const businessModel: NestedFieldSpec = [
  ...names('display_name likes rml_header1 iam_like dislikes iam_dislike views'),
  { member_ids: membershipModel },
  { event_ids: eventListModel },
  { product_ids: servicesListModel },
  { office_ids: officeListModel },
  ...names('partner_id follow_me_count website_url follow_me facebook linkedin twitter instagram partner_id website'),
  ...ADDRESS,
  ...names('phone mobile email comment promotional_video_youtube_id'),
  { specialization_ids: ['display_name'] },
  ...VISIBLE,
  'group_type',
];
