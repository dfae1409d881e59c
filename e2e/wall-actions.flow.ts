import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type App, openApp, until } from './support/app.ts';

const PICTURE = Buffer.from('R0lGODlhAQABAAAAACw=', 'base64');

const sent = async (app: App, path: string) =>
  (await app.requests()).filter((request) => request.path === path).map(({ params }) => params);

async function openPublish(app: App) {
  await app.page.locator('publish-entry button').tap();
  const text = app.page.locator('app-wall-publish textarea');
  await text.waitFor();
  const screen = app.page.locator('app-wall-publish');
  return {
    text,
    photos: screen.locator('post-pictures img'),
    send: screen.locator('.act'),
    back: screen.locator('app-back-btn button'),
    pick: async () => {
      const choosing = app.page.waitForEvent('filechooser');
      await screen.getByText('Galería').tap();
      await (await choosing).setFiles({ name: 'a.gif', mimeType: 'image/gif', buffer: PICTURE });
    },
  };
}

async function closeDialog(app: App, text: string) {
  const dialog = app.page.locator('ion-alert').filter({ hasText: text }).last();
  await dialog.getByText('OK').tap();
  await dialog.waitFor({ state: 'detached' });
  await app.page.locator('ion-loading').waitFor({ state: 'detached' });
}

test('a post with photos survives a look at a notice and two failures, and goes out once', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  await app.signIn('demo');
  const { text, photos, send, pick } = await openPublish(app);
  await text.fill('Abrimos a las 8 & <b>media</b>');
  await pick();
  await pick();
  await until(async () => (await photos.count()) === 2);

  await app.phone('deliverTap', { type: 'notification' });
  await page.waitForURL('**/app/notifications');
  await page.locator('ion-loading').waitFor({ state: 'detached' });
  await app.phone('pressBack');
  await page.waitForURL('**/app/wall/publish');
  assert.equal(await text.inputValue(), 'Abrimos a las 8 & <b>media</b>');

  const [upload, publish] = ['/website_wall/wall/app/attachment/add', '/website_wall/wall/post'];
  await app.server('fail', { match: upload, how: 'false' });
  await send.tap();
  await closeDialog(app, 'Error al subir la imagen');
  assert.equal((await sent(app, publish)).length, 0);
  await app.server('fail', { match: publish, how: 'error', message: 'El muro está cerrado' });
  await send.tap();
  await closeDialog(app, 'El muro está cerrado');
  assert.equal(await photos.count(), 2);

  await app.forgetRequests();
  await app.server('wait', { match: publish, ms: 800 });
  await send.tap();
  await page.locator('ion-loading').tap({ position: { x: 20, y: 400 } });
  await page.locator('ion-loading').waitFor({ state: 'detached' });
  await send.tap();
  await page.waitForURL('**/app/wall/wall-list');
  const post = page.locator('wall-post').first();
  await post.getByText('Abrimos a las 8 & <b>media</b>').waitFor();
  assert.equal(await post.locator('post-pictures img').count(), 2);
  assert.deepEqual(
    (await sent(app, upload)).map(({ filename }) => filename),
    ['mobileapp0', 'mobileapp1'],
  );
  assert.equal((await sent(app, publish)).length, 1);

  const next = await openPublish(app);
  assert.deepEqual([await next.text.inputValue(), await next.photos.count()], ['', 0]);
});

test('the way back empties a post; one that is on its way stays until it has arrived', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  const match = '/website_wall/wall/post';
  const leaveWhileSending = async (typed: string) => {
    const { text, send, back } = await openPublish(app);
    await text.fill(typed);
    await app.server('wait', { match, ms: 3000 });
    await send.tap();
    await page.locator('ion-loading').tap({ position: { x: 20, y: 400 } });
    await page.locator('ion-loading').waitFor({ state: 'detached' });
    await back.tap();
    await page.waitForURL('**/app/wall/wall-list');
    await page.locator('app-tabs').getByText('Grupos').tap();
    await page.waitForURL('**/app/groups');
  };
  const toWall = () => page.locator('app-tabs').getByText('Inicio').tap();

  await app.server('fail', { match, how: 'error', message: 'Sin espacio' });
  await leaveWhileSending('Uno');
  await closeDialog(app, 'Sin espacio');
  await toWall();
  let screen = await openPublish(app);
  assert.equal(await screen.text.inputValue(), 'Uno');
  await screen.back.tap();
  await page.waitForURL('**/app/wall/wall-list');

  const answer = page.waitForResponse((response) => response.url().endsWith(match));
  await leaveWhileSending('Dos');
  await answer;
  await toWall();
  screen = await openPublish(app);
  assert.equal(await screen.text.inputValue(), '');

  // Nothing typed is no text, which isn't the same as an emptied one.
  await app.forgetRequests();
  await screen.send.tap();
  await page.waitForURL('**/app/wall/wall-list');
  assert.deepEqual(await sent(app, match), [{ content: null, attachments: [] }]);
});

test('authors hide and delete their posts, others leave or report them', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  const menu = page.locator('app-wall-item-menu');
  const own = page.locator('wall-post').filter({ has: page.locator('h2', { hasText: 'María Fernanda Quiñónez' }) });
  const others = page.locator('wall-post').filter({ has: page.locator('h2', { hasText: 'Cooperativa Café Altura' }) });
  const openMenu = async (post: typeof own) => {
    await post.first().locator('.post-head .icon-button').tap();
    await menu.locator('button').first().waitFor();
    return (await menu.locator('button').allInnerTexts()).map((entry) => entry.trim());
  };
  const choose = async (entry: string) => {
    await menu.getByText(entry).tap();
    await menu.waitFor({ state: 'detached' });
  };

  await own.first().waitFor();
  assert.deepEqual(await openMenu(own), ['Hacer privado', 'Eliminar']);
  await choose('Hacer privado');
  assert.equal((await sent(app, '/website/publish'))[0]!['object'], 'wall.news');

  // A failure leaves the menu open, and a second tap sends nothing.
  const written = await own.first().locator('.post-text').innerText();
  await openMenu(own);
  await app.server('fail', { match: '/website_wall/wall/remove', how: 'access' });
  await menu.getByText('Eliminar').tap();
  await page.locator('ion-alert').getByText('OK').tap();
  await page.locator('ion-alert, ion-loading').first().waitFor({ state: 'detached' });
  await app.forgetRequests();
  await app.server('wait', { match: '/website_wall/wall/remove', ms: 600 });
  await menu.getByText('Eliminar').dispatchEvent('click');
  await menu.getByText('Eliminar').dispatchEvent('click');
  await menu.waitFor({ state: 'detached' });
  await page.getByText(written).waitFor({ state: 'detached' });
  assert.equal((await sent(app, '/website_wall/wall/remove')).length, 1);

  // The reasons go in the order in which they were chosen; a failure keeps them and the text.
  assert.deepEqual(await openMenu(others), ['Ocultar publicación', 'Dejar de Seguir', 'Enviar comentarios']);
  await menu.getByText('Enviar comentarios').tap();
  const report = page.locator('app-wall-options-report');
  const [send, reasons] = [report.locator('footer button').last(), report.locator('.reasons button')];
  await reasons.first().waitFor();
  assert.equal(await send.isDisabled(), true);
  for (const reason of [0, 1, 0, 0]) await reasons.nth(reason).tap();
  await report.locator('textarea').fill(' No es café ');
  await app.server('fail', { match: '/website_wall/wall/denounce', how: '500' });
  await send.tap();
  await closeDialog(app, 'conexión');
  await app.forgetRequests();
  await send.tap();
  await menu.waitFor({ state: 'detached' });
  const [told] = await sent(app, '/website_wall/wall/denounce');
  assert.deepEqual([told!['comment'], told!['reason_ids']], [' No es café ', [2, 1]]);

  await openMenu(others);
  await choose('Dejar de Seguir');

  // The menu is left before the answer is there: the post still goes.
  const hidden = await others.first().locator('.post-text').innerText();
  await openMenu(others);
  await app.server('wait', { match: '/website_wall/wall/hide', ms: 1500 });
  await menu.getByText('Ocultar publicación').tap();
  await page.locator('ion-loading').tap({ position: { x: 20, y: 800 } });
  await page.locator('ion-loading').waitFor({ state: 'detached' });
  await page.locator('ion-popover').tap({ position: { x: 20, y: 800 } });
  await menu.waitFor({ state: 'detached' });
  await page.getByText(hidden).waitFor({ state: 'detached' });
});
