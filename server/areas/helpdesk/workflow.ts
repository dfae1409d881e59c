/*
 * Builds the button methods of a ticket. Each step names the states it may start from and the one
 * it leads to, and its run writes the matching stage; assigning a ticket merely writes the
 * caller's user.
 */
import { now } from '../../orm/dates.ts';
import type { Method } from '../../orm/declaration.ts';
import { button } from '../../orm/workflow.ts';

/** The stage of each state to which a button leads. */
export const STAGES = { draft: 1, open: 2, reopen: 3, review: 6, cancel: 8, close: 9 };

const step = (from: string, to: keyof typeof STAGES): Method =>
  button({
    from,
    to,
    refusal: {
      es: 'Este paso no es posible en el estado actual del ticket.',
      en: "This step is not possible in the ticket's present state.",
      zh: '該工單的當前狀態不允許此步驟。',
    },
    run: ({ env, model, id }) => {
      // Whether a step closes the ticket is read from the stage record. A stage that is not found
      // or has no is_close clears the date, so reopening can wipe it.
      const isClosed = env.record('helpdesk.stage', STAGES[to])?.get('is_close');
      return model.write(id, { stage_id: STAGES[to], date_closed: isClosed ? now() : false });
    },
  });

export const ticketButtons: Record<string, Method> = {
  assign_ticket_to_self: ({ env, model, args }) => model.write(args[0], { user_id: env.uid }),
  case_notify: step('draft', 'open'),
  case_cancel: step('draft reopen', 'cancel'),
  case_reset: step('cancel', 'draft'),
  case_review: step('draft reopen open resend develop', 'review'),
  case_reopen: step('close', 'reopen'),
  case_close: step('reopen open resend review develop testing', 'close'),
};
