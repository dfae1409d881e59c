/*
 * Checks which methods TICKET_STEPS offers in every state that its steps name, in one unknown
 * state and in none.
 */
import { expect, it } from 'vitest';
import { TICKET_STEPS } from './ticket-workflow';

// The rows with null and undefined show that taking a ticket needs a definite false.
it.each<[state: string | false, isMine: boolean | null | undefined, methods: string]>([
  ['draft', false, 'assign_ticket_to_self case_notify case_cancel case_review'],
  ['open', true, 'case_review case_close'],
  ['reopen', null, 'case_cancel case_review case_close'],
  ['resend', undefined, 'case_review case_close'],
  ['develop', true, 'case_review case_close'],
  ['review', true, 'case_close'],
  ['testing', true, 'case_close'],
  ['cancel', true, 'case_reset'],
  ['close', false, 'assign_ticket_to_self case_reopen'],
  ['waiting', true, ''],
  [false, false, 'assign_ticket_to_self'],
])("a ticket in state %s, the user's own: %s, offers %s", (state, its_assign_user_logged, methods) => {
  const offered = TICKET_STEPS.filter(({ when }) => when({ state, its_assign_user_logged }));
  // Joined into one text, so the order of the buttons is checked as well as their choice; an empty
  // text means none.
  expect(offered.map(({ method }) => method).join(' ')).toBe(methods);
});
