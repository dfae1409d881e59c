import { inject, Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { Phone } from './phone';

/** The native shell around the app: links that open it, the back key, its frame and its end. */
@Injectable({ providedIn: 'root' })
export class AppShell {
  private readonly phone = inject(Phone);

  private readonly looks = new Subject<void>();
  /** The app is seen again: others were in front of it, or its tab was behind another. */
  readonly seenAgain = this.looks.asObservable();

  constructor() {
    this.followSight();
    // Android's back key reaches the page, and there the component kit's `Platform.backButton`, only while the plugin
    // has a listener for it; else the key steps back in the web view's history.
    if (this.phone.platform === 'android' && !this.phone.trial) {
      void import('@capacitor/app').then(({ App }) => App.addListener('backButton', () => undefined));
    }
  }

  /** Ends the app; a browser keeps the page. */
  exit(): Promise<void> {
    return this.phone.tell(
      { kind: 'exit' },
      async () => (await import('@capacitor/app')).App.exitApp(),
      () => undefined,
    );
  }

  /** Calls `open` with the address of each link that opens the app, the one that started it included. */
  onLink(open: (address: string) => void): void {
    const { trial, isPhone } = this.phone;
    if (trial) trial.listen('openLink', open);
    else if (isPhone)
      void import('@capacitor/app').then(({ App }) => App.addListener('appUrlOpen', ({ url }) => open(url)));
  }

  /** The splash screen stays until this is called. */
  hideSplash(): Promise<void> {
    return this.phone.tell(
      { kind: 'splash-hidden' },
      async () => (await import('@capacitor/splash-screen')).SplashScreen.hide(),
      () => undefined,
    );
  }

  /** Light signs on a bar of this colour ("#rrggbb"). */
  setStatusBar(color: string): Promise<void> {
    return this.phone.tell(
      { kind: 'status-bar', color },
      async () => {
        const { StatusBar, Style } = await import('@capacitor/status-bar');
        await StatusBar.setStyle({ style: Style.Dark });
        await StatusBar.setBackgroundColor({ color });
      },
      () => undefined,
    );
  }

  private followSight(): void {
    if (this.phone.isPhone && !this.phone.trial) {
      let wasAway = false;
      const follow = ({ isActive }: { isActive: boolean }) => {
        if (isActive && wasAway) this.looks.next();
        wasAway = !isActive;
      };
      void import('@capacitor/app').then(({ App }) => App.addListener('appStateChange', follow));
    } else {
      document.addEventListener('visibilitychange', () => document.hidden || this.looks.next());
    }
  }
}
