/*
 * Checks that a list read by offset neither loses nor repeats rows while the server's order
 * changes under it. The server is an array that the tests alter between reads, behind a line that
 * can be delayed or cut.
 */
import { expect, it } from 'vitest';
import { OffsetList } from './offset-list';

function setUp() {
  const ids = [1, 2, 3, 4, 5, 6, 7];
  const line = { delay: Promise.resolve(), isCut: false };
  const list = new OffsetList(async (offset, wanted) => {
    await line.delay;
    if (line.isCut) throw new Error('No line');
    // Three rows are a usual page; a larger wish is met in full.
    return ids.slice(offset, offset + Math.max(3, wanted)).map((id) => ({ id }));
  });
  const toEnd = async () => {
    while (list.hasMore()) await list.next();
    return list.records().map(({ id }) => id);
  };
  return { ids, line, list, toEnd };
}

it('gets past a page of known rows', async () => {
  const { ids, list, toEnd } = setUp();
  await list.first();
  // The next read, from offset 3, brings 1, 2 and 3 again. It adds nothing, yet must not count as
  // the end.
  ids.unshift(10, 9, 8);
  expect(await toEnd()).toEqual([1, 2, 3, 4, 5, 6, 7]);
});

it.each([false, true])('loses no row behind one that moves down (during a read: %j)', async (isReading) => {
  const { ids, line, list, toEnd } = setUp();
  await list.first();
  let answer!: () => void;
  line.delay = new Promise((over) => (answer = over));
  const reading = isReading && list.next();
  // Row 1 goes to the end, so row 4 now stands at offset 2. Going on from 3 would skip it.
  list.movesDown(Promise.resolve(ids.push(ids.shift()!)));
  answer();
  await reading;
  expect(await toEnd()).toEqual([1, 2, 3, 4, 5, 6, 7]);
});

it('keeps its rows through a failure, and repeats the read that failed', async () => {
  const { ids, line, list } = setUp();
  await list.first();
  ids.shift();
  line.isCut = true;
  await expect(list.first()).rejects.toThrow();
  expect(list.records()).toHaveLength(3);
  line.isCut = false;
  await list.failed()!.retry();
  expect(list.records().map(({ id }) => id)).toEqual([2, 3, 4]);
});

it('reads again as many rows as it holds, and goes on behind them', async () => {
  const { ids, list, toEnd } = setUp();
  await list.first();
  await list.next();
  ids.unshift(9);
  await list.again();
  // Six rows were held, so six are read from the top, and the next read starts at 6.
  expect(list.records().map(({ id }) => id)).toEqual([9, 1, 2, 3, 4, 5]);
  expect(await toEnd()).toEqual([9, 1, 2, 3, 4, 5, 6, 7]);
});
