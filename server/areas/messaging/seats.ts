import type { Right } from '../../orm/declaration.ts';
import type { Rec } from '../../orm/record.ts';
import { toIds } from '../../orm/values.ts';

export const membersOf = (channel: Rec): number[] => toIds(channel.get('channel_partner_ids'));

export const isMember: Right = (env, channel) => !channel || membersOf(channel).includes(env.partnerId);

/** A seat holds what a member has seen of a channel, and whether it stands in their list. */
export const seatsOf = (channel: Rec): Rec[] =>
  channel.env
    .trust()
    .model('mail.channel.partner')
    .search([['channel_id', '=', channel.id]]);

export const ownSeatIn = (channel: Rec): Rec | undefined =>
  seatsOf(channel).find((seat) => seat.get('partner_id') === channel.env.partnerId);

/** Ends the long polls of those who hold the seats. */
export function wake(seats: Rec[], news: string): void {
  const uids = seats.flatMap((seat) => toIds(seat.one('partner_id')?.get('user_ids')));
  seats[0]?.env.app.bus.notify(uids, news);
}

/** Gives each member a seat and takes the others'; all of them hear of it. */
export function seatMembers(channel: Rec): void {
  const seats = channel.env.trust().model('mail.channel.partner');
  const members = membersOf(channel);
  const taken = seatsOf(channel);
  const left = taken.filter((seat) => !members.includes(seat.number('partner_id')));
  const added = members
    .filter((id) => !taken.some((seat) => seat.get('partner_id') === id))
    .map((id) => seats.create({ channel_id: channel.id, partner_id: id, is_pinned: true, fold_state: 'closed' }));
  if (left.length || added.length) wake([...taken, ...added], 'members');
  seats.unlink(left.map(({ id }) => id));
}

/** A new message brings a chat back to those who left it, and wakes all who take part. */
export function announce(channel: Rec): void {
  const seats = seatsOf(channel);
  for (const seat of seats) seat.set({ is_pinned: true });
  wake(seats, 'message');
}
