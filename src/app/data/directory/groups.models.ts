/*
 * Describes what a group's profile holds and which fields are asked for, once for rows of a list
 * and once for the full profile. The profile reuses the field lists of members, events and
 * services, so a change to one of those also changes what a profile reads.
 */
import type { Pair, Text } from '@core/server/types';
import { eventListModel } from '../events/events.models';
import { names } from '../names';
import type { GroupProfile } from './business.models';
import { FOLLOWERS, type NestedFieldSpec, VOTES } from './field-spec';
import { membershipModel } from './members.models';
import type { Nested, SocialLinks } from './records';
import { servicesListModel } from './services.models';

export interface Gallery {
  id: number;
  name: string;
  image_ids: Nested<{ id: number; name: string }>;
  website_short_description: Text;
}

export interface SocialGroupProfile extends GroupProfile, SocialLinks {
  gallery_ids: Nested<Gallery>;
  website: Text;
  create_uid: Pair;
  open_community: boolean;
}

/**
 * Products, members and events are named plainly here and come as ids, which keeps rows small;
 * only specializations bring a display name.
 */
export const groupsListModel: NestedFieldSpec = [
  'display_name',
  ...VOTES,
  ...names('product_ids member_ids event_ids partner_id'),
  ...FOLLOWERS,
  { specialization_ids: ['display_name'] },
  ...names('state_id country_id'),
];

/**
 * The relations with fields of their own come back as records, galleries with their images nested
 * one level deeper.
 */
export const groupsModel: NestedFieldSpec = [
  'display_name',
  ...VOTES,
  { member_ids: membershipModel },
  { event_ids: eventListModel },
  {
    gallery_ids: ['id', { image_ids: names('id name tag_ids') }, ...names('name tag_ids website_short_description')],
  },
  { product_ids: servicesListModel },
  { specialization_ids: ['display_name'] },
  'partner_id',
  ...FOLLOWERS,
  ...names('website_url comment group_type website facebook linkedin twitter instagram create_uid'),
  ...names('promotional_video_youtube_id open_community'),
];
