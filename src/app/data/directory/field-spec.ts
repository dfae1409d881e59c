import { names } from '../names';

/**
 * Fields asked for in a directory read, nested as deep as needed: a relation with fields of its own comes back as
 * records (a many-to-one as a list of one), a plainly named one as ids or as a pair. Each record has its `id` anyway.
 */
export type NestedFieldSpec = readonly (string | { readonly [relation: string]: NestedFieldSpec })[];

export const VOTES = names('likes iam_like dislikes iam_dislike views');
export const FOLLOWERS = names('follow_me_count follow_me');
export const ADDRESS = names('street street2 city country zip state_id country_id');
export const VISIBLE = names('visible_website visible_phone visible_email visible_address');
