import { inject, Injectable } from '@angular/core';
import { Phone } from './phone';

/** Opens web pages outside the app: in the phone's browser, or in the app that answers for the address. */
@Injectable({ providedIn: 'root' })
export class SystemBrowser {
  private readonly phone = inject(Phone);

  /** Takes a whole web address; never rejects. */
  open(address: string): Promise<void> {
    return this.phone.tell(
      { kind: 'browser', address },
      async () => (await import('./native-link')).openInApp(address),
      () => window.open(address, '_blank', 'noopener'),
    );
  }
}
