import { test } from 'node:test';
import { openApp } from './support/app.ts';

test('another model gets its list, view and form from a table each', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  await app.open('/trial/partners');
  await page.locator('.quor-card').first().waitFor();
  await page.getByLabel('Agregar').tap();
  await page.locator('edit-field[name=name] input').fill('AAA Astillero');
  await page.locator('edit-field[name=email] input').fill('hola@astillero.ec');
  await page.getByLabel('Guardar').tap();
  await page.locator('.quor-card').getByText('AAA Astillero').tap();
  await page.getByText('hola@astillero.ec').waitFor();
});
