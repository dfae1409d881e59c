import type { Env } from '../../orm/env.ts';
import type { Rec } from '../../orm/record.ts';
import type { Values } from '../../orm/values.ts';
import { subtype } from './posting.ts';

/** Only what the list of notices shows, and so can be marked there. */
export const unreadNotices = (env: Env): number =>
  env.model('mail.message').search([
    ['subtype_id', '=', subtype(env, 'mt_social_notify')],
    ['needaction', '=', true],
  ]).length;

/** What a messenger shows at its start: the user's channels by kind, and how many notices wait. */
export function clientAction(env: Env): Values {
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

/** What a search tells of a channel. */
export const channelHeader = (channel: Rec): Values =>
  channel.model.present(channel, ['name', 'uuid', 'channel_type', 'public']);

/** A channel as one of its members sees it. */
export function channelInfo(seat: Rec): Values {
  const { env } = seat;
  const channel = seat.one('channel_id')!;
  const unread = env
    .model('mail.message')
    .table.where('channel_ids', channel.id)
    .filter((message) => message.id > seat.number('seen_message_id') && message['author_id'] !== env.partnerId);
  const others = channel.many('channel_partner_ids').filter(({ id }) => id !== env.partnerId);
  return {
    ...channelHeader(channel),
    is_minimized: false,
    state: seat.text('fold_state'),
    seen_message_id: seat.number('seen_message_id'),
    message_unread_counter: unread.length,
    ...(channel.get('channel_type') === 'chat' && { direct_partner: others.map(presence) }),
  };
}

export const presence = (partner: Rec): Values => partner.model.present(partner, ['name', 'im_status']);
