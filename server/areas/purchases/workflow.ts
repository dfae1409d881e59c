/*
 * Declares the buttons that move a purchase order between its states. Each entry lists the states
 * it may start from; confirm chooses the target state itself, so its entry has a run and no fixed
 * target.
 */
import { now } from '../../orm/dates.ts';
import type { Method } from '../../orm/declaration.ts';
import type { Rec } from '../../orm/record.ts';
import { button } from '../../orm/workflow.ts';
import { refuseWhileInvoiced, WRONG_STATE as refusal } from '../sales/order-rules.ts';

/** Above this total only a manager's confirmation counts. */
const APPROVAL_LIMIT = 5000;

function confirm(order: Rec): void {
  // The limit itself still passes: 5000 is confirmed whoever presses the button, while 5000.01
  // waits as 'to approve' unless the user holds the manager group.
  const isApproved =
    order.number('amount_total') <= APPROVAL_LIMIT || order.env.holds('purchase.group_purchase_manager');
  order.set(isApproved ? { state: 'purchase', date_approve: now() } : { state: 'to approve' });
}

/** The steps from a request for quotation to the locked order. */
export const purchaseMethods: Record<string, Method> = {
  button_confirm: button({ from: 'draft sent', refusal, run: confirm }),
  button_cancel: button({
    from: ['draft', 'sent', 'to approve', 'purchase'],
    to: 'cancel',
    refusal,
    run: refuseWhileInvoiced,
  }),
  button_draft: button({ from: 'cancel', to: 'draft', refusal }),
  button_done: button({ from: 'purchase', to: 'done', refusal }),
  button_unlock: button({ from: 'done', to: 'purchase', refusal }),
};
