/*
 * Opens, joins, leaves, lists and marks channels and direct chats for the caller. Membership is
 * the channel's channel_partner_ids, while a seat holds what belongs to one member: pin, fold
 * state and last message seen. Methods that change the members of an existing channel fetch it
 * through group, which refuses direct chats. Those that bring a channel into the caller's list end
 * in pinned, which needs the caller's seat to exist.
 */
import { randomUUID } from 'node:crypto';
import { escaped } from '../../http/html.ts';
import type { Call, Method } from '../../orm/declaration.ts';
import type { Env } from '../../orm/env.ts';
import { AccessError, MissingError, UserError } from '../../orm/errors.ts';
import type { Rec } from '../../orm/record.ts';
import { valuesOf, type Value, type Values } from '../../orm/values.ts';
import { channelHeader, channelInfo } from './channel-info.ts';
import { post } from './posting.ts';
import { membersOf, ownSeatIn, seatsOf, wake } from './seats.ts';
import { display } from './threads.ts';

/**
 * Command 6 replaces the whole list, so callers pass the old members along with the new. The Set
 * drops repeats: joining as 103 where 102 and 103 are members leaves 102 and 103.
 */
const replacedBy = (ids: number[]): Values => ({ channel_partner_ids: [[6, false, [...new Set(ids)]]] });

/**
 * Trust is needed because the model's access rules let nobody create channels directly. The
 * members are spread last and so win over a list in the values.
 */
const open = (env: Env, values: Values, members: number[]): Rec =>
  env
    .trust()
    .model('mail.channel')
    .create({ ...values, uuid: randomUUID(), ...replacedBy(members) });

/** The channel that a call names. */
function named({ records: [channel], args: [id] }: Call): Rec {
  if (!channel) throw new MissingError(`There is no channel ${String(id)}.`);
  return channel;
}

/** The same, where its members are to change: a direct chat stays between its two. */
function group(call: Call): Rec {
  const channel = named(call);
  if (channel.get('channel_type') === 'chat') throw new AccessError(channel.model.refusal());
  return channel;
}

/** Puts a channel into the caller's list. */
function pinned(channel: Rec): Values {
  // A seat is certain here because callers come with a channel whose saved members include the
  // caller, and saving a channel seats its members.
  const seat = ownSeatIn(channel)!;
  seat.set({ is_pinned: true });
  return channelInfo(seat);
}

/** The direct chat with a partner, opened now if the two never wrote to each other. */
function openDirectChat({ env, args: [wanted] }: Call): Values {
  const partners = env.trust().model('res.partner');
  const [partner] = partners.browse(wanted);
  if (!partner) throw new MissingError(`There is no partner ${String(wanted)}.`);
  // A chat with oneself collapses to a single member.
  const members = [...new Set([env.partnerId, partner.id])];
  const known = env
    .model('mail.channel')
    .search([['channel_type', '=', 'chat']])
    .find((chat) => isSame(membersOf(chat), members));
  const name = partners
    .browse(members)
    .map((member) => member.name)
    .join(', ');
  return pinned(known ?? open(env, { name, channel_type: 'chat', public: 'private' }, members));
}

/**
 * Order does not matter: 103, 102 matches 102, 103. Neither list may hold repeats, or 102, 102
 * would pass as equal to 102, 103.
 */
const isSame = (some: number[], others: number[]): boolean =>
  some.length === others.length && some.every((id) => others.includes(id));

function create({ env, args: [name, privacy] }: Call): Values {
  if (!name) {
    throw new UserError(
      env.say({ es: 'El canal necesita un nombre.', en: 'The channel needs a name.', zh: '頻道需要名稱。' }),
    );
  }
  // Any privacy other than 'private', a missing one included, makes the channel public.
  const values = { name: String(name), channel_type: 'channel', public: privacy === 'private' ? 'private' : 'public' };
  return pinned(open(env, values, [env.partnerId]));
}

/** Who may read a channel may join it: it is public, or theirs already. */
function join(call: Call): Values {
  const channel = group(call);
  // The write right is not demanded here, since it belongs to members and the caller may not be
  // one yet.
  channel.set(replacedBy([...membersOf(channel), call.env.partnerId]));
  return pinned(channel);
}

function leave(call: Call): true {
  const channel = group(call);
  channel.set(replacedBy(membersOf(channel).filter((id) => id !== call.env.partnerId)));
  return true;
}

function invite(call: Call): void {
  const { env, kwargs } = call;
  const channel = group(call).demand('write');
  const partners = env.model('res.partner');
  // Worked out before the members are written; afterwards every guest would count as a member and
  // no notice would be posted. Those already in are neither added twice nor announced.
  const guests = partners.browse(kwargs['partner_ids']).filter(({ id }) => !membersOf(channel).includes(id));
  channel.set(replacedBy([...membersOf(channel), ...guests.map(({ id }) => id)]));
  const host = escaped(env.user?.name ?? '');
  for (const guest of guests.map(({ name }) => escaped(name))) {
    const line = env.say({
      es: `${host} invitó a ${guest}`,
      en: `${host} invited ${guest}`,
      zh: `${host} 邀請了 ${guest}`,
    });
    // The names are escaped above because the body is HTML. As post gives each message the type
    // 'comment', the type is changed afterwards.
    post(channel, { body: `<p>${line}</p>` }).set({ message_type: 'notification' });
  }
}

/** Unlike the generic write, this one lets members write themselves out. */
function write(call: Call): true {
  const values = Object.entries(valuesOf(call.args[1]));
  // One field outside this list refuses the whole write: name together with public changes
  // neither.
  if (values.some(([name]) => !['name', 'description', 'channel_partner_ids'].includes(name))) {
    throw new AccessError(call.model.refusal());
  }
  // The right is checked against the members as they are before the change, so a caller can still
  // remove themselves.
  group(call).demand('write').set(Object.fromEntries(values));
  return true;
}

function searchToJoin({ env, model, args: [name] }: Call): Values[] {
  return model
    .search([['public', '=', 'public'], ...(name ? [['name', 'ilike', name]] : [])])
    .filter((channel) => !membersOf(channel).includes(env.partnerId))
    .map(channelHeader);
}

/**
 * The highest id is the newest message. The 0 keeps Math.max from giving -Infinity for a channel
 * without messages, where the result is undefined.
 */
const lastMessage = ({ env, id }: Rec): Rec | undefined =>
  env.model('mail.message').browse(
    Math.max(
      0,
      ...env
        .model('mail.message')
        .table.where('channel_ids', id)
        .map((row) => row.id),
    ),
  )[0];

/** A channel without messages has no entry. */
const previews = ({ records }: Call): Values[] =>
  records.flatMap((channel) => {
    const message = lastMessage(channel);
    return message ? [{ id: channel.id, last_message: display(message) }] : [];
  });

/** Ends the caller's poll every time, also when nothing was new. */
function markSeen(call: Call): Value {
  const channel = named(call);
  const [seat, message] = [ownSeatIn(channel), lastMessage(channel)];
  // A channel without messages leaves the seat as it is, and the method then returns false.
  if (message) seat?.set({ seen_message_id: message.id });
  call.env.app.bus.notify([call.env.uid], 'seen');
  return message?.id ?? false;
}

/** Names the channel by its uuid; without a value it unpins. */
function pin({ env, model, args: [uuid, isPinned] }: Call): void {
  // Takes one uuid or a list of them. The filter keeps the caller's own seats, so the pins of
  // other members stay.
  const seats = model
    .search([['uuid', 'in', [uuid].flat()]])
    .flatMap(seatsOf)
    .filter((seat) => seat.get('partner_id') === env.partnerId);
  for (const seat of seats) seat.set({ is_pinned: Boolean(isPinned) });
  wake(seats, 'pin');
}

export const channelMethods: Record<string, Method> = {
  channel_get_and_minimize: openDirectChat,
  channel_create: create,
  channel_join_and_get_info: join,
  channel_search_to_join: searchToJoin,
  channel_fetch_preview: previews,
  channel_seen: markSeen,
  channel_pin: pin,
  channel_invite: invite,
  action_unfollow: leave,
  // For a channel, post demands the write right, so reading a public one is not enough to write in
  // it.
  message_post: (call) => post(named(call), call.kwargs).id,
  write,
};
