import type { ChannelInfo } from '@core/messages/communication.service';
import type { IdNamePair, Pair, RecordRow, Text } from '@core/server/types';
import { names } from '../names';

export const userListModel = names('name image display_name login_date partner_id im_status im_user_status');
export const userSlideModel = names('name image partner_id im_status im_user_status');
export const notificationModel = names('needaction create_date author_id body date subject url');

/** The key by which the server lets a member read other people for the sake of a chat. */
export const chatContext = () => ({ perm_action: 'app_partner_chat' });

export const chatAddress = ({ id }: RecordRow) => `/app/chat/communication-messenger-view/${Number(id)}`;

/** A user of the strip of those who are active. */
export interface ActiveUser extends RecordRow {
  name: string;
  image: Text;
  partner_id: IdNamePair;
  im_status: Text;
}

export interface Contact extends ActiveUser {
  display_name: string;
  login_date: Text;
}

/** A partner who is in a channel, or may be invited to one. */
export interface Member extends RecordRow {
  name: string;
}

/** A channel that a search has found tells less than one that the user is in. */
export type Channel = Pick<ChannelInfo, 'id' | 'name'> & Partial<ChannelInfo>;

/** The user's chats and channels, by kind. */
export interface ChannelSlots {
  channel_direct_message: ChannelInfo[];
  channel_channel: ChannelInfo[];
  channel_private_group: ChannelInfo[];
}

export interface ChannelCreateResult {
  name: string;
  security: 'private' | 'public';
}

export interface ChatMessage extends RecordRow {
  author_id: Pair;
  /** HTML. */
  body: Text;
  date: string;
}

export interface Notice extends RecordRow {
  needaction: boolean;
  author_id: Pair;
  body: Text;
  date: Text;
  /** "#" leads nowhere. */
  url: Text;
}
