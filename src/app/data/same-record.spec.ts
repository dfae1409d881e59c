import { expect, it } from 'vitest';
import { isSameRecord } from './same-record';

const read = {
  id: 1,
  state: 'draft',
  amount_total: 345.6,
  partner_id: [3, 'Ana'],
  order_line: [7, 8],
  ids: { offers: [] },
};

it.each([
  [{ amount_total: 3388.5 }, false],
  [{ state: 'sale' }, false],
  [{ partner_id: [4, 'Ana'] }, false],
  [{ order_line: [7, 8, 9] }, false],
  [{ ids: { offers: [{ amount_total: 5 }] } }, false],
  [{ expected_hour: 5, date_deadline: '2030-01-01' }, false],
  [{ seats_max: 40 }, false],
  [{ hours_contracted: 8 }, false],
  [{ message_ids: [5], __last_update: '2030-01-01', write_date: '2030-01-01' }, true],
  [{ invoice_count: 2, seats_reserved: 9, overdue_days: 3, total_inactivity_time: 0.5, day_open: 1.25 }, true],
])('what binds its reader is another record with %j: %s', (change, isSame) => {
  expect(isSameRecord(read, { ...read, ...change })).toBe(isSame);
});
