/*
 * The user's profile as its form holds it, with the fields to request. Specializations are bare
 * ids here because the list names them without nested fields.
 */
import type { Text } from '@core/server/types';
import { names } from '../names';
import type { SocialLinks } from './records';

/** The signed-in user's own profile in its form. */
export interface OwnProfile extends SocialLinks {
  id: number;
  name: string;
  comment: Text;
  phone: Text;
  email: Text;
  website: Text;
  visible_address: boolean;
  visible_phone: boolean;
  visible_email: boolean;
  visible_website: boolean;
  specialization_ids: number[];
  slogan: Text;
  surname: Text;
  image: Text;
  background_image: Text;
}

/**
 * The text runs over several lines, so `names` has to split at line breaks as well as at spaces.
 */
export const myProfileEDITModel = names(`
  name comment phone email website facebook linkedin instagram twitter visible_address visible_phone visible_email
  visible_website specialization_ids slogan surname image background_image
`);
