/*
 * Answers the search box with matches grouped by category, and serves the categories' pictures.
 * One table drives both: searchBox runs a query for each entry and drops those without a match,
 * while categoryPicture accepts the picture names found in the table. A new category therefore
 * needs an entry there and an SVG of the same name.
 */
import { Download, type Exchange } from '../../http/routes.ts';
import { addressOf } from '../messaging/posting.ts';
import type { Words } from '../../orm/env.ts';
import type { Value, Values } from '../../orm/values.ts';
import { listedEvents, listedGroups, listedMembers, listedServices } from './listed.ts';

/**
 * The domain holds the conditions that a record must meet whatever text is looked for; the picture
 * is a bare name, used both in the image's address and to find its file.
 */
interface Category {
  name: Words;
  url: string;
  picture: string;
  model: string;
  domain: Value[];
}

/**
 * The answer keeps this order. Several entries share a model and differ by domain alone, as the
 * three kinds of group do.
 */
const CATEGORIES: Category[] = [
  {
    name: { es: 'Negocios', en: 'Businesses', zh: '商家' },
    url: '/business/company',
    picture: 'business',
    model: 'generic.group',
    domain: listedGroups('company'),
  },
  {
    name: { es: 'Servicios', en: 'Services', zh: '服務' },
    url: '/services',
    picture: 'products',
    model: 'product.template',
    domain: listedServices,
  },
  {
    name: { es: 'Empresarios', en: 'Professionals', zh: '夥伴' },
    url: '/professionals',
    picture: 'professionals',
    model: 'res.users',
    domain: listedMembers,
  },
  {
    name: { es: 'Organizaciones', en: 'Organizations', zh: '組織' },
    url: '/business/club',
    picture: 'organizations',
    model: 'generic.group',
    domain: listedGroups('club'),
  },
  {
    name: { es: 'Grupos', en: 'Groups', zh: '群組' },
    url: '/business/group',
    picture: 'groups',
    model: 'generic.group',
    domain: listedGroups('group'),
  },
  {
    name: { es: 'Eventos', en: 'Events', zh: '活動' },
    url: '/event',
    picture: 'events',
    model: 'event.event',
    domain: listedEvents,
  },
  {
    name: { es: 'Comunidad', en: 'Community', zh: '社群' },
    url: '/partners',
    picture: 'community',
    model: 'res.partner',
    // The others stand under what they are to the network.
    domain: [
      ['website_published', '=', true],
      ['generic_group_ids', '=', false],
      ['user_ids.member_of_ids', '=', false],
    ],
  },
  {
    name: { es: 'Solicitudes a la red', en: 'Requests to the network', zh: '網路需求' },
    url: '/network/orders',
    picture: 'requests',
    model: 'network.order',
    domain: [],
  },
  {
    name: { es: 'Publicaciones', en: 'Posts', zh: '貼文' },
    url: '/wall',
    picture: 'wall',
    model: 'wall.news',
    domain: [],
  },
];
/**
 * The limit holds for each category, so the nine of them give at most 90 items.
 */
const RESULTS = 10;
/**
 * A text of 200 characters is cut to its first 160, loses any space at the cut and gains an
 * ellipsis; one of exactly 160 stays whole.
 */
const LONGEST_NAME = 160;

/** The start of a name: that of a post is its whole text. */
const shortened = (name: string): string =>
  name.length > LONGEST_NAME ? `${name.slice(0, LONGEST_NAME).trimEnd()}…` : name;

/** Looks for a text in everything that the network lists; the website's own category comes last. */
export function searchBox({ env, params }: Exchange): Values[] {
  // A missing text becomes an empty one here, where String alone would look for "undefined".
  const wanted = String(params['search'] || '').trim();
  const found = CATEGORIES.map(({ name, url, picture, model, domain }) => ({
    name: env.say(name),
    url,
    image_path: `/website_search/picture/${picture}`,
    items: env
      .model(model)
      .search([...domain, ['display_name', 'ilike', wanted]], { limit: RESULTS })
      .map((record) => ({
        id: record.id,
        display_name: shortened(record.name),
        website_url: addressOf(record),
      })),
  }));
  // This one has no items and is added after the empty categories are dropped, so it is there even
  // when nothing matches. It borrows the picture of the events.
  const website = {
    name: env.say({ es: 'Experiencias', en: 'Experiences', zh: '體驗' }),
    url: '/experiences',
    image_path: '/website_search/picture/events',
    items: [],
  };
  return [...found.filter(({ items }) => items.length), website];
}

export function categoryPicture({ app, parts }: Exchange): Download | undefined {
  // The name is taken from the table and not from the address, so the request's own text never
  // becomes part of a file path.
  const name = CATEGORIES.find(({ picture }) => picture === parts['name'])?.picture;
  const picture = name && app.pictures.load(`categories/${name}.svg`);
  // The loaded picture is base64 text and is decoded to bytes before it is sent. An unknown name
  // and a picture that did not load both end as undefined.
  return picture ? new Download(Buffer.from(picture, 'base64'), 'image/svg+xml') : undefined;
}
