import type { TextKey } from '@core/i18n/text-key';
import type { TileLink } from '@ui/basics/tile-menu/tile';
import type { AdvancedFilterName } from '@ui/lists/list-toolbar/filter-page/advanced-filter';

/** What a directory screen shows around its cards. */
export interface DirectoryScreen {
  /** A translation key. */
  title: TextKey;
  /** The button above the cards. */
  add?: TileLink;
  /** The sections of the advanced filter. */
  filters?: readonly AdvancedFilterName[];
  /** The field that the price range bounds. */
  price?: string;
}
