import type { FoundPartner } from './community.models';
import { firstOf } from './records';

/** Where each kind of record shows; the record's id follows. */
export const PROFILES = {
  business: '/app/business/business-view/',
  group: '/app/groups/group-view/',
  organization: '/app/organizations/organization-view/',
  service: '/app/services/service-view/',
  /** Takes a user's id. */
  professional: '/app/professionals/professional-view/',
  /** Takes a partner's id. */
  community: '/app/community/community-view/',
  event: '/app/my-events/my-event-view/',
} as const;

/** The signed-in user's own profile. */
export const OWN_PROFILE = '/app/profile/profile-view';

/** A screen, and the id by which it knows a record. */
export type Profile = readonly [address: string, id: number];

/** A partner shows as a professional if its first user belongs to a group. */
export function profileOf({ id, user_ids }: FoundPartner): Profile {
  const user = firstOf(user_ids);
  return user && firstOf(user.member_of_ids) ? [PROFILES.professional, user.id] : [PROFILES.community, id];
}
