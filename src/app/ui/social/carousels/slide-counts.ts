import type { CardCounts } from '../cards/pieces/card-counts.component';

/** What the card of a business or an organization counts. */
export const SLIDE_COUNTS: CardCounts = [
  ['member_ids', 'PARTNER_TITLE', 'PARTNERS_TITLE'],
  ['product_ids', 'SERVICES_ADD_LABEL_SERVICE', 'MENU_ITEM_PRODUCTS'],
  ['event_ids', 'EVENT_TITLE', 'MENU_ITEM_EVENTS'],
];
