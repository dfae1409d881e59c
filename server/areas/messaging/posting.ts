import { escaped } from '../../http/html.ts';
import { now } from '../../orm/dates.ts';
import type { Env, Words } from '../../orm/env.ts';
import type { Rec } from '../../orm/record.ts';
import { toIds, type Value, type Values } from '../../orm/values.ts';
import { announce } from './seats.ts';

export const subtype = (env: Env, name: string): Value =>
  env
    .model('ir.model.data')
    .search([['name', '=', name]])[0]
    ?.get('res_id') ?? false;

/** The record's page on the network, or else its form in the ERP. */
export const addressOf = (record: Rec): string =>
  record.text('website_url') || `/web#model=${record.model.name}&id=${record.id}&view_type=form`;

/** Adds a message of the session's user to a record; in a chat or channel only its members write. */
export function post(record: Rec, { body, subject, partner_ids, parent_id }: Values): Rec {
  const { env, model, id } = record.demand('read');
  const isChat = model.name === 'mail.channel';
  if (isChat) announce(record.demand('write'));
  record.stamp();
  return env
    .trust()
    .model('mail.message')
    .create({
      model: model.name,
      res_id: id,
      author_id: env.partnerId,
      date: now(),
      message_type: 'comment',
      subtype_id: subtype(env, 'mt_comment'),
      body: body || '',
      subject: subject || false,
      parent_id: env.model('mail.message').browse([parent_id])[0]?.demand('read').id ?? false,
      partner_ids: toIds(partner_ids),
      channel_ids: isChat ? [[4, id]] : [],
    });
}

/** Sends people a notice that leads to a record, each in their own language; `words` is HTML that follows the sender's name. */
export function notify(record: Rec, partnerIds: number[], words: Words): void {
  const { env } = record;
  const sender = env.record('res.partner', env.partnerId);
  const server = env.trust();
  const people = server.model('res.partner').browse(partnerIds.filter((id) => id !== env.partnerId));
  for (const partner of people) {
    const user = partner.one('user_ids');
    if (!user) continue;
    server.model('mail.message').create({
      author_id: env.partnerId,
      date: now(),
      message_type: 'notification',
      subtype_id: subtype(env, 'mt_social_notify'),
      body: `<p><b>${escaped(sender?.name ?? '')}</b> ${env.app.env(user.id).say(words)}</p>`,
      url: addressOf(record),
      partner_ids: [partner.id],
      needaction_partner_ids: [partner.id],
    });
    env.app.bus.notify([user.id], 'notification');
  }
}
