/*
 * Runs eventStatus against an event from 15 to 17, at its exact limits and around them, with
 * registrations of the user and of a stranger.
 */
import { expect, it } from 'vitest';
import { eventStatus } from './event-status';

const ME = 40;

it.each([
  // now, whose registration, its state, status
  ['14:59:59', 41, 'open', 'COMINGSOON'],
  ['14:59:59', ME, 'draft', 'IWILLATTEND'],
  ['15:00:00', ME, 'open', 'COMINGSOON'],
  ['15:00:01', ME, 'cancel', 'INPROCESS'],
  ['16:00:00', ME, 'done', 'INPROCESS'],
  ['16:00:00', ME, 'open', 'IWILLATTEND'],
  ['17:00:01', ME, 'open', 'COMPLETED'],
])('at %s, with a registration of %i that is %s, an event of 15 to 17 is %s', (time, partner, state, label) => {
  // The open registration without a partner stands in every row, so it must never count as the
  // user's.
  const event = {
    date_begin: '2030-01-01 15:00:00',
    date_end: '2030-01-01 17:00:00',
    registration_ids: [
      { id: 1, partner_id: false as const, state: 'open' },
      { id: 2, partner_id: [partner, 'Ana'] as [number, string], state },
    ],
  };
  expect(eventStatus(event, ME, `2030-01-01 ${time}`).label).toBe(`EVENT_LABEL_STATUS_${label}`);
  // Without a partner id no registration can match, whatever its state.
  expect(eventStatus(event, undefined, `2030-01-01 ${time}`).label).not.toContain('ATTEND');
});
