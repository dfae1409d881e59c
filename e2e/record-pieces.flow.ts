/*
 * Exercises the pieces that record pages share: the message composer, sharing, the picture choice,
 * the amount field and the display of HTML that comes from the server. Each test starts an app of
 * its own, and most of them change the server's side first by holding a call, losing its answer or
 * amending what it returns. The user's steps follow, and then the screen is compared with the
 * requests the app recorded. Order matters throughout: holds and amendments must stand before the
 * step that triggers the call, and the record of requests is emptied where a later count has to
 * start from zero.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { type App, openApp, until } from './support/app.ts';
import { input } from './support/record-parts.ts';
import { agree, amend, hold, loseAnswer, openAs } from './support/records.ts';
import { uncover } from './support/walk.ts';

/**
 * Requests without params are passed over by the optional access, so the assertion after the
 * filter holds. Calls of any model come back, oldest first as recorded, and callers that care look
 * at the model themselves.
 */
const callsOf = async (app: App, method: string) =>
  (await app.requests()).filter(({ params }) => params?.['method'] === method).map(({ params }) => params!);

async function openMessages(app: App): Promise<void> {
  await openAs(app, 'luis', '/app/sales/lead-view/49');
  await app.page.getByRole('tab', { name: 'Mensajes' }).tap();
}

const body = (page: Page) => page.locator('edit-field[name=body] textarea');
const openComposer = ({ page }: App) => page.locator('base-mail-message-add button').tap();

test('a person reads the messages on a lead and writes one', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openMessages(app);
  const rows = page.locator('.message');
  await rows.first().waitFor();
  // Counted after the first row is there, since count() does not wait. The sent message must raise
  // it by exactly one.
  const before = await rows.count();

  // On a slow line, whom the user chose stays chosen when the server's suggestions arrive.
  const composer = page.locator('app-mail-message-add-page');
  // A function, because the hold is needed twice, each time before a composer is opened.
  const holdProposals = () => hold(page, '"mail.compose.message"', '"default_get"');
  let proposals = await holdProposals();
  // Started before the composer opens and awaited later, so the answer cannot pass unnoticed in
  // between.
  const suggestions = page.waitForResponse((answer) => !!answer.request().postData()?.includes('suggested_recipients'));
  await openComposer(app);
  await composer.locator('app-select button').tap();
  // The third option, which must differ from the server's first suggestion; that is checked
  // further down.
  const option = page.locator('app-select-sheet .option').nth(2);
  const name = (await option.innerText()).trim();
  await option.tap();
  await page.locator('ion-modal').getByText('Ok', { exact: true }).tap();
  await page.locator('app-select-sheet').waitFor({ state: 'detached' });
  await proposals.release();
  // The result is an object whose first value lists the suggestions, and the second entry of a
  // suggestion is compared with the chosen name.
  const [suggested] = Object.values(
    ((await (await suggestions).json()) as { result: Record<string, unknown[][]> }).result,
  );
  assert.ok(suggested?.[0]?.[1]);
  // If the suggestion were the same person, a choice that got overwritten would look just like one
  // that was kept.
  assert.notEqual(suggested[0][1], name);
  // A bare less-than sign, a line break and a tag with a handler: all must come back as the
  // characters typed. If the tag became an element, its failed image would set the page title to
  // 1.
  await body(page).fill('1 < 2\n<img src=x onerror="document.title = 1">');
  assert.equal(await composer.locator('app-select .field > span').innerText(), name);
  await composer.locator('.act').tap();
  await composer.waitFor({ state: 'detached' });
  await until(async () => (await rows.count()) === before + 1);
  const written = rows.filter({ hasText: '1 < 2' }).locator('app-html-view');
  assert.equal(await written.innerText(), '1 < 2\n<img src=x onerror="document.title = 1">');
  assert.notEqual(await page.title(), '1');
  const [draft] = await callsOf(app, 'create');
  const [{ partner_ids }] = draft!['args'] as { partner_ids: unknown }[];
  // Exactly one recipient is sent: the suggestion neither replaces the chosen person nor joins
  // them.
  assert.match(JSON.stringify(partner_ids), /^\[\[6,false,\[\d+\]\]\]$/);

  // Sent before the server's proposals are there: the message waits for them, and goes once.
  await app.forgetRequests();
  proposals = await holdProposals();
  await openComposer(app);
  await body(page).fill('Gracias');
  // Both clicks run in one script turn, so the app cannot redraw or disable the button between
  // them. Two taps from the test would leave it time to do so.
  await composer.locator('.act').evaluate((send: HTMLElement) => [send.click(), send.click()]);
  await proposals.release();
  await composer.waitFor({ state: 'detached' });
  const created = await callsOf(app, 'create');
  assert.equal(created.length, 1);
  // The test never typed a subject, so the prefix shows that the message waited for the server's
  // proposals before it went.
  assert.match((created[0]!['args'] as [{ subject: string }])[0].subject, /^Re: /);
});

test('a message that was refused, or left, keeps its text', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openMessages(app);
  const send = page.locator('app-mail-message-add-page .act');
  await openComposer(app);
  const subject = input(page, 'subject');
  // The proposed subject must be in before the test empties the field, or it could arrive
  // afterwards and fill it again.
  await until(async () => (await subject.inputValue()) !== '');
  await body(page).fill('Hola');
  await subject.fill('');
  await send.tap();
  await page.locator('app-form-field-info').getByText('El campo Asunto es obligatorio').waitFor();
  await subject.fill('Precios');
  // This refusal comes from the server, whereas the empty subject was refused in the form. The
  // text has to outlive both.
  await app.server('fail', { match: 'mail.compose.message.create', how: 'error', message: 'Falta el permiso' });
  await send.tap();
  await page.locator('ion-alert').getByText('Falta el permiso').waitFor();
  await page.locator('ion-alert').getByText('OK').tap();
  // One locator covers alert and overlay, and its first match is gone only when neither is left.
  await page.locator('ion-alert, ion-loading').first().waitFor({ state: 'detached' });
  // Leaves the composer without sending, so that the next one shows whether text and subject were
  // kept.
  await page.locator('app-mail-message-add-page .icon-button').first().tap();
  await page.locator('app-mail-message-add-page').waitFor({ state: 'detached' });
  await openComposer(app);
  assert.equal(await body(page).inputValue(), 'Hola');
  assert.equal(await subject.inputValue(), 'Precios');

  // One that may have arrived goes out again only if its writer wants it.
  const message = await hold(page, 'send_mail_action');
  await send.tap();
  // The request was made but its answer never reaches the app, which therefore cannot know whether
  // the message went out.
  await message.release(loseAnswer);
  await agree(page);
  await send.tap();
  // The second try must ask first instead of sending at once.
  await page.locator('ion-alert').getByText('ya se haya guardado').waitFor();

  // On its way it goes only once, also from a composer that is opened meanwhile.
  await app.forgetRequests();
  const slow = await hold(page, 'send_mail_action');
  // Confirms the question, and this time the sending is held while it is on its way.
  await agree(page);
  await slow.asked();
  await uncover(page);
  await page.locator('app-mail-message-add-page .icon-button').first().tap();
  await page.locator('app-mail-message-add-page').waitFor({ state: 'detached' });
  await openComposer(app);
  const recipient = page.locator('app-mail-message-add-page app-select').getByText('Eventos Luna de Azahar');
  // The new composer has to be filled before its send button is tapped, or the tap would test an
  // unfinished form.
  await recipient.waitFor();
  await send.tap();
  await slow.release();
  // The answer to the first sending must not disturb the second composer: its body is still empty
  // and its recipient still there once.
  assert.deepEqual([await body(page).inputValue(), await recipient.count()], ['', 1]);
  // Tapping send in the second composer has created nothing more.
  assert.equal((await callsOf(app, 'create')).length, 1);
});

test('a record is shared, and a picture chosen and taken back', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  await openAs(app, 'luis', '/app/business/business-view/2');
  const share = page.locator('profile-frame').getByLabel('Compartir').first();
  const menu = page.locator('ion-popover');
  await share.tap();
  await menu.getByText('WhatsApp').tap();
  await menu.waitFor({ state: 'detached' });
  // Reads from the page what the app handed over to the phone. Entries without a link are dropped
  // below, so exactly one shared address must remain.
  const left = await page.evaluate(
    () => (globalThis as unknown as { velquinPhone: { left: { link?: string }[] } }).velquinPhone.left,
  );
  assert.deepEqual(
    left.flatMap(({ link }) => link ?? []),
    [`${app.url}/website/share/business/company/cooperativa-cafe-altura-2`],
  );

  // Without an answer it may stand on the wall all the same.
  await share.tap();
  // Set while the menu is already open, just before the choice that sends the request.
  const sharing = await hold(page, '/website_wall/share/wall');
  await menu.getByText('En mi muro').tap();
  await sharing.release(loseAnswer);
  await agree(page);
  await menu.getByText('En mi muro').tap();
  // Sharing again after a lost answer asks first, and the new request goes out only after this
  // confirmation.
  await page.locator('ion-alert', { hasText: 'ya se haya guardado' }).getByText('Guardar', { exact: true }).tap();
  await page.locator('ion-alert').getByText('Compartido en su muro').waitFor();
  await agree(page);
  await menu.waitFor({ state: 'detached' });
  await page.locator('wall-post').first().getByText('compartió').waitFor();

  await app.open('/app/profile/profile-edit/104');
  const choice = page.locator('quor-image-piker app-picture-choice').first();
  // The picture shown at the start, to be compared after the new one is taken back.
  const before = await choice.locator('img').getAttribute('src');
  // The chooser event is fired by the tap, so the wait for it has to begin earlier.
  const choosing = page.waitForEvent('filechooser');
  await choice.getByLabel('Galería').tap();
  const picture = Buffer.from('R0lGODlhAQABAAAAACw=', 'base64');
  await (await choosing).setFiles({ name: 'a.gif', mimeType: 'image/gif', buffer: picture });
  // The chosen file is previewed from a data address, before anything is saved.
  await choice.locator('img[src^="data:image/gif;base64"]').waitFor();
  await choice.getByLabel('Eliminar').tap();
  await choice.getByLabel('Eliminar').waitFor({ state: 'detached' });
  assert.equal(await choice.locator('img').getAttribute('src'), before);
  // Another field is changed so that the save has something to write, whose values can then be
  // inspected.
  await page.locator('edit-field[name=name] input').fill('Luis');
  await page.getByLabel('Guardar').tap();
  await until(async () => (await callsOf(app, 'write')).length > 0);
  const [{ args }] = (await callsOf(app, 'write')) as { args: object[] }[];
  // The test is for the key itself: even an empty image value would fail, because sending one
  // could replace the stored picture.
  assert.ok(!('image' in args[1]));
});

/**
 * Notes for a project. The first paragraph tries to cover the whole screen, and the script and
 * both handlers try to set the title to "harmed", which the test looks for. One link leads
 * outside, the other to a service with id 3.
 */
const RECORD = `
  <p style="position: fixed; inset: 0; color: #cf3c4f">Obra en <b>dos etapas</b>:</p>
  <script>document.title = 'harmed'</script><img src="/web/image/none" onerror="document.title = 'harmed'">
  <a href="https://out.example" onclick="document.title = 'harmed'">Plano</a> de <a href="/services/obra-3">la obra</a>`;
/**
 * A wall post that is far too wide in several ways: an image of 3000 pixels, a table of 2000, a
 * word of 60 letters (5 times 12) and a frame of 900. It also carries a link and a frame with
 * script addresses, and a link to group 35.
 */
const POST = `
  <h1 class="unseen">Feria de otoño</h1>
  <p>Vea <a href="/groups/acme-35" target="_top">nuestro grupo</a>
    <a href="javascript:document.title = 'harmed'">y esto</a>.</p>
  <img src="/assets/imgs/placeholder.svg" width="3000" style="width: 3000px">
  <table width="2000"><tr><td width="900">${'ancho'.repeat(12)}</td><td>2</td></tr></table>
  <iframe src="/embed/velquin0002" width="900" height="40"></iframe>
  <iframe src="javascript:parent.document.title = 'harmed'"></iframe>`;

test('an amount that is edited keeps the meaning of its marks', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/sales/opportunity-edit/60');
  const amount = input(page, 'planned_revenue');
  // Each row holds the text filled in, the keys pressed after returning to the field, and the text
  // expected on leaving. In the first row 1250 becomes 1,250.00; three deletions leave 1,250, and
  // a 0 makes 1,2500, read as 12,500.00. The comma written by the app thus stays a thousands mark.
  // In the last two rows the same characters differ in origin: 6.50 with a 0 added stays 6.50, but
  // 6.500 typed over a full selection is 6,500.00.
  for (const [typed, end, shown] of [
    ['1250', ['Backspace', 'Backspace', 'Backspace', '0'], '12,500.00'],
    ['1250', ['Backspace', 'Backspace', 'Backspace', ',', '0', '0', '0'], '1,250,000.00'],
    ['123456', ['Backspace', 'Backspace', 'Backspace', 'Home', '1'], '1,123,456.00'],
    // Nobody can tell whether this is 125 or 1.25: it stands as it is, with a hint.
    ['1250', ['Backspace', 'Backspace', 'Backspace', 'Backspace'], '1,25'],
    // Typed anew it is what it is in any empty field, and a slip of the finger is taken back.
    ['1,25', [], '1.25'],
    ['12,,5', ['Backspace', 'Backspace', '5'], '12.50'],
    ['6,50', ['0'], '6.50'],
    ['6,50', ['Control+A', '6', '.', '5', '0', '0'], '6,500.00'],
  ] as const) {
    await amount.fill(typed);
    // Leaving the field formats the amount; coming back then starts the edit from the formatted
    // text, which is the case under test.
    await amount.blur();
    await amount.focus();
    await page.keyboard.press('End');
    for (const key of end) await page.keyboard.press(key);
    await amount.blur();
    assert.equal(await amount.inputValue(), shown);
  }

  // Left before the app can draw anything.
  await amount.fill('6,50');
  await amount.blur();
  // Focus, change and blur happen in one script turn, so the field must work out the meaning of
  // the point without a redraw in between. 6.5 is still six and a half, as the point was there
  // before.
  await amount.evaluate((box: HTMLInputElement) => {
    box.focus();
    box.value = '6.5';
    box.dispatchEvent(new Event('input'));
    box.blur();
  });
  assert.equal(await amount.inputValue(), '6.50');
});

test('HTML from the server neither runs, nor leaves, nor spreads', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  // Compares address and title together, so a tap that navigates and a script that runs both make
  // it fail.
  const staysAt = async (address: string) =>
    assert.deepEqual([page.url(), (await page.title()) === 'harmed'], [app.url + address, false]);
  // Both amendments come before the sign-in, because the wall is loaded right after it.
  await amend<{ news: object[] }>(page, ['/app/wall'], ({ news }) => Object.assign(news[0], { content: POST }));
  await amend<object[]>(page, ['"project.project"', '"read"'], ([project]) =>
    Object.assign(project, { notes: RECORD, partner_id: [302, 'Andina <script>harm(1)</script>'] }),
  );

  await app.signIn('demo');
  const post = page.locator('wall-post .post-text').first();
  await post.getByText('y esto').tap();
  await staysAt('/app/wall/wall-list');
  // The content has two frames; just the one with an ordinary address may remain.
  assert.equal(await post.locator('iframe[title=Video]').count(), 1);
  // The excess of content width over visible width, for the scrolling area of the page and for the
  // post. A 3000 pixel image in a 400 pixel box would give 2600 if it were not fitted or clipped.
  const wide = await post.evaluate((view) => {
    const page = view.closest('ion-content')!.shadowRoot!.querySelector('main, .inner-scroll')!;
    return [page, view.closest('wall-post')!].map((box) => box.scrollWidth - box.clientWidth);
  });
  assert.deepEqual(wide, [0, 0]);
  // The number at the end of a website address becomes the id in the app's own route: acme-35
  // opens group 35.
  await post.getByRole('link', { name: 'nuestro grupo' }).tap();
  await page.waitForURL('**/app/groups/group-view/35');
  await post.waitFor({ state: 'hidden' });

  const project = page.locator('app-project-view');
  await app.open('/app/projects/project-view/1');
  // Playwright taps a link only if the link would receive the tap, so this also fails if the first
  // paragraph still covered the screen.
  await project.getByRole('link', { name: 'Plano' }).tap();
  await staysAt('/app/projects/project-view/1');
  // The role name contains the tag as text, so the partner's name must be shown with its
  // characters intact.
  await project.getByRole('link', { name: 'Andina <script>' }).tap();
  await page.waitForURL('**/app/sales/client-view/302');
  await project.waitFor({ state: 'hidden' });
  await page.goBack();
  await project.getByRole('link', { name: 'la obra' }).tap();
  await page.waitForURL('**/app/services/service-view/3');
});

test('a frame runs nothing, unless it is a known player', async (t) => {
  const app = await openApp(t);
  const { page, context } = app;
  const ran: string[] = [];
  // Messages from frames reach the page's console as well, so a frame whose script runs leaves its
  // address in the list.
  page.on('console', (message) => {
    if (message.text().startsWith('ran')) ran.push(message.text());
  });
  const body = '<script>console.log("ran", location.href)</script>';
  // Any https address is answered here with a page that logs where it runs, so nothing depends on
  // the network and each frame that loads gives itself away.
  await context.route(/^https:/, (route) => route.fulfill({ contentType: 'text/html', body }));
  // Routes added later are tried first. This one lets an address of the app itself lead outside,
  // which a look at the src alone would not reveal.
  await context.route('**/leads-away', (route) =>
    route.fulfill({ status: 302, headers: { location: 'https://out.example' } }),
  );
  const player = (place: string) => `https://www.youtube.com/embed/${place}`;
  // The player stands last, after a foreign address and the redirecting one.
  const framesOf = (place: string) =>
    ['https://out.example/x', '/leads-away', player(place)].map((src) => `<iframe src="${src}"></iframe>`).join('');
  /** By the time that the player has run, the frames before it would have. */
  const onlyPlays = async (...places: string[]) => {
    await until(async () => places.every((place) => ran.includes(`ran ${player(place)}`)));
    // splice(0) hands over the list and empties it for the next call. Both sides are sorted
    // because frames finish in no fixed order, and a frame that ran twice would show as an extra
    // entry.
    assert.deepEqual(ran.splice(0).sort(), places.map((place) => `ran ${player(place)}`).sort());
  };

  // Title, content and first comment each get the three frames, marked by place, so a failure
  // tells which one let a frame run.
  await amend<{ news: [{ messages: object[] }] }>(page, ['/app/wall'], ({ news: [post] }) => {
    Object.assign(post, { title: framesOf('title'), content: framesOf('post') });
    Object.assign(post.messages[0]!, { body: framesOf('comment') });
  });
  await amend<object[]>(page, ['"note.note"', '"read"', '"memo"'], ([minutes]) =>
    Object.assign(minutes!, { memo: `<p>Acta</p>${framesOf('minutes')}` }),
  );
  await app.signIn('demo');
  // Brings the comments into view before their player is waited for.
  await page.locator('wall-post').first().locator('comment-box').scrollIntoViewIfNeeded();
  await onlyPlays('title', 'post', 'comment');
  await app.open('/app/todo/review-view/149');
  await onlyPlays('minutes');

  await app.open('/app/todo/review-edit/149');
  const editor = page.locator('app-rich-text [role=textbox]');
  // The editor shows the same memo and must hold back the same frames as the view did.
  await onlyPlays('minutes');
  await editor.getByText('Acta').tap();
  // A small change to the text, so that saving writes the memo.
  await page.keyboard.type('1');
  await page.getByLabel('Guardar').tap();
  const saved = async () => (await callsOf(app, 'write')).find(({ model }) => model === 'note.note');
  await until(async () => !!(await saved()));
  // Frames that were not allowed to run must still be saved unchanged. The markup is escaped as it
  // would be within the recorded JSON, where src="x" reads src=\"x\", and slice drops the outer
  // quotes so that it can be found inside a longer text.
  assert.ok(JSON.stringify(await saved()).includes(JSON.stringify(framesOf('minutes')).slice(1, -1)));
});
