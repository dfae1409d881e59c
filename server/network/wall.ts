import type { Declaration } from '../orm/declaration.ts';
import { booleans, chars, dates, datetimes, integers, many2many, many2one, untyped } from '../orm/fields.ts';
import { keptBy, nobody } from '../orm/rights.ts';
import { thread } from '../talk/thread.ts';
import { voteFields } from './votes.ts';

/** What members publish: posts on the wall, and requests to the network. */
export const wall: Record<string, Declaration> = {
  'wall.news': {
    order: 'date desc, id desc',
    fields: {
      ...chars('title content'),
      ...booleans('website_published'),
      ...integers('views'),
      ...datetimes('date'),
      ...untyped('images_urls'),
      author_id: many2one('res.partner'),
      ...thread,
      ...voteFields,
    },
  },
  'denounce.reason': { access: keptBy(nobody), fields: chars('name') },
  'network.order': {
    order: 'create_date desc',
    fields: {
      ...chars('name reference description state'),
      ...dates('expiration_date'),
      partner_id: many2one('res.partner'),
      state_id: many2one('res.country.state'),
      country_id: many2one('res.country'),
      specialization_ids: many2many('gravon.specialization'),
      offer_ids: many2many('sale.order'),
      winner_id: many2one('res.partner'),
      ...thread,
    },
  },
};
