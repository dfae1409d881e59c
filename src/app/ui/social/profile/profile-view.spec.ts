/*
 * Drives a `ProfileView` through reads that the tests settle by hand, in an order of their
 * choosing. `setUp` builds the view on plain objects for the router, the loading service and the
 * navigator, and hands back the open reads with the two spies that count leaving and telling. The
 * tests cover late answers, rights that belong to one record, and what a failed read leads to.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { LoadingService } from '@core/dialogs/loading.service';
import { NavigatorService } from '@core/navigation/navigator.service';
import { describe, expect, it, vi } from 'vitest';
import type { ProfileTable } from './profile-table';
import { ProfileView } from './profile-view';

interface Row {
  id: number;
}

/** Questions that a test answers in the order it likes. */
function asking<V>() {
  // Entries stand in the order of the calls: `open[0]` settles the first question, `open[1]` the
  // second.
  const open: { resolve(value: V): void; reject(failure: unknown): void }[] = [];
  return { open, ask: () => new Promise<V>((resolve, reject) => open.push({ resolve, reject })) };
}
/**
 * A timer fires after the pending promise callbacks, so the chains that a resolve or reject set
 * off have run by then.
 */
const settled = () => new Promise((done) => setTimeout(done));

function setUp(table: Partial<ProfileTable<Row>> = {}, isShown = true) {
  const reads = asking<Row | undefined>();
  const loading = { during: <T>(work: Promise<T>) => work, showError: vi.fn() };
  // The default address `/` does not start with `/list`, so leaving goes through `navigateByUrl`,
  // which is this spy.
  const giveWayTo = vi.fn();
  const router = { url: '/profile', currentNavigation: () => null, navigateByUrl: giveWayTo };
  TestBed.configureTestingModule({
    providers: [
      { provide: LoadingService, useValue: loading },
      { provide: Router, useValue: router },
      { provide: NavigatorService, useValue: { getDefaultHref: () => '/' } },
    ],
  });
  const make = () => new ProfileView<Row>(() => ({ read: reads.ask, ...table }));
  const view = TestBed.runInInjectionContext(make);
  // Changed only after the view was built at `/profile`, as when the user walks away before an
  // answer comes.
  if (!isShown) router.url = '/elsewhere';
  const show = (id: number) => {
    void view.load(id);
    reads.open.at(-1)!.resolve({ id });
    return settled();
  };
  return { view, reads: reads.open, loading, giveWayTo, show };
}

describe('ProfileView', () => {
  it('takes only the newest read, whatever becomes of the others', async () => {
    const { view, reads, giveWayTo } = setUp({ failsTo: () => '/list' });
    // Three reads are open at once. The third answers first, then the first, and the second fails;
    // record 3 has to stay.
    for (const id of [1, 2, 3]) void view.load(id);
    reads[2]!.resolve({ id: 3 });
    reads[0]!.resolve({ id: 1 });
    reads[1]!.reject('cut');
    await settled();
    expect([view.data(), view.id()]).toEqual([{ id: 3 }, 3]);
    expect(giveWayTo).not.toHaveBeenCalled();
  });

  it('holds a right only for the record that it was given for', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    const { view, show } = setUp();
    const { open: answers, ask } = asking<boolean>();
    const may = view.check(ask);
    await show(1);
    answers[0]!.resolve(true);
    await settled();
    await show(1);
    // The second answer fails for the same record, so the yes from the first one remains.
    answers[1]!.reject('cut');
    await settled();
    expect(may()).toBe(true);

    await show(1);
    await show(2);
    // This question was asked for record 1, but record 2 is shown by now, so its yes must not
    // count.
    answers[2]!.resolve(true);
    await settled();
    expect(may()).toBe(false);
  });

  const toList = () => '/list';
  it.each([
    { table: { failsTo: toList }, failure: 'cut', isShown: true, leaves: 1, tells: 0 },
    // The pager goes on past a record that is gone.
    { table: { failsTo: toList }, failure: undefined, isShown: true, leaves: 0, tells: 1 },
    { table: { failsTo: toList }, failure: 'cut', isShown: false, leaves: 0, tells: 0 },
    { table: { failsTo: toList, tellsFailure: true }, failure: 'cut', isShown: true, leaves: 1, tells: 1 },
    { table: {}, failure: 'cut', isShown: true, leaves: 0, tells: 1 },
  ])('after a failure leaves or tells: %o', async ({ table, failure, isShown, ...then }) => {
    const { view, reads, loading, giveWayTo, show } = setUp(table, isShown);
    // Record 1 is shown while 2 is read, so the failure concerns a record that is not on the
    // screen yet.
    await show(1);
    void view.load(2);
    if (failure) reads[1]!.reject(failure);
    else reads[1]!.resolve(undefined);
    await settled();
    expect({ leaves: giveWayTo.mock.calls.length, tells: loading.showError.mock.calls.length }).toEqual(then);
  });
});
