import { inject, Injectable } from '@angular/core';
import { OdooProvider } from '@core/server/odoo.provider';
import type { DirectoryChoices } from '@data/directory/directory-list';

/** What the user has set above each directory list. A look at another tab ends the list's page, but not this. */
@Injectable({ providedIn: 'root' })
export class KeptChoices {
  private readonly odoo = inject(OdooProvider);

  private readonly kept = new Map<string, Partial<DirectoryChoices>>();

  of(path: string): Partial<DirectoryChoices> {
    return this.kept.get(this.keyOf(path)) ?? {};
  }

  keep(path: string, { fixed: _, ...choices }: DirectoryChoices): void {
    this.kept.set(this.keyOf(path), choices);
  }

  private keyOf(path: string): string {
    return `${this.odoo.getContext().uid} ${path}`;
  }
}
