/*
 * Takes in requests addressed to the network and lets their creators withdraw them. createRequest
 * checks the text, the specializations and the place before it writes; cancelRequest closes a
 * request together with the sales orders that offer for it. Both rest on the model declared at the
 * end, whose computed offer_ids runs offersFor, so the same rule decides which offers are shown
 * and which a withdrawal reaches.
 */
import type { Area } from '../../area.ts';
import { form, json, type Exchange } from '../../http/routes.ts';
import type { Right } from '../../orm/declaration.ts';
import { MissingError } from '../../orm/errors.ts';
import { allOf, chars, computed, dates, many2many, many2one } from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { both, creator } from '../../orm/rights.ts';
import { sentChange } from '../../orm/sent.ts';
import { toId, type Values } from '../../orm/values.ts';
import { nextNumber, refuse, refuseFor } from '../../orm/workflow.ts';
import { thread } from '../messaging/thread-fields.ts';
import { contactRoutes } from './contact.ts';

const LONGEST_NAME = 80;

/**
 * Holds as well when no request is at hand or it names no partner; a partner other than the user's
 * own fails.
 */
const inOwnName: Right = (env, request) => !request?.get('partner_id') || request.get('partner_id') === env.partnerId;

/** The orders that name a request. Those who offer don't learn of each other. */
function offersFor({ env, id, model }: Rec): number[] {
  // The list depends on who asks: a user other than the creator gets an empty one, even where
  // offers exist.
  if (model.table.get(id)?.['create_uid'] !== env.uid) return [];
  return env
    .model('sale.order')
    .table.where('network_order_id', id)
    .map((offer) => offer.id);
}

function placeOf({ env, params }: Exchange): Values {
  const country = env.record('res.country', toId(params['no_country']) ?? 0);
  const state = env.record('res.country.state', toId(params['no_state']) ?? 0);
  // A lookup that finds nothing is an error only if a value was sent; a blank country is allowed.
  if (params['no_country'] && !country) throw new MissingError('There is no such country.');
  // The 0 stands in for a missing country so that a state must match something: without it, an
  // unknown state and no country would both compare as undefined and pass. State 484 of country
  // 157 is refused with country 63, and also with none.
  if (params['no_state'] && state?.get('country_id') !== (country?.id ?? 0)) {
    refuse(env, {
      es: 'El estado no pertenece al país elegido.',
      en: 'The state does not belong to the chosen country.',
      zh: '該省/州不屬於所選國家。',
    });
  }
  return { country_id: country?.id, state_id: state?.id, city: params['no_city'] || false };
}

function createRequest(exchange: Exchange): Values {
  const { env, params } = exchange;
  const description = String(params['no_description'] || '').trim();
  const specializations = env.model('gravon.specialization').browse(String(params['no_specializations']).split(','));
  if (!description || !specializations.length) return { status: false };
  const model = env.model('network.order');
  // placeOf is spread first and can throw, in which case no number is drawn and no record made.
  const { id } = model.create({
    ...placeOf(exchange),
    name: description.split('\n')[0].slice(0, LONGEST_NAME),
    reference: nextNumber(model, 'reference', 'PET-'),
    description,
    partner_id: env.partnerId,
    state: 'on_hold',
    ...sentChange(model, [], { expiration_date: params['no_expiration_date'] || false }),
    specialization_ids: specializations.map((specialization) => specialization.id),
  });
  return { status: true, id };
}

/** Withdraws a request that is still open, and its offers with it. */
function cancelRequest({ env, params }: Exchange): true {
  const request = env.record('network.order', toId(params['no_id']) ?? 0);
  if (!request) throw new MissingError('There is no such request.');
  if (!creator(env, request)) {
    refuse(env, {
      es: 'Solo quien hizo la petición puede cancelarla.',
      en: 'Only the person who made the request can cancel it.',
      zh: '只有發起人才能取消此請求。',
    });
  }
  if (!['on_hold', 'negotiation'].includes(request.text('state'))) {
    refuseFor(request, {
      es: 'la petición ya está cerrada.',
      en: 'the request is closed already.',
      zh: '此請求已結束。',
    });
  }
  // offer_ids holds the offers here because the creator check above has passed; for another user
  // it would be empty and the offers would stay open.
  for (const record of [request, ...request.many('offer_ids')]) record.set({ state: 'cancel' });
  return true;
}

/** What members ask of the whole network, or of one owner. */
export const requests: Area = {
  models: {
    'network.order': {
      access: { create: inOwnName, write: both(creator, inOwnName) },
      order: 'create_date desc',
      fields: allOf(
        chars('name reference description state city'),
        dates('expiration_date'),
        {
          partner_id: many2one('res.partner'),
          state_id: many2one('res.country.state'),
          country_id: many2one('res.country'),
          specialization_ids: many2many('gravon.specialization'),
          offer_ids: computed('one2many', offersFor, { relation: 'sale.order' }),
          winner_id: many2one('res.partner'),
        },
        thread,
      ),
    },
  },
  routes: [
    form('/app/network_order/create', createRequest),
    json('/website_request/network_order/cancel', cancelRequest),
    ...contactRoutes,
  ],
};
