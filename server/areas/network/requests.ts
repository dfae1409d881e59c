import type { Declaration } from '../../orm/declaration.ts';
import { chars, dates, many2many, many2one } from '../../orm/fields.ts';
import { thread } from '../messaging/thread-fields.ts';

/** What members ask of the whole network. */
export const requests: Record<string, Declaration> = {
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
