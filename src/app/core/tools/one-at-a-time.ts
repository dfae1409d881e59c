import { signal } from '@angular/core';

/**
 * Lets one save, payment, post or workflow action run at a time: a second tap does nothing.
 *
 *     protected readonly saving = new OneAtATime();
 *     save = () => this.saving.run(async () => ...);      // [disabled]="saving.busy()"
 */
export class OneAtATime {
  private readonly running = signal(false);
  readonly busy = this.running.asReadonly();

  /** Ends as the action does, or with nothing where another one still runs. */
  async run<T>(action: () => Promise<T>): Promise<T | undefined> {
    if (this.running()) return undefined;
    this.running.set(true);
    try {
      return await action();
    } finally {
      this.running.set(false);
    }
  }
}
