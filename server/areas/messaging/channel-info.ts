import type { Env } from '../../orm/env.ts';
import type { Rec } from '../../orm/record.ts';
import type { Values } from '../../orm/values.ts';

export const unreadNotices = (env: Env): number => env.model('mail.message').search([['needaction', '=', true]]).length;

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
