import type { TextKey } from '@core/i18n/text-key';
import { codeTone } from '../code-tone';
import type { Ticket } from './helpdesk.models';

type Standing = Pick<Ticket, 'state' | 'its_assign_user_logged'>;

/** A button of a ticket: its label, the server's method, and when it is offered. */
export interface TicketStep {
  label: TextKey;
  method: string;
  when: (ticket: Standing) => boolean;
}

const step = (label: TextKey, method: string, states: string): TicketStep => ({
  label,
  method,
  when: ({ state }) => states.split(' ').includes(state || ''),
});

export const TICKET_STEPS: readonly TicketStep[] = [
  {
    label: 'HELPDESK_BTN_TAKEIT',
    method: 'assign_ticket_to_self',
    // A server that doesn't tell whose it is offers it to nobody.
    when: (ticket) => ticket.its_assign_user_logged === false,
  },
  step('HELPDESK_BTN_NOTIFY', 'case_notify', 'draft'),
  step('COMUN_BTN_CANCEL', 'case_cancel', 'draft reopen'),
  step('HELPDESK_BTN_TODRAFT', 'case_reset', 'cancel'),
  step('HELPDESK_BTN_REVIEW', 'case_review', 'draft reopen open resend develop'),
  step('HELPDESK_BTN_REOPEN', 'case_reopen', 'close'),
  step('HELPDESK_BTN_CLOSED', 'case_close', 'reopen open resend review develop testing'),
];

/** The colour of a ticket's badge, by its state: the stages and their ids are each company's own. */
export const ticketTone = codeTone({
  waiting: ['draft'],
  underWay: ['open', 'reopen', 'resend', 'develop', 'review', 'testing'],
  settled: ['close'],
  failed: ['cancel'],
});
