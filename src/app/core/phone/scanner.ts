import { inject, Injectable, Injector } from '@angular/core';
import { Phone } from './phone';

/** Reads QR codes with the camera; in a browser the user types what the code holds. */
@Injectable({ providedIn: 'root' })
export class Scanner {
  private readonly phone = inject(Phone);
  private readonly injector = inject(Injector);

  /** The code's text, empty when the user cancelled. Rejects when the camera fails or is refused. */
  scan(): Promise<string> {
    return this.phone.ask(
      { kind: 'scan' },
      async () => (await import('./native-scanner')).nativeScan(),
      async () => (await import('./typed-answer')).typedAnswer(this.injector, 'COMUN_QR_CODE'),
    );
  }
}
