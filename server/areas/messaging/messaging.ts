import type { Area } from '../../area.ts';
import { json } from '../../http/routes.ts';
import type { Call, Right } from '../../orm/declaration.ts';
import {
  allOf,
  booleans,
  chars,
  computed,
  datetimes,
  integers,
  many2many,
  many2one,
  one2many,
  untyped,
} from '../../orm/fields.ts';
import { keptBy, mayRead, nobody } from '../../orm/rights.ts';
import { toIds, type Values } from '../../orm/values.ts';
import { clientAction, presence, unreadNotices } from './channel-info.ts';
import { channelMethods } from './chats.ts';
import { compose, withEmail } from './compose.ts';
import { isMember, seatMembers } from './seats.ts';
import { thread } from './thread-fields.ts';
import { display } from './threads.ts';

/** A channel is open to its members, and a public one to all. */
const hears: Right = (env, channel) => isMember(env, channel) || channel?.get('public') === 'public';

/** A message is read by whoever may read its record; a notice by its author and those to whom it went. */
const readsMessage: Right = (env, message) => {
  if (!message) return true;
  const [model, id] = [message.text('model'), message.number('res_id')];
  if (!model) return [message.get('author_id'), message.get('partner_ids')].flat().includes(env.partnerId);
  return mayRead(env, model, id);
};
const ownSeat: Right = (env, seat) => !seat || seat.get('partner_id') === env.partnerId;

/** The newest messages that match: 20 unless told. */
const fetchMessages = ({ model, args: [domain, limit], kwargs }: Call): Values[] =>
  model.search(domain, { limit: limit || kwargs['limit'] || 20 }).map(display);

/** Takes the caller's own mark off the notices that match, and tells which these were. */
function markRead({ env, model, args: [, domain] }: Call): number[] {
  const marked = model.search(domain || []).filter((message) => message.get('needaction'));
  for (const message of marked) message.set({ needaction_partner_ids: [[3, env.partnerId]] });
  if (marked.length) env.app.bus.notify([env.uid], 'read');
  return marked.map(({ id }) => id);
}

/** The people with an account, other than the caller. */
const searchPeople = ({ env, args: [name, limit] }: Call): Values[] =>
  env
    .model('res.users')
    .search([['id', '!=', env.uid], ...(name ? [['name', 'ilike', name]] : [])], { limit: limit || 20 })
    .flatMap((user) => user.many('partner_id').map(presence));

/** Chats, channels, messages on records, and notices. */
export const messaging: Area = {
  models: {
    ...compose,
    'res.partner': {
      fields: allOf(thread, {
        im_status: computed('char', (partner) => partner.one('user_ids')?.text('im_status') || 'offline'),
      }),
      methods: { im_search: searchPeople },
      // Who chooses recipients wants to see their addresses.
      display: (partner) => (partner.env.context['show_email'] ? withEmail(partner) : partner.text('name')),
    },
    'mail.channel': {
      order: 'name',
      fields: allOf(chars('name description channel_type public uuid'), booleans('active', { initial: true }), {
        channel_partner_ids: many2many('res.partner'),
        member_ids: one2many('mail.channel.partner', 'channel_id'),
      }),
      access: { read: hears, create: nobody, write: isMember, unlink: nobody },
      saved: seatMembers,
      methods: channelMethods,
    },
    'mail.channel.partner': {
      fields: allOf(chars('fold_state'), booleans('is_pinned'), integers('seen_message_id'), {
        channel_id: many2one('mail.channel'),
        partner_id: many2one('res.partner'),
      }),
      // Seats follow the members of their channel.
      access: { ...keptBy(nobody), read: ownSeat },
    },
    'mail.message': {
      order: 'id desc',
      fields: allOf(chars('subject body model message_type url email_from'), integers('res_id'), datetimes('date'), {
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
      }),
      placeholders: { ...untyped('tracking_value_ids') },
      // Messages come about by being posted, which asks for the right on their record.
      access: { ...keptBy(nobody), read: readsMessage },
      methods: {
        message_fetch: fetchMessages,
        mark_all_as_read: markRead,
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
