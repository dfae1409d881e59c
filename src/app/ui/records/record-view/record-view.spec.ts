import { beforeEach, describe, expect, it, vi } from 'vitest';
import { askedServer } from '../../../../testing/asked-server';
import { RecordView } from './record-view';
import type { ViewTable } from './view-table';

interface Boat {
  id: number;
  state?: string;
  crew_ids?: number[];
  crew?: unknown[];
  trips?: unknown[];
}

const launch = vi.fn();
const table: ViewTable<Boat> = {
  model: 'harbour.boat',
  fields: ['state'],
  related: [
    { into: 'crew', model: 'harbour.sailor', ids: () => [4], fields: ['name'], wait: true, failure: 'empty' },
    { into: 'trips', model: 'harbour.trip', ids: () => [5], fields: ['name'], failure: 'blank' },
  ],
  actions: [
    { label: 'LAUNCH', when: ({ state }) => state === 'dry', run: ({ id }) => launch(id) as Promise<void> },
    { label: 'PRINT', run: () => Promise.resolve(), changesNothing: true, atOnce: true },
  ],
};

let server: ReturnType<typeof askedServer>;
let view: RecordView<Boat>;

beforeEach(() => {
  launch.mockReset().mockResolvedValue(undefined);
  server = askedServer();
  view = new RecordView(table, server.odoo, server.loading, (key) => key);
});

/** Answers the read of a boat and of its crew. */
async function arrive(boat: Boat): Promise<void> {
  const [read] = server.next();
  expect(read!.args.slice(0, 3)).toEqual(['harbour.boat', 'read', [[boat.id], ['state']]]);
  await read!.answer([boat]);
  await server.next()[0]!.answer([{ name: 'Ana' }]);
}

describe('a record', () => {
  it('shows with what it waits for; the rest joins it', async () => {
    void view.open(1, [1, 2, 3]);
    const [read] = server.next();
    await read!.answer([{ id: 1, state: 'dry' }]);
    expect(view.data()).toBeUndefined();
    await server.next()[0]!.answer([{ name: 'Ana' }]);
    expect(view.data()).toMatchObject({ id: 1, crew: [{ name: 'Ana' }] });
    await server.next()[0]!.answer([{ name: 'Galápagos' }]);
    expect(view.data()).toMatchObject({ trips: [{ name: 'Galápagos' }] });
    expect(view.foot_buttons().map(({ label, ask }) => [label, ask])).toEqual([
      ['LAUNCH', true],
      ['PRINT', false],
    ]);
  });

  it('is the one chosen last, whichever answer comes last', async () => {
    void view.open(1, [1, 2, 3]);
    await arrive({ id: 1 });
    server.next();
    void view.updateData(2);
    const [late] = server.next();
    void view.updateData(3);
    expect([view.isStale(), view.foot_buttons()]).toEqual([true, []]);
    await arrive({ id: 3 });
    await late!.answer([{ id: 2 }]);
    await server.next().at(-1)!.answer([]);
    expect([view.data()!.id, view.id()]).toEqual([3, 3]);
  });

  it('stays when its successor can not be read, and the pager returns to it', async () => {
    void view.open(1, [1, 2]);
    await arrive({ id: 1 });
    for (const end of ['fail', 'answer'] as const) {
      server.next();
      void view.updateData(2);
      await server.next()[0]![end]([]);
      expect([view.data()!.id, view.id(), view.isLoading()]).toEqual([1, 1, false]);
      expect(server.loading.showError).toHaveBeenLastCalledWith('COMUN_LOADING_DATA_ERROR');
    }
  });

  it('takes the failure of related reads as its table says', async () => {
    void view.open(1);
    await server.next()[0]!.answer([{ id: 1 }]);
    await server.next()[0]!.fail();
    expect(view.data()).toMatchObject({ crew: [] });
    await server.next()[0]!.fail();
    expect(view.data()).toBeUndefined();
  });
});

describe('an action', () => {
  it('runs once on the record on which it was tapped, which is then read again', async () => {
    void view.open(1, [1, 2]);
    await arrive({ id: 1, state: 'dry' });
    server.next();
    const [button] = view.foot_buttons();
    let finish: () => void = () => undefined;
    launch.mockReturnValue(new Promise<void>((done) => (finish = done)));
    button!.handler();
    button!.handler();
    expect(launch.mock.calls).toEqual([[1]]);
    finish();
    await vi.waitFor(() => expect(server.asked).toHaveLength(1));
    await arrive({ id: 1, state: 'afloat' });
    expect(view.foot_buttons().map(({ label }) => label)).toEqual(['PRINT']);
  });

  it('that the server refuses shows why and changes nothing', async () => {
    void view.open(1);
    await arrive({ id: 1, state: 'dry' });
    server.next();
    const refusal = new Error('Not in winter');
    launch.mockRejectedValue(refusal);
    view.foot_buttons()[0]!.handler();
    await vi.waitFor(() => expect(server.loading.showError).toHaveBeenCalledWith(refusal));
    expect(server.next()).toEqual([]);
  });
});
