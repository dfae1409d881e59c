/*
 * Checks how a directory list grows page by page, ignores outdated answers, recovers from a failed
 * page and builds its requests. The first three tests hold each read open and settle it by hand;
 * the last two answer at once with no records and compare only what was asked.
 */
import type { DomainTerm } from '@core/server/types';
import { expect, it, vi } from 'vitest';
import type { ListPage } from '../paged-list';
import { DirectoryList, type DirectoryOrder, type DirectoryTable } from './directory-list';
import { communityOrders, directoryOrders, serviceOrders } from './directory-orders';

interface Row {
  id: number;
}

const rows = (...ids: number[]): Row[] => ids.map((id) => ({ id }));

/** A list whose pages the test answers. */
function setUp(table: Partial<DirectoryTable<Row>> = {}) {
  // One entry for each read, in the order asked, so asked[2] is the third read whichever is
  // settled first.
  const asked: { page?: number; answer: (page: ListPage<Row>) => void; fail: (error: Error) => void }[] = [];
  const read = ({ page }: { page?: number }) =>
    new Promise<ListPage<Row>>((answer, fail) => asked.push({ page, answer, fail }));
  // Two records make a page; the given table comes last and may replace any of these settings.
  const list = new DirectoryList<Row>({ read, fields: ['name'], step: 2, orders: directoryOrders, ...table });
  return { list, asked, ids: () => list.records().map(({ id }) => id) };
}

it('grows by the server’s pages and stops at the last', async () => {
  const { list, asked, ids } = setUp();
  const first = list.load();
  // Asking for more while the first page is still awaited sends nothing, hence one read below.
  void list.next();
  expect([asked.length, list.isAwaited()]).toEqual([1, true]);
  // The two totals differ on purpose: the list must show the 3 matches of the search, not the
  // pager's 9. With two pages, one more remains after this.
  asked[0]!.answer({ items: rows(1, 2), pager: { total: 9, page_count: 2 }, search_count: 3 });
  await first;
  expect([ids(), list.total(), list.hasMore(), list.isAwaited()]).toEqual([[1, 2], 3, true, false]);

  const second = list.next();
  asked[1]!.answer({ items: rows(3), pager: { total: 9, page_count: 2 }, search_count: 3 });
  await second;
  // Page 2 of 2 is already there, so this adds no read and the pages asked stay 1 and 2.
  await list.next();
  expect([ids(), list.hasMore(), asked.map(({ page }) => page)]).toEqual([[1, 2, 3], false, [1, 2]]);
});

it('shows the newest choice only, whatever answers last', async () => {
  const { list, asked, ids } = setUp();
  const old = list.load();
  const failing = list.choose({ text: 'a' });
  const newest = list.choose({ text: 'ab' });
  // The third read is answered first. The older answer with two records and the late error must
  // then change neither the records, nor hasMore, nor failed.
  asked[2]!.answer({ items: rows(3), pager: { page_count: 1 }, search_count: 1 });
  await newest;
  asked[0]!.answer({ items: rows(1, 2), pager: { page_count: 5 }, search_count: 10 });
  asked[1]!.fail(new Error('late'));
  await Promise.all([old, failing]);
  expect([ids(), list.hasMore(), list.failed()]).toEqual([[3], false, undefined]);
});

it('keeps its records when a page fails, and can ask for that page again', async () => {
  const { list, asked, ids } = setUp();
  const first = list.load();
  asked[0]!.answer({ items: rows(1, 2), pager: { page_count: 3 }, search_count: 6 });
  await first;
  const second = list.next();
  const failure = new Error('line');
  asked[1]!.fail(failure);
  // The promise resolves although the read failed; the error is found in failed() instead.
  await second;
  expect([ids(), list.hasMore(), list.failed()]).toEqual([[1, 2], true, { failure }]);
  void list.next();
  // The failed page 2 is asked for again, not skipped: 1, 2, 2.
  expect(asked.map(({ page }) => page)).toEqual([1, 2, 2]);
});

/**
 * Keeps the sequence of the given values, not the table's, so a test can choose orders out of
 * turn. Each value must exist in the table.
 */
const orders = (from: readonly DirectoryOrder[], ...values: number[]) =>
  values.map((value) => from.find((order) => order.value === value)!);

it('asks a directory endpoint with conditions, in their order', () => {
  const read = vi.fn(async () => ({ items: [] }));
  const scope: DomainTerm = ['generic_group_id.id', '=', 42];
  const prefix = 'generic_group_id';
  const list = new DirectoryList({
    read,
    fields: ['name'],
    step: 10,
    orders: serviceOrders,
    prefix,
    scope: () => scope,
  });
  void list.load();
  void list.choose({
    text: ' b',
    orders: orders(serviceOrders, 5, 1),
    filter: [['generic_group_id.country_id.id', 'in', ['157']]],
    specializations: [
      { id: 4, name: 'Bread' },
      { id: 9, name: 'Coffee' },
    ],
  });
  const fields = { items: ['name'], pager: [] };
  // Orders 5 and 1 were chosen in that sequence, yet sorting follows the table: the price of order
  // 1 comes first, then the likes of order 5. The text keeps its leading space, and the scope
  // closes the search in both requests.
  expect(read.mock.calls).toEqual([
    [{ search: [scope], fields, sorting: '', page: 1, step: 10 }],
    [
      {
        search: [
          ['name', 'ilike', ' b'],
          ['generic_group_id.country_id.id', 'in', ['157']],
          ['generic_group_id.specialization_ids.id', 'in', [4, 9]],
          scope,
        ],
        fields,
        sorting: 'list_price_desc,likes_desc,dislikes',
        page: 1,
        step: 10,
      },
    ],
  ]);
});

it('asks the partner search by name', () => {
  const readPartners = vi.fn(async () => ({ items: [] }));
  const table = { readPartners, fields: ['id'], step: 15, orders: communityOrders };
  // Choices given at construction already shape the first load; the empty orders chosen later
  // clear them.
  const list = new DirectoryList(table, { orders: orders(communityOrders, 1) });
  void list.load();
  void list.choose({ text: 'ana', followed: true, orders: [] });
  // Comparing as JSON also fixes the sequence of keys and shows that name and follow are absent,
  // not merely undefined, when unset.
  expect(readPartners.mock.calls.map((call) => JSON.stringify(call))).toEqual([
    '[{"step":15,"page":1,"sorting":"date_published_desc","fields":{"items":["id"]}}]',
    '[{"step":15,"name":"ana","page":1,"sorting":"","follow":true,"fields":{"items":["id"]}}]',
  ]);
});
