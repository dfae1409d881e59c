/*
 * Puts the list that reads by offset and limit through changes of the server's order, cut lines
 * and returns. Pages hold three rows, and the reply also tells how many match.
 */
import { expect, it } from 'vitest';
import { OffsetList } from './offset-list';

function setUp() {
  const ids = [1, 2, 3, 4, 5, 6, 7];
  const line = { delay: Promise.resolve(), isCut: false };
  const list = new OffsetList(async (offset, limit) => {
    await line.delay;
    if (line.isCut) throw new Error('No line');
    return { records: ids.slice(offset, offset + limit).map((id) => ({ id })), length: ids.length };
  }, 3);
  const toEnd = async () => {
    while (list.hasMore()) await list.next();
    return list.records().map(({ id }) => id);
  };
  return { ids, line, list, toEnd };
}

it('gets past a page of known rows', async () => {
  const { ids, list, toEnd } = setUp();
  await list.load();
  // Three new rows on top push 1, 2 and 3 into the second page, which so brings nothing new.
  ids.unshift(10, 9, 8);
  expect(await toEnd()).toEqual([1, 2, 3, 4, 5, 6, 7]);
});

it.each([false, true])('loses no row behind one that moves down (during a read: %j)', async (isReading) => {
  const { ids, line, list, toEnd } = setUp();
  await list.load();
  let answer!: () => void;
  line.delay = new Promise((over) => (answer = over));
  const reading = isReading && list.next();
  ids.push(ids.shift()!);
  // The list learns of the move from this patch alone; unless it steps back by one, row 4 is
  // skipped.
  list.patch(1, {});
  answer();
  await reading;
  expect(await toEnd()).toEqual([1, 2, 3, 4, 5, 6, 7]);
});

it('keeps its rows through a failure, and repeats the page that failed', async () => {
  const { line, list, toEnd } = setUp();
  // Cuts the line for one read, then tells whether a failure is noted, more is expected, the list
  // counts as empty, and how many rows it holds.
  const isCut = async (read: () => Promise<void>) => {
    line.isCut = true;
    await read();
    line.isCut = false;
    return [!!list.failed(), list.hasMore(), list.isEmpty(), list.records().length];
  };
  // No rows after a failure doesn't mean empty, and more must still be expected, or the next read
  // would never be tried.
  expect(await isCut(() => list.load())).toEqual([true, true, false, 0]);
  await list.next();
  expect(await isCut(() => list.next())).toEqual([true, true, false, 3]);
  // A failed refresh rejects instead of leaving a noted failure, unlike the two reads above.
  expect(await isCut(() => expect(list.refresh()).rejects.toThrow())).toEqual([false, true, false, 3]);
  expect(await toEnd()).toEqual([1, 2, 3, 4, 5, 6, 7]);
});

it('reads again all that it holds, also what new rows have pushed on, and goes on behind that', async () => {
  const { ids, list, toEnd } = setUp();
  await list.load();
  await list.next();
  ids.unshift(9);
  await list.reload();
  // Six rows were held, and the total grew from 7 to 8. So one more is read behind the six, which
  // brings back the pushed-out 6.
  expect(list.records().map(({ id }) => id)).toEqual([9, 1, 2, 3, 4, 5, 6]);
  expect(await toEnd()).toEqual([9, 1, 2, 3, 4, 5, 6, 7]);
});
