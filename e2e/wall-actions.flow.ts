/*
 * Plays through what people do on the wall: write a post with photos, comment, hide, delete and
 * report. The tests are mostly about bad moments, such as a refusal, a slow or lost answer, a
 * second tap, or a change of screen or user while something is on its way. A request is held
 * before the tap that sends it and released once the disturbance has happened; what the server
 * received is then read with `sent`. Each test opens its own app, so the posts of one don't show
 * up in another.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type App, openApp, until } from './support/app.ts';
import { agree, arrived, hold, loseAnswer, stored } from './support/records.ts';
import { listen, overlayIsGone, sent, tapTwice, uncover } from './support/walk.ts';

const UPLOAD = '/website_wall/wall/app/attachment/add';
const PUBLISH = '/website_wall/wall/post';
const PICTURE = 'R0lGODlhAQABAAAAACw=';

/**
 * The text picks out one alert among several and checks the message too. It returns when the alert
 * and its overlay have gone, so the next tap isn't caught by them.
 */
async function closeDialog(app: App, text: string): Promise<void> {
  const dialog = app.page.locator('ion-alert').filter({ hasText: text });
  await dialog.getByText('OK').tap();
  await dialog.waitFor({ state: 'detached' });
  await overlayIsGone(app.page);
}

/**
 * The locators stay tied to the publish screen and are resolved at each use, so they can still be
 * read after the screen was covered and uncovered.
 */
async function openPublish({ page }: App) {
  await page.locator('publish-entry button').tap();
  const screen = page.locator('app-wall-publish');
  const text = screen.locator('textarea');
  await text.waitFor();
  await overlayIsGone(page);
  return {
    text,
    photos: screen.locator('post-pictures img'),
    send: screen.locator('.act'),
    back: screen.locator('app-back-btn button'),
    pick: async () => {
      // The wait for the chooser starts before the tap that opens it; started after, it could miss
      // the event.
      const choosing = page.waitForEvent('filechooser');
      await screen.getByText('Galería').tap();
      await (await choosing).setFiles({ name: 'a.gif', mimeType: 'image/gif', buffer: Buffer.from(PICTURE, 'base64') });
    },
  };
}

test('a post with photos survives a look at a notice and refusals, and goes out once', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  await app.signIn('demo');
  const typed = 'Abrimos a las 8 & <b>media</b>';
  const { text, photos, send, pick } = await openPublish(app);
  await text.fill(typed);
  await pick();
  await pick();
  await until(async () => (await photos.count()) === 2);

  // A tapped notification opens the notices over the unfinished post. Going back must find the
  // text and both photos as they were.
  await app.phone('deliverTap', { type: 'notification' });
  await page.locator('.notice').first().waitFor();
  await overlayIsGone(page);
  await app.phone('pressBack');
  await arrived(page, 'app-wall-publish');
  assert.deepEqual([await text.inputValue(), await photos.count()], [typed, 2]);

  // With the upload refused, the post itself must not go out: no call to `PUBLISH` is recorded.
  // The refusal after that hits the post, and both times the text and photos stay for another try.
  await app.server('fail', { match: UPLOAD, how: 'false' });
  await send.tap();
  await closeDialog(app, 'Error al subir la imagen');
  assert.equal((await sent(app, PUBLISH)).length, 0);
  await app.server('fail', { match: PUBLISH, how: 'error', message: 'El muro está cerrado' });
  await send.tap();
  await closeDialog(app, 'El muro está cerrado');
  assert.deepEqual([await text.inputValue(), await photos.count()], [typed, 2]);

  await app.forgetRequests();
  const publishing = await hold(page, PUBLISH);
  // Holding the first photo lets the second one reach the server before it, so the app can't rely
  // on the order of the answers.
  const firstPhoto = await hold(page, UPLOAD, 'mobileapp0');
  await send.tap();
  await firstPhoto.release();
  await uncover(page);
  // This second tap falls while the post is still held. Only one may be recorded in the end.
  await send.tap();
  await publishing.release();
  await page.waitForURL('**/app/wall/wall-list');
  const post = page.locator('wall-post').first();
  await post.getByText(typed).waitFor();
  assert.equal(await post.locator('post-pictures img').count(), 2);
  // The uploads are listed as they reached the server, with the held one last. The published post
  // has to list them the other way round, as they were picked.
  assert.deepEqual(await sent(app, UPLOAD), [
    { upload: PICTURE, filename: 'mobileapp1' },
    { upload: PICTURE, filename: 'mobileapp0' },
  ]);
  const [published, ...others] = await sent(app, PUBLISH);
  assert.equal(others.length, 0);
  const files = published!['attachments'] as Record<string, unknown>[];
  assert.deepEqual(Object.keys(files[0]!).sort(), ['checksum', 'id', 'mimetype', 'name', 'type', 'url']);
  // They stand in the post as they were chosen, though the first arrived last.
  assert.deepEqual(
    files.map(({ name }) => name),
    ['mobileapp0', 'mobileapp1'],
  );

  const next = await openPublish(app);
  assert.deepEqual([await next.text.inputValue(), await next.photos.count()], ['', 0]);
});

test('the way back empties a post; one that is on its way stays until it has arrived, and its screen then leaves', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  await app.signIn('demo');
  // Leaves the post hanging between sending and answer, with the page free to be tapped again, and
  // hands `release` to the caller, who decides when the answer comes.
  const sendSlowly = async (typed: string) => {
    const screen = await openPublish(app);
    await screen.text.fill(typed);
    const { release } = await hold(page, PUBLISH);
    await screen.send.tap();
    await uncover(page);
    return { ...screen, release };
  };

  await app.server('fail', { match: PUBLISH, how: 'error', message: 'Sin espacio' });
  const refused = await sendSlowly('Empanadas');
  await refused.back.tap();
  await page.waitForURL('**/app/wall/wall-list');
  // The refusal arrives after the screen was left, so it has to be told on the wall. The post
  // isn't lost by it: opening the screen again offers it through "Recuperar".
  await refused.release();
  await closeDialog(app, 'Sin espacio');
  const again = await openPublish(app);
  await page.getByText('Recuperar').tap();
  await closeDialog(app, 'Sin espacio');
  assert.equal(await again.text.inputValue(), 'Empanadas');
  // Going back from a post that is not on its way gives it up.
  await again.back.tap();
  await page.waitForURL('**/app/wall/wall-list');

  // Who looks at a notice meanwhile isn't led away from it.
  const { release } = await sendSlowly('Pan de yuca');
  await app.phone('deliverTap', { type: 'notification' });
  await page.locator('.notice').first().waitFor();
  await overlayIsGone(page);
  await release();
  await app.phone('pressBack');
  await page.waitForURL('**/app/wall/wall-list');

  // Nothing typed is no text, which isn't the same as an emptied one.
  const { text, send } = await openPublish(app);
  assert.equal(await text.inputValue(), '');
  await app.forgetRequests();
  await send.tap();
  await page.waitForURL('**/app/wall/wall-list');
  // An untouched text field is sent as `null` and not as an empty string. The post of this test
  // that was sent before it stands one place further down.
  assert.deepEqual(await sent(app, PUBLISH), [{ content: null, attachments: [] }]);
  await page.locator('wall-post').nth(1).getByText('Pan de yuca').waitFor();
});

test('a comment whose answer was lost is found again, and a post goes out once more only if its writer wants it', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  const question = page.locator('ion-alert').getByText('Es posible que ya se haya guardado');
  const post = page.locator('wall-post').first();
  const box = post.locator('comment-box');
  await box.locator('textarea').fill('¿Abren hoy?');
  const comment = await hold(page, '/website_mail/post/json');
  await box.locator('button').tap();
  await comment.release(loseAnswer);
  await box.locator('.failed').waitFor();
  // The comment did reach the server, only its answer was lost. This tap must find it there
  // instead of sending it again, hence the single call counted below.
  await box.locator('button').tap();
  await post.getByText('4 Comentarios').waitFor();
  assert.equal(await box.locator('textarea').inputValue(), '');
  assert.equal((await sent(app, '/website_mail/post/json')).length, 1);

  const { text, send } = await openPublish(app);
  await text.fill('Pan de yuca');
  const publishing = await hold(page, PUBLISH);
  await send.tap();
  await publishing.release(loseAnswer);
  await closeDialog(app, 'conexión');
  // Unlike the comment, a post is not sent or settled without asking. The double tap must bring up
  // one question, and the total of 2 is the lost call and the one that was agreed to.
  await tapTwice(send);
  await question.waitFor();
  await agree(page);
  await page.waitForURL('**/app/wall/wall-list');
  assert.equal((await sent(app, PUBLISH)).length, 2);
});

test('a step of a post whose answer was lost shows on the wall, and another try undoes nothing', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  const post = page.locator('wall-post', { hasText: 'Salió la primera tanda' });
  // The step takes effect on the server though the app is told of a lost connection. The menu must
  // close nevertheless, so that the wall can show the new state.
  const loseStep = async (entry: string, path: string) => {
    await post.locator('.post-head .icon-button').tap();
    const step = await hold(page, path);
    await page.locator('app-wall-item-menu').getByText(entry).tap();
    await step.release(loseAnswer);
    await closeDialog(app, 'conexión');
    await page.locator('app-wall-item-menu').waitFor({ state: 'detached' });
  };
  await loseStep('Hacer privado', '/website/publish');
  await post.locator('.post-head .icon-button').tap();
  // The same entry is chosen once more after its first call had worked. It has to end in the
  // hidden state again; a call that merely switched the state over would make the post public.
  await page.locator('app-wall-item-menu').getByText('Hacer privado').tap();
  await page.locator('app-wall-item-menu').waitFor({ state: 'detached' });
  assert.deepEqual(await stored(app, 'wall.news', [['id', '=', 2]], ['website_published']), [
    { id: 2, website_published: false },
  ]);
  await loseStep('Eliminar', '/website_wall/wall/remove');
  await post.waitFor({ state: 'detached' });
});

test('who signs in next neither sees an unfinished post nor sends it', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  const { text, send, back, pick, photos } = await openPublish(app);
  await text.fill('De María Fernanda');
  await pick();
  await photos.first().waitFor();
  // The upload is kept on its way while its writer leaves the post, signs out and another person
  // signs in.
  const upload = await hold(page, UPLOAD);
  await send.tap();
  await uncover(page);
  await back.tap();
  await page.waitForURL('**/app/wall/wall-list');
  await page.locator('app-wall-list app-quor-menu-button button').last().tap();
  await page.getByText('Salir').tap();
  await page.locator('input[name=user]').fill('luis');
  await page.locator('input[name=password]').fill('luis');
  await page.locator('.submit').tap();
  const next = await openPublish(app);
  // The first person's upload ends only now, with the next one's form already open. Neither its
  // photo nor the post it belongs to may turn up there or go out under the new name.
  await upload.release();
  assert.deepEqual([await next.text.inputValue(), await next.photos.count()], ['', 0]);
  await next.text.fill('De Luis');
  await next.send.tap();
  await page.waitForURL('**/app/wall/wall-list');
  assert.deepEqual(await sent(app, PUBLISH), [{ content: 'De Luis', attachments: [] }]);
});

test('authors hide and delete their posts, others leave or report them', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  const menu = page.locator('app-wall-item-menu');
  const report = page.locator('app-wall-options-report');
  // Finds the first post with this author in its heading. It is resolved at each use, so once a
  // post is gone it may mean the author's next one; that is why the text is kept beforehand to see
  // the right post go.
  const by = (author: string) =>
    page
      .locator('wall-post')
      .filter({ has: page.locator('h2', { hasText: author }) })
      .first();
  const [own, others] = [by('María Fernanda Quiñónez'), by('Cooperativa Café Altura')];
  // Gives the entries as shown, so a test can compare which steps are offered to the author and
  // which to others.
  const openMenu = async (post: typeof own) => {
    await overlayIsGone(page);
    await post.locator('.post-head .icon-button').tap();
    await menu.locator('button').first().waitFor();
    return (await menu.locator('button').allInnerTexts()).map((entry) => entry.trim());
  };
  /** What the post says, to see it go. */
  const textOf = (post: typeof own) => post.locator('.post-text').innerText();
  const isGone = (text: string) => page.getByText(text).waitFor({ state: 'detached' });

  await own.waitFor();
  assert.deepEqual(await openMenu(own), ['Hacer privado', 'Eliminar']);
  await menu.getByText('Hacer privado').tap();
  await menu.waitFor({ state: 'detached' });
  assert.equal((await sent(app, '/website/publish'))[0]!['object'], 'wall.news');

  // A refusal leaves the menu open, and a second tap sends nothing.
  const remove = '/website_wall/wall/remove';
  const deleted = await textOf(own);
  await openMenu(own);
  await app.server('fail', { match: remove, how: 'access' });
  await menu.getByText('Eliminar').tap();
  await closeDialog(app, 'restricciones');
  await app.forgetRequests();
  let slow = await hold(page, remove);
  await menu.getByText('Eliminar').tap();
  await uncover(page);
  // `force` skips the checks that would wait for an entry that can't be tapped, as it may be while
  // the first call is held.
  await menu.getByText('Eliminar').tap({ force: true });
  await slow.release();
  await menu.waitFor({ state: 'detached' });
  await isGone(deleted);
  assert.equal((await sent(app, remove)).length, 1);

  // Who only looks at the menu, or leaves the report, changes nothing.
  await app.forgetRequests();
  assert.deepEqual(await openMenu(others), ['Ocultar publicación', 'Dejar de Seguir', 'Enviar comentarios']);
  await menu.getByText('Enviar comentarios').tap();
  await report.locator('textarea').fill('Nada');
  await report.getByText('Cancelar').tap();
  await menu.waitFor({ state: 'detached' });

  // The reasons go in the order in which they were chosen; a failure keeps them and the text.
  const denounce = '/website_wall/wall/denounce';
  await openMenu(others);
  assert.equal((await sent(app, '/app/wall')).length, 0);
  await menu.getByText('Enviar comentarios').tap();
  const [send, reasons] = [report.getByText('ENVIAR', { exact: true }), report.locator('.reasons button')];
  await reasons.first().waitFor();
  assert.equal(await send.isDisabled(), true);
  // A second tap on a reason takes it back. Places 0, 1, 0, 0 choose the first, choose the second,
  // drop the first and choose it again, which leaves second, first. The report therefore carries
  // the ids as [2, 1].
  for (const reason of [0, 1, 0, 0]) await reasons.nth(reason).tap();
  await report.locator('textarea').fill(' No es café ');
  await app.server('fail', { match: denounce, how: '500' });
  await send.tap();
  await closeDialog(app, 'conexión');
  assert.equal(await report.locator('[aria-pressed=true]').count(), 2);
  await app.forgetRequests();
  slow = await hold(page, denounce);
  await send.tap();
  await uncover(page);
  await send.tap();
  // Listening starts before the answer is released, since the thanks are announced right after it
  // and could otherwise be missed.
  const said = await listen(page);
  await slow.release();
  await menu.waitFor({ state: 'detached' });
  await until(async () => (await said()).join() === 'Gracias, lo revisaremos');
  const [told, ...again] = await sent(app, denounce);
  // The comment goes out with its outer blanks as typed, and no second report is recorded for the
  // second tap.
  assert.deepEqual([told!['comment'], told!['reason_ids'], again.length], [' No es café ', [2, 1], 0]);

  await openMenu(others);
  await menu.getByText('Dejar de Seguir').tap();
  await menu.waitFor({ state: 'detached' });
  assert.equal((await sent(app, '/website_wall/wall/news/toggle_follow')).length, 1);

  // The menu is left before the answer is there: the post still goes.
  const hidden = await textOf(others);
  await openMenu(others);
  slow = await hold(page, '/website_wall/wall/hide');
  await menu.getByText('Ocultar publicación').tap();
  await uncover(page);
  // The tap is placed near the left edge and far down, to hit the backdrop beside the menu and so
  // close it while the call is still held.
  await page.locator('ion-popover ion-backdrop').tap({ position: { x: 20, y: 800 } });
  await menu.waitFor({ state: 'detached' });
  await slow.release();
  await isGone(hidden);
});
