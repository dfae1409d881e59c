/*
 * Declares the models of the network's directory, with their fields, rights and hooks, as one
 * table keyed by model name. Most rights come down to one question, whether the user holds an
 * administrator's role in the group concerned, and records that hang on a group ask it through
 * their link to that group. Saving a group copies its name and pictures to its partner. A user
 * stores just the membership they act through, and their current group, role and offices are
 * computed from it, so deleting that membership has to name a successor.
 */
import type { Declaration, Right } from '../../orm/declaration.ts';
import type { Env } from '../../orm/env.ts';
import {
  allOf,
  booleans,
  chars,
  computed,
  dates,
  emptyLists,
  floats,
  integers,
  many2many,
  many2one,
  one2many,
  pictures,
} from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { both, creator, either, keptBy, leaving, nobody, owner, through } from '../../orm/rights.ts';
import { toId, type Values } from '../../orm/values.ts';
import { followFields, pageAddress, voteFields } from './votes.ts';

/** Members whose role makes them administrators keep the group. */
export const administers: Right = (env, group) =>
  !group ||
  group.many('member_ids').some((member) => {
    // A membership without a role yields undefined here, and the strict comparison counts it as no
    // administrator.
    return member.get('user_id') === env.uid && member.one('role_id')?.get('is_admin') === true;
  });
/**
 * Puts the same question to records that point at a group by generic_group_id. Offices, sessions
 * and galleries use it directly, and gallery pictures reach it by one more step through their
 * gallery.
 */
const inOwnGroup = through('generic_group_id', administers);

/** Whoever adds or moves members must keep the group beforehand: the change itself could make them its administrator. */
const keepsMembers: Right = (env, member, values = {}) => {
  // The group named in the new values is looked up apart from the one that the member is in now,
  // and both must pass. Moving a member from group 1 to group 25 therefore takes an administrator
  // of both. When the values name no group, id 0 stands in, and with no record found the present
  // group alone decides.
  const joined = env.record('generic.group', toId(values['generic_group_id']) ?? 0);
  return (!joined || administers(env, joined)) && inOwnGroup(env, member);
};

/** The community's profile finds a cover through the partner's cover properties. */
function showCover(partner: Rec, values: Values): void {
  // A save that brings no new cover leaves the cover properties as they were.
  if (!values['background_image']) return;
  // The properties hold an address, not the picture's data. For partner 201 the result is
  // {"background-image":"url(/web/image/res.partner/201/background_image)"}.
  const address = `/web/image/res.partner/${partner.id}/background_image`;
  partner.set({ cover_properties: JSON.stringify({ 'background-image': `url(${address})` }) });
}

/** The wall, the chats and the community show a group as its partner. */
function dressPartner(group: Rec, values: Values): void {
  // Picks from the saved values, not from the whole group, so a save of name and phone passes on
  // the name alone, and a save of the phone by itself leaves the partner untouched. An emptied
  // picture is still an entry and is passed on as well.
  const shown = Object.entries(values).filter(([name]) => ['name', 'image', 'background_image'].includes(name));
  if (shown.length) group.one('partner_id')?.set(Object.fromEntries(shown));
}

/** The groups that the user belongs to, the current one first. */
function ownGroups(found: Rec[], { user }: Env): Rec[] {
  // Without a user the set is empty, and so is the list. This narrows lists alone: a group outside
  // them can still be read by its id.
  const own = new Set(user?.many('member_of_ids').map((membership) => membership.get('generic_group_id')));
  const current = user?.get('current_generic_group_id');
  // The comparison gives 1 to the current group and 0 to the rest. Sorting is stable, so the
  // others keep the order in which they were found: with 37 as the current one, 25, 1, 37 becomes
  // 37, 25, 1. The filter has already made a new array, so the caller's list is not reordered.
  return found.filter(({ id }) => own.has(id)).sort((a, b) => Number(b.id === current) - Number(a.id === current));
}

/** Whoever acted in the name of a group that they leave goes on in another of theirs. */
function handOver(membership: Rec): void {
  const user = membership.one('user_id');
  // Leaving a group that the user is not acting for changes nothing about the current one.
  if (user?.get('current_generic_group_member_id') !== membership.id) return;
  // The membership on its way out can still stand in the user's list, so it is passed over by id.
  // The first of the others takes its place, and if there is none the field becomes false, which
  // empties the computed group, role and offices too.
  const other = user.many('member_of_ids').find(({ id }) => id !== membership.id);
  user.set({ current_generic_group_member_id: other?.id ?? false });
}

/** Businesses, organizations and groups with their people and places, and what members say of themselves. */
export const directory: Record<string, Declaration> = {
  'res.partner': {
    // A partner with a user is shown by that user, and the group is a second choice for partners
    // without one.
    face: (partner) => partner.one('user_ids') ?? partner.one('generic_group_ids'),
    fields: allOf(
      voteFields,
      followFields((partner) => partner),
      {
        specialization_ids: many2many('gravon.specialization'),
        generic_group_ids: one2many('generic.group', 'partner_id'),
        country: computed('char', (partner) => partner.one('country_id')?.name ?? ''),
        website_url: computed('char', (partner) => pageAddress(partner, 'partners')),
      },
    ),
    saved: showCover,
    methods: {
      // Raises the count by one for each partner in the call. It demands the right to read the
      // partner, not the right to write it, because visitors are the ones who count.
      set_app_viewed: ({ records }) => {
        for (const partner of records) partner.demand('read').set({ views: partner.number('views') + 1 });
        return true;
      },
    },
  },
  'res.users': {
    fields: {
      member_of_ids: one2many('generic.group.member', 'user_id'),
      event_ids: one2many('event.event', 'user_id'),
      service_ids: one2many('product.template', 'create_uid'),
      current_generic_group_member_id: many2one('generic.group.member'),
      role_id: computed('many2one', (user) => user.one('current_generic_group_member_id')?.get('role_id') ?? false, {
        relation: 'generic.group.member.role',
      }),
      office_ids: computed('one2many', (user) => user.one('current_generic_group_id')?.get('office_ids') ?? [], {
        relation: 'generic.group.office',
      }),
      current_generic_group_id: computed(
        'many2one',
        (user) => user.one('current_generic_group_member_id')?.get('generic_group_id') ?? false,
        { relation: 'generic.group' },
      ),
      website_url: computed('char', (user) => pageAddress(user, 'professionals')),
    },
  },
  'gravon.specialization': {
    access: keptBy(nobody),
    order: 'name',
    fields: chars('name'),
  },
  'generic.group': {
    // Groups are founded through their endpoint, which gives them a partner and puts them under revision.
    access: {
      create: nobody,
      write: both(either(creator, administers), leaving('partner_id pending_revision')),
      unlink: either(creator, administers),
    },
    order: 'name',
    listed: ownGroups,
    saved: dressPartner,
    fields: allOf(
      chars('group_type name city street zip comment phone mobile email website facebook instagram twitter'),
      chars('linkedin street2 rml_header1 lang promotional_video_youtube_id'),
      booleans('visible_address visible_phone visible_email visible_website pending_revision open_community'),
      booleans('active website_published'),
      integers('views'),
      dates('foundation_date'),
      {
        state_id: many2one('res.country.state'),
        country_id: many2one('res.country'),
        specialization_ids: many2many('gravon.specialization'),
        partner_id: many2one('res.partner'),
      },
      pictures('image background_image'),
      voteFields,
      followFields((group) => group.one('partner_id')),
      {
        member_ids: one2many('generic.group.member', 'generic_group_id'),
        office_ids: one2many('generic.group.office', 'generic_group_id'),
        session_ids: one2many('generic.group.session', 'generic_group_id'),
        gallery_ids: one2many('generic.group.gallery', 'generic_group_id'),
        event_ids: one2many('event.event', 'generic_group_id'),
        product_ids: one2many('product.template', 'generic_group_id'),
        country: computed('char', (group) => group.one('country_id')?.name ?? ''),
        website_url: computed('char', (group) => pageAddress(group, `business/${group.text('group_type')}`)),
      },
    ),
  },
  'generic.group.member.role': {
    access: keptBy(nobody),
    fields: allOf(chars('name group_type'), booleans('is_admin'), {
      group_ids: many2many('res.groups'),
    }),
  },
  'generic.group.position': { access: keptBy(nobody), fields: chars('name') },
  'generic.group.member': {
    access: { ...keptBy(keepsMembers), unlink: either(owner('user_id'), inOwnGroup) },
    deleting: handOver,
    fields: {
      generic_group_id: many2one('generic.group'),
      user_id: many2one('res.users'),
      role_id: many2one('generic.group.member.role'),
      position_id: many2one('generic.group.position'),
      name: computed('char', (member) => member.one('generic_group_id')?.name ?? ''),
    },
  },
  'generic.group.office': {
    access: keptBy(inOwnGroup),
    fields: allOf(chars('name city street zip'), {
      generic_group_id: many2one('generic.group'),
      state_id: many2one('res.country.state'),
      country_id: many2one('res.country'),
    }),
  },
  'generic.group.session': {
    access: keptBy(inOwnGroup),
    fields: allOf(chars('frequency day place'), floats('duration'), {
      generic_group_id: many2one('generic.group'),
    }),
  },
  'generic.group.gallery': {
    access: keptBy(inOwnGroup),
    fields: allOf(chars('name website_short_description'), {
      generic_group_id: many2one('generic.group'),
      image_ids: one2many('generic.group.gallery.image', 'gallery_id'),
    }),
    placeholders: { ...emptyLists('tag_ids') },
  },
  'generic.group.gallery.image': {
    access: keptBy(through('gallery_id', inOwnGroup)),
    fields: allOf(
      chars('name'),
      {
        gallery_id: many2one('generic.group.gallery'),
      },
      pictures('image'),
    ),
    placeholders: { ...emptyLists('tag_ids') },
  },
};
