import type { Pair, Text } from '@core/server/types';

/** A relation that was asked for with fields of its own; a many-to-one holds one record. */
export type Nested<T> = T[] | false;

/** The record behind a many-to-one, or the first of several. */
export const firstOf = <T>(records: Nested<T> | undefined): T | undefined => (records ? records[0] : undefined);

export interface Named {
  id: number;
  display_name: string;
}

/** Votes, and the signed-in user's own. */
export interface VoteCounters {
  likes: number;
  dislikes: number;
  iam_like: boolean;
  iam_dislike: boolean;
  views: number;
}

export interface SocialCounters extends VoteCounters {
  follow_me_count: number;
  follow_me: boolean;
}

export interface Address {
  street: Text;
  street2: Text;
  city: Text;
  country: Text;
  zip: Text;
  state_id: Pair;
  country_id: Pair;
}

/** How to reach a record's owner, and which of it the owner shows. */
export interface Contact extends Address {
  phone: Text;
  mobile: Text;
  email: Text;
  website: Text;
  visible_website: boolean;
  visible_phone: boolean;
  visible_email: boolean;
  visible_address: boolean;
}

export interface SocialLinks {
  facebook: Text;
  linkedin: Text;
  twitter: Text;
  instagram: Text;
}
