import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import type { ChannelInfo } from '@core/messages/communication.service';
import { NavigatorService } from '@core/navigation/navigator.service';
import { OdooProvider } from '@core/server/odoo.provider';
import { chatAddress, chatContext } from './messaging.models';

interface Opening {
  /** A failure shows no dialog. */
  silent?: boolean;
  /** The chat takes the place of the screen that opens it. */
  replaceUrl?: boolean;
}

/** Opens the direct chat with a partner from any screen. */
@Injectable({ providedIn: 'root' })
export class DirectChatService {
  private readonly odoo = inject(OdooProvider);
  private readonly loading = inject(LoadingService);
  private readonly navigator = inject(NavigatorService);
  private readonly router = inject(Router);

  /** Tells whether an opening is under way and its screen still waits for it; one that was left blocks no other. */
  private isAwaited?: () => boolean;

  /** The server makes a chat where there is none. A further tap on the way does nothing. */
  async launchDirectChat(partnerId: number, backUrl?: string, { silent, replaceUrl }: Opening = {}): Promise<void> {
    if (this.isAwaited?.()) return;
    const isStillHere = (this.isAwaited = this.navigator.here());
    try {
      const data = await this.chatWith(partnerId);
      if (!isStillHere()) return;
      await this.router.navigateByUrl(chatAddress(data), { state: { data, ...(backUrl && { backUrl }) }, replaceUrl });
    } catch (error) {
      if (silent) console.error(error);
      else this.loading.showError(error);
    } finally {
      if (this.isAwaited === isStillHere) this.isAwaited = undefined;
    }
  }

  private async chatWith(partnerId: number): Promise<ChannelInfo> {
    const kwargs = { context: chatContext() };
    const args = [[partnerId]];
    const chat = await this.odoo.call<ChannelInfo | false>('mail.channel', 'channel_get_and_minimize', args, kwargs);
    if (!chat) throw new Error('The server opened no chat.');
    return chat;
  }
}
