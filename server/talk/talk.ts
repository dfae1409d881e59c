import type { Area } from '../area.ts';
import { json } from '../http/routes.ts';
import type { Right } from '../orm/declaration.ts';
import type { Env } from '../orm/env.ts';
import { booleans, chars, datetimes, integers, many2many, many2one, one2many } from '../orm/fields.ts';
import type { Rec } from '../orm/record.ts';
import { keptBy, mayRead, nobody, onlyFor } from '../orm/rights.ts';
import { toIds, type Values } from '../orm/values.ts';
import { thread } from './thread.ts';

/** A channel is open to its members, and a public one to all. */
const hears: Right = (env, channel) =>
  !channel || channel.get('public') === 'public' || toIds(channel.get('channel_partner_ids')).includes(env.partnerId);

/** A message is read by whoever may read its record; a notice by its author and those to whom it went. */
const readsMessage: Right = (env, message) => {
  if (!message) return true;
  const [model, id] = [message.text('model'), message.number('res_id')];
  if (!model) return [message.get('author_id'), message.get('partner_ids')].flat().includes(env.partnerId);
  return mayRead(env, model, id);
};
const ownMessage: Right = (env, message) => !message || message.get('author_id') === env.partnerId;
const ownSeat: Right = (env, seat) => !seat || seat.get('partner_id') === env.partnerId;

/** Chats, channels, messages on records, and notices. */
export const talk: Area = {
  models: {
    'res.partner': { fields: thread },
    'mail.channel': {
      order: 'name',
      fields: {
        ...chars('name description channel_type public uuid'),
        ...booleans('active', { initial: true }),
        channel_partner_ids: many2many('res.partner'),
        member_ids: one2many('mail.channel.partner', 'channel_id'),
      },
      access: { read: hears, write: hears, unlink: nobody },
    },
    'mail.channel.partner': {
      fields: {
        ...chars('fold_state'),
        ...booleans('is_pinned'),
        ...integers('seen_message_id'),
        channel_id: many2one('mail.channel'),
        partner_id: many2one('res.partner'),
      },
      access: onlyFor(ownSeat),
    },
    'mail.message': {
      order: 'id desc',
      fields: {
        ...chars('subject body model message_type url email_from'),
        ...integers('res_id'),
        ...datetimes('date'),
        author_id: many2one('res.partner'),
        parent_id: many2one('mail.message'),
        subtype_id: many2one('mail.message.subtype'),
        channel_ids: many2many('mail.channel'),
        partner_ids: many2many('res.partner'),
        needaction_partner_ids: many2many('res.partner'),
        needaction: {
          type: 'boolean',
          compute: (message) => message.many('needaction_partner_ids').some(({ id }) => id === message.env.partnerId),
        },
      },
      access: { ...keptBy(ownMessage), read: readsMessage },
    },
    'mail.message.subtype': { fields: chars('name'), access: keptBy(nobody) },
  },
  routes: [
    json('/longpolling/poll', ({ app, env, params, gone }) =>
      app.bus.poll(env.uid, Number(params['last']) || 0, app.settings.pollSeconds, gone),
    ),
    json('/mail/client_action', ({ env }) => clientAction(env)),
    json('/website_social_notification/inbox/news_count', ({ env }) => unreadNotices(env)),
  ],
};

const unreadNotices = (env: Env): number => env.model('mail.message').search([['needaction', '=', true]]).length;

/** What a messenger shows at its start: the user's channels by kind, and how many notices wait. */
function clientAction(env: Env): Values {
  const seats = env.model('mail.channel.partner').search([
    ['partner_id', '=', env.partnerId],
    ['is_pinned', '=', true],
  ]);
  const infos = seats.map((seat) => channelInfo(seat));
  const ofKind = (test: (info: Values) => boolean): Values[] => infos.filter(test);
  return {
    needaction_inbox_counter: unreadNotices(env),
    channel_slots: {
      channel_channel: ofKind((info) => info['channel_type'] === 'channel' && info['public'] !== 'private'),
      channel_direct_message: ofKind((info) => info['channel_type'] === 'chat'),
      channel_private_group: ofKind((info) => info['channel_type'] === 'channel' && info['public'] === 'private'),
    },
  };
}

/** A channel as one of its members sees it. */
export function channelInfo(seat: Rec): Values {
  const { env } = seat;
  const channel = seat.one('channel_id');
  const others = channel?.many('channel_partner_ids').filter(({ id }) => id !== env.partnerId) ?? [];
  const unread = env
    .model('mail.message')
    .table.where('channel_ids', channel?.id)
    .filter((message) => message.id > seat.number('seen_message_id') && message['author_id'] !== env.partnerId);
  return {
    id: channel?.id,
    name: channel?.name,
    uuid: channel?.text('uuid'),
    channel_type: channel?.text('channel_type'),
    public: channel?.text('public'),
    is_minimized: false,
    state: seat.text('fold_state'),
    seen_message_id: seat.number('seen_message_id'),
    message_unread_counter: unread.length,
    direct_partner: others.map((partner) => ({
      id: partner.id,
      name: partner.name,
      im_status: partner.one('user_ids')?.text('im_status') || 'offline',
    })),
  };
}
