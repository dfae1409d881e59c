import type { OpeningState } from '@core/navigation/showing';
import type { DomainTerm } from '@core/server/types';
import type { TileLink } from '@ui/basics/tile-menu/tile';
import type { AdvancedFilterName } from '@ui/lists/list-toolbar/filter-page/advanced-filter';

/** What a directory screen shows around its cards. */
export interface DirectoryScreen {
  /** A translation key. */
  title: string;
  /** The button above the cards. */
  add?: TileLink;
  /** The sections of the advanced filter. */
  filters?: readonly AdvancedFilterName[];
  /** The field that the price range bounds. */
  price?: string;
  /** The term that an opener asks for with its state. */
  fixed?(state: OpeningState): DomainTerm | undefined;
}
