import { inject, Injectable } from '@angular/core';
import { type Observable, Subject, type Subscription } from 'rxjs';
import { AppBadge } from '../phone/badge';
import { OdooProvider } from '../server/odoo.provider';
import { ChatOverview } from './chat-overview';

/** What the user has not read yet. */
export interface NewsCommunicationCount {
  notification: number;
  /** Messages in direct chats; channels don't count. */
  chats: number;
  total: number;
}

/** Something changed; published to every screen that shows messages, notices or their counts. */
export type ChatEvent =
  | { event: 'communication:poll_update' }
  | { event: 'notification:update'; update: true }
  | ({ event: 'notification:update:menu' } & NewsCommunicationCount);

/** The server's record of a direct chat or a channel, as far as the app reads it. */
export interface ChannelInfo {
  id: number;
  channel_type: string;
  name: string;
  direct_partner?: { id: number; name: string; im_status: string }[];
  uuid?: string;
  message_unread_counter: number;
  /** The last message that the user has seen or written; not every server tells it. */
  seen_message_id?: number | false;
}

const POLL_LIMIT_MS = 60_000;

/** Follows the server's message bus, counts what is unread and tells the screens. */
@Injectable({ providedIn: 'root' })
export class CommunicationService {
  private readonly odoo = inject(OdooProvider);
  private readonly badge = inject(AppBadge);
  private readonly chats = inject(ChatOverview);

  private readonly events = new Subject<ChatEvent>();
  /** Highest bus notification received in the session. */
  private last = 0;
  private session?: AbortSignal;
  private polling?: Subscription;

  getChatEvents(): Observable<ChatEvent> {
    return this.events.asObservable();
  }

  setChatEvents(event: ChatEvent): void {
    this.events.next(event);
  }

  /** Waits for news unless it already does. Each reply starts the next wait; anything but a list ends them. */
  poll(): void {
    this.followSession();
    if (this.polling) return;
    const params = {
      channels: [],
      last: this.last,
      options: { bus_presence_partner_ids: [], bus_inactivity: 100 },
    };
    this.polling = this.odoo.sendRequestObservable('/longpolling/poll', params, POLL_LIMIT_MS).subscribe({
      next: (news) => this.takeNews(news),
      error: () => (this.polling = undefined),
    });
  }

  /** Never rejects: a part that can't be read counts 0. */
  async getNewsCommunicationCount(): Promise<NewsCommunicationCount> {
    const { session } = this.odoo;
    const [notification, chats] = await Promise.all([
      this.countNotifications().catch(logged),
      this.countChats().catch(logged),
    ]);
    const count = { notification, chats, total: notification + chats };
    if (session.aborted) return count;
    if (count.total > 0) this.setChatEvents({ event: 'notification:update:menu', ...count });
    void this.badge.set(count.total);
    this.poll();
    return count;
  }

  private takeNews(news: unknown): void {
    if (!Array.isArray(news)) {
      this.polling = undefined;
      return;
    }
    this.last = Math.max(this.last, (news as { id: number }[]).at(-1)?.id ?? 0);
    this.setChatEvents({ event: 'communication:poll_update' });
    this.polling = undefined;
    this.poll();
  }

  /** What was asked for in an earlier session is dropped, and counting starts anew. */
  private followSession(): void {
    const { session } = this.odoo;
    if (session === this.session) return;
    this.session = session;
    this.last = 0;
    this.stop();
    session.addEventListener('abort', () => this.stop(), { once: true });
  }

  private stop(): void {
    this.polling?.unsubscribe();
    this.polling = undefined;
  }

  private async countNotifications(): Promise<number> {
    return Number(await this.odoo.sendRequest('/website_social_notification/inbox/news_count', {})) || 0;
  }

  private async countChats(): Promise<number> {
    const answer = await this.chats.readAnew();
    return answer.channel_slots.channel_direct_message.reduce(
      (sum, channel) => sum + Math.max(0, channel.message_unread_counter || 0),
      0,
    );
  }
}

function logged(error: unknown): 0 {
  console.error(error);
  return 0;
}
