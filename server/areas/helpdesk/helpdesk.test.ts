/*
 * Runs the helpdesk rules inside the process, calling model methods as different users without a
 * server. The tests cover the numbering of tickets, the path of the buttons through states and
 * stages, and who may do what. Each starts from restored data, on which the fixed ids of users,
 * teams and stages rely.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { Application } from '../../application.ts';
import { callMethod } from '../../orm/calls.ts';
import { AccessError, UserError } from '../../orm/errors.ts';
import type { Value } from '../../orm/values.ts';
import { areas } from '../areas.ts';

const app = new Application({ pollSeconds: 1 }, areas);
/**
 * Lucia works in the helpdesk without managing it; Ana does neither.
 */
const [DEMO, ANA, LUCIA] = [2, 3, 5];
const TICKET = 'helpdesk.ticket';
beforeEach(() => app.restore());

/**
 * Runs the method as the given user in one atomic step of the store.
 */
const call = (uid: number, model: string, method: string, ...args: Value[]): Value =>
  app.store.atomic(() => callMethod(app.env(uid), model, method, args, {})) as Value;
const newTicket = () =>
  app.env(DEMO).record(TICKET, call(DEMO, TICKET, 'create', { name: 'Cold bread', team_id: 1 }) as number)!;

test('a new ticket is a draft of the own company with the next number, and needs a name and a team', () => {
  const [first, second] = [newTicket(), newTicket()];
  assert.deepEqual([first.get('state'), first.get('stage_id'), first.get('company_id')], ['draft', 1, 2]);
  // The number is text padded to five digits, so it is compared as a number below.
  assert.match(first.text('number'), /^\d{5}$/);
  assert.equal(Number(second.text('number')), Number(first.text('number')) + 1);
  assert.throws(() => call(DEMO, TICKET, 'create', { name: 'No team' }));
  assert.throws(() => call(DEMO, TICKET, 'create', { team_id: 1 }));
});

test('stage and closing time follow the buttons, none of which works twice', () => {
  const ticket = newTicket();
  // The order matters: each button starts from the state the row before it left. The closing time
  // is set by cancelling and closing, and emptied again by the step after cancelling.
  const walk: [method: string, state: string, stage: number, isClosed: boolean][] = [
    ['case_cancel', 'cancel', 8, true],
    ['case_reset', 'draft', 1, false],
    ['case_notify', 'open', 2, false],
    ['case_review', 'review', 6, false],
    ['case_close', 'close', 9, true],
    ['case_reopen', 'reopen', 3, false],
  ];
  for (const [method, ...expected] of walk) {
    call(LUCIA, TICKET, method, [ticket.id]);
    assert.deepEqual([ticket.get('state'), ticket.get('stage_id'), Boolean(ticket.get('date_closed'))], expected);
    // Pressing the same button again must fail, as the ticket has already left the states it
    // starts from.
    assert.throws(() => call(LUCIA, TICKET, method, [ticket.id]), UserError);
  }
});

test('people of the helpdesk take tickets, and only its managers keep teams', () => {
  const ticket = newTicket();
  call(LUCIA, TICKET, 'assign_ticket_to_self', [ticket.id]);
  assert.equal(ticket.get('user_id'), LUCIA);
  assert.throws(() => call(ANA, TICKET, 'assign_ticket_to_self', [ticket.id]), AccessError);
  assert.throws(() => call(ANA, TICKET, 'case_notify', [ticket.id]), AccessError);
  assert.throws(() => call(LUCIA, 'helpdesk.team', 'create', { name: 'Mine' }), AccessError);
});
