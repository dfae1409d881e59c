import { Injectable } from '@angular/core';
import { RunningTrial, type Leaving, type PhoneTrial } from './phone-trial';

export type PlatformName = 'android' | 'ios' | 'web';

/** The native shell puts `Capacitor` on the page before its scripts run; a test may put `velquinPhone` there. */
const page = globalThis as { Capacitor?: { getPlatform?(): PlatformName }; velquinPhone?: PhoneTrial };

export const platformName = (): PlatformName => page.velquinPhone?.platform ?? page.Capacitor?.getPlatform?.() ?? 'web';

/** Tells what the app runs on, and hands what it asks of the phone to the native plugin or to the browser. */
@Injectable({ providedIn: 'root' })
export class Phone {
  /** Set only while a test plays the phone. */
  readonly trial = page.velquinPhone && new RunningTrial(page.velquinPhone);
  readonly platform = platformName();
  readonly isPhone: boolean = this.platform !== 'web';

  /** Hands something over that leaves the app. Rejects when the phone can't take it. */
  async handOver(what: Leaving, native: () => Promise<unknown>, browser: () => unknown): Promise<void> {
    if (this.trial) this.trial.note(what);
    else await (this.isPhone ? native() : browser());
  }

  /** The same for what nobody waits for: a failure only shows in the console. */
  tell(what: Leaving, native: () => Promise<unknown>, browser: () => unknown): Promise<void> {
    return this.handOver(what, native, browser).catch((error: unknown) => console.error(`Phone, ${what.kind}:`, error));
  }

  /** Asks for something that comes back: a picture, a scanned text. A test answers in the browser's form. */
  async ask<T>(what: Leaving, native: () => Promise<T>, browser: () => T | Promise<T>): Promise<T> {
    this.trial?.note(what);
    return this.isPhone && !this.trial ? native() : browser();
  }
}
