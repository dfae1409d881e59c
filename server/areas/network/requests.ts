/*
 * Declares the requests that members put to the network, newest first. Creating one calls for
 * inOwnName; changing one calls for being its creator as well.
 */
import type { Declaration, Right } from '../../orm/declaration.ts';
import { chars, dates, many2many, many2one } from '../../orm/fields.ts';
import { both, creator } from '../../orm/rights.ts';
import { thread } from '../messaging/thread-fields.ts';

/**
 * A request without a partner passes, and so does a check with no record at hand; a partner that
 * is set must be the session user's own.
 */
const inOwnName: Right = (env, request) => !request?.get('partner_id') || request.get('partner_id') === env.partnerId;

/** What members ask of the whole network. */
export const requests: Record<string, Declaration> = {
  'network.order': {
    access: { create: inOwnName, write: both(creator, inOwnName) },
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
