/*
 * Drives the projects screens through a browser: list, search, paging, view, edit and create. Each
 * test opens an app of its own, and the tests that sign in as demo enter through one helper that
 * returns once the list has cards. Several tests hold a chosen server call before the tap that
 * causes it, act while it is pending, then release it and look at the screen. Others make the
 * server fail or fill it with many records. What was saved is judged from the requests the app
 * recorded, so the page and the wire are both checked.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { type App, openApp, until } from './support/app.ts';
import { arrived, hold, openAs } from './support/records.ts';
import { overlayIsGone, uncover } from './support/walk.ts';

/**
 * The visible filter leaves out cards of a page that stays in the document but is hidden.
 */
const cards = 'project-card:visible .row-item-title';

/**
 * Returns only when the first card title is visible, so callers may count or index cards at once.
 * The overlay of the sign-in has to be gone before the list is opened.
 */
async function openProjects(app: App): Promise<void> {
  await app.signIn('demo');
  await overlayIsGone(app.page);
  await app.open('/app/projects');
  await app.page.locator(cards).first().waitFor();
}

/** How many projects the list counts. */
async function total(page: Page): Promise<number> {
  // The pattern holds the literal range of the first page, so this works only before the list has
  // grown. "1 - 15 / 42" is split at the slash, and Number ignores the blank before 42.
  const range = await page.getByText(/1 - 15 \/ \d+/).innerText();
  return Number(range.split('/')[1]);
}

/** Takes an option of a choice in the form. */
async function choose(page: Page, name: string): Promise<void> {
  // The name attribute picks the field, so one helper serves each choice of the form.
  await page.locator(`edit-field[name=${name}] button`).tap();
  // Counting starts at 0, so this is the second option, and the list must have at least two.
  await page.locator('.option').nth(1).tap();
  await page.locator('ion-modal').getByRole('button', { name: 'Ok' }).tap();
  // Without this wait the next tap could meet the modal that is still closing.
  await page.locator('ion-modal').waitFor({ state: 'detached' });
}

/** The values that the last write or create carried. */
async function sent(app: App, method: string): Promise<Record<string, unknown>> {
  // The model is compared too, because other records may be written with the same method name.
  const writes = (await app.requests()).filter(
    ({ params }) => params['method'] === method && params['model'] === 'project.project',
  );
  // The values are the last argument, whether ids come before them, as in a write, or not, as in a
  // create. With no matching request this throws instead of returning undefined.
  return (writes.at(-1)?.params['args'] as unknown[]).at(-1) as Record<string, unknown>;
}

test('a manager finds, pages through, edits and creates projects', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openProjects(app);
  // Read before anything changes: the later ranges and positions, and the count after the create,
  // are all compared with this number.
  const all = await total(page);

  await page.locator('app-search-box input').fill('café');
  await page.locator('app-search-box input').press('Enter');
  // The typed accent must not narrow the search, so names with a plain e count as hits too.
  await until(async () => (await page.locator(cards).allInnerTexts()).every((name) => /caf[eé]/i.test(name)));
  await page.locator('app-search-box button').tap();
  await page.getByText(`1 - 15 / ${all}`).waitFor();

  // Reaching the end of the list is what loads the next fifteen; no button is tapped.
  await page.locator('project-card').last().scrollIntoViewIfNeeded();
  await page.getByText(`1 - 30 / ${all}`).waitFor();
  // Index 20 is the 21st project, which lies on the second page. The view must therefore say 21,
  // and 22 after one step forward, so the record edited below is the 22nd.
  const name = await page.locator(cards).nth(20).innerText();
  await page.locator('project-card').nth(20).getByLabel('Ver').tap();
  await page.locator('.view-title').getByText(name).waitFor();
  await page.getByText(`21/${all}`).waitFor();
  await page.getByLabel('Siguiente').tap();
  await page.getByText(`22/${all}`).waitFor();

  await page.locator('record-view').getByLabel('Editar').tap();
  const field = page.locator('edit-field[name=name] input');
  // An empty name must be refused with a notice while the form stays open, since the same field is
  // filled again right after.
  await field.fill('');
  await page.getByLabel('Guardar').tap();
  await page.getByText('El campo Nombre es obligatorio').waitFor();
  // The tags must appear as plain characters: getByText finds them in the title only if they were
  // not turned into bold text.
  await field.fill('Proyecto <b>renombrado</b>');
  await choose(page, 'workflow_id');
  // The server has ended the session meanwhile: another one takes the form.
  await app.server('fail', { match: 'project.project.write', how: 'expired' });
  await page.getByLabel('Guardar').tap();
  await page.locator('.view-title').getByText('Proyecto <b>renombrado</b>').waitFor();
  const changes = await sent(app, 'write');
  assert.equal(changes['name'], 'Proyecto <b>renombrado</b>');
  // Fields the user did not touch must stay out of the write, or saving would overwrite values
  // nobody changed here.
  assert.ok(!('project_key' in changes || 'date_start' in changes || 'favorite_user_ids' in changes));

  // The list is where it was left, with the new name.
  await page.locator('record-view app-back-btn button').tap();
  await page.locator(cards).getByText('Proyecto <b>renombrado</b>').waitFor();
  // The second page must still be loaded after the return; a list that started again at fifteen
  // cards would have no index 20.
  assert.ok(await page.locator('project-card').nth(20).isVisible());

  await page.getByLabel('Agregar').tap();
  // A locator looks up its element at each use, so the one made for the edit form also finds the
  // field of the new form.
  await field.fill('Panadería móvil');
  await page.locator('edit-field[name=project_key] input').fill('MOV');
  await choose(page, 'type_id');
  await choose(page, 'workflow_id');
  await page.getByLabel('Guardar').tap();
  await page.getByText(`/ ${all + 1}`).waitFor();
  // One list with exactly one id is expected: [[6,false,[7]]] passes, [[6,false,[7,8]]] does not.
  assert.match(JSON.stringify((await sent(app, 'create'))['favorite_user_ids']), /^\[\[6,false,\[\d+\]\]\]$/);
});

test('who may not edit projects finds no button for it', async (t) => {
  const app = await openApp(t);
  await openAs(app, 'lucia.chimbo', '/app/projects');
  const cards = app.page.locator('project-card');
  // count() does not wait, so the zero below would also come from a list not drawn yet. The view
  // button proves that a card is there with its buttons.
  await cards.first().getByLabel('Ver').waitFor();
  assert.equal(await cards.getByLabel('Editar').count(), 0);
});

test('a save that ends after its form was left navigates nowhere', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openProjects(app);
  await page.locator('project-card').first().getByLabel('Ver').tap();
  await page.locator('record-view').getByLabel('Editar').tap();
  await page.locator('edit-field[name=name] input').fill('Varadero');
  // The hold has to stand before the save is tapped, or the write could slip through.
  const write = await hold(page, '"project.project"', '"write"');
  await page.getByLabel('Guardar').tap();
  await write.asked();
  // A dispatched click skips the check that the button can be reached, so it arrives even while an
  // overlay covers the form.
  await page.locator('record-edit app-back-btn button').dispatchEvent('click');
  // The form must be gone before the answer is let through; otherwise the normal return after a
  // save would be tested.
  await page.locator('record-edit').waitFor({ state: 'detached' });
  await write.release();
  await overlayIsGone(page);
  assert.match(page.url(), /project-view\/\d+$/);
});

test('keys typed while the overlay goes arrive, and the half-filled form waits while a notice is read', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  await openProjects(app);
  const overlay = page.locator('ion-loading').first();
  await overlay.waitFor({ state: 'detached' });
  // Holding the defaults of the new form keeps the loading overlay up until the test lets them
  // through.
  const defaults = await hold(page, 'project.project', 'default_get');
  await page.getByLabel('Agregar').tap();
  await overlay.waitFor();
  // Keys don't wait for the app's rest: these come while the overlay lingers.
  await defaults.release(async (route) => {
    await route.continue();
    // True once each overlay still in the document carries the ending class, which is the short
    // time in which the first keys are typed.
    await page.waitForFunction(() => !document.querySelector('ion-loading:not(.ending)'));
    await page.locator('edit-field[name=name] input').pressSequentially('A me');
  });
  await overlay.waitFor({ state: 'detached' });
  // These keys go to whatever has the focus, so "A me" and "dias" join to "A medias" only if the
  // name field kept it.
  await page.keyboard.type('dias');
  await app.phone('deliverTap', { type: 'notification' });
  await page.locator('.notice').first().waitFor();
  await overlayIsGone(page);
  // Going back from the notices must lead to the same form with its text, not to a new one.
  await app.phone('pressBack');
  await page.waitForURL('**/project-add');
  assert.equal(await page.locator('edit-field[name=name] input').inputValue(), 'A medias');
});

test('a slow answer never shows another project than the chosen one', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openProjects(app);
  // The first title is skipped: the second project will be the slow one and the third the chosen
  // one.
  const [, slow, chosen] = await page.locator(cards).allInnerTexts();
  const title = page.locator('.view-title:visible');
  await page.locator('project-card').first().getByLabel('Ver').tap();
  // The word boundary accepts 1/42 but not 21/42.
  await page.getByText(/\b1\/\d+/).waitFor();
  await page.locator('record-view').getByLabel('Editar').waitFor();
  await overlayIsGone(page);
  // Set after the first project is fully shown, so that the read caught here belongs to the step
  // forward.
  const late = await hold(page, '"project.project","method":"read"');
  await page.getByLabel('Siguiente').tap();
  await late.asked();
  await uncover(page);
  // Nor is it edited in place of the one that is on its way.
  await page.locator('record-view').getByLabel('Editar').waitFor({ state: 'hidden' });
  await page.locator('record-view app-back-btn button').tap();
  await page.locator('project-card').nth(2).getByLabel('Ver').tap();
  await title.getByText(chosen!).waitFor();
  await late.release();
  // The late answer comes when the third project is already on screen, and the one visible title
  // must still be its own.
  assert.deepEqual(await title.allInnerTexts(), [chosen]);
  // With equal names the check above could not tell the two projects apart.
  assert.notEqual(slow, chosen);
});

test('a page that was on its way when a project opened comes after the return', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openProjects(app);
  await page.getByText(/1 - 15 \/ \d+/).waitFor();
  const nextPage = await hold(page, 'project.project', 'search_read');
  await page.locator('app-project-list app-next-page').scrollIntoViewIfNeeded();
  // The request must be under way before a project is opened, since the case is an answer that
  // arrives across a change of page.
  await nextPage.asked();
  await page.locator('project-card').last().getByLabel('Ver').tap();
  await page.locator('record-view app-back-btn button').tap();
  await nextPage.release();
  // More than one further page is accepted, because the end of the list may still be in view after
  // the first one and ask again.
  await page.getByText(/1 - (30|45|60) \/ \d+/).waitFor();
});

test('what a poor line lost is asked for again, on the list and in a form', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openProjects(app);
  await page.getByText(/1 - 15 \/ \d+/).waitFor();
  await app.server('fail', { match: 'project.project.search_read', how: '500' });
  await page.locator('app-project-list app-next-page').scrollIntoViewIfNeeded();
  await page.getByText('Reintentar').tap();
  await page.getByText(/1 - 30 \/ \d+/).waitFor();

  await app.server('fail', { match: 'project.type.name_search', how: '500' });
  await page.getByLabel('Agregar').tap();
  await page.locator('ion-alert button').tap();
  // Typed before the retry, so the last check can show that loading the form's data again does not
  // wipe the input.
  await page.locator('edit-field[name=name] input').fill('Panadería móvil');
  await page.getByText('Reintentar').tap();
  await page.getByText('Reintentar').waitFor({ state: 'detached' });
  await choose(page, 'type_id');
  assert.equal(await page.locator('edit-field[name=name] input').inputValue(), 'Panadería móvil');
});

test('of ten thousand projects the list holds only what was scrolled to', async (t) => {
  const app = await openApp(t);
  await app.server('many', { model: 'project.project', count: 10_000 });
  const { page } = app;
  await openProjects(app);
  // The list may count the made projects alone or with up to 99 others, hence 10000 to 10099.
  await page.getByText(/1 - 15 \/ 100\d\d|1 - 15 \/ 10000/).waitFor();
  for (let shown = 30; shown <= 150; shown += 15) {
    // For shown = 30 this waits for index 14, the last card of the page before, so that the scroll
    // starts from a finished list. Nine rounds lead from 15 to 150 cards.
    await page
      .locator('project-card')
      .nth(shown - 16)
      .waitFor();
    await page.locator('app-project-list app-next-page').scrollIntoViewIfNeeded();
    await page.getByText(`1 - ${shown} /`).waitFor();
  }
  await page.locator('project-card').nth(149).waitFor();
  assert.equal(await page.locator('project-card').count(), 150);
});

test('a return finds its row at any depth', async (t) => {
  const app = await openApp(t);
  await app.server('many', { model: 'project.project', count: 400 });
  const { page } = app;
  await openProjects(app);
  const all = page.locator('project-card');
  // Each try jumps to the end of the list and counts, until sixteen pages of fifteen are there.
  // With 400 made projects the list does not run out before.
  await until(async () => {
    await page.locator('app-project-list app-next-page').evaluate((end) => end.scrollIntoView());
    return (await all.count()) >= 240;
  });
  // Fifteen pages hold 225 cards, so index 225 is the first card of the sixteenth page.
  const card = all.nth(225);
  await card.getByLabel('Editar').tap();
  await page.locator('edit-field[name=name] input').fill('Muy al fondo');
  await page.getByLabel('Guardar').tap();
  await card.getByText('Muy al fondo').waitFor();
  await arrived(page, 'app-project-list');
  await until(async () => {
    // A card partly in view is enough: at y = -50 with a height of 120 its lower edge is at 70,
    // which still counts. The position is polled because scrolling may go on after the page has
    // arrived.
    const { y, height } = (await card.boundingBox())!;
    return y + height > 0 && y < page.viewportSize()!.height;
  });
});
