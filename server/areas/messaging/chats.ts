import { randomUUID } from 'node:crypto';
import type { Call } from '../../orm/declaration.ts';
import { MissingError } from '../../orm/errors.ts';
import { toIds, type Value, type Values } from '../../orm/values.ts';
import { channelInfo } from './channel-info.ts';
import { post } from './posting.ts';

/** The direct chat with a partner, opened now if the two never wrote to each other. */
export function openDirectChat({ env, args: [wanted] }: Call): Values {
  const server = env.trust();
  const [partner] = server.model('res.partner').browse(wanted);
  if (!partner) throw new MissingError(`There is no partner ${String(wanted)}.`);
  const members = [...new Set([env.partnerId, partner.id])];
  const seats = server.model('mail.channel.partner');
  const chat =
    server
      .model('mail.channel')
      .search([
        ['channel_type', '=', 'chat'],
        ['channel_partner_ids', 'in', env.partnerId],
      ])
      .find((channel) => isSame(toIds(channel.get('channel_partner_ids')), members)) ??
    server.model('mail.channel').create({
      name: server
        .model('res.partner')
        .browse(members)
        .map(({ name }) => name)
        .join(', '),
      channel_type: 'chat',
      public: 'private',
      uuid: randomUUID(),
      channel_partner_ids: members,
    });
  const taken = seats.search([['channel_id', '=', chat.id]]);
  for (const id of members) {
    const seat = taken.find((one) => one.get('partner_id') === id);
    if (!seat) seats.create({ channel_id: chat.id, partner_id: id, is_pinned: true, fold_state: 'closed' });
    else if (id === env.partnerId) seat.set({ is_pinned: true });
  }
  const [own] = env.model('mail.channel.partner').search([['channel_id', '=', chat.id]]);
  return channelInfo(own);
}

const isSame = (some: number[], others: number[]): boolean =>
  some.length === others.length && some.every((id) => others.includes(id));

/** Writes into a chat, and wakes those who take part. */
export function postToChat({ records: [channel], kwargs }: Call): Value {
  const message = post(channel, kwargs);
  const others = channel.many('channel_partner_ids').filter(({ id }) => id !== channel.env.partnerId);
  channel.env.app.bus.notify(
    others.flatMap((partner) => toIds(partner.get('user_ids'))),
    'message',
  );
  return message.id;
}
