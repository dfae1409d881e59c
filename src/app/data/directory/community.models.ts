/*
 * Holds the shapes of a community partner, from the little that is needed to choose a profile up
 * to the whole screen, and the field lists that ask for them. The memberships are shared by the
 * search for one partner and the list of cards, so both can be led to the right profile.
 */
import type { Pair, Text } from '@core/server/types';
import { names } from '../names';
import type { NestedFieldSpec } from './field-spec';
import type { Named, Nested, SocialLinks } from './records';

/** What tells which profile shows a partner. */
export interface FoundPartner {
  id: number;
  user_ids: Nested<{ id: number; member_of_ids: Nested<{ id: number }> }>;
}

/**
 * Being a `FoundPartner` too, a card can choose its profile without another read.
 */
export interface PartnerCard extends Named, FoundPartner {
  follow_me: boolean;
  follow_me_count: number;
  views: number;
}

/**
 * Goes down two relations, from the partner to its users and from each user to its groups. Only
 * the groups' ids are asked for.
 */
const memberships = { user_ids: [{ member_of_ids: ['id'] }] };

export const foundPartnerModel: NestedFieldSpec = ['id', memberships];

export const communityListModel: NestedFieldSpec = [
  ...names('id follow_me follow_me_count display_name views'),
  memberships,
];

/** A partner of the community on its own screen. */
export interface CommunityPartner extends Named, SocialLinks {
  visible_address: boolean;
  visible_website: boolean;
  visible_phone: boolean;
  visible_email: boolean;
  name: string;
  age: Text | number;
  height: Text | number;
  weight: Text | number;
  country_id: Pair;
  cover_properties: Text;
  mobile: Text;
  sex: Text;
  email: Text;
  website: Text;
  street: Text;
  street2: Text;
  city: Text;
  state_id: Pair;
  zip: Text;
  about_me: Text;
  phone: Text;
  comment: Text;
  /** Date of birth. */
  dob: Text;
}

/** What lets a member read a partner. */
export const PARTNER_READ = { context: { perm_action: 'app_partner_chat' }, asAdmin: true };

export const communityModel = names(`
  visible_address visible_website visible_phone visible_email display_name name age height weight country_id
  cover_properties mobile sex email website street street2 city state_id zip about_me phone comment dob facebook linkedin
  twitter instagram
`);
