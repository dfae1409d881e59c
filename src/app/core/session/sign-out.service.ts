import { inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { CONFIG_PAGE_LOGIN } from '../../../config';
import { asRoot } from '../navigation/directions';
import { Entrance } from '../navigation/entrance';
import { SideMenuControl } from '../navigation/side-menu-control';
import { AppBadge } from '../phone/badge';
import { NotificationpushService } from '../push/notificationpush.service';
import { OdooProvider } from '../server/odoo.provider';
import { STORAGE_KEY_LEAVING } from '../settings/keys';
import { LocalConfigProvider } from '../settings/local-config.provider';
import { pause } from '../tools/pause';

/** A dead line must not keep anyone signed in. */
const SIGN_OUT_LIMIT_MS = 5000;
/** The part of that time which the push withdrawal may take. */
const WITHDRAWAL_LIMIT_MS = 3000;

/** Ends the user's stay, on the device and on the server. */
@Injectable({ providedIn: 'root' })
export class SignOutService {
  private readonly router = inject(Router);
  private readonly entrance = inject(Entrance);
  private readonly menu = inject(SideMenuControl);
  private readonly settings = inject(LocalConfigProvider);
  private readonly push = inject(NotificationpushService);
  private readonly odoo = inject(OdooProvider);
  private readonly badge = inject(AppBadge);

  /** The sign-in form waits for its end, or the end of this session would clear the next one. */
  readonly running = signal(false);

  async signOut(): Promise<void> {
    if (this.running()) return;
    this.running.set(true);
    this.settings.setFlag(STORAGE_KEY_LEAVING, true);
    void this.settings.setPass('');
    this.entrance.forgetAddress();
    this.menu.enabled.set(false);
    void this.router.navigateByUrl(CONFIG_PAGE_LOGIN, asRoot);
    this.menu.close();
    await this.tellServer();
    this.odoo.logout();
    void this.badge.set(0);
    this.running.set(false);
  }

  /** What is unanswered at the end is given up: later it would end the next user's session. */
  private async tellServer(): Promise<void> {
    const end = new AbortController();
    const timer = setTimeout(() => end.abort(), SIGN_OUT_LIMIT_MS);
    // The withdrawal needs the session and the cached user record, which the rest takes away.
    await Promise.race([this.push.unregister(), pause(WITHDRAWAL_LIMIT_MS)]);
    await this.odoo.destroySession(end.signal);
    clearTimeout(timer);
  }
}
