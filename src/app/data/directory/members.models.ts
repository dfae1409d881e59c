/*
 * Pairs the shapes of the directory's people with the field lists that request them. The card list
 * is also a building block: the membership list nests it under `user_id`. Nothing links a list to
 * its interface for the compiler, so a field added to one has to be added to the other by hand.
 */
import type { Pair, Text } from '@core/server/types';
import { names } from '../names';
import { ADDRESS, FOLLOWERS, type NestedFieldSpec, VISIBLE, VOTES } from './field-spec';
import type { Address, Contact, Named, Nested, SocialCounters, SocialLinks } from './records';

/** A professional on a card: a user of the network who belongs to a group. */
export interface Member extends Named, SocialCounters {
  role_id: Pair;
  service_ids: number[];
  office_ids: number[];
  event_ids: number[];
  partner_id: Pair;
  /**
   * Like every `Nested` relation it may be false; otherwise even a single record comes in a list,
   * so read it with `firstOf`.
   */
  current_generic_group_member_id: Nested<{ id: number; position_id: Pair }>;
  specialization_ids: Nested<Named>;
  state_id: Pair;
  country_id: Pair;
}

/** A user's place in a group. */
export interface Membership {
  id: number;
  user_id: Nested<Member>;
  role_id: Pair;
}

export interface MemberProfile extends Named, SocialCounters, Contact, SocialLinks {
  slogan: Text;
  image: Text;
  function: Text;
  user_id: Pair;
  role_id: Pair;
  partner_id: Pair;
  website_url: Text;
  comment: Text;
  specialization_ids: Nested<Named>;
  user_ids: Nested<{ id: number; current_generic_group_id: Nested<Named & Address> }>;
}

/**
 * `partner_id` has to stay: votes, follows and chats for a member go to that partner, and without
 * it they do nothing.
 */
export const membersListModel: NestedFieldSpec = [
  ...names('display_name role_id'),
  ...VOTES,
  ...names('service_ids office_ids event_ids partner_id'),
  ...FOLLOWERS,
  { current_generic_group_member_id: ['position_id'] },
  { specialization_ids: ['display_name'] },
  ...names('state_id country_id'),
];

export const membershipModel: NestedFieldSpec = [{ user_id: membersListModel }, 'role_id'];

export const membersModel: NestedFieldSpec = [
  ...names('email phone slogan image instagram twitter linkedin facebook website function display_name'),
  ...names('user_id role_id'),
  ...VOTES,
  'partner_id',
  ...FOLLOWERS,
  ...names('website_url phone mobile email comment'),
  ...ADDRESS,
  { specialization_ids: ['display_name'] },
  { user_ids: [{ current_generic_group_id: ['display_name', ...ADDRESS] }] },
  ...VISIBLE,
];
