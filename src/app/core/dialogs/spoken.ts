import { Injectable, signal } from '@angular/core';

/** Long enough to be heard; who looks around later finds nothing stale. */
const STAYS_MS = 2000;

/** What the app tells those who hear it, and others see: the root component holds it in a live region that stays. */
@Injectable({ providedIn: 'root' })
export class Spoken {
  readonly lines = signal<readonly { id: number; text: string }[]>([]);
  private lastId = 0;

  /** Takes a text that is already translated, and the name of what it is about. The same once more is news again. */
  say(text: string, subject?: string | false): void {
    const line = { id: ++this.lastId, text: subject ? `${text}: ${subject}` : text };
    this.lines.update((lines) => [...lines, line]);
    setTimeout(() => this.lines.update((lines) => lines.filter((other) => other !== line)), STAYS_MS);
  }
}
