import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '../server/odoo.provider';
import { SharedRun } from '../server/shared-run';
import type { ChannelSlots } from '../tools/odoo-tool';

/** The user's chats and channels, as far as their unread messages are counted. */
export interface ChatInfo {
  needaction_inbox_counter: number;
  channel_slots: ChannelSlots;
}

/** Reads what the unread counts and the user's record both need, so that a start asks for it once. */
@Injectable({ providedIn: 'root' })
export class ChatOverview {
  private readonly odoo = inject(OdooProvider);
  private readonly reading = new SharedRun<ChatInfo>();

  /** For who knows of a change: an answer that is on its way may be older than that. */
  readAnew(): Promise<ChatInfo> {
    return this.reading.start(this.odoo.session, () => this.ask());
  }

  read(): Promise<ChatInfo> {
    return this.reading.join(this.odoo.session, () => this.ask());
  }

  private ask(): Promise<ChatInfo> {
    return this.odoo.sendRequest('/mail/client_action', {});
  }
}
