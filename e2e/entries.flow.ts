/*
 * Takes an accountant through the entries in the browser: the total, the filter by state, then
 * posting, printing and cancelling. A draft is unbalanced through `Client` before sign-in, so that
 * the server has one to refuse. The steps build on each other, as the entry posted after the
 * refusal is the one printed and cancelled.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Client } from '../server/http/client.ts';
import { openApp, until } from './support/app.ts';

test('an accountant posts, prints and cancels an entry', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  // Two digits of the first draft's credit change places.
  const demo = await Client.of(app.url, 'demo');
  // Written before the amounts are read, so that the sum and the page start from the same data.
  await demo.call('account.move.line', 'write', [[171], { credit: 45.8 }]);
  const entries = (await demo.call('account.move', 'search_read', [[], ['amount']])) as { amount: number }[];
  const total = entries.reduce((sum, { amount }) => sum + amount, 0);
  await app.signIn('demo');
  await app.open('/app/accounting/entries');
  await page
    .locator('.foot-totals')
    .getByText(total.toLocaleString('en-US', { style: 'currency', currency: 'USD' }))
    .waitFor();

  await page.getByText('Filtrar').tap();
  await page.locator('.option').getByText('Sin Contabilizar').tap();
  await page.locator('ion-modal').getByRole('button', { name: 'Ok' }).tap();
  await page.locator('ion-modal').waitFor({ state: 'detached' });
  const states = async () => [...new Set(await page.locator('entry-card .badge').allInnerTexts())];
  // Joined to a text, the states match only if a single one is left; two would bring a comma.
  await until(async () => String(await states()) === 'Sin Contabilizar');

  // The server refuses that one in words, and posts the next.
  const cards = page.locator('entry-card .card-text');
  await cards.filter({ hasText: 'Borrador 71' }).tap();
  // Confirms with the last button of the question. Its class tells it from the alert in which the
  // server refuses.
  const act = async (label: string) => {
    await page.locator('app-view-toolbar').getByText(label).tap();
    const question = page.locator('ion-alert.question');
    await question.locator('.alert-button').last().tap();
    await question.waitFor({ state: 'detached' });
  };
  await act('Contabilizar');
  await page.locator('ion-alert').getByText('el debe y el haber no suman lo mismo').waitFor();
  await page.locator('ion-alert').getByText('OK').tap();
  await page.locator('ion-alert').waitFor({ state: 'detached' });
  await page.getByLabel('Anterior').tap();
  // Until the title changes, the toolbar could still act on the refused draft.
  await page.locator('.view-title').filter({ hasNotText: 'Borrador 71' }).waitFor();
  await page.getByText('Apuntes contables').tap();
  await page.locator('accounting-entries-line-list .quor-card').first().waitFor();
  await act('Contabilizar');
  await page.locator('.badge').getByText('Contabilizado').last().waitFor();

  const download = page.waitForEvent('download');
  await act('Imprimir Comprobante diario');
  assert.match((await download).suggestedFilename(), /\.pdf$/);

  await act('Cancelar Asiento');
  await page.locator('.view-stage').getByText('Sin Contabilizar').waitFor();
  const buttons = (await app.requests()).filter(({ path }) => path.endsWith('/call_button'));
  // The first argument is copied from the request itself, so only the rest is really compared.
  assert.deepEqual(buttons.at(-1)?.params, {
    model: 'account.move',
    method: 'button_cancel',
    domain_id: null,
    context_id: 2,
    args: [(buttons.at(-1)?.params['args'] as unknown[])[0], { search_default_misc_filter: 1, uid: 2 }],
  });
});
