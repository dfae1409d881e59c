import { inject, Injectable } from '@angular/core';
import { Phone } from './phone';

/** Hands "mailto:" and "tel:" addresses to the mail client and the dialler. */
@Injectable({ providedIn: 'root' })
export class SystemLinks {
  private readonly phone = inject(Phone);

  /** Never rejects, also where no app takes the address. */
  open(address: string): Promise<void> {
    return this.phone.tell(
      { kind: 'link', address },
      async () => (await import('./native-link')).openInApp(address),
      () => window.location.assign(address),
    );
  }
}
