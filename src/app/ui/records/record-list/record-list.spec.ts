import { beforeEach, describe, expect, it } from 'vitest';
import { askedServer } from '../../../../testing/asked-server';
import type { ListTable } from './list-table';
import { RecordList } from './record-list';

interface Boat {
  id: number;
  name?: string;
}

const boats = (from: number, count: number): Boat[] => Array.from({ length: count }, (_, i) => ({ id: from + i }));
const page = (from: number, count: number, length: number) => ({ length, records: boats(from, count) });

let day = '2026-12-26';
const table: ListTable<Boat> = {
  model: 'harbour.boat',
  fields: ['name'],
  domain: () => [['port', '=', 3]],
  context: () => ({ bin_size: true }),
  searchFields: ['name', 'number'],
  sums: [{ field: 'length', label: 'LENGTH' }],
  favorites: () => ['fans', 'in', 7],
  orders: [
    [1, 'NEW', 'date DESC'],
    [3, ['NAME', 'AZ'], 'name ASC'],
  ],
  filters: () => [[4, 'TODAY', [['date', '=', day]]]],
  groups: [[2, 'WEEK', 'date:week']],
  groupTitle: (_parameter, value) => `Week ${value as string}`,
  viewAddress: '/boats/',
};

let server: ReturnType<typeof askedServer>;
let list: RecordList<Boat>;
const ids = () => list.rows().map(({ id }) => id);
/** Domain, context, sort, offset and limit of a read. */
const query = ({ args }: { args: unknown[] }) => [args[1], ...args.slice(3)];

beforeEach(() => {
  day = '2026-12-26';
  server = askedServer();
  list = new RecordList(table, server.odoo, server.loading, (key) => key);
});

/** Opens the list on 40 boats. */
async function open(): Promise<void> {
  void list.enter();
  await server.next()[0]!.answer(page(1, 15, 40));
  await server.next()[0]!.answer({ length: 40, records: boats(1, 40).map((boat) => ({ ...boat, length: 2 })) });
}

describe('a list', () => {
  it('shows the first page before it knows all ids and totals', async () => {
    void list.enter();
    const [first] = server.next();
    expect(query(first!)).toEqual([[['port', '=', 3]], { bin_size: true }, 'date DESC', 0, 15]);
    await first!.answer(page(1, 15, 40));
    expect([list.rows().length, list.total(), list.hasMoreData(), list.state()]).toEqual([15, 40, true, 'loaded']);
    expect(list.ids()).toHaveLength(15);
    const [all] = server.next();
    expect([all!.args[2], ...query(all!)]).toEqual([
      ['id', 'length'],
      [['port', '=', 3]],
      { bin_size: true },
      'date DESC',
      0,
      40,
    ]);
    await all!.answer({ length: 40, records: boats(1, 40).map((boat) => ({ ...boat, length: 2 })) });
    expect([list.ids().length, list.sums()['length']]).toEqual([40, 80]);
  });

  it('pages on, one page at a time, until a short one', async () => {
    await open();
    void list.next();
    void list.next();
    const asked = server.next();
    expect(asked.map((read) => read.args[5])).toEqual([15]);
    // A record that has moved to this page stands once.
    await asked[0]!.answer({ length: 40, records: boats(15, 15) });
    expect(list.rows()).toHaveLength(29);
    void list.next();
    await server.next()[0]!.answer(page(30, 11, 40));
    expect([list.rows().length, list.hasMoreData(), list.sums()['length']]).toEqual([40, false, 80]);
  });

  it('says that the line failed, and keeps its rows when only a further page did', async () => {
    void list.enter();
    await server.next()[0]!.fail();
    expect([list.state(), list.rows().length]).toEqual(['failed', 0]);
    await open();
    void list.next();
    await server.next()[0]!.fail();
    expect([list.state(), list.rows().length, list.isCut()]).toEqual(['loaded', 15, true]);
    void list.next();
    await server.next()[0]!.answer(page(16, 15, 40));
    expect([list.rows().length, list.isCut(), list.hasMoreData()]).toEqual([30, false, true]);
    expect(server.loading.show.mock.calls.length).toBe(server.loading.hide.mock.calls.length);
  });

  it('comes back with the rows it held, read anew behind them', async () => {
    await open();
    void list.next();
    await server.next()[0]!.answer(page(16, 15, 40));
    server.loading.show.mockClear();
    void list.comeBack();
    expect(list.rows()).toHaveLength(30);
    const [again] = server.next();
    expect(query(again!).slice(-2)).toEqual([0, 30]);
    await again!.answer(page(2, 30, 39));
    expect([ids()[0], ids().length, list.hasMoreData()]).toEqual([2, 30, true]);
    expect(server.loading.show).not.toHaveBeenCalled();
  });
});

describe('of overlapping loads only the newest counts', () => {
  const restarts: [string, () => unknown][] = [
    ['a search', () => list.search('sea')],
    ['a filter', () => list.changeFilter(list.filters()[1]!)],
    ['an order', () => list.changeOrder(list.orders()[1]!)],
    ['a pull', () => list.refresh()],
  ];
  it.each(restarts)('after %s', async (_name, restart) => {
    await open();
    void list.next();
    const [late] = server.next();
    void restart();
    const [newest] = server.next();
    await newest!.answer(page(100, 2, 2));
    const [newIds] = server.next();
    await late!.answer(page(16, 15, 40));
    await newIds!.answer(page(100, 2, 2));
    expect([ids(), list.ids(), list.total()]).toEqual([[100, 101], [100, 101], 2]);
    expect(server.next()).toEqual([]);
  });

  it('never shows rows that a choice has left behind', async () => {
    await open();
    void list.changeFilter(list.filters()[1]!);
    expect([list.rows(), list.ids(), list.hasMoreData()]).toEqual([[], [], false]);
  });
});

describe('the search', () => {
  it('looks into each field from two letters on, with a context of its own', async () => {
    await open();
    void list.search('s');
    expect(query(server.next()[0]!).slice(0, 2)).toEqual([[['port', '=', 3]], { bin_size: true }]);
    void list.search('sea');
    const terms = ['|', ['name', 'ilike', 'sea'], ['number', 'ilike', 'sea']];
    expect(query(server.next()[0]!).slice(0, 2)).toEqual([[['port', '=', 3], ...terms], {}]);
  });
});

describe('a choice', () => {
  it('means today today: it is taken anew from the new options', async () => {
    await open();
    void list.changeFilter(list.filters()[1]!);
    server.next();
    day = '2026-12-27';
    void list.comeBack();
    expect(query(server.next()[0]!)[0]).toEqual([
      ['port', '=', 3],
      ['date', '=', '2026-12-27'],
    ]);
    expect(list.orders().map(({ name }) => name)).toEqual(['NEW', 'NAMEAZ']);
  });

  it('switches the favourites off, a search does so when it ends', async () => {
    await open();
    void list.changeFavorites(true);
    expect(query(server.next()[0]!)[0]).toContainEqual(['fans', 'in', 7]);
    void list.search('sea');
    expect(query(server.next()[0]!)[0]).toContainEqual(['fans', 'in', 7]);
    for (const end of [() => list.changeOrder(list.orders()[1]!), () => list.search('')]) {
      void list.changeFavorites(true);
      server.next();
      void end();
      expect(query(server.next()[0]!)[0]).not.toContainEqual(['fans', 'in', 7]);
    }
  });
});

describe('a grouped list', () => {
  const group = { 'date:week': '52', date_count: 20, length: 40, __domain: [['date', '>', 'x']] };

  beforeEach(async () => {
    await open();
    void list.changeGrouping(list.groupings()[1]!);
    const [groups] = server.next();
    expect(groups!.args[2]).toEqual({
      groupby: ['date:week'],
      fields: ['date', 'length'],
      domain: [['port', '=', 3]],
      context: { bin_size: true },
      offset: 0,
      lazy: true,
      limit: false,
      orderby: false,
    });
    await groups!.answer([group, { ...group, length: -5 }]);
    await server.next()[0]!.answer(page(1, 40, 40));
  });

  it('titles, counts and adds up its groups', () => {
    const [first, second] = list.groups();
    expect([first!.title, first!.count, first!.sum('length'), second!.sum('length')]).toEqual(['Week 52', 20, 40, 0]);
    expect(list.sums()['length']).toBe(35);
  });

  it('opens a group with its first page, and reads on when it is opened again', async () => {
    const [first] = list.groups();
    void list.toggleGroup(first!);
    const [rows] = server.next();
    expect(query(rows!)[0]).toEqual([['date', '>', 'x']]);
    await rows!.answer(page(1, 15, 20));
    await server.next()[0]!.answer(page(1, 20, 20));
    expect([first!.show(), first!.datas().length, list.ids().length]).toEqual([true, 15, 20]);
    void list.nextOfGroup(first!);
    await server.next()[0]!.fail();
    expect([first!.hasFailed(), first!.hasMoreData()]).toEqual([true, true]);
    void list.toggleGroup(first!);
    void list.toggleGroup(first!);
    await server.next()[0]!.answer(page(16, 5, 20));
    expect([first!.datas().length, first!.hasMoreData()]).toEqual([20, false]);
  });

  it('tells a failure and drops what belongs to groups that are gone', async () => {
    const [first] = list.groups();
    void list.toggleGroup(first!);
    const [late] = server.next();
    void list.refresh();
    await server.next()[0]!.fail();
    expect(server.loading.showError).toHaveBeenCalledWith('COMUN_LOADING_DATA_ERROR');
    await late!.answer(page(1, 15, 20));
    expect([first!.show(), server.next()]).toEqual([false, []]);
  });
});
