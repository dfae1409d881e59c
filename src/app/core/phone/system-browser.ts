import { inject, Injectable } from '@angular/core';
import { Phone } from './phone';

/** Opens web pages outside the app. */
@Injectable({ providedIn: 'root' })
export class SystemBrowser {
  private readonly phone = inject(Phone);

  /** Takes a whole web address; never rejects. */
  open(address: string): Promise<void> {
    return this.phone.tell(
      { kind: 'browser', address },
      async () => (await import('@capacitor/browser')).Browser.open({ url: address }),
      () => window.open(address, '_blank', 'noopener'),
    );
  }
}
