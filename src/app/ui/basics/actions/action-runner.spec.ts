/*
 * Puts the runner between stubbed services that write each step into one array, so that a test
 * compares what happened and in which order. `screen` sets up one such case, and its options each
 * turn one answer of the surroundings. The tables cover where an action ends, what it tells and
 * what it asks. The last two tests hold an action open with a promise that they resolve
 * themselves, to see what its lock keeps out.
 */
import { TestBed } from '@angular/core/testing';
import { LoadingService } from '@core/dialogs/loading.service';
import { NavigatorService } from '@core/navigation/navigator.service';
import { Changes } from '@core/server/changes';
import { OdooProvider } from '@core/server/odoo.provider';
import { beforeEach, describe, expect, it } from 'vitest';
import { settled } from '../../../../testing/asked-server';
import { type Answers, ConfirmService } from '../confirm/confirm.service';
import { type Action, injectActionRunner } from './action-runner';

interface Boat {
  id: number;
}

/**
 * The session that the runner reads. One row aborts it, and an aborted controller stays so, which
 * is why each test gets a new one.
 */
let stay: AbortController;
beforeEach(() => (stay = new AbortController()));

function screen({ agrees = true, isShown = true, isAskedFor = true, changes = false } = {}) {
  const done: string[] = [];
  const asked: [question: string, answers: Answers][] = [];
  const loading = {
    // Hands the promise on without an entry, so the overlay never shows in `done`.
    during: <T>(work: Promise<T>) => work,
    showError: () => void done.push('error'),
    showText: () => void done.push('has changed'),
  };
  const ask = async (...question: (typeof asked)[0]) => {
    asked.push(question);
    done.push('asks');
    return agrees;
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: OdooProvider, useValue: { session: stay.signal } },
      { provide: LoadingService, useValue: loading },
      { provide: ConfirmService, useValue: { ask } },
      { provide: NavigatorService, useValue: { here: () => () => isShown } },
    ],
  });
  // `Changes` isn't stubbed: a line such as "boat 1" stands for what the runner really told, and
  // nothing is told of an action that the user ended.
  TestBed.inject(Changes).all.subscribe(({ model, ids }) => void done.push(`${model} ${ids.join()}`));
  const runner = TestBed.runInInjectionContext(injectActionRunner);
  const isAsSeen = async () => (done.push('looks'), !changes);
  const target = { table: { model: 'boat' }, isAskedFor: () => isAskedFor, isAsSeen };
  // `more` is spread last, so a row with its own `run` replaces the one that writes "run", and its
  // expected steps then lack that entry.
  const run = (more: Partial<Action<Boat>>, id = 1) =>
    runner.run<Boat>({ run: async () => done.push('run'), ...more }, { id }, target);
  return { asked, done, run };
}

describe('an action', () => {
  // Each row is a name, the action, the options of `screen` and the steps expected. A no, false or
  // undefined ends without telling, while a changed record still tells "boat 1". The choice 0 is
  // falsy and yet goes on. An `expect` that fails inside `run` would be caught by the runner and
  // appear as "error", as would a call of a `leave` that rejects.
  it.each<[string, Partial<Action<Boat>>, object, string[]]>([
    ['tells of its record', {}, {}, ['run', 'boat 1']],
    ['looks once, when its user has agreed', { label: 'COMUN_BTN_SAVE' }, {}, ['asks', 'looks', 'run', 'boat 1']],
    ['ends at a no', { question: 'COMUN_BTN_CONFIRM' }, { agrees: false }, ['asks']],
    ['ends at a failed test', { before: () => false }, {}, []],
    ['ends when nothing is chosen', { before: async () => undefined }, {}, []],
    [
      'runs with its choice',
      { before: () => 0, run: async (_, chosen) => expect(chosen).toBe(0) },
      {},
      ['looks', 'boat 1'],
    ],
    ['binds no record that has changed', { before: () => 0 }, { changes: true }, ['looks', 'has changed', 'boat 1']],
    ['never runs for who signs in next', { before: async () => (stay.abort(), true) }, {}, ['error', 'boat 1']],
    ['may have been done where its answer was lost', { run: () => Promise.reject() }, {}, ['error', 'boat 1']],
    ['apart changes nothing', { apart: 'download' }, {}, ['run']],
    [
      'leads nowhere once its screen was left',
      { leave: () => Promise.reject() },
      { isShown: false },
      ['run', 'boat 1'],
    ],
    ['leads nowhere over another record', { leave: () => Promise.reject() }, { isAskedFor: false }, ['run', 'boat 1']],
  ])('%s', async (_name, action, setting, expected) => {
    const { done, run } = screen(setting);
    await run(action);
    expect(done).toEqual(expected);
  });

  it.each<[Partial<Action<Boat>>, question?: string, agree?: string]>([
    [{ label: 'COMUN_BTN_SAVE' }, 'COMUN_BTN_SAVE?'],
    [{ label: 'COMUN_BTN_CANCEL' }, 'COMUN_BTN_CANCEL?', 'COMUN_BTN_CANCEL'],
    [{ label: 'COMUN_BTN_REMOVE', question: 'COMUN_ALERT' }, 'COMUN_ALERT', 'COMUN_BTN_REMOVE'],
    [{ label: 'COMUN_BTN_REMOVE', atOnce: true }],
  ])('%o is asked about with %s, and agreed to with %s', async (action, question, agree) => {
    const { asked, run } = screen();
    await run(action);
    // The runner also passes `heading` and `destroys` as undefined, which `toEqual` takes for
    // missing.
    expect(asked).toEqual(question ? [[question, { agree }]] : []);
  });

  it('locks its own record while it runs, and no other', async () => {
    const { run } = screen();
    let finish = (): void => undefined;
    // Stays open until `finish` is called, which gets its real function only when the runner calls
    // `run`.
    const first = run({ run: () => new Promise<void>((over) => (finish = over)) });
    await settled();
    // The calls go one after the other: record 1 is refused because neither action has an `apart`,
    // and record 2 has another id.
    expect([await run({}), await run({}, 2)]).toEqual([false, true]);
    finish();
    // `first` resolves after its lock is removed, so the next run on the same record gets through.
    expect([await first, await run({})]).toEqual([true, true]);
  });

  it('that stands apart waits for itself alone', async () => {
    const { run } = screen();
    let finish = (): void => undefined;
    const download = { apart: 'download', run: () => new Promise<void>((over) => (finish = over)) };
    void run(download);
    // Both are on record 1. The second download meets its own `apart`, while the plain action has
    // none and so finds no lock like its own.
    expect([await run(download), await run({})]).toEqual([false, true]);
    finish();
  });
});
