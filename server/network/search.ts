/*
 * Answers the website's search box from one table of categories. An entry pairs a model with the
 * domain that limits it to what is listed, and `searchBox` looks for the same text in each of
 * them. The image paths in its answer end in the entry's `picture` key, which `categoryPicture`
 * takes back to find the image.
 */
import { Download, type Exchange } from '../http/routes.ts';
import type { Words } from '../orm/env.ts';
import type { Value, Values } from '../orm/values.ts';
import { listedEvents, listedGroups, listedMembers, listedServices } from './listed.ts';

interface Category {
  name: Words;
  url: string;
  picture: string;
  model: string;
  domain: Value[];
}

const CATEGORIES: Category[] = [
  {
    name: { es: 'Negocios', en: 'Businesses', zh: '企业' },
    url: '/business/company',
    picture: 'business',
    model: 'generic.group',
    domain: listedGroups('company'),
  },
  {
    name: { es: 'Servicios', en: 'Services', zh: '服务' },
    url: '/services',
    picture: 'products',
    model: 'product.template',
    domain: listedServices,
  },
  {
    name: { es: 'Empresarios', en: 'Professionals', zh: '专业人士' },
    url: '/professionals',
    picture: 'professionals',
    model: 'res.users',
    domain: listedMembers,
  },
  {
    name: { es: 'Organizaciones', en: 'Organizations', zh: '组织' },
    url: '/business/club',
    picture: 'organizations',
    model: 'generic.group',
    domain: listedGroups('club'),
  },
  {
    name: { es: 'Grupos', en: 'Groups', zh: '群组' },
    url: '/business/group',
    picture: 'groups',
    model: 'generic.group',
    domain: listedGroups('group'),
  },
  {
    name: { es: 'Eventos', en: 'Events', zh: '活动' },
    url: '/event',
    picture: 'events',
    model: 'event.event',
    domain: listedEvents,
  },
];
/**
 * Counts for each category by itself: six categories give at most 60 records.
 */
const RESULTS = 10;

/** Looks for a text in everything that the network lists; the website's own category comes last. */
export function searchBox({ env, params }: Exchange): Values[] {
  const wanted = String(params['search'] || '').trim();
  // The text condition goes into a new array, since the domains in the table serve every request.
  const found = CATEGORIES.map(({ name, url, picture, model, domain }) => ({
    name: env.say(name),
    url,
    image_path: `/website_search/picture/${picture}`,
    items: env
      .model(model)
      .search([...domain, ['display_name', 'ilike', wanted]], { limit: RESULTS })
      .map((record) => ({ id: record.id, display_name: record.name, website_url: record.get('website_url') })),
  }));
  // Having no items, it would be lost to the filter below if it stood in the table.
  const website = {
    name: env.say({ es: 'Experiencias', en: 'Experiences', zh: '体验' }),
    url: '/experiences',
    image_path: '/website_search/picture/events',
    items: [],
  };
  return [...found.filter(({ items }) => items.length), website];
}

export function categoryPicture({ app, parts }: Exchange): Download | undefined {
  // Only a key from the table becomes part of a file name; any other gives undefined.
  const name = CATEGORIES.find(({ picture }) => picture === parts['name'])?.picture;
  const picture = name && app.pictures.load(`categories/${name}.svg`);
  return picture ? new Download(Buffer.from(picture, 'base64'), 'image/svg+xml') : undefined;
}
