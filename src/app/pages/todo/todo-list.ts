/*
 * Holds what the to-do lists share: the order rows they offer, the ids of two of those rows, and a
 * delete action built from a question and a store call.
 */
import type { TextKey } from '@core/i18n/text-key';
import type { RecordRow } from '@core/server/types';
import type { Action } from '@ui/basics/actions/action-runner';
import type { OrderRow } from '@ui/records/record-list/list-table';
import type { RecordList } from '@ui/records/record-list/record-list';

/** The orders that all three lists offer, each behind the same first term. */
export const orders = (first = ''): OrderRow[] => [
  [2, 'ORDER_NAME_AZ', `${first}name ASC`],
  [3, 'ORDER_NAME_ZA', `${first}name DESC`],
  [4, 'ORDER_DATE_AZ', `${first}create_date DESC`],
  [5, 'ORDER_DATE_ZA', `${first}create_date ASC`],
];
/**
 * Ends in a comma and a space because `orders` puts it straight before the next term:
 * `its_favorite DESC, name ASC`.
 */
export const FAVORITES_FIRST = 'its_favorite DESC, ';
export const MY_ORDER = 1;
/**
 * Has to equal the id of the `create_date DESC` row in `orders`.
 */
export const MOST_RECENT = 4;
export const myOrder: OrderRow = [MY_ORDER, 'COMUN_ORDER_MY_ORDER', ''];

/** Asks, deletes, and takes the row out. */
export const deletion = <T extends RecordRow & { name: string | false }>(
  list: Pick<RecordList<T>, 'remove'>,
  question: TextKey,
  store: (id: number) => Promise<unknown>,
): Action<T> => ({
  question,
  subject: ({ name }) => name || '',
  label: 'COMUN_BTN_REMOVE',
  destroys: true,
  // The row leaves the list only once `store` has resolved; a rejection skips `remove` and reaches
  // whoever runs the action.
  run: (row) => store(row.id).then(() => list.remove(row)),
});
