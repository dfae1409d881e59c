import type { Pair, Text } from '@core/server/types';
import { names } from '../names';
import { ADDRESS, FOLLOWERS, VOTES } from './field-spec';
import type { Address, Contact, Named, SocialCounters, SocialLinks } from './records';

export type GroupType = 'company' | 'club' | 'group' | 'district';

/** A group as its own screen reads it; `specialization_ids` holds records once they were read. */
export interface GenericGroup extends Named, SocialCounters, Address {
  name: string;
  partner_id: Pair;
  website: Text;
  phone: Text;
  mobile: Text;
  email: Text;
  comment: Text;
  promotional_video_youtube_id: Text;
  website_url: Text;
  rml_header1: Text;
  foundation_date: Text;
  lang: Text;
  specialization_ids: number[] | Named[];
  pending_revision: boolean;
  image: Text;
  background_image: Text;
}

/** A group with what its owner lets others see. */
export type ShownGroup = Omit<GenericGroup, 'specialization_ids'> & Contact & { specialization_ids: Named[] };

/** A group as its form holds it. */
export type EditedGroup = OwnGroup & Pick<GenericGroup, 'background_image'>;

/** A place in a group; one may be without a user, or without a role. */
export interface GroupMember {
  id: number;
  user_id: Pair;
  role_id: Pair;
}

/** One of the groups that the user may administer. */
export interface OwnGroup extends Named, SocialCounters, SocialLinks {
  name: string;
  comment: Text;
  group_type: GroupType;
  specialization_ids: number[];
  phone: Text;
  email: Text;
  website: Text;
  open_community: boolean;
  visible_address: boolean;
  visible_phone: boolean;
  visible_email: boolean;
  visible_website: boolean;
  create_date: string;
  pending_revision: boolean;
  partner_id: Pair;
  member_ids: number[];
  event_ids: number[];
  product_ids: number[];
  image: Text;
}

export const genericGroupModelBAckEnd = [
  ...FOLLOWERS,
  'website',
  ...ADDRESS,
  ...names('name display_name'),
  ...VOTES,
  ...names('partner_id phone mobile email comment promotional_video_youtube_id website_url rml_header1'),
  ...names('foundation_date lang specialization_ids pending_revision image background_image'),
];

export const shownGroupModel = [
  ...genericGroupModelBAckEnd,
  ...names('visible_address visible_phone visible_email visible_website'),
];

export const editedGroupModel = [
  ...shownGroupModel,
  ...names('group_type facebook linkedin instagram twitter open_community member_ids'),
];

/** What decides which screen shows a group. */
export const dinamicGenericGroupsModel = names('pending_revision group_type');

export const genericGroupEDITModel = names(`
  name comment group_type specialization_ids phone email website facebook linkedin instagram twitter open_community
  visible_address visible_phone visible_email visible_website display_name create_date pending_revision partner_id
  member_ids event_ids product_ids follow_me_count follow_me iam_like likes dislikes iam_dislike views member_ids image
`);
