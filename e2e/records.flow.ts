/*
 * Drives the app through its trial screens in a browser. One test creates a partner by way of
 * list, form and view, then edits it and leaves the form while the save is still unanswered. The
 * other ticks a row of a grouped list and drags another. Both open their own app and sign in
 * first, and judge by what the page shows or by the requests that the app sent.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { answered, openApp, until } from './support/app.ts';

test('another model gets its list, view and form from a table each', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  await app.open('/trial/partners');
  await page.locator('.quor-card').first().waitFor();
  await page.getByLabel('Agregar').tap();
  await page.locator('edit-field[name=name] input').fill('AAA Astillero');
  await page.locator('edit-field[name=email] input').fill('hola@astillero.ec');
  await page.locator('edit-field[name=country_id]').getByText('México').waitFor();
  await page.getByLabel('Guardar').tap();
  await page.locator('.quor-card').getByText('AAA Astillero').tap();
  await page.getByText('hola@astillero.ec').waitFor();

  // A save that ends after its form was left navigates nowhere.
  await page.getByLabel('Editar').tap();
  await page.locator('edit-field[name=name] input').fill('AAA Varadero');
  // The delay of 1.5 seconds leaves time to go back while the save is under way. The wait for the
  // request starts before the tap, so that a write sent at once is not missed.
  await app.server('wait', { match: 'res.partner.write', ms: 1500 });
  const write = page.waitForRequest((request) => !!request.postData()?.includes('"write"'));
  await page.getByLabel('Guardar').tap();
  await write;
  await page.locator('record-edit app-back-btn button').dispatchEvent('click');
  await answered(await write);
  // The address still ends in the record's number, so the late answer has moved nothing.
  assert.match(page.url(), /trial\/partner\/\d+$/);
});

test('rows of a list in a tab change their group and can be dragged', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  await app.open('/trial/list-tab');
  const rows = page.locator('.list-group').first().locator('.option');
  await rows.nth(3).waitFor();
  const [ticked, first, second] = await rows.allInnerTexts();
  const done = page.locator('.group_title span');
  const before = Number(await done.innerText());
  // The ticked row leaves this group, which makes the former second and third rows its first two.
  await rows.getByText(ticked!).first().tap();
  await done.getByText(String(before + 1)).waitFor();

  await page.getByText('Drag').tap();
  await rows.first().locator('ion-reorder').hover();
  const { x, y, width, height } = (await rows.nth(1).boundingBox())!;
  await page.mouse.down();
  // The drop ends 70 % down the second row, past its middle, so the two rows change places.
  await page.mouse.move(x + width - 30, y + height * 0.7, { steps: 8 });
  await page.mouse.up();
  await until(async () => (await app.requests()).some(({ path }) => path.endsWith('/resequence')));
  assert.deepEqual((await rows.allInnerTexts()).slice(0, 2), [second, first]);
});
