import { type DestroyRef, inject, Injectable } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { OdooProvider } from '@core/server/odoo.provider';
import { Conversation } from './conversation';
import { MessagingDataService } from './messaging-data.service';

/** Keeps a conversation beyond its screen while it holds a draft or a post that didn't go out. */
@Injectable({ providedIn: 'root' })
export class ConversationsService {
  private readonly odoo = inject(OdooProvider);
  private readonly data = inject(MessagingDataService);
  private readonly loading = inject(LoadingService);

  private readonly ofSession = new WeakMap<AbortSignal, Map<number, Conversation>>();

  /** For a screen, with which it ends unless it holds writing. */
  open(channelId: number, screen: DestroyRef): Conversation {
    const { session } = this.odoo;
    const tell = (failure: unknown) => session.aborted || this.loading.showError(failure);
    const kept = this.ofSession.get(session) ?? new Map<number, Conversation>();
    const known = kept.get(channelId);
    const opened = known?.holdsWriting() ? known : new Conversation(channelId, this.data, tell, session);
    this.ofSession.set(session, kept.set(channelId, opened));
    screen.onDestroy(() => {
      if (kept.get(channelId) === opened && !opened.holdsWriting()) kept.delete(channelId);
    });
    return opened;
  }
}
