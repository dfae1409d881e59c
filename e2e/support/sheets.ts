import type { Locator } from 'playwright-core';
import { until } from './app.ts';

/** Taps what opens a sheet, and waits until that rests: a tap on one that still moves may land on the next row. */
export async function openSheet(control: Locator): Promise<void> {
  const sheet = await control.page().evaluateHandle(() => {
    const state = { rests: false };
    addEventListener('ionModalDidPresent', () => (state.rests = true), { once: true });
    return state;
  });
  await control.tap();
  await until(() => sheet.evaluate(({ rests }) => rests));
}
