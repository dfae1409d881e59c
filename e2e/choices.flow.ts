import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openApp } from './support/app.ts';

test('a choice from a list, by touch and by keyboard', async (t) => {
  const { page, url } = await openApp(t);
  await page.goto(`${url}/trial/select`);
  const field = (name: string) => page.locator(`.${name} button`);
  const sheet = page.locator('app-select-sheet');
  const option = (name: string) => sheet.locator('.option', { hasText: name });
  const confirm = () => sheet.locator('.sheet-foot .button').last().tap();
  const shows = (name: string, text: string) => field(name).locator('span', { hasText: text }).waitFor();

  await t.test('what the list lacks stays until something else is confirmed', async () => {
    await field('one').tap();
    await option('Tornillo').tap();
    await sheet.getByRole('button', { name: 'Cancelar' }).tap();
    await sheet.waitFor({ state: 'detached' });
    await shows('one', 'Antiguo cliente');

    await field('one').tap();
    await page.getByPlaceholder('Buscar').fill('peña');
    await option('Peña y Hermanos').tap();
    await confirm();
    await shows('one', 'Peña y Hermanos');
  });

  await t.test('several: unknown ones can be given up, unnamed ones stay', async () => {
    await field('several').tap();
    await option('Exmiembro').tap();
    await option('Jorge').tap();
    await confirm();
    await shows('several', 'Lucía Chimbo Guamán, Jorge Peñaranda');
    await field('several').tap();
    await sheet.getByRole('button', { name: 'Limpiar' }).tap();
    await sheet.waitFor({ state: 'detached' });
    assert.equal(await field('several').locator('span').innerText(), '');
  });

  await t.test('ten thousand rows open at the chosen one and answer each key', async () => {
    await field('long').tap();
    await option('Producto 7000').waitFor();
    assert.ok((await sheet.locator('.option').count()) < 60);
    await page.getByPlaceholder('Buscar').fill('producto 9999');
    await option('Producto 9999').waitFor();
    await page.getByPlaceholder('Buscar').fill('nada');
    await sheet.getByText('No hay elementos').waitFor();
    await page.keyboard.press('Escape');
    await sheet.waitFor({ state: 'detached' });
  });

  await t.test('keys alone do it too', async () => {
    await field('long').focus();
    await page.keyboard.press('Enter');
    await option('Producto 7000').waitFor();
    await option('Producto 7000').locator('input').focus();
    for (let row = 0; row < 30; row++) await page.keyboard.press('ArrowDown');
    await page.keyboard.press('Enter');
    await shows('long', 'Producto 7030');
  });
});

for (const timezone of ['America/Guayaquil', 'UTC', 'Asia/Shanghai']) {
  test(`a day stays that day: ${timezone}`, async (t) => {
    const { page, url } = await openApp(t, { timezone });
    await page.goto(`${url}/trial/date-field`);
    const held = page.locator('output');
    const open = (field: string) => page.locator(`.${field} button`).tap();
    // A real tap may first scroll the calendar, to another month.
    const pick = (date: number) =>
      page.locator(`.calendar-day[data-year='2026'][data-month='11'][data-day='${date}']`).dispatchEvent('click');

    await open('start');
    await pick(17);
    await page.getByRole('button', { name: 'Aceptar' }).tap();
    await held.getByText('2026-11-17 · 2027-02-28').waitFor();
    await page.locator('.start', { hasText: '17/11/2026' }).waitFor();

    await open('end');
    await page.getByRole('button', { name: 'Limpiar' }).tap();
    await held.getByText('2026-11-17 · false').waitFor();

    await open('meeting');
    await pick(30);
    await page.getByRole('button', { name: 'Aceptar' }).tap();
    await held.getByText('2026-11-30 09:30:00').waitFor();
  });
}

test('the toolbars of lists and directories', async (t) => {
  const { page, url, signIn, requests } = await openApp(t);
  await signIn('demo');
  await page.goto(`${url}/trial/list-toolbar`);
  const bar = page.locator('app-list-toolbar');
  const choice = (name: string) => bar.locator('.choice', { hasText: name });
  const button = (name: string) => page.locator('.sheet-foot').last().getByRole('button', { name });
  const option = (name: string) => page.locator('app-select-sheet .option', { hasText: name });
  const emitted = (text: string) => page.locator('output', { hasText: text }).waitFor();
  // The last choice to arrive moves the others.
  await choice('Especializaciones').waitFor();

  await t.test('orders come in the order of their table', async () => {
    await choice('Ordenar').tap();
    await option('Más Fecha').tap();
    await option('Nombre A-Z').tap();
    await button('Ok').tap();
    await emitted('"name ASC,date DESC"');
  });

  await t.test('country, state and price become terms, and are there again', async () => {
    await choice('Filtrar').tap();
    await page.locator('.country button').tap();
    await page.getByPlaceholder('Buscar').fill('mexico');
    await option('México').tap();
    await button('Ok').tap();
    await page.locator('.state button').tap();
    await page.locator('app-select-sheet .option').first().tap();
    await button('Ok').tap();
    await page.locator('app-select-sheet').waitFor({ state: 'detached' });
    await page.locator('ion-range [role=slider]').first().press('ArrowRight');
    await button('Filtrar').tap();
    await emitted('["generic_group_id.country_id.id","in",["157"]]');
    await emitted('["list_price",">=",200]]');
    await choice('México, ').tap();
    await page.locator('.country', { hasText: 'México' }).waitFor();
    await button('Limpiar').tap();
    await emitted('[]');
    assert.equal(await choice('México').count(), 0);
  });

  await t.test('specializations are read once', async () => {
    await choice('Especializaciones').tap();
    await page.locator('app-select-sheet .option').first().tap();
    await button('Ok').tap();
    await emitted('[{"id":');
    const reads = (await requests()).filter((request) => request.body.includes('gravon.specialization'));
    assert.equal(reads.length, 1);
  });
});

test('two quick taps on an action ask once', async (t) => {
  const { page, open, signIn } = await openApp(t);
  await signIn('demo');
  await open('/app/accounting/entries');
  await page.locator('entry-card .card-text').first().tap();
  const question = page.locator('ion-alert');
  const action = page.locator('app-view-toolbar button').first();
  await action.evaluate((button: HTMLElement) => [button.click(), button.click()]);
  await question.getByText('Cancelar', { exact: true }).tap();
  await question.waitFor({ state: 'detached' });
});
