import type { CardCounts } from '../cards/pieces/card-counts.component';

/** What the card of a business or an organization counts. */
export const SLIDE_COUNTS: CardCounts = [
  ['member_ids', 'PARTNERS_TITLE'],
  ['product_ids', 'MENU_ITEM_PRODUCTS'],
  ['event_ids', 'MENU_ITEM_EVENTS'],
];
