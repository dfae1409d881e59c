import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';

/**
 * Unsaved minutes whose form has led on to their tasks. A link to a home that still lives ends every page above it,
 * that form too: the next form of the same review takes them up.
 */
@Injectable({ providedIn: 'root' })
export class ReviewDrafts {
  private readonly odoo = inject(OdooProvider);

  private readonly drafts = new Map<string, object>();

  keep(id: number, values: object): void {
    this.drafts.set(this.keyOf(id), values);
  }

  take(id: number): object | undefined {
    const draft = this.drafts.get(this.keyOf(id));
    this.drafts.delete(this.keyOf(id));
    return draft;
  }

  private keyOf(id: number): string {
    return `${this.odoo.getContext().uid} ${id}`;
  }
}
