/*
 * Drives the helpdesk screens in a browser and compares what the page shows with what the server
 * has stored. Each test opens an app of its own, signs in through openAs and works by taps; it
 * turns to stored, callsOf or a second Client for what the page can't tell. Requests that are held
 * and faults that are ordered beforehand make answers come late or fail at a chosen moment. The
 * steps inside a test build on one another, so their order matters: a record made or changed early
 * is what later lines look for.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import { openApp } from './support/app.ts';
import { agree, callsOf, choose, hold, openAs, pick, stored } from './support/records.ts';
import { searchInSheet } from './support/sheets.ts';
import { back } from './support/walk.ts';

/**
 * Covers the view of a ticket and that of a team, so that row serves the tests of both.
 */
const view = (page: Page) => page.locator('app-ticket-view, app-helpdesk-view');
const row = (page: Page, label: string) => view(page).locator('app-field-row', { hasText: label });
const field = (page: Page, name: string) => page.locator(`edit-field[name=${name}]`);
const team = (page: Page, name: string) => page.locator('team-card', { hasText: name });

/** Opens a field's choices, and tells them once one that is expected has come. */
async function offered(page: Page, name: string, expected: string): Promise<string[]> {
  // The list of choices is still open on return, so a caller can go straight on to pick one of
  // them.
  await field(page, name).locator('button').tap();
  await page.locator('.option', { hasText: expected }).first().waitFor();
  // allInnerTexts takes what is there and doesn't wait; without the waitFor before it, an early
  // call could return an empty list.
  return (await page.locator('.option').allInnerTexts()).map((text) => text.trim());
}

async function step(page: Page, name: string, stage: string): Promise<void> {
  await view(page).getByRole('button', { name, exact: true }).tap();
  await agree(page);
  // The match has to be exact: a loose search for 'Abierta' ignores case and would also be content
  // with 'Reabierta'.
  await view(page).locator('.view-stage').getByText(stage, { exact: true }).waitFor();
}

test('a ticket is written, taken, solved and reopened', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/helpdesks');
  await team(page, 'Pedidos y entregas').locator('.card-text').tap();
  await page.locator('app-ticket-list').getByLabel('Agregar').tap();
  // The team comes from the card that was tapped, so the first save lacks just the name and the
  // priority that are complained about below.
  await field(page, 'team_id').getByText('Pedidos y entregas').waitFor();
  await page.getByLabel('Guardar').tap();
  await page.getByText('El campo Nombre es obligatorio').waitFor();
  await page.getByText('El campo Prioridad es obligatorio').waitFor();
  await field(page, 'name').locator('input').fill('El pan llegó frío');

  // The members of a team that was chosen in passing come last.
  const passing = await hold(page, '"res.users","method":"name_search"');
  // The request for this team's members is the one held. The second choice is made before its
  // answer gets through, so release() delivers the answers in the wrong order.
  await choose(page, 'team_id', 'Calidad del producto');
  await passing.asked();
  await choose(page, 'team_id', 'Pedidos y entregas');
  await passing.release();
  const members = ['Andrés Villacís Mora', 'Lucía Chimbo Guamán', 'María Fernanda Quiñónez'];
  // Compares the whole list in its order: a member of the team chosen in passing would make it
  // fail, and so would a missing one.
  assert.deepEqual(await offered(page, 'user_id', 'Andrés'), members);
  await pick(page, 'Lucía Chimbo Guamán');

  const [client] = await stored(app, 'res.partner', [['id', '=', 382]], ['name']);
  // The company is set before the customers are opened, since their list has to follow it.
  await choose(page, 'company_id', 'Velquin Red, S.A.');
  const clients = await offered(page, 'partner_id', String(client!['name']));
  assert.ok(!clients.includes('Café La Ventana Azul'), 'a customer of the other company');
  await pick(page, String(client!['name']));
  const [product] = await stored(app, 'product.product', [['id', '=', 2005]], ['display_name', 'name']);
  await field(page, 'product_id').locator('button').tap();
  await searchInSheet(page, String(product!['name']));
  await pick(page, String(product!['display_name']));
  // The first save meets this fault and the second has to get through: the card looked for below
  // exists only once a create has succeeded.
  await app.server('fail', { match: 'helpdesk.ticket.create', how: 'false' });
  await page.getByLabel('Guardar').tap();
  await agree(page);
  await page.getByLabel('Guardar').tap();

  // The server gives the number, so just its form of five digits is known here.
  await page
    .locator('ticket-card')
    .getByText(/El pan llegó frío \(#\d{5}\)/)
    .tap();
  await row(page, 'Responsable').getByText('Lucía').waitFor();
  await row(page, 'Cliente').getByText(String(client!['name'])).waitFor();
  // The ticket is in 'Nueva' before and after this step, so the stage proves nothing; the row read
  // next shows that the ticket has changed hands.
  await step(page, 'Asignarme este Ticket', 'Nueva');
  await row(page, 'Responsable').getByText('María Fernanda').waitFor();
  await step(page, 'Notificar', 'Abierta');
  await step(page, 'Solucionar', 'Solucionada');
  await step(page, 'Reabrir', 'Reabierta');
  assert.deepEqual(await view(page).locator('.view-toolbar button').allInnerTexts(), [
    'Cancelar',
    'Revisión',
    'Solucionar',
  ]);

  // Somebody else was quicker.
  const [[ids]] = (await callsOf(app, 'helpdesk.ticket', 'case_reopen')) as [[number[]]];
  // The ids are taken from the page's own case_reopen call, as the ticket was made in this test
  // and its id is not known beforehand. Closing it as another user leaves the open view with
  // buttons that no longer fit.
  await (await Client.of(app.url, 'lucia.chimbo')).call('helpdesk.ticket', 'case_close', [ids]);
  await view(page).getByRole('button', { name: 'Solucionar' }).tap();
  await page.locator('ion-alert').getByRole('button', { name: 'Ok' }).tap();
  await page.getByText('ha cambiado').waitFor();
  // The question has to be gone before agree() answers, or the tap could go to it instead of the
  // notice that the ticket has changed.
  await page.getByText('Solucionar?').waitFor({ state: 'detached' });
  await agree(page);

  await row(page, 'Producto').getByRole('button').tap();
  // The address bears 1005 although the field was filled from product.product 2005: the link leads
  // to another id than the one that was picked.
  await page.waitForURL('**/app/purchases/product-view/1005');
  await page.locator('app-product-view .view-title').getByText(String(product!['name'])).waitFor();
});

test('a manager creates a team and changes the members of another, whose archived one stays', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'jorge.penaranda', '/app/helpdesks');
  await page.getByLabel('Agregar').tap();
  await field(page, 'name').locator('input').fill('Turno de noche');
  await choose(page, 'member_ids', 'Adrián Loor Hidalgo');
  await page.getByLabel('Guardar').tap();
  await team(page, 'Turno de noche').getByText('0 Tickets').waitFor();
  const [made] = await stored(app, 'helpdesk.team', [['name', '=', 'Turno de noche']], ['member_ids', 'company_id']);
  // A many2one is read as a pair of id and name, so the company's id is its first element;
  // member_ids is a plain list of ids.
  assert.deepEqual([made!['member_ids'], (made!['company_id'] as unknown[])[0]], [[530], 2]);

  // Holds the members of the first team while the view moves on to the next, so that they arrive
  // when another team is on the screen.
  const late = await hold(page, '"res.users","method":"read"');
  await team(page, 'Equipos y mantenimiento').getByLabel('Ver').tap();
  await late.asked();
  await page.getByLabel('Siguiente').tap();
  await row(page, 'Miembros').getByText('Lucía').waitFor();
  await late.release();
  assert.equal(await view(page).getByText('Washington').count(), 0);
  // Going back shows that the name does belong to the first team; without this, a count of zero
  // would also come from a misspelt name.
  await page.getByLabel('Anterior').tap();
  await row(page, 'Miembros').getByText('Washington').waitFor();

  await view(page).getByLabel('Editar').tap();
  await field(page, 'member_ids').getByText('Washington').waitFor();
  // Adding one member must not drop the one who was there, so both are looked for after the save.
  await choose(page, 'member_ids', 'Adrián Loor Hidalgo');
  await page.getByLabel('Guardar').tap();
  await row(page, 'Miembros').getByText('Adrián').waitFor();
  await row(page, 'Miembros').getByText('Washington').waitFor();
});

test('a plain user keeps no teams, and an outsider sees no ticket', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'lucia.chimbo', '/app/helpdesks');
  await team(page, 'Aplicación y tienda').locator('.card-text').tap();
  // The ticket list is waited for first, so that the count of zero below isn't taken from a page
  // that is still empty.
  await page.locator('app-ticket-list').getByLabel('Agregar').waitFor();
  assert.equal(
    await page
      .locator('app-helpdesk-list')
      .getByLabel(/Agregar|Editar/)
      .count(),
    0,
  );
  await page.getByText('Mensaje raro').tap();
  // Once the text is in, the description has been rendered, and the count on the next line has
  // something to look at.
  await row(page, 'Descripción').getByText('sin remitente').waitFor();
  assert.equal(await view(page).locator('script, [onerror]').count(), 0);

  const outsider = await openApp(t);
  await openAs(outsider, 'ana', '/app/helpdesks/tickets/0');
  await outsider.page.locator('app-ticket-list app-read-failure').waitFor();
  assert.equal(await outsider.page.locator('ticket-card').count(), 0);
});

test('a description reads back as it was typed, however often it is corrected, and keeps its formats', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  // A locator is resolved anew at each use, so this one serves each opening of the form, for plain
  // text and for the formatted description further down.
  const box = field(page, 'description').getByRole('textbox');
  const edit = async (correct: () => Promise<void>) => {
    await page.locator('ticket-card', { hasText: 'panes de Pascua' }).getByLabel('Editar').tap();
    await box.waitFor();
    await correct();
    await page.getByLabel('Guardar').tap();
    await page.waitForURL('**/tickets/1');
  };
  await openAs(app, 'demo', '/app/helpdesks/tickets/1');
  let before = '';
  // Each text is a trap for escaping: a bare '<', a tag and '&amp;' typed as text, a blank line,
  // leading spaces. Decoded once too often, '&amp;' would read back as '&'.
  for (const text of ['Menos de <5\nPrecio <mínimo>', 'Ana & Eva\n\n<b>&amp;</b>', '  a < b\nc > d']) {
    await edit(async () => {
      // The first round has nothing to compare; the second finds the first text, and the third the
      // second.
      if (before) assert.equal(await box.inputValue(), before);
      await box.fill(text);
    });
    before = text;
  }
  await page.locator('ticket-card', { hasText: 'panes de Pascua' }).tap();
  assert.match(await row(page, 'Descripción').innerText(), /a < b\nc > d$/);
  await back(page);

  const description = '<p>Falta <b>todo</b>:</p><ul><li>Pan</li></ul>';
  // Written past the form, so that the description holds real tags when the form opens.
  await (await Client.of(app.url, 'demo')).call('helpdesk.ticket', 'write', [[72], { description }]);
  await edit(async () => {
    await box.getByText('Pan').tap();
    // The tap lands somewhere in the word, so the caret is moved to its end before typing.
    await page.keyboard.press('End');
    await page.keyboard.type(' & <sal>');
  });
  const [ticket] = await stored(app, 'helpdesk.ticket', [['id', '=', 72]], ['description']);
  // What was typed is stored escaped, while the tags that were there remain tags.
  assert.match(String(ticket!['description']), /<b>todo<\/b>.*<ul><li>Pan &amp; &lt;sal&gt;/);
});

// Both times are one instant: 21:30 at UTC-5 is 02:30 UTC on the next day, and that is 10:30 at
// UTC+8. A date that is shifted when it is read or written back shows up on one side or the other.
for (const [timezone, time] of [
  ['America/Guayaquil', '21:30'],
  ['Asia/Shanghai', '10:30'],
]) {
  test(`a ticket that is renamed keeps its dates and its archived tag in ${timezone}`, async (t) => {
    const app = await openApp(t, { timezone });
    const { page } = app;
    const ticket = () =>
      stored(app, 'helpdesk.ticket', [['id', '=', 72]], ['date', 'date_deadline', 'tag_ids', 'description']);
    const before = await ticket();
    await openAs(app, 'demo', '/app/helpdesks/tickets/1');
    await page.locator('ticket-card', { hasText: 'panes de Pascua' }).getByLabel('Editar').tap();
    await field(page, 'date')
      .getByText(new RegExp(`^[\\d-]+ ${time}$`))
      .waitFor();
    // The form has to show the tag before the save, or the comparison at the end would not test a
    // form that knew of it.
    await field(page, 'tag_ids').getByText('Campaña de Navidad').waitFor();
    await field(page, 'name').locator('input').fill('Panes');
    await page.getByLabel('Guardar').tap();
    await page.waitForURL('**/tickets/1');
    // The name is not among the fields compared, so a save that sent nothing would pass the
    // comparison below; the count rules that out.
    assert.equal((await callsOf(app, 'helpdesk.ticket', 'write')).length, 1);
    assert.deepEqual(await ticket(), before);
  });
}
