/*
 * Checks when a question is shown at all, with an alert that is agreed to as soon as it is
 * presented. The calls of `present` count the questions that the user would have seen.
 */
import { TestBed } from '@angular/core/testing';
import { NavigatorService } from '@core/navigation/navigator.service';
import { expect, it, vi } from 'vitest';
import { ConfirmService } from './confirm.service';

/**
 * `vi.mock` is moved above the imports, so what its factory uses has to be hoisted too.
 */
const present = vi.hoisted(() => vi.fn());
vi.mock('@ionic/angular/alert-controller', () => ({
  AlertController: class {
    /**
     * "ok" is the role of the agreeing button where nothing is destroyed.
     */
    create = async () => ({ present, remove: () => undefined, onDidDismiss: async () => ({ role: 'ok' }) });
  },
}));

it.each([
  [true, 1],
  [false, 0],
])('a question comes only over its own screen: %s', async (isStillHere, times) => {
  TestBed.configureTestingModule({
    providers: [{ provide: NavigatorService, useValue: { here: () => () => isStillHere } }],
  });
  expect(await TestBed.inject(ConfirmService).ask('Launch?')).toBe(isStillHere);
  expect(present).toHaveBeenCalledTimes(times);
  // The mock is shared by all tests here: without this the second row would count the first one's
  // call.
  present.mockClear();
});

it('a second tap asks nothing beside an open question, and what comes by itself asks after it', async () => {
  TestBed.configureTestingModule({
    providers: [{ provide: NavigatorService, useValue: { here: () => () => true } }],
  });
  const confirm = TestBed.inject(ConfirmService);
  // The first call marks its question as open before it waits for anything, so the second gets
  // false at once and the third waits for its turn.
  const answers = [confirm.ask('Launch?'), confirm.ask('Launch?'), confirm.askInTurn('Send again?')];
  expect(await Promise.all(answers)).toEqual([true, false, true]);
  expect(present).toHaveBeenCalledTimes(2);
});
