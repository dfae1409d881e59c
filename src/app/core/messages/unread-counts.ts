import { inject, Injectable, signal } from '@angular/core';
import { AppShell } from '../phone/app-shell';
import { OdooProvider } from '../server/odoo.provider';
import { SharedRun } from '../server/shared-run';
import { UsersService } from '../session/users.service';
import { type ChatEvent, CommunicationService, type NewsCommunicationCount } from './communication.service';

/** While the wait for news runs, each of its replies brings a new count: an older one means that it has ended. */
const FOLLOWED_MS = 60_000;

/** What the signed-in user has not read: counted once for the side menu and every menu button. */
@Injectable({ providedIn: 'root' })
export class UnreadCounts {
  private readonly users = inject(UsersService);
  private readonly communication = inject(CommunicationService);
  private readonly odoo = inject(OdooProvider);

  private readonly news = signal<NewsCommunicationCount>({ notification: 0, chats: 0, total: 0 });
  readonly counts = this.news.asReadonly();

  private readonly counting = new SharedRun<void>();
  private changed = false;
  private countedAt = 0;
  private following = false;

  constructor() {
    this.users.getUserState().subscribe((ready) => {
      if (ready) this.begin();
    });
    // A phone that slept or was out of reach has missed what came in between.
    inject(AppShell).seenAgain.subscribe(() => this.catchUp());
    window.addEventListener('online', () => document.hidden || this.catchUp());
  }

  /** Asks the server; who asks while a count runs gets that one. */
  refresh(): Promise<void> {
    const { session } = this.odoo;
    return this.counting.join(session, () => this.count(session));
  }

  /** Counts again where the wait for news has ended, and so starts it anew. */
  keepFollowing(): void {
    if (Date.now() - this.countedAt > FOLLOWED_MS) this.catchUp();
  }

  private begin(): void {
    this.news.set({ notification: 0, chats: 0, total: 0 });
    void this.refresh();
    this.users.getUser(true).catch((error) => console.error(error));
    if (this.following) return;
    this.following = true;
    this.communication.getChatEvents().subscribe((event) => this.take(event));
  }

  private take(event: ChatEvent): void {
    if ('total' in event) this.news.set(event);
    else this.recount();
  }

  private catchUp(): void {
    if (this.following && this.users.isLogin()) this.recount();
  }

  /** What changes during a count is counted after it. */
  private recount(): void {
    this.changed = true;
    void this.refresh();
  }

  private async count(session: AbortSignal): Promise<void> {
    do {
      this.changed = false;
      this.countedAt = Date.now();
      const counts = await this.communication.getNewsCommunicationCount();
      if (session.aborted) return;
      this.news.set(counts);
    } while (this.changed);
  }
}
