import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { CommunicationService } from '../messages/communication.service';
import { Phone } from '../phone/phone';
import { PushFacility } from '../phone/push';
import { OdooProvider } from '../server/odoo.provider';
import { UsersService } from '../session/users.service';
import { STORAGE_KEY_OBJECT_NOTIFICATIONTOKEN } from '../settings/keys';
import { LocalConfigProvider } from '../settings/local-config.provider';

/** Files the phone's push token with the signed-in user, and takes the notices. */
@Injectable({ providedIn: 'root' })
export class NotificationpushService {
  private readonly phone = inject(Phone);
  private readonly push = inject(PushFacility);
  private readonly settings = inject(LocalConfigProvider);
  private readonly odoo = inject(OdooProvider);
  private readonly users = inject(UsersService);
  private readonly communication = inject(CommunicationService);
  private readonly router = inject(Router);

  private isListening = false;

  /** Follows the notifications setting; runs after each sign-in and when the setting changes. */
  init(): void {
    if (!this.phone.isPhone) return;
    // The sign-in form stores the password later. Whoever was here before may have left without a line.
    if (!this.settings.isLogin()) void this.push.unregister();
    if (this.settings.getNotifications()) this.register().catch((error) => console.error(error));
    else void this.unregister();
  }

  async register(): Promise<void> {
    if (!(await this.push.requestPermission())) return console.info('Push notices were refused');
    if (!this.isListening) {
      this.isListening = true;
      await this.push.listen({
        registered: (token) => void this.registerUserToken(token),
        failed: () => void this.removeUserToken(),
        received: () => this.pushNotificationReceived(),
        tapped: (data) => this.pushNotificationActionPerformed(data),
      });
    }
    await this.push.register();
  }

  /** Gives the token back and withdraws it; resolves when the server has answered or the call has failed. */
  unregister(): Promise<void> {
    void this.push.unregister();
    return this.removeUserToken();
  }

  /** A token may come, or be renewed, after the notices were switched off. */
  async registerUserToken(token: string): Promise<void> {
    this.settings.setObject(STORAGE_KEY_OBJECT_NOTIFICATIONTOKEN, token);
    if (this.settings.getNotifications()) await this.sendToken(token, true);
  }

  removeUserToken(): Promise<void> {
    return this.sendToken(this.settings.getObject<string>(STORAGE_KEY_OBJECT_NOTIFICATIONTOKEN), false);
  }

  pushNotificationReceived(): void {
    this.communication.setChatEvents({ event: 'communication:poll_update' });
  }

  pushNotificationActionPerformed(data: { type?: unknown }): void {
    void this.router.navigateByUrl(data.type === 'comment' ? '/app/chat' : '/app/notifications');
  }

  private async sendToken(token: string | null, add: boolean): Promise<void> {
    const { session } = this.odoo;
    try {
      const user = await this.users.getUser();
      if (session.aborted) return;
      const kwargs = { token, lan: this.settings.getLang(), add };
      await this.odoo.callCreate('res.partner', 'set_token', [user.partner_id], kwargs);
    } catch (error) {
      console.error('Error on registration Token on server: ', JSON.stringify(error));
    }
  }
}
