import type { TextKey } from '@core/i18n/text-key';
import type { Domain } from '@core/server/types';
import type { OrderRow } from '@ui/records/record-list/list-table';

/** The ways to sort orders; `partner` is the key of the word for their customer or vendor. */
export const orderSorts = (partner: TextKey): OrderRow[] => [
  [1, 'CRM_COMUN_MORERECENT', 'date_order DESC'],
  [2, 'CRM_COMUN_LESSRECENT', 'date_order ASC'],
  [3, ['CRM_COMUN_NAME', 'COMUN_ORDER_AZ'], 'name ASC'],
  [4, ['CRM_COMUN_NAME', 'COMUN_ORDER_ZA'], 'name DESC'],
  [5, [partner, 'COMUN_ORDER_AZ'], 'partner_id ASC'],
  [6, [partner, 'COMUN_ORDER_ZA'], 'partner_id DESC'],
  [9, ['COMUN_ORDER_MORE', 'COMUN_TOTAL'], 'amount_total DESC'],
  [10, ['COMUN_ORDER_LESS', 'COMUN_TOTAL'], 'amount_total ASC'],
];

/**
 * The orders of the product or partner that opened the list. They stand in place of the list's own states. Lines hold
 * variants, whose ids are not those of their products.
 */
export function ordersOf(confirmed: string, client?: number, product?: number): Domain | undefined {
  if (client) return [['partner_id', 'child_of', client]];
  if (!product) return undefined;
  return [
    ['state', 'in', [confirmed, 'done']],
    ['product_id.product_tmpl_id', 'in', [product]],
  ];
}
