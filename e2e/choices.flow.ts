/*
 * Exercises the controls by which a person chooses a value: the list sheet, the calendar, the
 * stepper and a question that asks for consent. The tests prepare records through the server,
 * operate the control by touch or keys, and wait for the field to show the result. The parts of
 * the list test share one app and build on each other, so their order matters. Choices count once
 * the sheet is confirmed, and the calendar test also compares what the server has stored.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import { openApp, until } from './support/app.ts';
import { openAs, pick, stored } from './support/records.ts';

const field = (page: Page, name: string) => page.locator(`edit-field[name=${name}]:visible button`).first();
/**
 * Waits rather than compares once, and a string fits any part of the text regardless of case, so
 * it also finds one name among several chosen.
 */
const shows = (page: Page, name: string, text: string | RegExp) =>
  field(page, name).locator('span', { hasText: text }).first().waitFor();

const openSheet = (page: Page, name: string) => field(page, name).tap();

/**
 * Waits until the sheet has left the document, so that the next tap is not caught by a sheet still
 * closing.
 */
async function closeSheet(page: Page, button: string): Promise<void> {
  await page.locator('ion-modal').getByRole('button', { name: button }).last().tap();
  await page.locator('ion-modal').waitFor({ state: 'detached' });
}

test('a choice from a list, by touch and by keyboard', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const sheet = page.locator('app-select-sheet');
  // Exact, because a search by part of the text could also hit teams whose names merely contain
  // this one.
  const option = (name: string) => sheet.locator('.option').getByText(name, { exact: true });

  const demo = await Client.of(app.url, 'demo');
  await app.server('many', { model: 'crm.team', count: 10_000 });
  const teams = (await demo.call('crm.team', 'name_search', ['', [], 'ilike', 0])) as [number, string][];
  // A supplier who is no customer: a partner that the lead can hold although its list does not
  // offer him.
  const [vendor] = await stored(
    app,
    'res.partner',
    [
      ['supplier', '=', true],
      ['customer', '=', false],
    ],
    ['name'],
  );
  // Lead 49 starts with a partner its list lacks and with a team far down a long list. The parts
  // below rely on both.
  await demo.call('crm.lead', 'write', [[49], { partner_id: vendor!['id'], team_id: teams[7000]![0] }]);
  // The row just above the chosen one gets a name of 340 characters (17 times 20), so it is among
  // the rows drawn when the sheet opens and its height can be measured.
  await demo.call('crm.team', 'write', [[teams[6999]![0]], { name: 'Equipo de ventas '.repeat(20) }]);
  await demo.call('crm.team', 'write', [teams.map(([id]) => id), { use_leads: true }]);
  await openAs(app, 'demo', '/app/sales/lead-edit/49');

  await t.test('what the list lacks stays until something else is confirmed', async () => {
    await openSheet(page, 'partner_id');
    // A tapped option followed by "Cancelar" must change nothing, so the supplier still shows.
    await option('Café La Ventana Azul').tap();
    await closeSheet(page, 'Cancelar');
    await shows(page, 'partner_id', String(vendor!['name']));

    await openSheet(page, 'partner_id');
    // Typed in lower case and without the accent on the a, yet it must find "Doña Tránsito".
    await sheet.getByPlaceholder('Buscar').fill('doña transito');
    await option('Café La Ventana Azul').waitFor({ state: 'detached' });
    await pick(page, 'Cafetería Doña Tránsito');
    await shows(page, 'partner_id', 'Cafetería Doña Tránsito');
  });

  await t.test('ten thousand rows open at the chosen one and answer each key', async () => {
    await openSheet(page, 'team_id');
    await option(teams[7000]![1]).waitFor();
    const heights = await sheet.locator('.option').evaluateAll((rows) => rows.map((row) => row.clientHeight));
    // Of ten thousand rows fewer than 60 may be in the document, which means that the sheet draws
    // just a stretch around the chosen one.
    assert.ok(heights.length < 60);
    assert.ok(Math.max(...heights) <= 52, 'a long name takes two lines');
    await sheet.getByPlaceholder('Buscar').fill(teams[9999]![1].toLowerCase());
    await option(teams[9999]![1]).waitFor();
    await sheet.getByPlaceholder('Buscar').fill('nada');
    await sheet.getByText('No hay elementos').waitFor();
    // Escape closes the sheet without confirming, so team 7000 is still chosen when the next part
    // begins.
    await page.keyboard.press('Escape');
    await page.locator('ion-modal').waitFor({ state: 'detached' });
  });

  await t.test('keys alone do it too', async () => {
    await field(page, 'team_id').focus();
    await page.keyboard.press('Enter');
    await sheet.getByLabel(teams[7000]![1], { exact: true }).focus();
    // Focus starts on row 7000. Each pass waits until the next row is drawn and then moves onto
    // it: the first press lands on 7001, the thirtieth on 7030, which Enter then confirms.
    // Pressing without the wait could outrun the drawing of the rows.
    for (let row = 7001; row <= 7030; row++) {
      await option(teams[row]![1]).waitFor();
      await page.keyboard.press('ArrowDown');
    }
    await page.keyboard.press('Enter');
    await page.locator('ion-modal').waitFor({ state: 'detached' });
    await shows(page, 'team_id', teams[7030]![1]);
  });

  await t.test('several: one that the list lacks can be given up, and all can be cleared', async () => {
    await app.open('/app/sales/opportunity-edit/60');
    await shows(page, 'tag_ids', 'Voluntariado');
    const before = (await field(page, 'tag_ids').locator('span').innerText()).split(', ');
    await openSheet(page, 'tag_ids');
    await pick(page, 'Voluntariado', 'Tortas');
    await shows(page, 'tag_ids', 'Tortas');
    const after = (await field(page, 'tag_ids').locator('span').innerText()).split(', ');
    // Compared as sets, because the order of the tags does not matter. Picking "Voluntariado",
    // which was chosen, takes it away, while "Tortas" is added and the others stay.
    assert.deepEqual(new Set(after), new Set([...before.filter((tag) => tag !== 'Voluntariado'), 'Tortas']));

    await app.open('/app/profile/profile-edit/102');
    // Waits for some text first; a field that had not loaded yet would look cleared already.
    await shows(page, 'specialization_ids', /\w/);
    await openSheet(page, 'specialization_ids');
    await closeSheet(page, 'Limpiar');
    await until(async () => (await field(page, 'specialization_ids').locator('span').innerText()) === '');
  });
});

// The server holds 09:30 in UTC. Guayaquil is five hours behind and shows 04:30, Shanghai is eight
// ahead and shows 17:30.
for (const [timezone, hour] of [
  ['America/Guayaquil', '04'],
  ['UTC', '09'],
  ['Asia/Shanghai', '17'],
]) {
  test(`a day stays that day: ${timezone}`, async (t) => {
    const app = await openApp(t, { timezone });
    const { page } = app;
    const dates = { date_deadline: '2026-11-02', date_start: '2026-11-02 09:30:00', date_end: '2027-02-28 12:00:00' };
    const [task] = await stored(app, 'project.task', [['project_id', '!=', false]], ['id']);
    const id = Number(task!['id']);
    await (await Client.of(app.url, 'demo')).call('project.task', 'write', [[id], dates]);
    await openAs(app, 'demo', `/app/projects/task-edit/${id}`);
    const pickDay = async (name: string, date: number) => {
      await openSheet(page, name);
      // Year and month are part of the selector, since a calendar can hold several months at once
      // and the same day number would fit each of them.
      const day = `.datetime-ready .calendar-day[data-year='2026'][data-month='11'][data-day='${date}']`;
      // A real tap may first scroll the calendar, to another month.
      await page.locator(day).dispatchEvent('click');
      await page.locator(`${day}.calendar-day-active`).waitFor();
      await closeSheet(page, 'Aceptar');
    };

    // A plain day has no zone. If it were turned into a moment at midnight UTC, Guayaquil would
    // show the 16th.
    await pickDay('date_deadline', 17);
    await shows(page, 'date_deadline', '17-11-2026');
    // Only the day is picked here, so the time must stay: 09:30 in UTC, whatever hour the screen
    // shows.
    await pickDay('date_start', 30);
    await shows(page, 'date_start', `30-11-2026 ${hour}:30`);
    await openSheet(page, 'date_end');
    await closeSheet(page, 'Limpiar');
    await page.getByLabel('Guardar').tap();
    await page.locator('app-task-edit').waitFor({ state: 'detached' });
    // A cleared date is stored as false, and the other two must come out the same in each zone.
    assert.deepEqual(await stored(app, 'project.task', [['id', '=', id]], Object.keys(dates)), [
      { id, date_deadline: '2026-11-17', date_start: '2026-11-30 09:30:00', date_end: false },
    ]);
  });
}

test('a stepper counts in whole numbers, and leaves alone what is being typed', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const stepper = page.locator('app-stepper').first();
  const box = stepper.locator('input');
  const holds = (text: string) => until(async () => (await box.inputValue()) === text);

  await openAs(app, 'demo', '/app/shopping-cart');
  await page.locator('app-shopping-cart').getByLabel('Editar').first().tap();
  await box.fill('2.5');
  await stepper.getByLabel('Uno menos').tap();
  // The fraction is dropped before the step: 2.5 counts as 2, and one less is 1. Further down, 2.7
  // plus one is 3 in the same way.
  await holds('1');
  assert.ok(await stepper.getByLabel('Uno menos').isDisabled());
  await box.fill('');
  await page.locator('ion-modal button:disabled', { hasText: 'Guardar' }).waitFor();
  // The emptied box must not be filled in again while the person may still be typing; it is the
  // save button that is blocked.
  assert.equal(await box.inputValue(), '');
  await closeSheet(page, 'Cancelar');

  await app.open('/app/my-events/my-event-view/1');
  await page.getByRole('button', { name: 'Asistir' }).tap();
  assert.deepEqual(await page.locator('ion-modal .price').allInnerTexts(), ['$3.00', '$18.00', 'Gratis']);
  await box.fill('2.7');
  await stepper.getByLabel('Uno más').tap();
  await holds('3');
  await box.fill('');
  await holds('0');
  // The text grows to 12.5, three backspaces leave 1, and the 7 makes it 17. A box that tidied its
  // text at "12." could end with another number.
  for (const key of ['1', '2', '.', '5', 'Backspace', 'Backspace', 'Backspace', '7']) await box.press(key);
  await holds('17');
  await stepper.getByLabel('Uno más').tap();
  await holds('18');
});

test('two quick taps on an action ask once', async (t) => {
  const { page, open, signIn } = await openApp(t);
  await signIn('demo');
  await open('/app/accounting/entries');
  await page.locator('entry-card .card-text').first().tap();
  const question = page.locator('ion-alert');
  const action = page.locator('app-view-toolbar button').first();
  // Both clicks run inside one call in the page, so the second comes before the app has had time
  // to cover or disable the button.
  await action.evaluate((button: HTMLElement) => [button.click(), button.click()]);
  await question.getByText('No', { exact: true }).tap();
  // A second question would still be there after the single "No", and this wait would not end.
  await question.waitFor({ state: 'detached' });
});
