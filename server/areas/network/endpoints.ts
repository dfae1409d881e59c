/*
 * Answers the app's requests about the directory: lists of groups, members and services, what
 * belongs to one member, the partner search and the founding of groups. The table of routes at the
 * end ties each address to its handler. The lists and the partner search run through the shared
 * paging with terms of their own, while a member's belongings are gathered by following relations
 * and come unpaged. Founding is the one handler written out here that creates records, and it does
 * so beyond the caller's own rights after checking the input.
 */
import { Download, form, get, json, type Exchange } from '../../http/routes.ts';
import { NotFoundError } from '../../orm/errors.ts';
import { readAllNested } from '../../orm/nested.ts';
import type { Rec } from '../../orm/record.ts';
import { toId, toIds, valuesOf, type Value, type Values } from '../../orm/values.ts';
import { refuse } from '../../orm/workflow.ts';
import { videoPage } from '../wall/video.ts';
import { listedGroups, listedMembers, servicesFor } from './listed.ts';
import { addsMember, tellsOfUser } from './members.ts';
import { listPage, lists, parsed } from './pages.ts';
import { toggleFollow, vote } from './reactions.ts';
import { categoryPicture, searchBox } from './search.ts';

/**
 * These words serve as path segments, as values of group_type and as the kinds that a member can
 * be asked for, so a new type must fit all three uses.
 */
const GROUP_TYPES = ['company', 'club', 'group'];
/** What a member is linked to, by kind. */
function linkedTo(user: Rec, kind: string): Rec[] {
  // Unpublished ones are left out whoever asks, the member included.
  if (kind === 'services') return user.many('service_ids').filter((service) => service.get('website_published'));
  if (kind === 'events') return user.many('event_ids').filter((event) => event.get('website_published'));
  // The kind comes from the address, so an unknown one is reported as not found.
  if (!GROUP_TYPES.includes(kind)) throw new NotFoundError(`Members have no "${kind}".`);
  const groups = user.many('member_of_ids').flatMap((membership) => membership.many('generic_group_id'));
  return groups.filter((group) => group.get('group_type') === kind && !group.get('pending_revision'));
}

/** Everything of one kind that belongs to a member, under the name that the wanted fields stand under. */
function ofMember({ env, params, parts }: Exchange): Values {
  const user = env.record('res.users', toId(params['member']) ?? 0);
  // An unknown member gives empty results under each wanted name, and the kind is then not looked
  // at.
  const found = user ? linkedTo(user, String(parts['kind'])) : [];
  return Object.fromEntries(
    Object.entries(valuesOf(parsed(params['fields']))).map(([name, spec]) => [name, readAllNested(found, spec)]),
  );
}

/** Published partners, and the own one in any case. */
function searchPartners({ env, params }: Exchange): Values {
  const { name, follow } = params;
  // The bar joins just the two terms after it, and terms pushed later narrow both. With a name
  // given, even the own partner must match it.
  const terms: Value[] = ['|', ['website_published', '=', true], ['id', '=', env.partnerId]];
  if (name) terms.push(['name', 'ilike', name]);
  if (follow) terms.push(['follow_me', '=', true]);
  return listPage(env, 'res.partner', terms, params);
}

/** Founds a group: its partner, and its founder as administrator. It stays under revision until the network has looked at it. */
function found({ env, params, parts }: Exchange): Values {
  const type = String(parts['type']);
  // Trimming makes a name or description of mere blanks count as missing.
  const [name, comment] = [params['entity_name'], params['entity_description']].map((text) =>
    String(text || '').trim(),
  );
  if (!GROUP_TYPES.includes(type) || !name || !comment) return { status: false };
  const state = env.record('res.country.state', toId(params['entity_state']) ?? 0);
  const countryId = toId(params['entity_country']);
  // Compared when both are given and the state is known; a state or a country by itself passes.
  // This stands before the first create, so a refusal leaves no partner without its group.
  if (state && countryId && state.get('country_id') !== countryId) {
    refuse(env, {
      es: 'El estado elegido pertenece a otro país.',
      en: 'The chosen state belongs to another country.',
      zh: '所選的州屬於另一個國家。',
    });
  }
  // Partner and group start from the same values, so they agree from the beginning.
  // Specializations arrive as one text: "1,2" becomes the ids 1 and 2.
  const common = {
    name,
    comment,
    active: true,
    street: params['entity_street'],
    street2: params['entity_street2'],
    city: params['entity_city'],
    zip: params['entity_zip'],
    country_id: params['entity_country'],
    state_id: params['entity_state'],
    specialization_ids: toIds(String(params['entity_specializations'] || '').split(',')),
  };
  // The caller's own environment would not do: nobody may create a group directly, and adding a
  // member takes an administrator, which the founder is not yet.
  const server = env.trust();
  // The partner comes first because the group needs its id.
  const partner = server.model('res.partner').create({ ...common, is_company: true });
  const group = server
    .model('generic.group')
    .create({ ...common, group_type: type, partner_id: partner.id, pending_revision: true });
  // Roles belong to a group type, so the administrator's role is sought by both marks. If none is
  // found, the founder's membership is made without a role.
  const [role] = server.model('generic.group.member.role').search([
    ['group_type', '=', type],
    ['is_admin', '=', true],
  ]);
  // The founder's uid is taken from the request's environment, not from the one that does the
  // writing. This membership is what lets them administer the group afterwards.
  server
    .model('generic.group.member')
    .create({ generic_group_id: group.id, user_id: env.uid, role_id: role?.id ?? false });
  return { status: true, generic_group_id: group.id };
}

/** The directory as the app's lists and profiles ask for it. */
export const directoryRoutes = [
  ...GROUP_TYPES.map((type) => form(`/app/generic_groups/${type}`, lists('generic.group', listedGroups(type)))),
  form('/app/members', lists('res.users', listedMembers)),
  form('/app/services', ({ env, params }) => listPage(env, 'product.template', servicesFor(env), params)),
  form('/app/member/:kind', ofMember),
  form('/app/:type(company|club|group)/create', found),
  form('/app/user/:uid/is_admin/:id', tellsOfUser('is_admin')),
  form('/app/user/:uid/is_member/:id', tellsOfUser('is_member')),
  json('/website_request/members/add', addsMember),
  get('/embed/:id', () => new Download(videoPage, 'text/html'), { open: true }),
  json('/website/app/search/follow', searchPartners),
  json('/website_wall/wall/toggle_follow', toggleFollow),
  json('/votes/set_vote', vote),
  json('/website_search/search_box', searchBox),
  get('/website_search/picture/:name', categoryPicture, { open: true }),
];
