import { inject, Injectable } from '@angular/core';
import { Phone } from './phone';

/** The number on the app's icon. */
@Injectable({ providedIn: 'root' })
export class AppBadge {
  private readonly phone = inject(Phone);

  /** 0 takes the number away. Never rejects: not every phone shows one. */
  set(count: number): Promise<void> {
    return this.phone.tell(
      { kind: 'badge', count },
      async () => (await import('@capawesome/capacitor-badge')).Badge.set({ count }),
      () => navigator.setAppBadge?.(count),
    );
  }
}
