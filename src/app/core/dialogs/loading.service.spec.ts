/*
 * Checks when the loading overlay comes and goes, and what the error dialog says and when it keeps
 * quiet. Mocked controllers record in `kit` what the service presents, and the tests play the user
 * by settling the promises in `kit.taps`. Time is faked, so each test moves it on with `wait` and
 * then looks at `kit`.
 */
import { TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { HttpFailure, OdooError, outlive } from '../server/failures';
import { LoadingService } from './loading.service';

/** Overlays as the component kit hands them out: `shown` holds those on screen. */
const kit = vi.hoisted(() => ({
  shown: [] as object[],
  dialogs: [] as { header?: string; message: string }[],
  taps: [] as ((away: unknown) => void)[],
  slow: 0,
}));

// The mocks are lifted above the imports, which is why `kit` has to be hoisted too.
vi.mock('@ionic/angular/loading-controller', () => ({
  LoadingController: class {
    async create(options: object) {
      if (kit.slow) await new Promise((created) => setTimeout(created, kit.slow));
      const overlay = {
        ...options,
        // Tests resolve this promise to act as a tap. It takes nothing off `shown`, so a test must
        // do that itself.
        onWillDismiss: () => new Promise((tapped) => kit.taps.push(tapped)),
        present: async () => void kit.shown.push(overlay),
        dismiss: async () => void (kit.shown = kit.shown.filter((other) => other !== overlay)),
        remove: () => undefined,
        classList: { add: () => undefined, remove: () => undefined },
      };
      // The service changes this same object later, so a new message shows up in `kit.shown` too.
      return overlay;
    }
  },
}));
vi.mock('@ionic/angular/alert-controller', () => ({
  AlertController: class {
    async create(dialog: { header?: string; message: string }) {
      const present = async () => void kit.dialogs.push(dialog);
      return { present, onWillDismiss: () => new Promise((tapped) => kit.taps.push(tapped)) };
    }
  },
}));

let loading: LoadingService;
/**
 * The async variant also lets promises settle between timers, which the service's dynamic imports
 * need.
 */
const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms);

beforeEach(() => {
  vi.useFakeTimers();
  // The mocks hold on to `kit` itself, so its fields are replaced and not the object.
  Object.assign(kit, { shown: [], dialogs: [], taps: [], slow: 0 });

  // A service left from an earlier case would still hold that case's open dialog and swallow the
  // same message here.
  loading = TestBed.inject(LoadingService);
});
afterEach(() => vi.useRealTimers());

describe('the overlay of what runs', () => {
  /** Something under way for so many milliseconds. */
  const work = (ms: number) => new Promise<void>((over) => setTimeout(over, ms));

  it('goes half a second after it, also when it comes only then', async () => {
    void loading.during(work(100), 'COMUN_LOADING_SAVE');
    await wait(50);
    expect(kit.shown).toMatchObject([{ message: 'COMUN_LOADING_SAVE', backdropDismiss: true }]);
    // The work ends at 100 ms and the overlay 500 ms later, at 600: still there at 599, gone at
    // 601.
    await wait(549);
    expect(kit.shown).toHaveLength(1);
    await wait(2);
    expect(kit.shown).toHaveLength(0);
    // The element now takes 2000 ms to be made, but its end is due at 600, so it must be removed
    // without being presented.
    kit.slow = 2000;
    void loading.during(work(100));
    await wait(3000);
    expect(kit.shown).toHaveLength(0);
  });

  it('is one for all, and stays until the last has ended', async () => {
    void loading.during(work(1000));
    await wait(900);
    void loading.during(work(3000), 'COMUN_LOADING_SAVE');
    loading.showError();
    // Now at 3800 ms: the first work ended at 1000, the second runs until 3900 and has put its
    // message on the shared overlay.
    await wait(2900);
    expect(kit.shown).toMatchObject([{ message: 'COMUN_LOADING_SAVE' }]);
    await wait(200);
    // At 4000 ms the overlay is ending and would go at 4400. This work takes it over until 5000,
    // so it goes at 5500.
    void loading.during(work(1000));
    await wait(900);
    expect(kit.shown).toHaveLength(1);
    await wait(700);
    expect(kit.shown).toHaveLength(0);
  });

  it('comes anew for what begins after it was tapped away', async () => {
    void loading.during(work(5000));
    await wait(10);
    kit.taps[0]!(true);
    kit.shown = [];
    await wait(10);
    // The first work still runs, but its overlay is forgotten, so this one gets its own and takes
    // it away at 1520 ms.
    void loading.during(work(1000));
    await wait(10);
    expect(kit.shown).toHaveLength(1);
    await wait(1600);
    expect(kit.shown).toHaveLength(0);
  });

  it('ends with a failure, which its caller gets', async () => {
    const failed = loading.during(Promise.reject(new Error('Gone')));
    await expect(failed).rejects.toThrow('Gone');
    await wait(1000);
    expect(kit.shown).toHaveLength(0);
  });
});

describe('the error dialog', () => {
  // Name, error and expected message. A "None" goes only where it has a line to itself:
  // "Late\nNone" becomes "Late", while "Tax: None" stays whole.
  const cases: [string, unknown, string][] = [
    [
      'a refused right',
      new OdooError('x', 'y', { data: { exception_type: 'access_error', message: 'No' } }),
      'COMUN_LOADING_DATA_ERROR_ACCESS',
    ],
    ["the server's words", new OdooError('x', 'y', { data: { message: 'Late' } }), 'Late'],
    ['a broken rule, without its "None"', new OdooError('x', 'y', { data: { message: 'Late\nNone' } }), 'Late'],
    ['a reason that ends in that word', new OdooError('x', 'y', { data: { message: 'Tax: None\n' } }), 'Tax: None'],
    ['a text', 'Typed', 'Typed'],
    ['a dead line', new HttpFailure(0, '', '/x', ''), 'COMUN_LOADING_DATA_ERROR'],
    [
      'a session that ends while the stay goes on',
      new OdooError('session_expired', '', {}),
      'COMUN_LOADING_DATA_ERROR',
    ],
    ['nothing', undefined, 'COMUN_LOADING_DATA_ERROR'],
  ];
  it.each(cases)('tells %s', async (_name, error, message) => {
    loading.showError(error);
    await wait(10);
    expect(kit.dialogs).toEqual([
      { header: 'COMUN_DIALOG_ERROR_TITLE', message, cssClass: 'alert-error', buttons: ['OK'] },
    ]);
  });

  it('stands there once for several failures of a kind', async () => {
    for (const words of ['Late', 'Late', 'Full']) loading.showError(words);
    await wait(10);
    // The second "Late" is dropped because a dialog with these words is open.
    expect(kit.dialogs.map(({ message }) => message)).toEqual(['Late', 'Full']);
    kit.taps[0]!(true);
    await wait(10);
    loading.showError('Late');
    await wait(10);
    // The log never shrinks: two dialogs from before, and "Late" once more since its first dialog
    // was closed.
    expect(kit.dialogs).toHaveLength(3);
  });

  it('is not shown for what has outlived its stay', async () => {
    loading.showError(outlive(new HttpFailure(0, '', '/x', '')));
    await wait(10);
    expect(kit.dialogs).toEqual([]);
  });
});
