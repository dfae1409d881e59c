import { booleanAttribute, computed, Directive, inject, input, output, signal } from '@angular/core';
import { Router } from '@angular/router';
import type { Profile } from '@data/directory/profile-addresses';
import { inSteps } from '@ui/lists/in-steps';

/** Cards that are shown before "see more". */
const MAX_TO_SEE = 5;
/** Cards that fill a screen. */
const STEP = 2;

/**
 * A list of cards for the records that a screen hands in. A subclass tells where a record leads, and shows
 * `<card-frame [list]="this">` with its card.
 */
@Directive()
export abstract class CardList<T extends { id: number }> {
  private readonly router = inject(Router);

  readonly itemsList = input<readonly T[] | false | null | undefined>([]);
  /** The screen has read its records: that there are none may be told. */
  readonly hasLoadList = input(false, { transform: booleanAttribute });
  readonly showLoading = input(false, { transform: booleanAttribute });
  /** Shows the first cards only, until the user asks for the others. */
  readonly accordeon = input(false, { transform: booleanAttribute });
  /** The record whose profile is being opened. */
  readonly itemClicked = output<T>();

  private readonly all = computed(() => (this.itemsList() || []).filter(Boolean));
  readonly seeMore = signal(true);
  readonly canToggle = computed(() => this.accordeon() && this.all().length > MAX_TO_SEE);
  readonly items = computed(() => (this.canToggle() && this.seeMore() ? this.all().slice(0, MAX_TO_SEE) : this.all()));
  readonly drawn = inSteps(this.items, STEP);

  /** Nothing for a record that leads nowhere. */
  protected abstract profileOf(record: T): Profile | undefined;

  changeAccordeon(): void {
    this.seeMore.update((isShort) => !isShort);
  }

  /** The profile's pager gets the cards that lead to the same screen: there, another's id would name a stranger. */
  protected onClick_View(record: T): void {
    const [address, id] = this.profileOf(record) ?? [];
    if (!address || !id) return;
    this.itemClicked.emit(record);
    void this.router.navigateByUrl(address + id, { state: { itemsPages: this.pagesOf(address) } });
  }

  protected pagesOf(address: string): number[] {
    const profiles = this.items().map((item) => this.profileOf(item));
    return [...new Set(profiles.flatMap((profile) => (profile?.[0] === address && profile[1] ? [profile[1]] : [])))];
  }
}
