import { inject, Injectable, signal } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import type { IdNamePair } from '@core/server/types';

/** What the user put into a new message; undefined where the server's proposal stands. */
export class MessageDraft {
  readonly partnerids = signal<IdNamePair[] | undefined>(undefined);
  readonly subject = signal<string | undefined>(undefined);
  readonly body = signal('');
}

/** Keeps an unsent message for its record and its writer, wherever the user goes meanwhile. */
@Injectable({ providedIn: 'root' })
export class MessageDrafts {
  private readonly odoo = inject(OdooProvider);
  private readonly drafts = new Map<string, MessageDraft>();

  of(model: string, id: number): MessageDraft {
    const key = this.keyOf(model, id);
    const draft = this.drafts.get(key) ?? new MessageDraft();
    this.drafts.set(key, draft);
    return draft;
  }

  forget(model: string, id: number): void {
    this.drafts.delete(this.keyOf(model, id));
  }

  private keyOf(model: string, id: number): string {
    return [this.odoo.getContext().uid, model, id].join();
  }
}
