import { booleanAttribute, computed, DestroyRef, Directive, inject, input, output, signal } from '@angular/core';
import { readAt } from '@data/live-record';
import { inSteps } from '@ui/lists/in-steps';
import { CardPagesComponent } from './card-pages.component';
import { LeadingCards } from './leading-cards';

/** Cards that are shown before "see more". */
const MAX_TO_SEE = 5;
/** Cards that fill a screen. */
const STEP = 2;

/**
 * A list of cards for the records that a screen hands in. A subclass tells where they lead, and shows
 * `<card-frame [list]="this">` with its card.
 */
@Directive()
export abstract class CardList<T extends { id: number }> extends LeadingCards<T> {
  readonly itemsList = input<readonly T[] | false | null | undefined>([]);
  /** The screen has read its records: that there are none may be told. */
  readonly hasLoadList = input(false, { transform: booleanAttribute });
  readonly showLoading = input(false, { transform: booleanAttribute });
  /** Shows the first cards only, until the user asks for the others. */
  readonly accordeon = input(false, { transform: booleanAttribute });
  /** The record whose profile is being opened. */
  readonly itemClicked = output<T>();

  private readonly all = computed(() => (this.itemsList() || []).filter((record) => record && readAt(record)));
  readonly seeMore = signal(true);
  readonly canToggle = computed(() => this.accordeon() && this.all().length > MAX_TO_SEE);
  readonly items = computed(() => (this.canToggle() && this.seeMore() ? this.all().slice(0, MAX_TO_SEE) : this.all()));
  readonly drawn = inSteps(this.items, STEP);

  constructor() {
    super();
    const leave = inject(CardPagesComponent, { optional: true })?.follow(this.drawn.isWhole);
    if (leave) inject(DestroyRef).onDestroy(leave);
  }

  changeAccordeon(): void {
    this.seeMore.update((isShort) => !isShort);
  }

  protected onClick_View(record: T): void {
    this.itemClicked.emit(record);
    this.openRecord(record);
  }
}
