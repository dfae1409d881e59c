/*
 * Checks when two reads of a record count as the same, which depends on whether `write_date` has
 * moved. Each row of the table lays a change over one base record and compares the two. The last
 * test joins `withRelated` and `isSameRecord`, since the comparison depends on the order of keys.
 */
import type { RecordRow } from '@core/server/types';
import { expect, it } from 'vitest';
import { withRelated } from './related-reads';
import { isSameRecord } from './same-record';

const read = {
  id: 1,
  write_date: '2030-01-01 10:00:00',
  __last_update: '2030-01-01 10:00:00',
  amount_total: 345.6,
  order_line: [7, 8],
  ids: { offers: [{ amount_total: 5 }] },
  access_token: 'a1',
  its_favorite: false,
  message_ids: [5],
  total_inactivity_time: 31.4,
  parts: [{ name: 'Pan', tax_id: [3] }],
};
/**
 * Five seconds later than the base, so plain values are compared too, not only lists and objects.
 */
const written = { write_date: '2030-01-01 10:00:05', __last_update: '2030-01-01 10:00:05' };

// The amount differs in two rows: in one the stamp is newer, in the other it is missing, which
// counts as written. The new token passes because its row keeps the old stamp.
it.each([
  ['a value that each read makes anew', { access_token: 'b2' }, true],
  ['a write that changes nothing of it', written, true],
  ['a heart that is on its way', { ...written, its_favorite: true }, true],
  ['a further comment', { ...written, message_ids: [6, 5], total_inactivity_time: 31.5 }, true],
  ['a tax that has got its name', { parts: [{ name: 'Pan', tax_id: [[3, 'IVA']] }] }, true],
  ['another text in a line', { parts: [{ name: 'Pan de ayer', tax_id: [3] }] }, false],
  ['a written amount', { ...written, amount_total: 3388.5 }, false],
  ['a further line', { order_line: [7, 8, 9] }, false],
  ['a related record', { ids: { offers: [{ amount_total: 6 }] } }, false],
  ['a value of a record that tells of no writes', { write_date: undefined, amount_total: 3388.5 }, false],
])('a record with %s: %s', (_what, change, isSame) => {
  expect(isSameRecord(read, { ...read, ...change })).toBe(isSame);
});

it('is the same in whatever order its related records come', async () => {
  const first = () => Promise.resolve<object[]>([{ id: 1 }]);
  // Answers after a timer, and so later than `first`.
  const last = async () => {
    await new Promise((over) => setTimeout(over));
    return first();
  };
  const readWith = (offers: typeof first, skills: typeof first) =>
    withRelated<RecordRow & { ids?: { offers: object[]; skills: object[] } }>(
      { ...read, ids: undefined },
      { offers, skills },
    );
  // The offers answer first in one read, the skills in the other.
  const [before, now] = await Promise.all([readWith(first, last), readWith(last, first)]);
  expect(before!.ids).toEqual({ offers: [{ id: 1 }], skills: [{ id: 1 }] });
  // `toEqual` ignores the order of keys; this comparison of JSON text doesn't.
  expect(isSameRecord(before!, now!)).toBe(true);
});
