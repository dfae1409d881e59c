/*
 * Turns what the chat screens ask into calls on the server's models for channels, messages,
 * partners and users. Calls whose result is used mostly pass through a check that rejects an empty
 * reply, while several plain actions hand back whatever comes. Lists are read through one paging
 * helper, which adds the chat context. Filters that depend on who is signed in wait for the user's
 * id or partner first.
 */
import { inject, Injectable } from '@angular/core';
import type { Users } from '@core/database/users';
import { ChatOverview } from '@core/messages/chat-overview';
import type { ChannelInfo } from '@core/messages/communication.service';
import { OdooProvider } from '@core/server/odoo.provider';
import type { SearchReadReply } from '@core/server/odoo-rpc.service';
import { saved } from '@core/server/results';
import type { Domain, FieldList } from '@core/server/types';
import { UsersService } from '@core/session/users.service';
import { relation } from '../erp/relation-commands';
import {
  type ActiveUser,
  type Channel,
  type ChannelCreateResult,
  type ChannelSlots,
  chatContext,
  type ChatMessage,
  type Contact,
  type Member,
  type Notice,
  notificationModel,
  userListModel,
  userSlideModel,
} from './messaging.models';

const CHANNEL = 'mail.channel';
const maxSlideItems = 20;

/** The result of a call that must have one. */
async function needed<T>(call: Promise<unknown>): Promise<T> {
  // Any falsy result is rejected, so 0 and false count as none. An empty array passes, which is
  // why a list without rows is no failure.
  const result = await call;
  if (!result) throw new Error('The server gave no result.');
  return result as T;
}

/** The server's calls on chats, channels and notices. Some take a bare id, others a list of ids. */
@Injectable({ providedIn: 'root' })
export class MessagingDataService {
  private readonly odoo = inject(OdooProvider);
  private readonly users = inject(UsersService);
  private readonly overview = inject(ChatOverview);

  /** The signed-in user: the device's record will do, and asks nothing of a poor line. */
  async user(): Promise<Users> {
    const known = await this.users.loadLocalUserInfo();
    // A local record without a partner won't do, because the filter for notices is built from the
    // partner; the server is asked instead.
    return known?.partner_id ? known : this.users.getUser();
  }

  async activeUsers(): Promise<ActiveUser[]> {
    // Domains are in prefix notation: the "|" joins just the two conditions behind it, and the
    // third is added with an implied "and". So it reads (online or away) and not oneself.
    const domain: Domain = [
      '|',
      ['im_user_status', '=', 'online'],
      ['im_user_status', '=', 'away'],
      ['id', '!=', await this.uid()],
    ];
    const sort = 'im_user_status ASC, name ASC';
    return (await this.page<ActiveUser>('res.users', domain, userSlideModel, sort, 0, maxSlideItems)).records;
  }

  /** Everybody else, or whoever has the text in their name. */
  async contacts(text: string, offset: number, limit: number): Promise<SearchReadReply<Contact>> {
    const domain: Domain = text ? [['name', 'ilike', text]] : [['id', '!=', await this.uid()]];
    // The id at the end settles the order of people with the same status and name. Without it, two
    // reads by offset could place them differently, and repeat one or skip another.
    return this.page('res.users', domain, userListModel, 'im_user_status DESC, name ASC, id ASC', offset, limit);
  }

  async channels(): Promise<ChannelSlots> {
    return (await needed<{ channel_slots: ChannelSlots }>(this.overview.readAnew())).channel_slots;
  }

  async lastMessage(channelId: number): Promise<ChatMessage | undefined> {
    const answer = this.odoo.call(CHANNEL, 'channel_fetch_preview', [channelId]);
    // The call takes a list of ids, so the one channel's preview is the first entry. A missing
    // entry and a false message both become undefined.
    return (await needed<{ last_message?: ChatMessage }[]>(answer))[0]?.last_message || undefined;
  }

  searchToJoin(text: string): Promise<Channel[]> {
    // Without a text the argument is left out altogether, so that the server's own default
    // applies.
    return needed(this.odoo.call(CHANNEL, 'channel_search_to_join', text ? [text] : []));
  }

  create({ name, security }: ChannelCreateResult): Promise<ChannelInfo> {
    return needed(this.odoo.call(CHANNEL, 'channel_create', [name, security]));
  }

  join(channelId: number): Promise<unknown> {
    // Goes without the check for a result: a join that is answered with nothing still counts as
    // done, and a failed call still rejects.
    return this.odoo.call(CHANNEL, 'channel_join_and_get_info', [[channelId]]);
  }

  leave(channelId: number): Promise<unknown> {
    return this.odoo.call(CHANNEL, 'action_unfollow', [[channelId]]);
  }

  /** Takes a direct chat off the list, until somebody writes there again. */
  unpin(uuid: string | undefined): Promise<unknown> {
    return this.odoo.call(CHANNEL, 'channel_pin', [[uuid]]);
  }

  /** Ends the caller's own poll: sent in answer to news, it would run in circles. */
  markSeen(channelId: number): Promise<unknown> {
    return this.odoo.call(CHANNEL, 'channel_seen', [[channelId]]);
  }

  /** The newest messages of a channel, newest first; with `within`, of those between its bounds. */
  messages(channelId: number, within?: Domain): Promise<ChatMessage[]> {
    // The bounds come first and the channel condition last, joined by an implied "and". Bounds
    // that bring operators of their own must therefore be complete, or an operator would swallow
    // the channel condition.
    const domain: Domain = [...(within ?? []), ['channel_ids', 'in', channelId]];
    return needed(this.odoo.call('mail.message', 'message_fetch', [domain], {}, !!within));
  }

  /** The new message's id. */
  post(channelId: number, body: string): Promise<number> {
    const message = {
      partner_ids: [],
      body,
      attachment_ids: [],
      message_type: 'comment',
      content_subtype: 'html',
      subtype: 'mail.mt_comment',
    };
    // The channel goes in as a bare id here, while the message's parts travel as keyword
    // arguments.
    return needed(this.odoo.call(CHANNEL, 'message_post', [channelId], message));
  }

  /** All who can be invited. */
  partners(): Promise<Member[]> {
    return needed(this.odoo.call('res.partner', 'im_search', ['', 10000], { context: chatContext() }));
  }

  async memberIds(channelId: number): Promise<number[]> {
    const answer = this.odoo.call(CHANNEL, 'read', [[channelId], ['channel_partner_ids']]);
    // One id was asked for, so one row is expected. No row, or no members in it, gives an empty
    // list instead of an error.
    return (await needed<{ channel_partner_ids?: number[] }[]>(answer))[0]?.channel_partner_ids || [];
  }

  members(ids: number[]): Promise<Member[]> {
    return needed(this.odoo.call('res.partner', 'read', [ids, ['name', 'email', 'im_status']]));
  }

  invite(channelId: number, partner_ids: number[]): Promise<unknown> {
    return this.odoo.call(CHANNEL, 'channel_invite', [channelId], { partner_ids, context: chatContext() });
  }

  async removeMember(channelId: number, partnerId: number): Promise<void> {
    // Names just the partner who goes, so the other members needn't be read first.
    const channel_partner_ids = relation.change([[partnerId]], []);
    await saved(this.odoo.objectupdate(CHANNEL, channelId, { channel_partner_ids }));
  }

  /** 0 where the server has none. */
  async noticeSubtype(): Promise<number> {
    // A missing id becomes 0, so callers can test one value.
    return (await this.odoo.getXmlId('website_social_notification.mt_social_notify')) || 0;
  }

  async notices(subtypeId: number, offset: number, limit: number): Promise<SearchReadReply<Notice>> {
    const domain: Domain = [
      ['subtype_id', '=', subtypeId],
      ['message_type', '=', 'notification'],
      ['partner_ids', '=', (await this.user()).partner_id],
    ];
    const sort = 'needaction desc, create_date desc, id desc';
    return this.page('mail.message', domain, notificationModel, sort, offset, limit);
  }

  markRead(notices: number | number[]): Promise<unknown> {
    // One id is matched with "=", several with "in": 5 gives ['id', '=', 5], and [5, 6] gives
    // ['id', 'in', [5, 6]].
    const domain: Domain = [['id', Array.isArray(notices) ? 'in' : '=', notices]];
    return this.odoo.call('mail.message', 'mark_all_as_read', [null, domain]);
  }

  /** The session has none yet while the sign-in runs in the background. */
  private async uid(): Promise<number | undefined> {
    // The context is asked first, since it costs no request; the user's record is loaded where it
    // holds no id.
    return this.odoo.getContext().uid ?? (await this.user()).uid;
  }

  private page<T>(model: string, domain: Domain, fields: FieldList, sort: string, offset: number, limit: number) {
    return needed<SearchReadReply<T>>(
      this.odoo.searchRead4List(model, domain, fields, chatContext(), sort, offset, limit),
    );
  }
}
