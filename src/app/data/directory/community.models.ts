import type { Pair, Text } from '@core/server/types';
import { names } from '../names';
import type { Named, SocialLinks } from './records';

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

export const communityModel = names(`
  visible_address visible_website visible_phone visible_email display_name name age height weight country_id
  cover_properties mobile sex email website street street2 city state_id zip about_me phone comment dob facebook linkedin
  twitter instagram
`);
