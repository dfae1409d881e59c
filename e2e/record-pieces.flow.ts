import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type App, openApp, until } from './support/app.ts';

const callsOf = async (app: App, method: string) =>
  (await app.requests()).filter(({ params }) => params?.['method'] === method).map(({ params }) => params!);

test('a person reads the messages on a lead and writes one', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('luis');
  await page.waitForFunction(() => document.cookie);
  await page.goto(`${app.url}/trial/messages`);
  const rows = page.locator('.message');
  await rows.first().waitFor();
  const before = await rows.count();

  // On a slow line, whom the user chose stays chosen when the server's suggestions arrive.
  const composer = page.locator('app-mail-message-add-page');
  const slow = { match: 'mail.compose.message.default_get', ms: 2500 };
  await app.server('wait', slow);
  const suggestions = page.waitForResponse((answer) => !!answer.request().postData()?.includes('suggested_recipients'));
  await page.locator('base-mail-message-add button').tap();
  await composer.locator('app-select button').tap();
  const option = page.locator('app-select-sheet .option').nth(2);
  const name = (await option.innerText()).trim();
  await option.tap();
  await page.locator('ion-modal').getByText('Ok', { exact: true }).tap();
  const [suggested] = Object.values(
    ((await (await suggestions).json()) as { result: Record<string, unknown[][]> }).result,
  );
  assert.ok(suggested?.[0]?.[1]);
  assert.notEqual(suggested[0][1], name);
  await page.locator('#body').fill('1 < 2\n<img src=x onerror="document.title = 1">');
  assert.equal(await composer.locator('app-select .field > span').innerText(), name);
  await composer.locator('.act').tap();
  await composer.waitFor({ state: 'detached' });
  await until(async () => (await rows.count()) === before + 1);
  const written = rows.filter({ hasText: '1 < 2' }).locator('app-html-view');
  assert.equal(await written.innerText(), '1 < 2\n<img src=x onerror="document.title = 1">');
  assert.equal(await page.title(), 'Velquin');
  const [draft] = await callsOf(app, 'create');
  const [{ partner_ids }] = draft!['args'] as { partner_ids: unknown }[];
  assert.match(JSON.stringify(partner_ids), /^\[\[6,false,\[\d+\]\]\]$/);

  // Sent before the server's proposals are there: the message waits for them, and goes once.
  await app.forgetRequests();
  await app.server('wait', slow);
  await page.locator('base-mail-message-add button').tap();
  await page.locator('#body').fill('Gracias');
  await composer.locator('.act').tap();
  await composer.locator('.act').tap();
  await composer.waitFor({ state: 'detached' });
  const created = await callsOf(app, 'create');
  assert.equal(created.length, 1);
  assert.match((created[0]!['args'] as [{ subject: string }])[0].subject, /^Re: /);
});

test('a message that was refused, or left, keeps its text', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('luis');
  await page.waitForFunction(() => document.cookie);
  await page.goto(`${app.url}/trial/messages`);
  const [open, send] = [page.locator('base-mail-message-add button'), page.locator('app-mail-message-add-page .act')];
  await open.tap();
  const subject = page.locator('#subject');
  await until(async () => (await subject.inputValue()) !== '');
  await page.locator('#body').fill('Hola');
  await subject.fill('');
  await send.tap();
  await page.locator('app-form-field-info').getByText('El campo Asunto es obligatorio').waitFor();
  await subject.fill('Precios');
  await app.server('fail', { match: 'mail.compose.message.create', how: 'error', message: 'Falta el permiso' });
  await send.tap();
  await page.locator('ion-alert').getByText('Falta el permiso').waitFor();
  await page.locator('ion-alert').getByText('OK').tap();
  await page.locator('ion-alert, ion-loading').first().waitFor({ state: 'detached' });
  await page.locator('app-mail-message-add-page .icon-button').first().tap();
  await page.locator('app-mail-message-add-page').waitFor({ state: 'detached' });
  await open.tap();
  assert.equal(await page.locator('#body').inputValue(), 'Hola');
  assert.equal(await subject.inputValue(), 'Precios');
});

test('a record is shared, and a picture chosen and taken back', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  await app.signIn('luis');
  await page.waitForFunction(() => document.cookie);
  await page.goto(`${app.url}/trial/messages`);
  await page.locator('#share').tap();
  await page.getByText('WhatsApp').tap();
  await page.locator('ion-popover').waitFor({ state: 'detached' });
  const left = await page.evaluate(
    () => (globalThis as unknown as { velquinPhone: { left: unknown[] } }).velquinPhone.left,
  );
  const link = `${app.url}/website/share/business/cafe-altura-7`;
  assert.ok(left.some((leaving) => (leaving as { link?: string }).link === link));

  await page.locator('#share').tap();
  await page.getByText('En mi muro').tap();
  await page.locator('ion-alert').getByText('Compartido en su muro').waitFor();
  await page.locator('ion-alert').getByText('OK').tap();
  await page.locator('ion-alert, ion-popover').first().waitFor({ state: 'detached' });

  const choosing = page.waitForEvent('filechooser');
  await page.locator('quor-image-piker').getByText('Galería').first().tap();
  const picture = Buffer.from('R0lGODlhAQABAAAAACw=', 'base64');
  await (await choosing).setFiles({ name: 'a.gif', mimeType: 'image/gif', buffer: picture });
  await page.locator('#changes').getByText('image data:image/gif;base64').waitFor();
  await page.locator('quor-image-piker').getByText('Eliminar').tap();
  await page.locator('#changes').getByText('image null').waitFor();
  assert.match((await page.locator('quor-image-piker img').first().getAttribute('src')) ?? '', /user-avatar/);
});

test('HTML from the server neither runs, nor leaves, nor spreads', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('luis');
  await page.waitForFunction(() => document.cookie);
  await page.goto(`${app.url}/trial/record-pieces`);
  const post = page.locator('#post app-html-view');
  await post.getByText('y esto').tap();
  await page.getByRole('link', { name: 'Plano' }).tap();
  assert.equal(page.url(), `${app.url}/trial/record-pieces`);
  assert.equal(await page.title(), 'Velquin');
  assert.equal(await post.locator('iframe[title=Video]').count(), 1);
  const wide = await post.evaluate((view) => {
    const page = view.closest('ion-content')!.shadowRoot!.querySelector('main, .inner-scroll')!;
    return page.scrollWidth - page.clientWidth;
  });
  assert.equal(wide, 0);

  await page.locator('app-field-row a[href]').tap();
  await page.waitForURL('**/app/sales/client-view/7');
  for (const [name, address] of [
    ['nuestro grupo', '**/app/groups/group-view/5'],
    ['la obra', '**/app/services/service-view/3'],
  ]) {
    await page.goto(`${app.url}/trial/record-pieces`);
    await page.getByRole('link', { name }).tap();
    await page.waitForURL(address);
  }
});
