import { expect, it } from 'vitest';
import { isSameRecord } from './same-record';

const read = {
  id: 1,
  write_date: '2030-01-01 10:00:00',
  __last_update: '2030-01-01 10:00:00',
  amount_total: 345.6,
  order_line: [7, 8],
  ids: { offers: [{ amount_total: 5 }] },
  access_token: 'a1',
};
const written = { write_date: '2030-01-01 10:00:05', __last_update: '2030-01-01 10:00:05' };

it.each([
  ['a value that each read makes anew', { access_token: 'b2' }, true],
  ['a write that changes nothing of it', written, true],
  ['a written amount', { ...written, amount_total: 3388.5 }, false],
  ['a further line', { order_line: [7, 8, 9] }, false],
  ['a related record', { ids: { offers: [{ amount_total: 6 }] } }, false],
  ['a value of a record that tells of no writes', { write_date: undefined, amount_total: 3388.5 }, false],
])('a record with %s: %s', (_what, change, isSame) => {
  expect(isSameRecord(read, { ...read, ...change })).toBe(isSame);
});
