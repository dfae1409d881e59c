import type { Area } from '../../area.ts';
import { json } from '../../http/routes.ts';
import type { Right } from '../../orm/declaration.ts';
import { booleans, chars, datetimes, integers, many2many, many2one, one2many, untyped } from '../../orm/fields.ts';
import { keptBy, mayRead, nobody, onlyFor } from '../../orm/rights.ts';
import { toIds } from '../../orm/values.ts';
import { clientAction, unreadNotices } from './channel-info.ts';
import { openDirectChat, postToChat } from './chats.ts';
import { compose, withEmail } from './compose.ts';
import { thread } from './thread-fields.ts';
import { display } from './threads.ts';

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
export const messaging: Area = {
  models: {
    ...compose,
    'res.partner': {
      fields: thread,
      // Who chooses recipients wants to see their addresses.
      display: (partner) => (partner.env.context['show_email'] ? withEmail(partner) : partner.text('name')),
    },
    'mail.channel': {
      order: 'name',
      fields: {
        ...chars('name description channel_type public uuid'),
        ...booleans('active', { initial: true }),
        channel_partner_ids: many2many('res.partner'),
        member_ids: one2many('mail.channel.partner', 'channel_id'),
      },
      access: { read: hears, write: hears, unlink: nobody },
      methods: { channel_get_and_minimize: openDirectChat, message_post: postToChat },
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
        ...untyped('tracking_value_ids'),
      },
      access: { ...keptBy(ownMessage), read: readsMessage },
      methods: {
        message_format: ({ env, args: [ids] }) =>
          toIds(ids).flatMap((id) => {
            const message = env.record('mail.message', id);
            return message?.model.allows('read', message) ? [display(message)] : [];
          }),
      },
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
