/*
 * Tries small parts of the interface on two trial screens: tiles that unfold, steppers, and
 * switches between groups. Each test opens its own app and signs in first, since the tiles depend
 * on the user's rights. Results are mostly awaited as text on the screen.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Locator } from 'playwright-core';
import { openApp } from './support/app.ts';

const leftEdge = async (tile: Locator) => (await tile.boundingBox())?.x;

test('tiles follow the rights, keep their places, unfold and lead on', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('ana');
  await app.open('/trial/tiles');
  // A screen that was left can stay in the page, marked as hidden; without the :not its tiles
  // would match as well.
  const screen = page.locator('app-tiles-trial:not(.ion-page-hidden)');
  const tile = (name: string) => screen.locator('.dashboard-item', { hasText: name });
  await screen.locator('app-quor-menu-button').waitFor();

  await tile('Purchases').tap();
  await screen.getByRole('link', { name: 'Vendors' }).waitFor();
  assert.equal(await tile('Payments').count(), 0);
  // Equal left edges mean the same column, so unfolding Purchases hasn't pushed Customers out of
  // its place.
  assert.equal(await leftEdge(tile('Customers')), await leftEdge(tile('Requests')));
  await screen.getByRole('link', { name: 'Vendors' }).tap();
  await page.locator('app-small-pieces-trial app-back-btn').tap();
  await screen.locator('[aria-expanded=false]').waitFor();

  await tile('Customers').tap();
  await screen.locator('app-back-btn').waitFor();
});

test('a stepper counts in whole numbers, and a refused group stays or goes back', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  await app.open('/trial/small-pieces');

  const counted = (text: string) => page.locator('output').getByText(text, { exact: true }).waitFor();
  const [tickets, cart] = [page.locator('app-stepper').first(), page.locator('app-stepper').last()];
  await tickets.locator('input').fill('2.7');
  await tickets.getByLabel('Uno más').tap();
  await cart.locator('input').fill('2.5');
  await cart.getByLabel('Uno menos').tap();
  // Fractions are cut, not rounded: 2.7 and one more gives 3, 2.5 and one less gives 1.
  await counted('3 and 1');
  assert.ok(await cart.getByLabel('Uno menos').isDisabled());
  await tickets.locator('input').fill('');
  await cart.locator('input').fill('');
  await counted('0 and none');
  assert.equal(await tickets.locator('input').inputValue(), '0');
  // 12.5 less three characters leaves 1, and the 7 makes it 17; the 0 of the emptied field doesn't
  // stay in the number.
  for (const key of ['1', '2', '.', '5', 'Backspace', 'Backspace', 'Backspace', '7'])
    await tickets.locator('input').press(key);
  await counted('17 and none');

  const [current, step] = [page.locator('app-group-switch').first(), page.locator('app-group-switch').last()];
  const choose = async (control: Locator, name: string) => {
    await control.locator('button').tap();
    await page.locator('.option').getByText(name).tap();
    await page.locator('.sheet-foot .button').tap();
  };
  await current.getByText('Panadería').waitFor();
  await choose(step, 'Finanzas sin miedo');
  await step.locator('button:enabled').getByText('Finanzas sin miedo').waitFor();
  await current.getByText('Finanzas sin miedo').waitFor();

  // Both start from 'Finanzas sin miedo'. After the refusal the first goes back to it, while the
  // second keeps the refused choice.
  for (const [control, shown] of [
    [step, 'Finanzas sin miedo'],
    [current, 'Recetas de temporada'],
  ] as const) {
    await app.server('fail', { match: 'res.users.change_current_generic_group', how: 'error', message: 'No.' });
    await choose(control, 'Recetas de temporada');
    await page.locator('ion-alert').getByText('OK').tap();
    await page.locator('ion-alert').waitFor({ state: 'detached' });
    await control.locator('button:enabled').getByText(shown).waitFor();
  }
});
