/*
 * Plays the life of leads and opportunities through a browser page and a test server, and checks
 * both what the screen shows and what the server was asked. Each test opens its own app with
 * openApp, enters as demo with openAs, then taps through the page; callsOf gives the arguments
 * that a model's method was called with, and stored reads the records behind the screen. Slow,
 * lost and refused answers are staged with hold and app.server('fail'), which have to be in place
 * before the tap that sends the request. footShows works out its figures from stored records, so
 * the foot is compared with the data and not with fixed sums.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import type { Value } from '../server/orm/values.ts';
import { type App, openApp, until } from './support/app.ts';
import { action, badge, input, offers, title } from './support/record-parts.ts';
import { agree, callsOf, choose, chooseInToolbar, hold, openAs, pick, pickDay, stored } from './support/records.ts';

const CONVERSION = 'crm.lead2opportunity.partner';

/**
 * Ionic keeps pages that were left in the DOM, so a label can exist more than once. Without the
 * filter Playwright would refuse to tap because several elements match.
 */
const button = (page: Page, label: string) => page.getByLabel(label, { exact: true }).filter({ visible: true });
const card = (page: Page, name: string) => page.locator('lead-card:visible', { hasText: name });

// One zone lies behind UTC and the other ahead of it, so a deadline that is wrongly turned into a
// moment and back would slip by a day in one of them.
for (const timezone of ['America/Bogota', 'Asia/Shanghai']) {
  test(`a lead is written down, converted, moved on and won, in ${timezone}`, async (t) => {
    const app = await openApp(t, { timezone });
    const { page } = app;
    const name = 'Pan para la regata';
    await openAs(app, 'demo', '/app/sales');
    await page.locator('app-tile-menu').getByText('Iniciativas').tap();
    await button(page, 'Agregar').tap();
    // The test never fills in the team, so its text shows that the form has received its defaults
    // before anything is typed.
    await page.locator('edit-field[name=team_id]').getByText('Mostrador y barrio').waitFor();
    await input(page, 'name').fill(name);
    await input(page, 'partner_name').fill('Club Náutico');
    // A comma is typed as the decimal sign; the saved lead has to read $1,250.50, neither 1250 nor
    // 12505.
    await input(page, 'planned_revenue').fill('1250,5');
    // This is out of range on purpose, but the first save stops at the missing supervisor. The
    // range is only complained about at the second save, once the required field is filled.
    await input(page, 'probability').fill('150');
    await button(page, 'Guardar').tap();
    await page.getByText('El campo Supervisor es obligatorio').waitFor();
    await choose(page, 'supervisory', 'Ana Lucía Paredes');
    await choose(page, 'tag_ids', 'Pan diario', 'Tortas');
    // The returned day is text in the form year-month-day. It is compared later with the card and
    // with the view, so that the date is followed through the conversion.
    const day = await pickDay(page, 'date_deadline');
    await button(page, 'Guardar').tap();
    await page.locator('ion-alert').getByText('entre 0 % y 100 %').waitFor();
    await agree(page);
    await input(page, 'probability').fill('15');
    await button(page, 'Guardar').tap();
    await card(page, name).getByLabel('Ver').tap();
    await page.getByText('$1,250.50 a 15%').waitFor();
    await page.locator('app-tag-badges').getByText('Tortas').waitFor();

    // The second step fails: the third isn't sent.
    await app.server('fail', { match: `${CONVERSION}.create`, how: 'error', message: 'Ahora no' });
    await action(page, 'Convertir a Oportunidad').tap();
    await page.locator('ion-alert').getByRole('button', { name: 'Ok' }).tap();
    await page.locator('ion-alert').getByText('Ahora no').waitFor();
    // The question has to be gone and only the error left, or agree could answer the wrong alert.
    await until(async () => (await page.locator('ion-alert').count()) === 1);
    await agree(page);
    assert.deepEqual(await callsOf(app, CONVERSION, 'action_apply'), []);
    assert.equal((await stored(app, 'crm.lead', [['name', '=', name]], ['type']))[0]!['type'], 'lead');

    // Taps before the question, and while the server works, convert once.
    const firstStep = await hold(page, CONVERSION);
    // Both clicks run inside one script in the page, so the second comes before any question could
    // be put up and answered.
    await action(page, 'Convertir a Oportunidad').evaluate((one: HTMLElement) => [one.click(), one.click()]);
    await agree(page);
    // A dispatched click reaches the button even if something covers it or it looks disabled,
    // which a tap would wait for. The first step is still held at this point.
    await action(page, 'Convertir a Oportunidad').dispatchEvent('click');
    await firstStep.release();
    await page.waitForURL('**/app/sales/leads');
    await page.locator('app-lead-view').waitFor({ state: 'detached' });
    await page.locator('lead-card:visible').first().waitFor();
    // A converted lead is an opportunity and has to leave the list of leads. The line above waits
    // for some card first, as a list that is still empty would pass too.
    await card(page, name).waitFor({ state: 'hidden' });
    // The failed attempt before sent no action_apply, so the count of one covers the whole test:
    // two quick clicks and a third during the work add up to a single conversion.
    assert.equal((await callsOf(app, CONVERSION, 'action_apply')).length, 1);
    assert.equal(await page.locator('ion-alert').count(), 0);

    await app.open('/app/sales/opportunitys');
    await card(page, name).getByText('Club Náutico').waitFor();
    // The card writes the day in short form: with 2026-12-15 the slices give 12 and 26, so
    // 15/12/26 is looked for. The 15 is fixed, so pickDay has to pick the 15th.
    await card(page, name)
      .getByText(`15/${day.slice(5, 7)}/${day.slice(2, 4)}`)
      .waitFor();
    await card(page, name).getByLabel('Ver').tap();
    await title(page).getByText(name).waitFor();
    await page.locator('app-opportunity-view').getByLabel('Editar').tap();
    await choose(page, 'partner_id', 'Café La Ventana Azul');
    // The customer's address arrives from the server after the choice. Saving before it is in the
    // field would not show that the form took it over.
    await until(async () => (await input(page, 'email_from').inputValue()) === 'cafe.ventana.azul@velquin.example');
    await button(page, 'Guardar').tap();
    await page.locator('app-opportunity-view').getByText('cafe.ventana.azul@velquin.example').waitFor();
    await page.locator('app-opportunity-view').getByText(day).waitFor();

    await offers(page, 'Nueva Cotización', 'Marcar ganado', 'Marcar perdido', 'Cambiar de Etapa');
    await action(page, 'Cambiar de Etapa').tap();
    await pick(page, 'Contactada');
    await badge(page, 'Contactada').waitFor();
    // A stage brings its probability.
    await page.locator('app-opportunity-view').getByText('a 20%').waitFor();
    await action(page, 'Marcar ganado').tap();
    await agree(page);
    await badge(page, 'Ganada').waitFor();
    // Winning takes away both the quotation and the winning itself, while losing and changing the
    // stage stay possible.
    await offers(page, 'Marcar perdido', 'Cambiar de Etapa');
  });
}

test('a lead that was converted without an answer is offered no second conversion', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/sales/leads');
  const name = await page.locator('lead-card .row-item-title').first().innerText();
  await card(page, name).getByLabel('Ver').tap();
  await action(page, 'Convertir a Oportunidad').tap();
  // Only the last step is held; the steps before it pass as usual.
  const converting = await hold(page, CONVERSION, 'action_apply');
  await agree(page);
  // Fetching lets the server carry out the conversion, and aborting then throws its answer away.
  // The page sees a failed request although the record has changed.
  await converting.release(async (route) => {
    await route.fetch();
    await route.abort();
  });
  await agree(page);
  // Without labels this expects no action at all: the page can't know what became of the lead, so
  // it must not offer to convert it again.
  await offers(page);
  await page.locator('app-back-btn button:visible').last().tap();
  // Going back has to show a list without the lead, which proves that the conversion did happen on
  // the server.
  await card(page, name).waitFor({ state: 'detached' });
});

test('an opportunity is lost with a reason, another without; a third starts a quotation', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.server('fail', { match: 'crm.lost.reason.name_search', how: '500' });
  await openAs(app, 'demo', '/app/sales/opportunity-view/96');
  await action(page, 'Marcar perdido').tap();
  await agree(page);
  await pick(page, 'Eligió a otra panadería');
  await badge(page, 'Perdido').waitFor();
  await page.locator('app-opportunity-view').getByText('Eligió a otra panadería').waitFor();
  await offers(page, 'Cambiar de Etapa');
  await app.open('/app/sales/opportunitys');
  await chooseInToolbar(page, 'Filtrar', 'Perdido');
  await card(page, 'Roscas de Reyes').waitFor();
  await card(page, 'Cruasanes para el turno').waitFor();

  // Archived at 100, it can still be lost.
  await card(page, 'Roscas de Reyes').getByLabel('Ver').tap();
  await offers(page, 'Marcar perdido', 'Cambiar de Etapa');
  await action(page, 'Marcar perdido').tap();
  await agree(page);
  // No option is named, so the question is confirmed without a reason.
  await pick(page);
  await offers(page, 'Cambiar de Etapa');
  // The earlier loss in this test also called create, so only the latest call is looked at. It
  // carries an empty record, not a reason that is empty or false.
  assert.deepEqual((await callsOf(app, 'crm.lead.lost', 'create')).at(-1), [{}]);

  // Without a stage, OK sends nothing; a write that is answered with false is a failure.
  await app.open('/app/sales/opportunity-view/97');
  await title(page).getByText('Pedido heredado').waitFor();
  // While one page replaces another, two titles can be there at once. The next taps need the
  // former one to be gone.
  await until(async () => (await title(page).count()) === 1);
  await action(page, 'Cambiar de Etapa').tap();
  await pick(page);
  await app.server('fail', { match: 'crm.lead.write', how: 'false' });
  await action(page, 'Cambiar de Etapa').tap();
  await pick(page, 'Nueva');
  await agree(page);
  // A single write for the whole test means that the empty OK before it sent nothing.
  assert.deepEqual(await callsOf(app, 'crm.lead', 'write'), [[[97], { stage_id: 1 }]]);
  // The write was refused, so the stage that was picked must not appear as if it had been stored.
  assert.equal(await page.locator('.view-stage:visible').count(), 0);

  await action(page, 'Nueva Cotización').tap();
  await agree(page);
  const customer = page.locator('app-quotation-edit edit-field[name=partner_id]');
  await customer.getByText('Café del Molino Viejo').waitFor();
  // A reload drops what the page held in memory, so the form has to find the customer again by
  // itself.
  await page.reload();
  await customer.getByText('Café del Molino Viejo').waitFor();
});

/** Waits until the foot shows the figures of the opportunities that match. */
async function footShows(app: App, ...terms: Value[]): Promise<void> {
  // The type is put before the caller's terms, so leads never count. Without terms all
  // opportunities that stored returns are taken.
  const matches = await stored(
    app,
    'crm.lead',
    [['type', '=', 'opportunity'], ...terms],
    ['probability', 'planned_revenue'],
  );
  const sum = (figures: number[]) => figures.reduce((total, figure) => total + figure, 0);
  // Opportunities at 0 stay out of the average but their revenue still counts: 20, 0 and 40 give
  // 30.00, not 20.00.
  const chances = matches.map(({ probability }) => Number(probability)).filter(Boolean);
  const revenue = sum(matches.map(({ planned_revenue }) => Number(planned_revenue)));
  // With no chances left the divisor becomes 1, since 0 / 0 would be NaN; an empty search
  // therefore expects 0.00 and $0.00.
  const expected = [
    (sum(chances) / (chances.length || 1)).toFixed(2),
    revenue.toLocaleString('en-US', { style: 'currency', currency: 'USD' }),
  ];
  // Both arrays become text joined by commas, which compares the two figures and their order in
  // one go. The texts are read anew at each attempt until they match.
  await until(async () => String(await app.page.locator('.foot-totals b').allInnerTexts()) === String(expected));
}

test('the foot tells what all matches are worth, flat and grouped, and never an earlier search', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const search = page.locator('app-search-box input');
  await openAs(app, 'demo', '/app/sales/opportunitys');
  await footShows(app);
  await chooseInToolbar(page, 'Agrupar', 'Etapa');
  await page.locator('.group_title', { hasText: 'Indefinido' }).waitFor();
  await footShows(app);
  await chooseInToolbar(page, 'Agrupar', 'Ninguno');
  await page.locator('lead-card').first().waitFor();

  const earlier = await hold(page, '"pan"', '["id","probability"');
  await search.fill('pan');
  // The first search must really be on its way, or the second could replace it before it was sent
  // and no late answer would be left to test.
  await earlier.asked();
  // Two dashes for each of the two figures, joined by a comma: while the answer is out, the foot
  // shows no figure rather than the former one.
  await until(async () => String(await page.locator('.foot-totals b').allInnerTexts()) === '--,--');
  await search.fill('pedido');
  await footShows(app, ['name', 'ilike', 'pedido']);
  await earlier.release();
  // The same figures are expected once more, now that the answer to the first search has come in
  // after the second.
  await footShows(app, ['name', 'ilike', 'pedido']);
  await search.fill('nada de nada');
  // No record has the id 0, so this stands for a search without matches.
  await footShows(app, ['id', '=', 0]);
});

test("paging against slow answers shows nobody else's tags or stages, and wins the one that is shown", async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/sales/opportunitys');
  await page.locator('lead-card').first().waitFor();
  // The pager follows the order of the list, so the second name is the record that one step
  // forward reaches.
  const names = await page.locator('lead-card .row-item-title').allInnerTexts();
  const [next] = await stored(app, 'crm.lead', [['name', '=', names[1]!]], ['tag_ids']);
  const tags = await stored(app, 'crm.lead.tag', [['id', 'in', next!['tag_ids']]], ['name']);

  // These are held before the first opportunity opens, so its tags and stages arrive only when the
  // second one is already on the screen.
  const late = [await hold(page, 'crm.lead.tag'), await hold(page, 'crm.stage')];
  await page.locator('lead-card').first().getByLabel('Ver').tap();
  // The footer doesn't wait for the stages.
  await action(page, 'Marcar ganado').waitFor();
  const second = await hold(page, '"crm.lead","method":"read"');
  await button(page, 'Siguiente').tap();
  // As long as the second record isn't read, the button must be gone: a tap now could win the
  // opportunity that was just left.
  await action(page, 'Marcar ganado').waitFor({ state: 'hidden' });
  await second.release();
  await title(page).getByText(names[1]!).waitFor();
  await action(page, 'Cambiar de Etapa').waitFor();
  await page.locator('app-tag-badges li').first().waitFor();
  for (const ofFirst of late) await ofFirst.release();
  await action(page, 'Cambiar de Etapa').tap();
  // The first one's team doesn't have this stage.
  await page.locator('.option').getByText('Por revisar con la dirección').waitFor();
  await page.locator('ion-modal').getByText('Cancelar').tap();
  await page.locator('ion-modal').waitFor({ state: 'detached' });
  // Only the set of tags matters, so both sides are sorted before they are compared.
  assert.deepEqual(
    (await page.locator('app-tag-badges li').allInnerTexts()).sort(),
    tags.map(({ name }) => name).sort(),
  );

  await action(page, 'Marcar ganado').tap();
  await agree(page);
  await badge(page, 'Ganada').waitFor();
  // The whole list is compared: one call, for the second opportunity alone.
  assert.deepEqual(await callsOf(app, 'crm.lead', 'action_set_won'), [[[next!['id']]]]);
});

test("an opportunity's form takes only the last customer's e-mail, and keeps a tag that its list lacks", async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/sales/opportunity-edit/60');
  // This is the tag that the list of choices lacks. It has to be on the form before another is
  // chosen, to see that the choice doesn't drop it.
  await page.locator('edit-field[name=tag_ids]').getByText('Voluntariado').waitFor();
  await choose(page, 'tag_ids', 'Tortas');
  const former = await input(page, 'email_from').inputValue();
  const withoutEmail = await hold(page, '"onchange"');
  await choose(page, 'partner_id', 'Café del Molino Viejo');
  await withoutEmail.release();
  // A customer without an e-mail address leaves the one in the form as it was.
  assert.equal(await input(page, 'email_from').inputValue(), former);

  // Each hold names its own customer, so the two answers can be let go separately and in a chosen
  // order.
  const overtaken = await hold(page, '"onchange"', '"partner_id":302');
  const last = await hold(page, '"onchange"', '"partner_id":303');
  await choose(page, 'partner_id', 'Café La Ventana Azul');
  await choose(page, 'partner_id', 'Cafetería Doña Tránsito');
  await overtaken.release();
  assert.equal(await input(page, 'email_from').inputValue(), former);
  // The save is tapped while the last customer's answer is still out. The stored address below
  // shows that the form waited for it instead of saving the former one.
  await button(page, 'Guardar').tap();
  await last.release();
  await page.locator('app-opportunity-edit').waitFor({ state: 'detached' });
  const [saved] = await stored(app, 'crm.lead', [['id', '=', 60]], ['email_from', 'tag_ids']);
  assert.equal(saved!['email_from'], 'cafeteria.dona.transito@velquin.example');
  // Sets are compared without regard to order, so the tags may be stored in any sequence.
  assert.deepEqual(new Set(saved!['tag_ids'] as number[]), new Set([2, 26, 52, 107]));
});
