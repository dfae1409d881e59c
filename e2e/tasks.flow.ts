/*
 * Plays whole task flows through the browser: creating, moving through stages, handing over,
 * deleting a file and renaming. The small helpers at the top confine their lookups to the task
 * view, so a sheet or question above it is addressed separately. Timing is made certain by holding
 * a request before the tap that sends it, checking the screen while it waits, then releasing it.
 * What the screens show is checked against the calls the app made and, for the renaming, against
 * the record read past the app.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import { answered, openApp } from './support/app.ts';
import { agree, callsOf, choose, hold, openAs, stored } from './support/records.ts';
import { overlayIsGone } from './support/walk.ts';

const view = (page: Page) => page.locator('app-task-view');
/**
 * The exact name within the view leaves out the buttons of a question or a sheet, which lie
 * outside it.
 */
const button = (page: Page, name: string) => view(page).getByRole('button', { name, exact: true });
const stage = (page: Page, name: string) => view(page).locator('.view-stage').getByText(name).waitFor();
const row = (page: Page, label: string) => view(page).locator('app-field-row', { hasText: label });
const tab = (page: Page, name: string) => view(page).getByRole('tab', { name }).tap();

/**
 * Returns once the question has gone, not once the task has changed, so callers then wait for the
 * new stage, the sheet or a held call.
 */
async function confirm(page: Page, name: string): Promise<void> {
  await button(page, name).tap();
  await agree(page);
}

/**
 * Can't use `pick`: the list of people opens over the reassign sheet, which is an `ion-modal` too.
 * So the upper one is taken with `last()`, and the end is told by the options going, as the sheet
 * below stays.
 */
async function chooseResponsible(page: Page, name: string): Promise<void> {
  await page.locator('app-task-reassign app-select button').tap();
  await page.locator('.option', { hasText: name }).tap();
  await page.locator('ion-modal').last().getByRole('button', { name: 'Ok' }).tap();
  await page.locator('.option').first().waitFor({ state: 'detached' });
}

/**
 * Taps the text because the card has controls of its own, such as "Editar". A tap needs a single
 * match, so the name must fit just one card in the list.
 */
async function openTask(page: Page, name: string): Promise<void> {
  await page.locator('task-card', { hasText: name }).locator('.card-text').tap();
  await view(page).locator('.view-title').getByText(name).waitFor();
}

test("a new task goes round its stages and to a colleague; another one's file is fetched and deleted", async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/projects/tasks/1');
  await page.getByLabel('Agregar').tap();
  await page.locator('edit-field[name=project_id]').getByText('Feria de panes').waitFor();
  await page.locator('edit-field[name=name] input').fill('Alquilar la carpa');
  await page.locator('edit-field[name=expected_hour] input').fill('2,5');
  await page.locator('edit-field[name=description] textarea').fill('3 < 4 metros\ncon lados');
  await choose(page, 'tag_ids', 'Urgente');
  // It may end in the minute of its start.
  await page.locator('edit-field[name=date_end] button').tap();
  await page.getByRole('button', { name: 'Aceptar' }).tap();
  // Refuses the first save. The second tap on "Guardar" fills in nothing again, so the task can
  // only turn out right if the form kept its values.
  await app.server('fail', { match: 'project.task.create', how: 'invalid', message: 'Hoy no' });
  await page.getByLabel('Guardar').tap();
  await page.locator('ion-alert').getByText('Hoy no').waitFor();
  await agree(page);
  await page.getByLabel('Guardar').tap();

  await openTask(page, 'Alquilar la carpa');
  await row(page, 'Etiquetas').getByText('Urgente').waitFor();
  await row(page, 'Horas Planificadas').getByText('2.5').waitFor();
  // The "<" and the line break must come back as typed, neither read as markup nor run together.
  assert.equal(await row(page, 'Descripción').locator('app-html-view').innerText(), '3 < 4 metros\ncon lados');
  await confirm(page, 'En Progreso');
  await stage(page, 'En progreso');

  // No second tap while the step is on its way.
  const step = await hold(page, '"wizard.action","method":"action_change_stage"');
  await confirm(page, 'En Revisión');
  await step.asked();
  // Has to be checked between `asked` and `release`: only then is the call certain to be under
  // way.
  assert.ok(await button(page, 'En Revisión').isDisabled());
  await step.release();
  await stage(page, 'En revisión');
  assert.equal(await page.locator('ion-alert').count(), 0);
  // No requests were forgotten in this test, so the count spans both steps so far, not just the
  // last.
  assert.equal((await callsOf(app, 'wizard.action', 'create')).length, 1);
  for (const next of ['Hecha', 'Cerrada', 'Por hacer']) {
    // Taken by its place, as its name differs at each stage. Waiting for the new stage before the
    // next round keeps the tap from meeting the old button.
    await view(page).locator('.view-toolbar button').last().tap();
    await agree(page);
    await stage(page, next);
  }

  const people = await hold(page, '"res.users","method":"name_search"');
  await confirm(page, 'Reasignar Tarea');
  const sheet = page.locator('app-task-reassign');
  await people.asked();
  assert.ok(await sheet.getByRole('button', { name: 'Ok' }).isDisabled());
  await people.release();
  await sheet.getByText('María Fernanda Quiñónez').waitFor();
  await sheet.getByRole('button', { name: 'Ok' }).tap();
  await sheet.getByText('El campo Comentario es obligatorio').waitFor();
  await sheet.locator('textarea').fill('Te toca <b>a ti</b>');
  await chooseResponsible(page, 'Luis Alberto');
  // The create is made to fail, so the first "Ok" must not get as far as `reassign_task`. Two taps
  // therefore leave one such call, as counted below.
  await app.server('fail', { match: 'reassign.task.wizard.create', how: 'false' });
  await sheet.getByRole('button', { name: 'Ok' }).tap();
  await agree(page);
  await sheet.getByRole('button', { name: 'Ok' }).tap();
  await row(page, 'Asignado a').getByText('Luis Alberto').waitFor();
  assert.equal((await callsOf(app, 'reassign.task.wizard', 'reassign_task')).length, 1);
  await tab(page, 'Mensajes');
  await view(page).getByText('Te toca <b>a ti</b>').waitFor();
  await tab(page, 'Adjuntos');
  await view(page).getByText('No hay elementos').waitFor();

  await view(page).locator('app-back-btn button').tap();
  // While the old view lives, `view` could find two of them after the next task is opened.
  await view(page).waitFor({ state: 'detached' });
  await page.locator('app-search-box input').fill('Enviar la invitación');
  // The list is filtered once no card without these words is left; before that, a tap could hit a
  // card that is about to move.
  await page.locator('task-card', { hasNotText: 'Enviar la invitación' }).first().waitFor({ state: 'detached' });
  await openTask(page, 'Enviar la invitación tres días antes');
  await tab(page, 'Adjuntos');
  // Listens before the tap, since a download that starts earlier than the listening would be
  // missed.
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: /^Descargar/ }).tap();
  assert.equal((await download).suggestedFilename(), 'recibo #418 (copia).pdf');
  const remove = view(page).locator('attachment-card button').last();
  const removing = await hold(page, '"ir.attachment","method":"unlink"');
  await remove.tap();
  await agree(page);
  await removing.asked();
  assert.ok(await remove.isDisabled());
  await removing.release();
  await view(page).getByText('No hay elementos').waitFor();
  // From the outside in: the list of calls, the arguments of the one call, and its first argument,
  // the ids. So one call was made, for file 5004 alone.
  assert.deepEqual(await callsOf(app, 'ir.attachment', 'unlink'), [[[5004]]]);
});

test("late answers stay with their task, and a step that cannot be taken isn't", async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/projects/tasks/1');
  const files = await hold(page, '"ir.attachment","method":"read"');
  const tags = await hold(page, '"project.tags","method":"read"');
  await openTask(page, 'Llevar servilletas y vasos');
  await Promise.all([files.asked(), tags.asked()]);
  await tab(page, 'Adjuntos');
  await view(page).locator('app-loaded .spinner').waitFor();
  await page.getByLabel('Siguiente').tap();
  await view(page).locator('.view-title').getByText('Llevar servilletas').waitFor({ state: 'detached' });
  // The answers for the first task arrive when the view already shows the next one. `release`
  // waits until the app has dealt with them, so the absence checked below isn't merely an early
  // look.
  await files.release();
  await tags.release();
  assert.equal(await view(page).getByText('plano.pdf').count(), 0);
  await tab(page, 'Información');
  await row(page, 'Etiquetas').waitFor();
  assert.equal(await view(page).getByText('Fin de semana').count(), 0);

  await page.getByLabel('Anterior', { exact: true }).tap();
  await row(page, 'Etiquetas').getByText('Fin de semana').waitFor();
  // Moves task 6 past the app, so the view still offers a step from a stage that the task has
  // left.
  await (await Client.of(app.url, 'demo')).call('project.task', 'write', [[6], { stage_id: 4 }]);
  await button(page, 'En Revisión').tap();
  await page.locator('ion-alert').getByRole('button', { name: 'Ok' }).tap();
  await page.getByText('ha cambiado').waitFor();

  // The sheet is closed before the server has answered.
  await page.reload();
  // The underscore matters: creating the `reassign.task.wizard` passes, and only the call of its
  // method is held.
  const handOver = await hold(page, 'reassign_task');
  await confirm(page, 'Reasignar Tarea');
  await page.locator('app-task-reassign textarea').fill('Para ti');
  await chooseResponsible(page, 'Luis Alberto');
  await page.locator('app-task-reassign').getByRole('button', { name: 'Ok' }).tap();
  await handOver.asked();
  // Closing the sheet reads the task again while the server still knows nothing of the handover.
  // That answer is awaited first, so the new name can only come from an update after the release.
  const reread = page.waitForRequest((request) => !!request.postData()?.includes('"project.task","method":"read"'));
  // A dispatched click reaches the button even if something covers it, where a tap would wait.
  await page.locator('app-task-reassign').getByLabel('Cancelar').dispatchEvent('click');
  await answered(await reread);
  await handOver.release();
  await row(page, 'Asignado a').getByText('Luis Alberto').waitFor();

  // Nobody's, and in no project.
  await page.goto(`${app.url}/app/projects/task-view/3`);
  await stage(page, 'Por hacer');
  // Forgets what opening the screen asked for, so the empty lists below speak of the two attempts
  // alone.
  await app.forgetRequests();
  await confirm(page, 'En Progreso');
  await confirm(page, 'Reasignar Tarea');
  await page.locator('app-task-reassign').getByRole('button', { name: 'Ok' }).tap();
  await page.getByText('El campo Responsable es obligatorio').waitFor();
  assert.deepEqual(await callsOf(app, 'project.task', 'action_change_stage'), []);
  assert.deepEqual(await callsOf(app, 'res.users', 'name_search'), []);
});

test('a task is handed over once, although the answer was lost', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const sheet = page.locator('app-task-reassign');
  await openAs(app, 'demo', '/app/projects/task-view/6');
  await confirm(page, 'Reasignar Tarea');
  await sheet.locator('textarea').fill('Para ti');
  await chooseResponsible(page, 'Luis Alberto');
  const handOver = await hold(page, 'reassign_task');
  await sheet.getByRole('button', { name: 'Ok' }).tap();
  // The server carries out the handover, but the app sees a broken connection and can't know that
  // it worked.
  await handOver.release(async (route) => {
    await route.fetch();
    await route.abort();
  });
  await agree(page);
  await sheet.getByRole('button', { name: 'Ok' }).tap();
  // The second "Ok" must ask before it sends again. Declining leaves the first handover as the
  // only one, and the view must still come to show its result.
  await page.locator('ion-alert', { hasText: '¿Guardar una vez más?' }).getByText('Cancelar').tap();
  await sheet.getByLabel('Cancelar').tap();
  await row(page, 'Asignado a').getByText('Luis Alberto').waitFor();
});

test('a screen reader has the page again after two dialogs that close together', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/projects/task-view/6');
  await stage(page, 'En progreso');
  await overlayIsGone(page);
  await confirm(page, 'Reasignar Tarea');
  await page.locator('app-task-reassign app-select button').tap();
  await page.locator('.option').first().tap();
  await overlayIsGone(page);
  // Dismisses both sheets in one go, without waiting for the first before starting the second;
  // closing them by taps would put them in sequence.
  await page
    .locator('ion-modal')
    .evaluateAll((sheets) =>
      Promise.all((sheets as unknown as { dismiss(): Promise<boolean> }[]).map((sheet) => sheet.dismiss())),
    );
  await page.locator('ion-router-outlet[aria-hidden]').waitFor({ state: 'detached' });
});

// Both times are the same moment, 23:00 UTC: 18:00 at UTC-5, and 07:00 of the next day at UTC+8.
for (const [timezone, end] of [
  ['America/Guayaquil', '18:00'],
  ['Asia/Shanghai', '07:00'],
]) {
  test(`a task that is renamed keeps its dates and tags in ${timezone}`, async (t) => {
    const app = await openApp(t, { timezone });
    const { page } = app;
    const task = () =>
      stored(app, 'project.task', [['id', '=', 6]], ['date_start', 'date_end', 'date_deadline', 'tag_ids']);
    const before = await task();
    await openAs(app, 'demo', '/app/projects/tasks/1');
    await page.locator('task-card', { hasText: 'Llevar servilletas y vasos' }).getByLabel('Editar').tap();
    await page
      .locator('edit-field[name=date_end]')
      .getByText(new RegExp(`^[\\d-]+ ${end}$`))
      .waitFor();
    // Turns "2024-05-17" into "17-05-2024". A deadline has no time of day, so it must show the
    // same day in both zones.
    const deadline = String(before[0]!['date_deadline']).split('-').reverse().join('-');
    await page.locator('edit-field[name=date_deadline]').getByText(deadline).waitFor();
    await page.locator('edit-field[name=name] input').fill('Servilletas');
    await page.getByLabel('Guardar').tap();
    // The return to the list marks the end of the save; reading the record sooner could compare it
    // before the write.
    await page.waitForURL('**/tasks/1');
    assert.equal((await callsOf(app, 'project.task', 'write')).length, 1);
    assert.deepEqual(await task(), before);
  });
}
