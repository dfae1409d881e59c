import { computed, signal } from '@angular/core';
import type { ChannelInfo } from '@core/messages/communication.service';
import { Newest } from '@core/tools/newest';
import { textOfHtml } from '@core/tools/plain-text';
import type { MessagingDataService } from './messaging-data.service';
import type { ActiveUser, ChannelSlots } from './messaging.models';

/** A channel's last message; all is empty where it has none. */
export interface Preview {
  date: string;
  author: string;
  text: string;
}

const directChats = (slots?: ChannelSlots) => [...(slots?.channel_direct_message ?? [])].reverse();
const channels = (slots?: ChannelSlots) => (slots ? [...slots.channel_channel, ...slots.channel_private_group] : []);

/** Who is active changes without news: they are asked for after this long. */
const PRESENCE_MS = 150_000;

export const allChannels = (slots: ChannelSlots): ChannelInfo[] => [...directChats(slots), ...channels(slots)];

/** Changes with each message, be it another's or the user's own. */
const stateOf = ({ message_unread_counter, seen_message_id }: ChannelInfo) =>
  `${message_unread_counter} ${seen_message_id}`;

/** The user's chats and channels with their last messages, and who is active. All stays until its successor comes. */
export class ChatList {
  readonly partners_datas = signal<readonly ActiveUser[]>([]);
  /** By channel; missing until the server has told. */
  readonly previews = signal<Readonly<Record<number, Preview | undefined>>>({});
  /** What the last read of the lists was rejected with. */
  readonly failed = signal<{ failure: unknown } | undefined>(undefined);

  private readonly slots = signal<ChannelSlots | undefined>(undefined);
  /** The previews once all had come: rows change places once, not at each answer. */
  private readonly settled = signal(this.previews());

  readonly isLoaded = computed(() => !!this.slots());
  /** Newest first, those without a date last. */
  readonly messenger_datas = computed(() => {
    const dateOf = ({ id }: ChannelInfo) => this.settled()[id]?.date ?? '';
    return directChats(this.slots()).sort((a, b) => dateOf(b).localeCompare(dateOf(a)));
  });
  readonly groups_datas = computed(() => channels(this.slots()));

  private readonly reads = new Newest();
  /** What the lists said of each channel when its preview was read. */
  private readonly previewed = new Map<number, string>();
  private partnersReadAt = 0;

  constructor(private readonly server: Pick<MessagingDataService, 'activeUsers' | 'channels' | 'lastMessage'>) {}

  /** Never rejects. */
  updateAll(): Promise<void> {
    this.previewed.clear();
    this.partnersReadAt = 0;
    return this.follow();
  }

  /** Asks only for what may have changed since the last time, as the server's wait for news ends every minute. */
  async follow(): Promise<void> {
    const isNewest = this.reads.start();
    await Promise.allSettled([this.loadPartners(isNewest), this.loadMessenger(isNewest)]);
  }

  private async loadPartners(isNewest: () => boolean): Promise<void> {
    if (Date.now() - this.partnersReadAt < PRESENCE_MS) return;
    const users = await this.server.activeUsers();
    if (!isNewest()) return;
    this.partners_datas.set(users);
    this.partnersReadAt = Date.now();
  }

  private async loadMessenger(isNewest: () => boolean): Promise<void> {
    try {
      const slots = await this.server.channels();
      if (!isNewest()) return;
      const changed = allChannels(slots).filter((channel) => this.previewed.get(channel.id) !== stateOf(channel));
      this.slots.set(slots);
      this.failed.set(undefined);
      await Promise.allSettled(changed.map((channel) => this.loadPreview(channel, isNewest)));
      if (isNewest()) this.settled.set(this.previews());
    } catch (failure) {
      if (isNewest()) this.failed.set({ failure });
    }
  }

  private async loadPreview(channel: ChannelInfo, isNewest: () => boolean): Promise<void> {
    const { id } = channel;
    const { date, author_id, body } = (await this.server.lastMessage(id)) ?? {};
    const preview = {
      date: date || '',
      author: author_id ? author_id[1] : '',
      text: textOfHtml(body).replaceAll('\n', ' '),
    };
    if (!isNewest()) return;
    this.previewed.set(id, stateOf(channel));
    this.previews.update((previews) => ({ ...previews, [id]: preview }));
  }
}
