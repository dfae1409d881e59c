import { Injectable, signal } from '@angular/core';

/** What the app tells those who hear it, and others see: the root component holds it in a live region that stays. */
@Injectable({ providedIn: 'root' })
export class Spoken {
  readonly text = signal('');
}
