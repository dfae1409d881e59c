/*
 * Plays the races of a record's view step by step: reads, taps and steps of the pager overlap, and
 * the test decides which answer comes when. `server.next()` hands out the reads that are waiting,
 * and the test answers or fails them in its own order. A read must be taken before the next one is
 * started where the two are to be told apart. The view, its crew and the mocks are shared by the
 * tests and set up anew before each.
 */
import { TestBed } from '@angular/core/testing';
import { LoadingService } from '@core/dialogs/loading.service';
import { NavigatorService } from '@core/navigation/navigator.service';
import { Changes } from '@core/server/changes';
import { RecordGone } from '@core/server/failures';
import { OdooProvider } from '@core/server/odoo.provider';
import type { Loadable } from '@core/tools/loadable';
import { readRecords } from '@data/erp/read-records';
import { ConfirmService } from '@ui/basics/confirm/confirm.service';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { askedServer, settled } from '../../../../testing/asked-server';
import { RecordView } from './record-view';
import type { ViewTable } from './view-table';

interface Boat {
  id: number;
  state?: string;
}

const launch = vi.fn();
const ask = vi.fn();
const back = vi.fn();
/**
 * A dry boat is offered both actions, any other one just the second, which has no `when`. The
 * second also runs without a question.
 */
const table: ViewTable<Boat> = {
  model: 'harbour.boat',
  fields: ['state'],
  actions: [
    { label: 'CRM_CONFIRM', when: ({ state }) => state === 'dry', run: ({ id }) => launch(id) as Promise<void> },
    { label: 'CRM_DRAFT', run: () => launch() as Promise<void>, atOnce: true },
  ],
};

let server: ReturnType<typeof askedServer>;
let view: RecordView<Boat>;
let crew: Loadable<string[]>;

beforeEach(() => {
  launch.mockReset().mockResolvedValue(undefined);
  ask.mockReset().mockResolvedValue(true);
  back.mockReset();
  server = askedServer();
  const { odoo, loading } = server;
  TestBed.configureTestingModule({
    providers: [
      { provide: OdooProvider, useValue: odoo },
      { provide: LoadingService, useValue: loading },
      { provide: ConfirmService, useValue: { ask } },
      { provide: NavigatorService, useValue: { here: () => () => true, onClick_BeforePage: back } },
    ],
  });
  // Plays the part of the screen: a change that concerns the record makes it read again. Without
  // this, nothing would be read after an action.
  TestBed.inject(Changes).all.subscribe((change) => view.hears(change) && void view.load());
  // The view's fields call `inject`, which needs an injection context.
  view = TestBed.runInInjectionContext(() => new RecordView(() => table));
  // Registered before any opening, so that each boat that arrives starts a read of its crew.
  crew = view.related(({ id }) => readRecords<string>(odoo, 'harbour.sailor', [id]));
});

/** Answers the read of a boat, and gives what is read next: its crew, and after a step the boat. */
async function answer(boat: Boat, read = server.next()[0]) {
  // `write_date` isn't among the table's fields; the view adds it to what it reads.
  expect(read!.args.slice(0, 3)).toEqual(['harbour.boat', 'read', [[boat.id], ['state', 'write_date']]]);
  await read!.answer([boat]);
  return server.next();
}

/**
 * Gives the read of the crew, the first to follow an arrival.
 */
const arrive = async (boat: Boat) => (await answer(boat))[0]!;

describe('a record', () => {
  it('is the one chosen last, with what belongs to it, whichever answer comes last', async () => {
    void view.open(1, [1, 2, 3]);
    const lateCrew = await arrive({ id: 1 });
    void view.load(2);
    // Taken out here, so that `arrive` below finds the read of boat 3 and not this one.
    const [late] = server.next();
    void view.load(3);
    expect([view.isStale(), view.foot_buttons()]).toEqual([true, []]);
    await arrive({ id: 3 });
    await late!.answer([{ id: 2 }]);
    await lateCrew.answer(['Ana']);
    // Boat 2 and the crew of boat 1 were answered last, yet both are dropped: the crew still waits
    // for that of boat 3.
    expect([view.data()!.id, view.id(), crew.state(), crew.value()]).toEqual([3, 3, 'loading', undefined]);
  });

  it('stays when its successor can not be read, and the pager returns to it', async () => {
    void view.open(1, [1, 2]);
    await arrive({ id: 1 });
    void view.load(2);
    await server.next()[0]!.fail({ data: { exception_type: 'access_error' } });
    // The id goes back from 2 to 1, and `failed` stays empty, as the record that is shown is a
    // good one.
    expect([view.data()!.id, view.id(), view.failed()]).toEqual([1, 1, undefined]);
    expect(server.loading.showError).toHaveBeenCalledOnce();
  });

  it('that is gone holds no pager up', async () => {
    void view.open(1, [1, 2, 3]);
    await arrive({ id: 1 });
    void view.load(2);
    await server.next()[0]!.answer([]);
    // The id stays at 2, so that the pager can go on from there to 3.
    expect([view.data(), view.id(), !!view.failed()]).toEqual([undefined, 2, true]);
    expect(back).not.toHaveBeenCalled();
  });

  it('that is gone at a return says so, and makes way', async () => {
    void view.open(1, [1, 2]);
    await arrive({ id: 1 });
    // Without an id it reads the same record again. That is no step of the pager, so its being
    // gone leads back.
    void view.load();
    await server.next()[0]!.answer([]);
    expect(server.loading.showError).toHaveBeenCalledExactlyOnceWith(expect.any(RecordGone));
    expect(back).toHaveBeenCalledOnce();
  });

  it('stays when a related read fails, which can be asked for again', async () => {
    void view.open(1);
    await (await arrive({ id: 1 })).fail();
    expect([view.data()!.id, crew.state()]).toEqual([1, 'failed']);
    void crew.renew();
    await server.next()[0]!.answer(['Ana']);
    // The crew is read once more after this and gets no answer here; for the same record, the
    // former value stays in force meanwhile.
    void view.load();
    await arrive({ id: 1 });
    expect([crew.state(), crew.value()]).toEqual(['there', ['Ana']]);
  });
});

describe('an action', () => {
  it('asks and runs once, and the record is read again', async () => {
    void view.open(1, [1, 2]);
    await arrive({ id: 1, state: 'dry' });
    const [button] = view.foot_buttons();
    button!.handler();
    button!.handler();
    await settled();
    // The first read is the look at the boat before the step runs; what follows it is the reading
    // after the step.
    const [reading] = await answer({ id: 1, state: 'dry' });
    expect([ask.mock.calls.map(([question]) => question as unknown), launch.mock.calls]).toEqual([
      ['CRM_CONFIRM?'],
      [[1]],
    ]);
    await answer({ id: 1, state: 'afloat' }, reading);
    expect(view.foot_buttons().map(({ label }) => label)).toEqual(['CRM_DRAFT']);
  });

  it('binds the record on which it was tapped, also once the pager has led on', async () => {
    void view.open(1, [1, 2]);
    await arrive({ id: 1, state: 'dry' });
    view.foot_buttons()[0]!.handler();
    void view.load(2);
    const [next] = server.next();
    // Lets the question be answered, upon which the step looks at boat 1 again, though boat 2 is
    // on its way.
    await settled();
    const [look] = server.next();
    await answer({ id: 2, state: 'afloat' }, next);
    await answer({ id: 1, state: 'dry' }, look);
    expect([launch.mock.calls, view.data()!.id]).toEqual([[[1]], 2]);
  });

  it('is offered again only once its record is known', async () => {
    const offered = () => view.foot_buttons().map(({ disabled }) => !disabled);
    void view.open(1);
    await arrive({ id: 1, state: 'dry' });
    launch.mockRejectedValue(new Error('No answer came.'));
    expect(offered()).toEqual([true, true]);
    view.foot_buttons()[0]!.handler();
    await settled();
    const [reading] = await answer({ id: 1, state: 'dry' });
    // The step may have run or not, so its buttons wait for a reading; one that fails leaves them
    // disabled.
    expect(offered()).toEqual([false, false]);
    await reading!.fail();
    expect([view.data()!.id, !!view.failed(), offered()]).toEqual([1, true, [false, false]]);
    void view.load();
    await arrive({ id: 1, state: 'afloat' });
    expect(offered()).toEqual([true]);
  });

  // What the cargo is at the tap, while the question stands, and at the last look. Undefined means
  // no answer yet, and in the last look a failed read. In the fourth row nothing was there at the
  // tap, so the rum that came meanwhile is compared with the tea: they differ, and nothing runs.
  it.each<[string, atTap: unknown, meanwhile: unknown, now: unknown, times: number]>([
    ['as it was', ['rum'], ['rum'], ['rum'], 1],
    ['as a colleague has left it, also where that shows already', ['rum'], ['tea'], ['tea'], 0],
    ['that came while its user was asked', undefined, ['rum'], ['rum'], 1],
    ['that came then, and has changed since', undefined, ['rum'], ['tea'], 0],
    ["that hasn't come", undefined, undefined, undefined, 1],
    ['that nobody can read any more', ['rum'], ['rum'], undefined, 0],
  ])('binds a record with its cargo %s', async (_name, atTap, meanwhile, now, times) => {
    // Must come before the opening, and after the crew in order: the cargo's read is therefore the
    // second to follow the boat.
    const cargo = view.agreed(({ id }) => readRecords(server.odoo, 'harbour.cargo', [id]));
    const isOffered = () => !view.foot_buttons()[0]!.disabled;
    void view.open(1);
    let [, reading] = await answer({ id: 1, state: 'dry' });
    if (atTap) await reading!.answer(atTap);
    // A part that hasn't come yet doesn't disable the button.
    expect(isOffered()).toBe(true);

    // What happens while the question stands: cargo that was there is read anew, and cargo that
    // wasn't gets its first answer.
    ask.mockImplementation(async () => {
      if (atTap) void cargo.renew();
      if (atTap) [reading] = server.next();
      if (meanwhile) await reading!.answer(meanwhile);
      return true;
    });
    view.foot_buttons()[0]!.handler();
    await settled();
    await settled();
    const looks = server.next();
    for (const { args, answer, fail } of looks) {
      // The boat is the same as at the tap, so the cargo alone decides. Where no cargo was seen,
      // it isn't read here.
      if (args[0] === 'harbour.boat') await answer([{ id: 1, state: 'dry' }]);
      else await (now ? answer(now) : fail());
    }
    expect(launch).toHaveBeenCalledTimes(times);
  });

  it('that ends over another record changes nothing there', async () => {
    void view.open(1, [1, 2]);
    await arrive({ id: 1 });
    let finish = (): void => undefined;
    // Keeps the step running until `finish` is called.
    launch.mockReturnValue(new Promise<void>((done) => (finish = done)));
    view.foot_buttons()[0]!.handler();
    void view.load(2);
    await arrive({ id: 2 });
    finish();
    await settled();
    expect([ask.mock.calls, view.data(), server.next()]).toEqual([[], { id: 2 }, []]);
  });

  it('that ended on the way to a record which can not be read is seen on the return', async () => {
    void view.open(1, [1, 2]);
    await arrive({ id: 1, state: 'dry' });
    void view.load(2);
    const [successor] = server.next();
    // Boat 1 is still shown but no longer asked for, so the change only marks it as due. The
    // failure of boat 2 then returns to it and reads it again.
    void view.hears({ model: table.model, ids: [1] });
    await successor!.fail();
    expect([view.id(), view.foot_buttons()[0]!.disabled]).toEqual([1, true]);
    await arrive({ id: 1, state: 'afloat' });
    expect(view.foot_buttons().map(({ label, disabled }) => [label, disabled])).toEqual([['CRM_DRAFT', false]]);
  });

  it('leaves no answer in force that was asked for before it', async () => {
    void view.open(1);
    await arrive({ id: 1, state: 'dry' });
    void view.load();
    const [early] = server.next();
    // The end of the step is heard as a change, which outdates the read begun above. Its late
    // answer, still dry, must not pass for the state after the step.
    void view.act({ run: launch });
    await settled();
    await early!.answer([{ id: 1, state: 'dry' }]);
    expect(view.isDue()).toBe(true);
    await arrive({ id: 1, state: 'afloat' });
    expect([view.isDue(), view.data()!.state]).toEqual([false, 'afloat']);
  });
});
