import { signal } from '@angular/core';
import type { IdNamePair } from '@core/server/types';

/** What was typed into a new message; it outlives a composer that was closed without sending. */
export class MessageDraft {
  /** Undefined until the user or the server chose somebody. */
  readonly partnerids = signal<IdNamePair[] | undefined>(undefined);
  /** Undefined until the user typed one or the server proposed one. */
  readonly subject = signal<string | undefined>(undefined);
  readonly body = signal('');
}
