import { Directive, inject, type Signal } from '@angular/core';
import { Router } from '@angular/router';
import type { Profile } from '@data/directory/profile-addresses';

/** Records that are shown together as cards, each of which leads to its profile. */
@Directive()
export abstract class LeadingCards<T extends { id: number }> {
  protected readonly router = inject(Router);

  /** Those that are shown. */
  abstract readonly items: Signal<readonly T[]>;

  /** Nothing for a record that leads nowhere. */
  protected abstract profileOf(record: T): Profile | undefined;

  /** The profile's pager gets the cards that lead to the same screen: there, another's id would name a stranger. */
  protected openProfile([address, id]: Profile): void {
    void this.router.navigateByUrl(address + id, { state: { itemsPages: this.pagesOf(address) } });
  }

  protected pagesOf(address: string): number[] {
    const profiles = this.items().map((item) => this.profileOf(item));
    return [...new Set(profiles.flatMap((profile) => (profile?.[0] === address && profile[1] ? [profile[1]] : [])))];
  }
}
