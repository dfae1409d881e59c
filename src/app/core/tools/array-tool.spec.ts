/*
 * Pins down which list helpers compare strictly and which take 5 and '5' as the same, and which of
 * them change their argument. Finding and removing leave the list alone, while sorting and the
 * reduction of "_id" fields work in place. The pairs are shared between tests, which holds only as
 * long as no helper alters them.
 */
import { expect, it } from 'vitest';
import { ArrayTool } from './array-tool';

const pairs = [
  [3, 'A'],
  [5, 'B'],
];

it('finds strictly by attribute and loosely by the id of a pair', () => {
  const tags = [{ id: 1 }, { id: 2, owner: { uid: 8 } }];
  expect(ArrayTool.getItem([1, 2], '2')).toBeUndefined();
  expect(ArrayTool.getItemByAtt(tags, 2, 'id')).toBe(tags[1]);
  expect(ArrayTool.getItemByAtt(tags, '2', 'id')).toBeUndefined();
  expect(ArrayTool.getItemByObjectAndAtt(tags, 8, 'owner', 'uid')).toBe(tags[1]);
  expect(ArrayTool.getItemByAttId0(pairs, '5')).toBe(pairs[1]);
  expect(ArrayTool.getItemByAttId0(pairs, 7)).toBeUndefined();
});

it('removes loosely, and leaves the list as it was', () => {
  const tags = [{ id: 1 }, { id: 2 }];
  expect(ArrayTool.removeItem(tags, '2', 'id')).toEqual([{ id: 1 }]);
  expect(ArrayTool.removeItem([1, 2, 3], '2')).toEqual([1, 3]);
  expect(ArrayTool.removeItemByAttId0(pairs, '3')).toEqual([[5, 'B']]);
  expect(tags).toHaveLength(2);
});

it.each([
  [
    [1, 2],
    [1, 2],
  ],
  [[], []],
  [null, []],
  [undefined, []],
  [7, []],
])('replaces a relation by %j', (ids, sent) => {
  // Whatever is no array is sent as an empty list, so null empties the relation just as [] does.
  expect(ArrayTool.prepareArrayIds4Remplace(ids)).toEqual([[6, false, sent]]);
});

it('reduces pairs to their ids', () => {
  const list = [[1, 'A'], [2], 3];
  expect(ArrayTool.getArrayItemsOnlyFirstPosition(list)).toEqual([1, 2, 3]);
  // [2] stays whole, because here only arrays of exactly two elements count as pairs.
  expect(ArrayTool.getArrayItemsOnlyFirstPositionOfPairs(list)).toEqual([1, [2], 3]);
  const record = { partner_id: [9, 'Acme'], tag_ids: [1, 2], city_id: false };
  expect(ArrayTool.changeServerIdToLocalId(record)).toBe(record);
  // tag_ids keeps its two ids although it looks like a pair: its name ends in "_ids", not "_id".
  expect(record).toEqual({ partner_id: 9, tag_ids: [1, 2], city_id: false });
  expect(ArrayTool.changeServerIdToLocalId(undefined)).toBeUndefined();
});

it('sorts in place and drops doubles', () => {
  const tasks = [
    { id: 1, order: 10 },
    { id: 2, order: 9 },
    { id: 3, order: 10 },
  ];
  // Reads the order from the list itself, not from the returned value, to show that the sort is in
  // place.
  const ids = () => tasks.map((task) => task.id);
  ArrayTool.sortItemByObjectAndAtt(tasks, 'order');
  expect(ids()).toEqual([2, 1, 3]);
  ArrayTool.sortInverseItemByObjectAndAtt(tasks, 'order');
  // Equal elements keep their order in this direction too: 1 stays before 3, where a plain
  // reversal would give 3, 1, 2.
  expect(ids()).toEqual([1, 3, 2]);
  expect(ArrayTool.removeDuplicates(tasks, 'order').map((task) => task.id)).toEqual([1, 2]);
});
