import { computed, Directive, input } from '@angular/core';
import type { TextKey } from '@core/i18n/text-key';
import type { SocialKind, SocialRecord } from '@data/directory/social-actions.service';
import type { IconName } from '@ui/basics/icon/icons';
import { LeadingCards } from '../cards/frame/leading-cards';

/** What differs between the carousels, beside their cards. */
export interface CarouselTable {
  /** A translation key. */
  title: TextKey;
  /** Of the tile that leads to the list. */
  icon: IconName;
  listAddress: string;
  /** Cards without it have no votes. */
  votes?: SocialKind;
}

/** Cards in a carousel. */
const MAX_TO_SEE = 5;

/**
 * A row of the home screen. A subclass gives the table, tells where they lead, and shows
 * `<carousel-frame [carousel]="this">` with its card.
 */
@Directive()
export abstract class Carousel<T extends SocialRecord> extends LeadingCards<T> {
  readonly itemsList = input<readonly T[]>([]);
  /** How many of the kind the server has. */
  readonly itemsCount = input<number>();

  abstract readonly table: CarouselTable;
  readonly items = computed(() => this.itemsList().slice(0, MAX_TO_SEE));
  readonly hasMore = computed(() => (this.itemsCount() ?? 0) > this.items().length);

  openList(): void {
    void this.router.navigateByUrl(this.table.listAddress);
  }
}
