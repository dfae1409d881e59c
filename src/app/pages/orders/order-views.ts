import type { TextKey } from '@core/i18n/text-key';
import type { OdooProvider } from '@core/server/odoo.provider';
import type { Order } from '@data/erp/orders.models';
import type { SumRow } from '@ui/basics/sums/sums.component';
import type { RecordAction } from '@ui/records/record-view/view-table';

/** A step of a workflow: its label, the server's method, and the states that offer it. */
export type Step = readonly [label: TextKey, method: string, from: readonly string[]];

/** The server takes these steps as model calls, not as buttons. */
export const workflowAction = (
  odoo: OdooProvider,
  model: string,
  [label, method, from]: Step,
): RecordAction<Order> => ({
  label,
  when: ({ state }) => from.includes(state),
  run: ({ id }) => odoo.call(model, method, [[id]]),
});

/** The bar under the lines; `more` stands before the total. */
export const orderSums = (order: Order, ...more: SumRow[]): SumRow[] => [
  ['CRM_AMOUNTUNTAXE', order.amount_untaxed || 0],
  ['CRM_SALE_ORDENLINE_TAX', order.amount_tax || 0],
  ...more,
  ['COMUN_TOTAL', order.amount_total || 0, 'total'],
];
