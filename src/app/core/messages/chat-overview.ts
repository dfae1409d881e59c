import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '../server/odoo.provider';
import { SharedRun } from '../server/shared-run';
import type { ChannelSlots } from '../tools/odoo-tool';

/** The user's chats and channels, as far as their unread messages are counted. */
export interface ChatInfo {
  needaction_inbox_counter: number;
  channel_slots: ChannelSlots;
}

/** Reads what the unread counts, the chat list and the user's record all need, so that each change asks for it once. */
@Injectable({ providedIn: 'root' })
export class ChatOverview {
  private readonly odoo = inject(OdooProvider);
  private readonly reading = new SharedRun<ChatInfo>();
  private isAsking = false;

  /** For who knows of a change: an answer that is on its way may be older. All who hear of it at once share one. */
  readAnew(): Promise<ChatInfo> {
    if (this.isAsking) return this.read();
    this.isAsking = true;
    queueMicrotask(() => (this.isAsking = false));
    return this.reading.start(this.odoo.session, () => this.ask());
  }

  read(): Promise<ChatInfo> {
    return this.reading.join(this.odoo.session, () => this.ask());
  }

  private ask(): Promise<ChatInfo> {
    return this.odoo.sendRequest('/mail/client_action', {});
  }
}
