import type { OrderRow } from '@ui/records/record-list/list-table';

/** The ways to sort leads and opportunities. */
export const pipelineOrders: readonly OrderRow[] = [
  [1, 'CRM_COMUN_MORERECENT', 'create_date DESC'],
  [2, 'CRM_COMUN_LESSRECENT', 'create_date ASC'],
  [3, ['CRM_COMUN_NAME', 'COMUN_ORDER_AZ'], 'name ASC'],
  [4, ['CRM_COMUN_NAME', 'COMUN_ORDER_ZA'], 'name DESC'],
  [5, ['CRM_COMUN_CLIENT', 'COMUN_ORDER_AZ'], 'partner_id ASC'],
  [6, ['CRM_COMUN_CLIENT', 'COMUN_ORDER_ZA'], 'partner_id DESC'],
  [7, 'CRM_COMUN_MORE_PROBABILITY', 'probability DESC'],
  [8, 'CRM_COMUN_LESS_PROBABILITY', 'probability ASC'],
  [9, 'CRM_COMUN_MORE_REVENUE', 'planned_revenue DESC'],
  [10, 'CRM_COMUN_LESS_REVENUE', 'planned_revenue ASC'],
];
