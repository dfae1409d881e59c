import { Directive, inject, type Signal } from '@angular/core';
import { Router } from '@angular/router';
import type { Profile } from '@data/directory/profile-addresses';

/** Records that are shown together as cards, each of which leads to its profile. */
@Directive()
export abstract class LeadingCards<T extends { id: number }> {
  protected readonly router = inject(Router);

  /** Those that are shown. */
  abstract readonly items: Signal<readonly T[]>;

  /** The address up to the id of the record that a card shows; without one, cards lead nowhere. */
  protected readonly profiles?: string;

  /** The profile's pager gets the cards that lead to the same screen: there, another's id would name a stranger. */
  openRecord(record: T): void {
    const [address, id] = this.profileOf(record) ?? [];
    if (address && id) void this.router.navigateByUrl(address + id, { state: { itemsPages: this.pagesOf(address) } });
  }

  protected profileOf({ id }: T): Profile | undefined {
    return this.profiles ? [this.profiles, id] : undefined;
  }

  protected pagesOf(address: string): number[] {
    const profiles = this.items().map((item) => this.profileOf(item));
    return [...new Set(profiles.flatMap((profile) => (profile?.[0] === address && profile[1] ? [profile[1]] : [])))];
  }
}
