import { inject, Injectable, signal } from '@angular/core';
import { AppShell } from '../phone/app-shell';
import { DateTool } from './date-tool';

const MINUTE_MS = 60_000;

/** The present minute, for what is shown and must change with it. */
@Injectable({ providedIn: 'root' })
export class Clock {
  private readonly minute = signal('');
  /** UTC, in the server's form. */
  readonly now = this.minute.asReadonly();

  constructor() {
    const tick = () => {
      this.minute.set(DateTool.getThisDayUtc());
      setTimeout(tick, MINUTE_MS);
    };
    tick();
    // Timers stand still while the phone sleeps.
    inject(AppShell).seenAgain.subscribe(() => this.minute.set(DateTool.getThisDayUtc()));
  }
}
