import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';

/**
 * What is written to others outlives its box, its sheet and its screen until it is sent, as do the settings of a list.
 * The next user finds none.
 */
@Injectable({ providedIn: 'root' })
export class Drafts {
  private readonly odoo = inject(OdooProvider);

  private readonly ofSession = new WeakMap<AbortSignal, Map<string, unknown>>();

  /** The draft of this name, begun where there is none. */
  of<Draft>(name: string, begin: () => Draft): Draft {
    const { session } = this.odoo;
    const drafts = this.ofSession.get(session) ?? new Map<string, unknown>();
    if (!drafts.has(name)) this.ofSession.set(session, drafts.set(name, begin()));
    return drafts.get(name) as Draft;
  }

  forget(name: string): void {
    this.ofSession.get(this.odoo.session)?.delete(name);
  }
}
