/*
 * Runs RecordList against an in-memory server, so that rows, counts, sums and failures can be
 * checked without a network. The harbour function wires table, server, services and list together;
 * a test then changes the server's boats behind the list's back and compares what the list holds.
 * A gate delays or fails one single answer, which is how overlapping loads and failures are
 * staged. A test enters the list before its other steps, and waits with settled for work that the
 * list starts but doesn't await, such as figures and the rows of open groups.
 */
import type { Domain, DomainTerm } from '@core/server/types';
import { describe, expect, it, vi } from 'vitest';
import { settled } from '../../../../testing/asked-server';
import type { ListTable } from './list-table';
import { RecordList } from './record-list';

type Boat = { id: number } & Record<string, unknown>;

/**
 * Ids run on from the first one, and tons alternates between 0 and 4 by position: boats(1, 20)
 * gives 4 to the ten even ids, 40 in all. The sums expected further down rest on this.
 */
const boats = (from: number, count: number): Boat[] =>
  Array.from({ length: count }, (_, i) => ({
    id: from + i,
    name: `Boat ${from + i}`,
    open: true,
    tons: i % 2 ? 4 : 0,
  }));

/**
 * Knows just the operators that the tests send; anything but in and ilike counts as equality.
 * Unlike a real ilike, this one minds the case.
 */
const matches = (boat: Boat, [field, operator, value]: DomainTerm) =>
  operator === 'in'
    ? (value as unknown[]).includes(boat[field])
    : operator === 'ilike'
      ? String(boat[field]).includes(value as string)
      : boat[field] === value;

/** A list over a small server, whose records a test changes and whose next answer it can hold back. */
function harbour(count: number, more: Partial<ListTable<Boat>> = {}, kept: Record<string, unknown> = {}) {
  // The gate holds for one answer only, whichever is asked for next.
  const server = { boats: boats(1, count), gate: undefined as Promise<void> | undefined };
  // Logs reads of rows and of ids with their sums, which share one call; reads of groups aren't
  // logged.
  const reads: { domain: Domain; fields: string[]; context: object; sort: string; limit: number }[] = [];
  const find = (domain: Domain) => server.boats.filter((boat) => domain.every((t) => matches(boat, t as DomainTerm)));
  // The reply is worked out before the wait, so a late answer shows the boats as they were when it
  // was asked for. The gate is taken away before the await, otherwise later answers would wait
  // behind it too.
  const answer = async <R>(reply: R) => {
    const { gate } = server;
    server.gate = undefined;
    await gate;
    return reply;
  };
  const stay = new AbortController();
  const odoo = {
    session: stay.signal,
    searchRead4List: (...args: [string, Domain, string[], object, string, number, number]) => {
      const [, domain, fields, context, sort, offset, limit] = args;
      reads.push({ domain, fields, context, sort, limit });
      const all = find(domain);
      // A limit of 0 means all rows. The clone keeps the list's rows apart from the server's, so
      // that a change to a server boat reaches the list only through a read or a patch.
      return answer({ length: all.length, records: structuredClone(all.slice(offset, limit ? offset + limit : 1e9)) });
    },
    readGroup4List: (_model: string, _args: [], { domain }: { domain: Domain }) => {
      const group = (open: boolean) => {
        // Each group carries the domain that finds its rows, which the list uses when the group is
        // opened.
        const __domain: Domain = [...domain, ['open', '=', open]];
        return { open, open_count: find(__domain).length, __domain };
      };
      // Open boats come first, and a group without boats is left out, so with all boats open there
      // is just one group.
      return answer([group(true), group(false)].filter(({ open_count }) => open_count));
    },
  } as never;
  const loading = { during: <T>(work: Promise<T>) => work, showError: vi.fn() };
  // Writes go into the object that was passed in, so two harbours given the same one share their
  // kept choices.
  const store = { getObject: (key: string) => kept[key], setObject: (key: string, to: unknown) => (kept[key] = to) };
  const table: ListTable<Boat> = {
    model: 'harbour.boat',
    fields: ['name'],
    orders: [
      [1, 'CRM_COMUN_MORERECENT', 'date DESC'],
      [2, 'COMUN_ORDER_MY_ORDER', ''],
    ],
    filters: () => [[2, 'COMUN_ALL', [['open', '=', true]]]],
    groups: [[2, 'COMUN_STATE', 'open']],
    ...more,
  };
  const list = new RecordList(table, { odoo, loading, store: store as never, translate: (key) => key });
  const ids = (paged = list.flat) => paged.records().map(({ id }) => id);
  const readToEnd = async (paged = list.flat) => {
    // Stops a list that claims to have more for ever; 240 boats in pages of 15 need only 16.
    for (let pages = 0; paged.hasMore(); pages++) {
      expect(pages).toBeLessThan(30);
      await paged.next();
    }
  };
  const holdBack = () => {
    const gate = { open: (): void => undefined, fail: (): void => undefined };
    // A promise runs its function at once, so the gate has its real open and fail before it is
    // returned. A failure rejects with undefined, hence the tests ask whether a failure is set,
    // not what it is.
    server.gate = new Promise((open, fail) => Object.assign(gate, { open, fail }));
    return gate;
  };
  return { list, stay, server, reads, loading, ids, readToEnd, holdBack };
}

describe('every row stands once', () => {
  type Harbour = ReturnType<typeof harbour>;
  // Each case shifts the offsets after the first 15 rows are held, so that reading on at offset 15
  // would go wrong. With 15 newer boats in front it would bring 1 to 15 again; with four deleted
  // it would skip 16 to 19; with ten out of the filter it would start at 26; with boat 1 moved to
  // the end it would skip 16 and bring 1 twice.
  it.each<[string, (h: Harbour) => void]>([
    ['a page of newer ones has come', ({ server }) => server.boats.unshift(...boats(100, 15))],
    ['somebody has deleted some', ({ server }) => server.boats.splice(0, 4)],
    [
      'ten were ticked out of the filter',
      ({ server, list }) =>
        server.boats.slice(0, 10).forEach((boat) => list.patch(boat, Object.assign(boat, { open: false }))),
    ],
    [
      'one has changed its place in the order',
      ({ server, list }) => {
        list.patch(server.boats[0]!, {});
        server.boats.push(server.boats.shift()!);
      },
    ],
  ])('when %s', async (_name, meanwhile) => {
    // The filter asks for open boats, so those that a case closes leave the domain on the server
    // while their cards stay in the list.
    const h = harbour(40, { startsWith: { filter: 2 } });
    await h.list.enter();
    meanwhile(h);
    await h.readToEnd();
    expect(h.ids()).toEqual(boats(1, 40).map(({ id }) => id));
  });

  it("since a sort ends in the id, unless it is the model's own", async () => {
    const { list, reads } = harbour(20);
    await list.enter();
    await list.choose('order', list.choices.orders()[1]!);
    // Each load reads twice, first the page and then the ids for the pager, both in the same
    // order; two loads make four entries.
    expect(reads.map(({ sort }) => sort)).toEqual(['date DESC, id DESC', 'date DESC, id DESC', '', '']);
  });
});

describe('a return', () => {
  it('keeps any depth, and reads all rows again at once', async () => {
    const { list, server, reads, ids, readToEnd } = harbour(240, { sums: [{ field: 'tons', label: 'COMUN_TOTAL' }] });
    await list.enter();
    await readToEnd();
    // Boat 226 goes from 4 tons to 20. The splice then takes out boats 100 and 101 with 4 and 0
    // tons, and boat 300 comes in front with 0.
    Object.assign(server.boats[225]!, { name: 'Renamed', tons: 20 });
    server.boats.splice(99, 2);
    server.boats.unshift(...boats(300, 1));
    // Boat 1 is first now and second after the return, since boat 300 goes before it.
    const before = list.flat.records()[0];
    // Drops the reads made so far, so that only those of the return are counted.
    reads.length = 0;
    await list.reload();
    await settled();
    expect(ids()).toEqual(server.boats.map(({ id }) => id));
    expect(list.flat.records().find(({ id }) => id === 226)!['name']).toBe('Renamed');
    // 240 - 2 + 1 = 239 boats, and 120 * 4 + 16 - 4 = 492 tons.
    expect([list.flat.total(), list.sums()['tons']]).toEqual([239, 492]);
    // Reads of figures don't ask for the name, so this leaves the reads of rows: a single one for
    // the 240 held, not one for each page.
    expect(reads.filter(({ fields }) => fields.includes('name')).map(({ limit }) => limit)).toEqual([240]);
    // A card whose record is as it was isn't drawn again.
    expect(list.flat.records()[1]).toBe(before);
  });

  it('keeps its groups open', async () => {
    const { list, server, ids } = harbour(20, { startsWith: { grouping: 2 } });
    await list.enter();
    await list.toggleGroup(list.groups()[0]!);
    server.boats[0]!['open'] = false;
    await list.reload();
    await settled();
    // Boat 1 has moved to a second group, which is new and therefore closed: it has its count from
    // the server, but no rows yet.
    expect(list.groups().map((group) => [group.show(), group.count(), ids(group.paged)[0]])).toEqual([
      [true, 19, 2],
      [false, 1, undefined],
    ]);
  });

  it('to a closed group finds as many rows as it had', async () => {
    const { list, ids } = harbour(40, { startsWith: { grouping: 2 } });
    await list.enter();
    const group = list.groups()[0]!;
    await list.toggleGroup(group);
    await group.paged.next();
    await list.toggleGroup(group);
    await list.toggleGroup(group);
    // Two pages of 15 were held before the group was closed, and opening it reads 30 again, with
    // ten of the 40 still to come.
    expect([group.show(), ids(group.paged).length, group.paged.hasMore()]).toEqual([true, 30, true]);
  });
});

describe('an open group that is read again at a return', () => {
  // Leaves an open group whose count is renewed while its rows are still on their way. Three boats
  // fit on one page, so no read of ids for the pager takes a gate meant for something else.
  async function beingRenewed() {
    const h = harbour(3, { startsWith: { grouping: 2 } });
    await h.list.enter();
    const group = h.list.groups()[0]!;
    await h.list.toggleGroup(group);
    const groupsRead = h.holdBack();
    const back = h.list.reload();
    // Lets the read of the groups take the first gate. A second gate set earlier would replace it,
    // and the groups would wait for the wrong one.
    await settled();
    const rowsRead = h.holdBack();
    groupsRead.open();
    // The load ends here although the rows are held back, as it doesn't await the opening of
    // groups.
    await back;
    return { ...h, group, rowsRead };
  }

  it('keeps its rows after a failure, which the list tells', async () => {
    const { list, ids, group, rowsRead } = await beingRenewed();
    rowsRead.fail();
    await settled();
    // With rows to keep, the failure is told by the list; a group that holds none tells of it
    // itself.
    expect([!!list.failed(), ids(group.paged), group.paged.isReading()]).toEqual([true, [1, 2, 3], false]);
  });

  it('stays closed when the user closes it meanwhile', async () => {
    const { list, group, rowsRead } = await beingRenewed();
    await list.toggleGroup(group);
    rowsRead.open();
    await settled();
    expect([group.show(), group.paged.isReading()]).toEqual([false, false]);
  });
});

describe('of overlapping loads only the newest counts', () => {
  // All boats match the search and the filter, so the three ways to start anew must end with the
  // same two rows.
  it.each<[string, (list: RecordList<Boat>) => Promise<void>]>([
    ['a search', (list) => list.search('Boat')],
    ['a filter', (list) => list.choose('filter', list.choices.filters()[1]!)],
    ['a pull', (list) => list.refresh()],
  ])('after %s', async (_name, restart) => {
    const { list, server, ids, holdBack } = harbour(40);
    await list.enter();
    const late = holdBack();
    void list.next();
    // The page asked for above already has its reply, made from the old boats, and it arrives
    // after the new load is done.
    server.boats = boats(100, 2);
    await restart(list);
    late.open();
    await settled();
    // Rows, pager ids and total must all come from the newer load: a late page that got through
    // would add boats 16 to 30.
    expect([ids(), list.idsAround(100), list.flat.total()]).toEqual([[100, 101], [100, 101], 2]);
  });
});

describe('a failure', () => {
  it('is no emptiness, and that of a further page keeps the rows', async () => {
    const { list, ids, holdBack } = harbour(40);
    // The step has to start between the two calls on the gate, so that its first read is the one
    // that fails.
    const fail = async (step: () => Promise<void>) => {
      const gate = holdBack();
      const done = step();
      gate.fail();
      await done;
    };
    await fail(() => list.enter());
    // The flat list keeps the failure of its first page to itself, and the list must not pass that
    // off as an empty result.
    expect([list.isEmpty(), list.isAwaited(), !!list.flat.failed()]).toEqual([false, false, true]);
    // With no rows held after a failure, asking for the next page starts the whole list again.
    await list.next();
    await fail(() => list.next());
    expect([list.failed(), ids().length, !!list.flat.failed()]).toEqual([undefined, 15, true]);
    await list.next();
    expect([ids().length, list.flat.failed()]).toEqual([30, undefined]);
  });

  it.each(['reload', 'refresh'] as const)('of %s is told while the rows stay, also during the retry', async (step) => {
    // Without a pager and sums no figures are read, so the gate can only hit the read of rows.
    const { list, ids, holdBack } = harbour(40, { withoutPager: true });
    await list.enter();
    await list.next();
    const gate = holdBack();
    const failing = list[step]();
    gate.fail();
    await failing;
    expect([!!list.failed(), ids().length]).toEqual([true, 30]);
    const retried = list.reload();
    // Looked at before the retry is awaited: the rows must not vanish while it runs.
    expect(ids().length).toBe(30);
    await retried;
    expect([!!list.failed(), ids().length]).toEqual([false, 30]);
  });

  it("of a group's first page stands in the group, which isn't empty while it is asked for again", async () => {
    const { list, ids, holdBack } = harbour(3, { startsWith: { grouping: 2 } });
    await list.enter();
    const group = list.groups()[0]!;
    const gate = holdBack();
    const opening = list.toggleGroup(group);
    gate.fail();
    await opening;
    expect([list.failed(), group.show(), !!group.paged.failed()]).toEqual([undefined, true, true]);
    const retried = group.paged.next();
    expect([group.paged.isAwaited(), group.paged.isEmpty()]).toEqual([true, false]);
    await retried;
    expect([ids(group.paged), group.paged.hasMore()]).toEqual([[1, 2, 3], false]);
  });
});

describe('a domain that the server gives', () => {
  it('holds every load back, is asked again after a failure, and else once an opening', async () => {
    // Each call of the domain function puts its own resolver here, so give answers the latest
    // question. The first call rejects and never gets that far.
    let give = (_domain: Domain): void => undefined;
    const domain = vi.fn(() => new Promise<Domain>((answer) => (give = answer)));
    domain.mockRejectedValueOnce(new Error('offline'));
    const { list, reads, ids, loading } = harbour(40, { domain });
    await list.enter();
    expect([!!list.failed(), loading.showError.mock.calls.length]).toEqual([true, 1]);
    void list.reload();
    // The reload and the search overlap and share one question to the server, which is why two
    // calls are counted at the end, the failed one included.
    const searched = list.search('Boat');
    await settled();
    // Without its domain the list would read rows outside its scope, so nothing may be read yet.
    expect(reads).toEqual([]);
    give([['id', 'in', [7, 8]]]);
    await searched;
    await list.reload();
    expect([ids(), domain.mock.calls.length]).toEqual([[7, 8], 2]);
  });
});

describe('the choices', () => {
  it('search from two letters on, with a context of their own', async () => {
    const { list, reads } = harbour(3, { withoutPager: true, context: () => ({ bin_size: true }) });
    await list.enter();
    await list.search('B');
    await list.search('Bo');
    // The first read belongs to entering. One letter reads again with an empty domain and the
    // table's context; two letters search by name and send an empty context instead.
    expect(reads.slice(1).map(({ domain, context }) => [domain, context])).toEqual([
      [[], { bin_size: true }],
      [[['name', 'ilike', 'Bo']], {}],
    ]);
  });

  it('are built anew at a return, so that today means today', async () => {
    let day = 1;
    const { list, ids } = harbour(3, {
      filters: () => [[2, 'COMUN_DATE_TODAY', [['id', '=', day]]]],
      startsWith: { filter: 2 },
    });
    await list.enter();
    // The filter stays chosen by its value 2, while its domain has to be taken from the table
    // again to find the new day.
    day = 2;
    await list.reload();
    expect(ids()).toEqual([2]);
  });

  it('are found again on the device, or are the first ones', async () => {
    // No order has the value 9, so the one from startsWith, 2, must take its place.
    const kept = { order: { value: 9 } };
    const table = { keptUnder: { order: 'order', filter: 'filter' }, startsWith: { order: 2 } };
    const { list } = harbour(3, table, kept);
    await list.enter();
    await list.choose('filter', list.choices.filters()[1]!);
    // A second list over the same kept object stands for a later visit. Its choices exist only
    // once they are built, which a load would otherwise do.
    const { choices } = harbour(3, table, kept).list;
    choices.build();
    expect([choices.order()!.value, choices.filter()!.value]).toEqual([2, 2]);
  });

  it.each([false, true])('switch the favourites off unless the list keeps them: %s', async (keepsFavorites) => {
    const { list } = harbour(3, { favorites: () => ['open', '=', true], keepsFavorites });
    await list.enter();
    await list.changeFavorites(true);
    await list.choose('order', list.choices.orders()[1]!);
    expect(list.choices.onlyFavorites()).toBe(keepsFavorites);
  });
});

describe('a grouped list', () => {
  // Both runs must give the same figures: the sums come from all rows in the domain, whether or
  // not a group is open.
  it.each([1, 2])('has the figures of the flat one: grouping %i', async (grouping) => {
    const sums = [
      { field: 'tons', label: 'CRM_COMUN_NAME', as: 'mean' },
      { field: 'id', label: 'COMUN_TOTAL' },
    ] as const;
    const { list } = harbour(20, { sums, startsWith: { grouping } });
    await list.enter();
    await settled();
    // Ten boats have 4 tons and ten have 0; the mean is 4 and not 2, so zeros don't count. The ids
    // 1 to 20 add up to 210.
    expect(list.sums()).toEqual({ tons: 4, id: 210 });
  });

  it('opens its leading group, and moves rows with their counts', async () => {
    const h = harbour(40, { startsWith: { grouping: 2 }, leadingGroup: (_, open) => open === true });
    const { list, server } = h;
    // The server's boat is changed first, so that a list which reads its groups again finds the
    // same state.
    const tick = (id: number) => list.moveToGroup(Object.assign(server.boats[id - 1]!, { open: false }), false);
    await list.enter();
    // The leading group's rows come in the background, and a row that no group holds yet can't be
    // moved.
    await settled();
    // The group isn't there yet.
    await tick(1);
    await settled();
    const [open, done] = list.groups();
    await list.toggleGroup(done!);
    await tick(2);
    // The row is already in its group the second time, so the counts must not change again.
    await tick(2);
    await h.readToEnd(open!.paged);
    expect([open!.isLeading(), open!.count(), h.ids(open!.paged).length]).toEqual([true, 38, 38]);
    expect([done!.count(), h.ids(done!.paged)]).toEqual([2, [1, 2]]);
    list.remove({ id: 1 });
    list.remove({ id: 2 });
    // Each removal lowers the count, from 2 to 0, and the group goes with its last row without
    // another read.
    expect(list.groups()).toEqual([open]);
  });
});

it('a row that others have changed is shown as it is now before the list is read again, and one that is gone goes', async () => {
  const { list, server, ids } = harbour(3);
  await list.enter();
  // These are the rows as the user has seen them, taken before the server changes.
  const [changed, gone] = list.flat.records();
  Object.assign(server.boats[0]!, { name: 'Albatros' });
  server.boats.splice(1, 1);
  expect(await list.isAsSeen(changed!)).toBe(false);
  expect(list.flat.records()[0]!['name']).toBe('Albatros');
  // The patched row matches the server now, so asking again with it succeeds.
  expect(await list.isAsSeen(list.flat.records()[0]!)).toBe(true);
  expect(await list.isAsSeen(gone!)).toBe(false);
  expect(ids()).toEqual([1, 3]);
});

it('a dragged row sends the ids as they stand after the drop', async () => {
  const saveOrder = vi.fn();
  const { list } = harbour(3, { saveOrder });
  await list.enter();
  await list.drop(list.flat, 0, 2);
  // The row is moved in the list first and the ids are read from it afterwards: 1, 2, 3 with the
  // first dragged to the end gives 2, 3, 1.
  expect(saveOrder).toHaveBeenCalledWith([2, 3, 1]);
});

it('an order that waits for another one is not sent by who signs in next', async () => {
  let end = (): void => undefined;
  // The first order stays under way until end is called, which keeps the second one waiting in the
  // queue.
  const saveOrder = vi.fn(() => new Promise<void>((over) => (end = over)));
  const { list, stay } = harbour(3, { saveOrder });
  await list.enter();
  void list.drop(list.flat, 0, 2);
  const second = list.drop(list.flat, 0, 1);
  // Orders go out a step after the drop. Without this wait the abort would stop the first one as
  // well, and end would still do nothing.
  await settled();
  stay.abort();
  // The second order gets its turn only now, finds the session it was dropped in ended, and isn't
  // sent.
  end();
  await second;
  expect(saveOrder).toHaveBeenCalledOnce();
});
