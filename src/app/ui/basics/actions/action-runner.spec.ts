import { TestBed } from '@angular/core/testing';
import { LoadingService } from '@core/dialogs/loading.service';
import { NavigatorService } from '@core/navigation/navigator.service';
import { Changes } from '@core/server/changes';
import { OdooProvider } from '@core/server/odoo.provider';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { settled } from '../../../../testing/asked-server';
import { type Answers, ConfirmService } from '../confirm/confirm.service';
import { type Action, injectActionRunner } from './action-runner';

interface Boat {
  id: number;
}

let stay: AbortController;
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] });
  stay = new AbortController();
});
afterEach(() => void vi.useRealTimers());

function screen({ agrees = true, isShown = true, isAskedFor = true, thinks = 0, changesAfter = Infinity } = {}) {
  const start = Date.now();
  const done: string[] = [];
  const asked: [question: string, answers: Answers][] = [];
  const loading = {
    during: <T>(work: Promise<T>) => work,
    showError: () => void done.push('error'),
    showText: () => void done.push('has changed'),
  };
  const ask = async (...question: (typeof asked)[0]) => {
    asked.push(question);
    vi.setSystemTime(start + thinks);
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
  TestBed.inject(Changes).all.subscribe(({ model, ids }) => void done.push(`${model} ${ids.join()}`));
  const runner = TestBed.runInInjectionContext(injectActionRunner);
  const isAsSeen = async () => Date.now() < start + changesAfter;
  const target = { table: { model: 'boat' }, isAskedFor: () => isAskedFor, isAsSeen };
  const run = (more: Partial<Action<Boat>>, id = 1) =>
    runner.run<Boat>({ run: async () => done.push('run'), ...more }, { id }, target);
  return { asked, done, run };
}

describe('an action', () => {
  it.each<[string, Partial<Action<Boat>>, object, string[]]>([
    ['tells of its record', {}, {}, ['run', 'boat 1']],
    ['ends at a no', { question: 'COMUN_BTN_CONFIRM' }, { agrees: false }, []],
    ['ends at a failed test', { before: () => false }, {}, []],
    ['ends when nothing is chosen', { before: async () => undefined }, {}, []],
    ['runs with its choice', { before: () => 0, run: async (_, chosen) => expect(chosen).toBe(0) }, {}, ['boat 1']],
    ['binds no record that has changed', { question: 'COMUN_BTN_CONFIRM' }, { changesAfter: 0 }, ['has changed']],
    [
      'binds none that changes while its user thinks',
      { question: 'COMUN_BTN_CONFIRM' },
      { thinks: 3000, changesAfter: 2000 },
      ['has changed'],
    ],
    ['chooses for none that has changed', { before: () => 0 }, { changesAfter: 0 }, ['has changed']],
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

  it('is asked about by its name, and agreed to by it', async () => {
    const { asked, run } = screen();
    await run({ label: 'COMUN_BTN_CANCEL' });
    await run({ label: 'COMUN_BTN_REMOVE', atOnce: true });
    const answers = { agree: 'COMUN_BTN_CANCEL', decline: 'COMUN_BTN_NO' };
    expect(asked).toEqual([['COMUN_BTN_CANCEL?', answers]]);
  });

  it('locks its own record while it runs, and no other', async () => {
    const { run } = screen();
    let finish = (): void => undefined;
    const first = run({ run: () => new Promise<void>((over) => (finish = over)) });
    await settled();
    expect([await run({}), await run({}, 2)]).toEqual([false, true]);
    finish();
    expect([await first, await run({})]).toEqual([true, true]);
  });

  it('that stands apart waits for itself alone', async () => {
    const { run } = screen();
    let finish = (): void => undefined;
    const download = { apart: 'download', run: () => new Promise<void>((over) => (finish = over)) };
    void run(download);
    expect([await run(download), await run({})]).toEqual([false, true]);
    finish();
  });
});
