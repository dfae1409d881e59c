/*
 * Finds the conversation of a channel in the drafts under a name made from its id, or has one
 * begun there. Its failures go to the error dialog, unless the session has been aborted.
 */
import { inject, Injectable } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { OdooProvider } from '@core/server/odoo.provider';
import { Drafts } from '../drafts';
import { Conversation } from './conversation';
import { MessagingDataService } from './messaging-data.service';

/** Opens conversations. One that holds a draft, or a post that didn't go out, goes on as it was left. */
@Injectable({ providedIn: 'root' })
export class ConversationsService {
  private readonly odoo = inject(OdooProvider);
  private readonly data = inject(MessagingDataService);
  private readonly loading = inject(LoadingService);
  private readonly drafts = inject(Drafts);

  open(channelId: number): Conversation {
    // Read once, so that the failure check and the conversation hold the same signal, whatever the
    // provider holds later.
    const { session } = this.odoo;
    const tell = (failure: unknown) => session.aborted || this.loading.showError(failure);
    const name = `chat ${channelId}`;
    const begin = () => new Conversation(channelId, this.data, tell, session);
    // Without this, a conversation with nothing written in it would be handed out again as it was.
    if (!this.drafts.of(name, begin).holdsWriting()) this.drafts.forget(name);
    return this.drafts.of(name, begin);
  }
}
