/*
 * Checks which pages a paged list asks for, and that it ends up with the server's rows, while
 * records come, go or move. A subclass plays the server from an array of ids and logs its
 * requests. Most tests scroll some way, alter that array, then reload and compare both the log and
 * the rows.
 */
import { expect, it } from 'vitest';
import { type ListPage, PagedList } from './paged-list';

interface Row {
  id: number;
  name: string;
}

const range = (first: number, last: number): number[] => Array.from({ length: last - first + 1 }, (_, i) => first + i);

/** Pages of ten, or of several times as many, out of the ids that the server has now. */
class Rows extends PagedList<Row> {
  server = range(1, 300);
  name = 'old';
  hidden: number[] = [];
  pageCount?: number;
  asked: number[] = [];

  constructor() {
    super(undefined, 10);
  }

  ids(): number[] {
    return this.records().map(({ id }) => id);
  }

  async scroll(pages = Infinity): Promise<this> {
    // Reads at least once, even where nothing more is expected. Infinity less one stays Infinity,
    // so without a count it goes on to the end.
    do await this.next();
    while (--pages && this.hasMore());
    return this;
  }

  protected async readPage(page: number, times = 1): Promise<ListPage<Row>> {
    // Logs the last page that a request covers: page 1 with 24 steps is logged as 24, just like
    // page 24 alone.
    this.asked.push(page * times);
    const total = this.server.length;
    const step = 10 * times;
    // Hidden ids are taken out after the cut, so a page comes short while the total still counts
    // them.
    const shown = without(this.server.slice((page - 1) * step, page * step), ...this.hidden);
    const items = shown.map((id) => ({ id, name: this.name }));
    return { items, pager: { total, page_count: this.pageCount ?? Math.ceil(total / step) }, search_count: total };
  }
}

const without = (ids: number[], ...gone: number[]): number[] => ids.filter((id) => !gone.includes(id));

it('goes on past pages that newer records have filled with known ones', async () => {
  const list = await new Rows().scroll(2);
  // Twenty new ids move 1 to 20 onto pages 3 and 4, so only page 5 brings 21 to 30.
  list.server.unshift(...range(1001, 1020));
  await list.scroll(3);
  expect([list.asked, list.ids()]).toEqual([[1, 2, 3, 4, 5], range(1, 30)]);
});

it('gets past pages that come short', async () => {
  const list = Object.assign(new Rows(), { server: range(1, 50), hidden: [3, 12, 13, 31] });
  await list.scroll();
  expect([list.asked, list.ids()]).toEqual([[1, 2, 3, 4, 5], without(range(1, 50), ...list.hidden)]);
});

it('ends at an empty page, whatever the pager promises', async () => {
  const list = Object.assign(new Rows(), { server: range(1, 20), pageCount: 9999 });
  await list.scroll();
  // The empty third page has ended the list, so this further call must not show in the log.
  await list.next();
  expect([list.asked, list.ids()]).toEqual([[1, 2, 3], range(1, 20)]);
});

// The last column is the expected log. Record 226 stands on page 23; seven new ones push it to 24,
// and 25 new ones to 26, after three pages were needed to meet known rows. Where records are gone,
// the 24 is one request for 24 steps from the top. Where 226 has moved to the end, page 23 lacks
// it, so its neighbours 22 and 24 are read, too.
it.each<[string, (ids: number[]) => number[], number[]]>([
  ['nothing has changed', (ids) => ids, [1, 23]],
  ['some are new', (ids) => [...range(1001, 1007), ...ids], [1, 24]],
  ['more than a page is new', (ids) => [...range(1001, 1025), ...ids], [1, 2, 3, 26]],
  ['a neighbour and the first are gone', (ids) => without(ids, 1, 227), [1, 24]],
  ['it is gone itself', (ids) => without(ids, 226), [1, 24]],
  ['it has moved to the end', (ids) => [...without(ids, 226), 226], [1, 23, 22, 24]],
  ['it has moved to the top', (ids) => [226, ...without(ids, 226)], [1]],
  ['another has moved to the top', (ids) => [150, ...without(ids, 150)], [1, 23]],
])('a return to record 226 keeps the place and reads little when %s', async (_name, changed, pages) => {
  const list = await new Rows().scroll(24);
  Object.assign(list, { server: changed(list.server), name: 'new', asked: [] });
  list.touch(226);
  await list.reload();
  expect([list.asked, list.total()]).toEqual([pages, list.server.length]);
  expect(list.ids()).toContain(240);
  // Compared with "old" rather than "new", because in one case the record is gone and the name is
  // undefined.
  expect(list.records().find(({ id }) => id === 226)?.name).not.toBe('old');
  expect((await list.scroll()).ids()).toEqual(list.server);
});

it.each([
  ['above it', range(100, 107)],
  ['below it', range(230, 232)],
])('a return finds its record, and loses none, when others %s are gone', async (_name, gone) => {
  const list = await new Rows().scroll(24);
  // With eight gone, 292 are left. As 60 followed the 240 held, at most 232 of these can still
  // stand, which makes the return read the whole stretch again.
  Object.assign(list, { server: without(list.server, ...gone), name: 'new' });
  list.touch(226);
  await list.reload();
  expect(list.records().find(({ id }) => id === 226)).toEqual({ id: 226, name: 'new' });
  expect((await list.scroll()).ids()).toEqual(list.server);
});

it('a return forgets those that had gone while one scrolled', async () => {
  const list = await new Rows().scroll(3);
  list.server = without(list.server, 4, 5, 26);
  await list.scroll(3);
  // Scrolling adds rows and takes none away, so 26 is still held here; the return has to drop it.
  expect(list.ids()).toContain(26);
  await list.reload();
  expect((await list.scroll()).ids()).toEqual(list.server);
});

it('a pull leaves nothing stale, and drops the page that was on its way', async () => {
  const list = await new Rows().scroll(3);
  list.server = without(list.server, 25);
  const pull = list.refresh();
  // The old rows stay while the pull is on its way.
  expect(list.ids()).toHaveLength(30);
  // Both run at once: were the next page kept, more than the first ten would remain.
  await Promise.all([pull, list.next()]);
  expect(list.ids()).toEqual(range(1, 10));
  expect((await list.scroll()).ids()).toEqual(list.server);
});

it('a return reads the page of a record that was opened while an earlier one was read', async () => {
  const list = await new Rows().scroll(24);
  list.touch(226);
  const returning = list.reload();
  // Comes while the return for 226 is reading. That return may clear just its own mark, so 114 is
  // left for the next one, which reads page 12.
  list.touch(114);
  await returning;
  list.asked = [];
  await list.reload();
  expect(list.asked).toEqual([1, 12]);
});
