import { TestBed } from '@angular/core/testing';
import { NavigatorService } from '@core/navigation/navigator.service';
import { expect, it, vi } from 'vitest';
import { ConfirmService } from './confirm.service';

const present = vi.hoisted(() => vi.fn());
vi.mock('@ionic/angular/alert-controller', () => ({
  AlertController: class {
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
  present.mockClear();
});
