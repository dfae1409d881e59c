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
export const listedEvents: Value[] = [['website_published', '=', true]];
