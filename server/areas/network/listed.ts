import type { Env } from '../../orm/env.ts';
import type { Value } from '../../orm/values.ts';

/** A group shows in the directory once the network has looked at it. */
export const listedGroups = (type: string): Value[] => [
  ['group_type', '=', type],
  ['pending_revision', '=', false],
];
/** Professionals belong to some group. */
export const listedMembers: Value[] = [['member_of_ids', '!=', false]];
export const listedServices: Value[] = [
  ['generic_group_id', '!=', false],
  ['website_published', '=', true],
];
/** Those who administer a group also find what it has not published: they have no other way to it. */
export function servicesFor({ user }: Env): Value[] {
  const places = user?.many('member_of_ids').filter((place) => place.one('role_id')?.get('is_admin')) ?? [];
  const ids = places.map((place) => place.get('generic_group_id'));
  return [['generic_group_id', '!=', false], '|', ['website_published', '=', true], ['generic_group_id', 'in', ids]];
}
export const listedEvents: Value[] = [['website_published', '=', true]];
