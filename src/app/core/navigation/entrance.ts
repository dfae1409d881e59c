import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { CONFIG_PAGE_BACKEND_START, CONFIG_PAGE_LOGIN } from '../../../config';
import { LocalConfigProvider } from '../settings/local-config.provider';
import { pause } from '../tools/pause';
import { askedAddress, isStartPage } from './asked-address';
import { asRoot } from './directions';
import { isForeign, keptState, NavigatorService } from './navigator.service';

const RETRY_MS = 3000;

/** Opens the first screen of a stay: the one that the browser was asked for, else the start page. */
@Injectable({ providedIn: 'root' })
export class Entrance {
  private readonly router = inject(Router);
  private readonly navigator = inject(NavigatorService);
  private readonly settings = inject(LocalConfigProvider);

  /** Waits for the sign-in screen too, where the stored password is refused. */
  private asked = askedAddress();
  private readonly askedIn: unknown = history.state;
  /** Whose stay was interrupted. */
  private awaited?: string;

  /**
   * It takes the place of what is shown, and gets only what it has told itself before a reload. Who isn't signed in gets
   * the sign-in screen, and whose stay was interrupted goes on with it.
   */
  async open(): Promise<void> {
    const isAwaited = this.awaits(this.settings.getUser());
    this.awaited = undefined;
    if (isAwaited && this.navigator.returnBefore(CONFIG_PAGE_LOGIN)) return;
    this.navigator.clearHistory();
    const asked = this.settings.isLogin() && !isForeign(this.askedIn) && this.asked;
    const outcome = await this.show(asked || (this.settings.isLogin() ? CONFIG_PAGE_BACKEND_START : CONFIG_PAGE_LOGIN));
    if (!asked || outcome === 'overtaken') return;
    if (outcome === 'no screen') await this.show(CONFIG_PAGE_BACKEND_START);
    else if (!isStartPage(this.router.url)) this.putStartPageBehind();
  }

  /** The user has to sign in again, and finds all as it was left. Anybody else finds nothing of it. */
  interrupt(): void {
    this.awaited = this.nameOf(this.settings.getUser());
  }

  awaits(user: string): boolean {
    return this.awaited === this.nameOf(user);
  }

  /** Whether somebody's stay would end with the sign-in of this user. */
  awaitsAnother(user: string): boolean {
    return !!this.awaited && !this.awaits(user);
  }

  /** The address has served, or its user has left. */
  forgetAddress(): void {
    this.asked = undefined;
  }

  /** Two servers may each have a user of this name. */
  private nameOf(user: string): string {
    return `${user} ${this.settings.getServer()}`;
  }

  /** A screen whose code didn't come is asked for again, until there is this one or another. */
  private async show(address: string): Promise<'shown' | 'no screen' | 'overtaken'> {
    const before = this.router.lastSuccessfulNavigation();
    try {
      const state = { kept: keptState() };
      const isShown = await this.router.navigateByUrl(address, { ...asRoot, replaceUrl: true, state });
      if (this.router.currentNavigation()) return 'overtaken';
      return isShown ? 'shown' : 'no screen';
    } catch {
      await pause(RETRY_MS);
      return this.router.lastSuccessfulNavigation() === before ? this.show(address) : 'overtaken';
    }
  }

  /** For the app's back button and the browser's alike, without opening it. */
  private putStartPageBehind(): void {
    const start = this.navigator.startOfScreen();
    this.navigator.beginWith(start);
    const [state, address] = [history.state as unknown, location.href];
    // The kit tells a return by a lower number than the shown page's.
    history.replaceState({ navigationId: -1 }, '', start);
    history.pushState(state, '', address);
  }
}
