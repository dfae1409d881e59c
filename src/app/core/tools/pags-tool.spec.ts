/*
 * Checks the steps from one record to its neighbours and from one page to the next, with the edges
 * of both: missing ids, empty lists and absent page counts.
 */
import { expect, it } from 'vitest';
import { PagsTool } from './pags-tool';

// The missing id 5 has index -1, so its next index is 0 and the first id follows. Of a repeated
// id, the first place counts.
it.each([
  // ids, current, next, before, position
  [[4, 7, 9], 4, 7, null, 1],
  [[4, 7, 9], 7, 9, 4, 2],
  [[4, 7, 9], 9, null, 7, 3],
  [[4, 7, 9], 5, 4, null, 0],
  [[4, 7, 4], 4, 7, null, 1],
  [[], 4, null, null, 0],
])('steps through %j from %i', (ids, current, next, before, position) => {
  expect([
    PagsTool.getNextId(ids, current),
    PagsTool.getBeforeId(ids, current),
    PagsTool.getPositionList(ids, current),
  ]).toEqual([next, before, position]);
});

// Page 0 asks for page 1 whatever the pager says; later an absent count is taken as 0.
it.each([
  [0, undefined, 1, true],
  [0, { page_count: 0 }, 1, true],
  [2, { page_count: 3 }, 3, true],
  [3, { page_count: 3 }, 3, false],
  [4, { page_count: 3 }, 4, false],
  [1, { page_count: 0 }, 1, false],
  [1, {}, 1, false],
  [1, null, 1, false],
])('after page %i of %j comes page %i, more: %s', (page, pager, next, hasMoreData) => {
  expect(PagsTool.getPageOfPager(page, pager)).toEqual({ page: next, hasMoreData });
});

it('takes the ids of records only', () => {
  expect(PagsTool.getListofPages([{ id: 4 }, { id: 0 }, {}, 7, null, { id: 9 }])).toEqual([4, 9]);
});
