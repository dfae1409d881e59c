/*
 * Plays sign-in through providers, mailed password links, registration, settings and the contact
 * form in a browser, with a new app from openApp for each test. A test acts through page locators,
 * then looks at the screen and, where the screen cannot prove enough, at the server through a
 * Client or the list of requests. Holds and failures are set up before the tap or visit that sends
 * the request, or the request would slip past them. The page's velquinPhone object stands in for
 * the device: it takes links and the back button, and records what went out.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import { type App, openApp, until } from './support/app.ts';
import { input } from './support/record-parts.ts';
import { hold, loseAnswer } from './support/records.ts';
import { overlayIsGone } from './support/walk.ts';

/**
 * This is only a lazy locator, so it checks nothing until waitFor is called on it. A string
 * matches as a part of the alert's text, whatever its case.
 */
const dialog = (page: Page, text: string | RegExp) => page.locator('ion-alert').filter({ hasText: text });
/**
 * Waiting for the alert to leave keeps the next dialog() from finding the old one.
 */
const close = async (page: Page) => {
  await page.locator('ion-alert').getByText('OK').tap();
  await page.locator('ion-alert').waitFor({ state: 'detached' });
};
/**
 * The path must match exactly, and the list covers the app's earlier requests too, so counts add
 * up over a whole test.
 */
const sent = async (app: App, path: string) => (await app.requests()).filter((request) => request.path === path);

/** The links that `luis` and `ana` get when they ask for a new password. */
async function mailLinks(server: Client): Promise<string[]> {
  // One request after the other, so both mails have been asked for before the list is read.
  for (const login of ['luis', 'ana']) await server.rpc('/web/app/reset_password', { login });
  const mails = (await server.get('/mails')) as unknown as { to: string; link: string }[];
  // Links come back in the order of the names here, not of the mails. A login finds its mail as
  // the start of the recipient's address; with no such mail, reading the link throws.
  return ['luis', 'ana'].map((person) => mails.find(({ to }) => to.startsWith(person))!.link);
}

// Four attempts run in a row: an unknown address, a cancelled dialog, a refusal by the server and
// a success. The list of sign-outs at the end covers them all.
test('an account of another provider signs in, and its token never shows', async (t) => {
  const app = await openApp(t, { platform: 'ios' });
  const { page } = app;
  await page.goto(app.url);
  const answer = async (provider: string, email: string) => {
    await page.locator('.networks').getByText(provider).tap();
    await page.locator('ion-alert input').fill(email);
    await page.locator('ion-alert').getByText('Ok', { exact: true }).tap();
    // Waits for the input and not for the alert, because the app's own error alert, which has no
    // input, may follow at once.
    await page.locator('ion-alert input').waitFor({ state: 'detached' });
  };
  await answer('Apple', 'nobody@other.example');
  await dialog(page, 'ERROR').waitFor();
  await close(page);
  await page.locator('.networks').getByText('Facebook').tap();
  await page.locator('ion-alert').getByText('Cancelar').tap();
  await page.locator('ion-alert').waitFor({ state: 'detached' });

  // Even where passwords were made visible.
  await page.locator('input[name=password]').fill('x');
  // Makes the password readable, so that the check during the held sign-in can see the field turn
  // back to hidden.
  await page.locator('.input button').tap();
  await app.server('fail', { match: '/web/session/app/authenticate', how: 'false' });
  // Keeps the sign-in pending, as the field's type matters just while the token could be in it.
  const signIn = await hold(page, '/web/session/app/authenticate');
  await answer('Google', 'ana.paredes@velquin.example');
  await signIn.asked();
  assert.equal(await page.locator('input[name=password]').getAttribute('type'), 'password');
  await signIn.release();
  await dialog(page, 'Verifique su usuario').waitFor();
  // Neither the typed x nor the token may stay in the field after a refusal.
  assert.equal(await page.locator('input[name=password]').inputValue(), '');
  await close(page);

  // The same account again, now without a failure set, gets in.
  await answer('Google', 'ana.paredes@velquin.example');
  await page.locator('app-tabs').waitFor();
  const left = await page.evaluate(() => (globalThis as unknown as { velquinPhone: PlayedPhone }).velquinPhone.left);
  const ended = left.filter(({ kind }) => kind === 'sign-out').map(({ provider }) => provider);
  // Each attempt ends with a sign-out at its provider, even the cancelled one; google stands twice
  // for its refusal and its success.
  assert.deepEqual(ended, ['apple', 'facebook', 'google', 'google']);
  // The token is the stored password: the next start signs in with it.
  await page.reload();
  await page.locator('app-quor-menu-button .unread').waitFor();
});

// Both links are opened before one is used, so the form must belong to the second person when the
// password is set.
test('a mailed link sets a new password; a newer link takes its place, a used one is refused', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await page.goto(app.url);
  const server = new Client(app.url);
  const [luis, ana] = await mailLinks(server);
  await page.goto(app.url + luis);
  await page.getByText('Luis Alberto').waitFor();
  await page.getByText('Email verificado').waitFor();
  await page.goto(app.url + ana);
  await page.getByText('Ana Lucía Paredes').waitFor();

  const [password, again] = [page.locator('input[type=password]').first(), page.locator('input[type=password]').last()];
  await password.fill('nueva clave');
  await again.fill('nueva');
  // Both fields are filled but differ, nueva against nueva clave, and that alone must keep the
  // button disabled.
  assert.equal(await page.locator('.submit').isDisabled(), true);
  await again.fill('nueva clave');
  await page.locator('.submit').tap();
  await page.waitForURL('**/app/wall/wall-list');
  // Signs in apart from the page, so it is the server's password that is tested and not just the
  // route.
  await Client.of(app.url, 'ana', 'nueva clave');

  await page.goto(app.url + ana);
  await dialog(page, 'ERROR').waitFor();
  // count() does not wait, so it comes after the error dialog. The text is English because this
  // link's page is, as its Go back button shows.
  assert.equal(await page.getByText('Verified email').count(), 0);
  await close(page);
  await page.getByText('Go back').tap();
  await page.waitForURL('**/app/wall/wall-list');
});

// With token_user failing, the page cannot learn the login. The password can still be set, but the
// app ends at the sign-in screen and not on the wall.
test('a new password is set even where the line hid whose it is', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const [luis] = await mailLinks(new Client(app.url));
  await app.server('fail', { match: '/web/app/token_user', how: '500' });
  await page.goto(app.url + luis);
  await dialog(page, 'verifique su conexión').waitFor();
  await close(page);
  // all() takes the fields that exist at that moment, without waiting; the dialog before it shows
  // that the page is up.
  for (const field of await page.locator('input[type=password]').all()) await field.fill('nueva clave');
  await page.locator('.submit').tap();
  await page.waitForURL('**/login');
  await Client.of(app.url, 'luis', 'nueva clave');
  assert.equal(await page.locator('ion-alert').count(), 0);
});

// The first half loses only the answer to the new password, and the app signs in by itself. The
// second half also breaks that sign-in, so a second tap has to finish the job.
test('a new password whose answer is lost signs its owner in, also where the line comes back later', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const [luis, ana] = await mailLinks(new Client(app.url));
  const set = async (link: string) => {
    await page.goto(app.url + link);
    // Needed before all() below, which would find no fields on a page still loading and fill
    // nothing.
    await page.locator('.account').first().waitFor();
    for (const field of await page.locator('input[type=password]').all()) await field.fill('nueva clave');
    const answer = await hold(page, '/web/app/reset_password');
    await page.locator('.submit').tap();
    await answer.release(loseAnswer);
  };
  await set(luis!);
  await page.waitForURL('**/app/wall/wall-list');

  // Held before set() runs, since the app sends this sign-in on its own as soon as the other
  // answer is lost.
  const proof = await hold(page, '/web/session/app/authenticate', '"ana"');
  await set(ana!);
  await proof.release((route) => route.abort());
  await dialog(page, 'Error al conectar').waitFor();
  await close(page);
  // The fields are not filled again: the tap has to work with what they still hold.
  await page.locator('.submit').tap();
  await page.waitForURL('**/app/wall/wall-list');
  // The wall's address is the same for both accounts, so a text in this account's language is
  // awaited too.
  await page.getByText('Professionals').waitFor();
});

test('a registration whose answer was lost is told from an address that somebody else has', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await page.goto(app.url);
  await page.getByText('Registrarse').tap();
  const email = page.locator('input[formcontrolname=login]');
  await page.locator('input[formcontrolname=name]').fill('María');
  await page.locator('input[formcontrolname=term]').check();
  await email.fill('maria@other.example');
  const answer = await hold(page, '/web/app/signup');
  await page.locator('.submit').tap();
  await answer.release(loseAnswer);
  await dialog(page, 'Error al conectar').waitFor();
  await close(page);
  // The foreign address comes first, between the two tries with the lost one. The app must
  // therefore remember the address whose answer was lost, not merely the last one sent. The first
  // pattern is anchored at its end, so a hint about an earlier attempt after that sentence would
  // fail.
  for (const [address, says] of [
    ['ana.paredes@velquin.example', /address\.$/],
    ['maria@other.example', /Quizás sea por su intento anterior/],
  ] as const) {
    await email.fill(address);
    await page.locator('.submit').tap();
    await page.locator('ion-alert .alert-message').getByText(says).waitFor();
    await close(page);
  }
});

test('a new password for another account ends the stay of who is signed in', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  const [, ana] = await mailLinks(new Client(app.url));
  await app.signIn('demo');
  // Leaves a screen of the first account open, whose removal is checked below.
  await app.open('/app/projects');
  await page.locator('app-project-list .quor-card').first().waitFor();
  await app.phone('openLink', app.url + ana);
  await page.locator('.verified').waitFor();
  for (const field of await page.locator('input[type=password]').all()) await field.fill('nueva clave');
  await page.locator('.submit').tap();
  await page.waitForURL('**/app/wall/wall-list');
  await page.getByText('Professionals').waitFor();
  await page.locator('app-project-list').waitFor({ state: 'detached' });
  const tokens = (await app.requests()).filter(({ params }) => params['method'] === 'set_token');
  // Looks at the earliest set_token call: one with add true before it would fail the test, and so
  // would no call at all.
  assert.equal((tokens[0]!.params['kwargs'] as { add: boolean }).add, false);
});

// Both panels are checked only after the trip through the settings, so the values must outlive the
// change of screen as well as the change of panel.
test('what was typed on the sign-in screen stays while its panels and the settings are looked at', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await page.goto(app.url);
  await page.locator('input[name=user]').fill('luis');
  await page.getByText('Registrarse').tap();
  await page.locator('input[formcontrolname=name]').fill('María');
  await page.getByText('Volver').tap();
  await page.getByText('Configuración').tap();
  await page.locator('app-config app-back-btn button').tap();
  await page.getByText('Registrarse').tap();
  assert.equal(await page.locator('input[formcontrolname=name]').inputValue(), 'María');
  await page.getByText('Volver').tap();
  assert.equal(await page.locator('input[name=user]').inputValue(), 'luis');
});

test('a link that opens the app replaces the one shown before; back leads to the sign-in', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  const [luis, ana] = await mailLinks(new Client(app.url));
  await page.goto(app.url);
  await page.locator('.submit').waitFor();
  const open = (address: string) =>
    page.evaluate(
      (link) => (globalThis as unknown as { velquinPhone: PlayedPhone }).velquinPhone.openLink(link),
      address,
    );
  // The extra parameter makes this link differ from the mailed one, and it must still open the
  // right page.
  await open(`${app.url + luis}&lang=es`);
  await page.getByText('Luis Alberto').waitFor();
  await open(app.url + ana);
  await page.getByText('Ana Lucía Paredes').waitFor();
  // The first page has to leave the document, not just lie under the second.
  await page.getByText('Luis Alberto').waitFor({ state: 'detached' });
  await open('fb1234://authorize');
  await open('https://velquin.example/blog');
  const left = await page.evaluate(() => (globalThis as unknown as { velquinPhone: PlayedPhone }).velquinPhone.left);
  const opened = left.filter(({ kind }) => kind === 'browser').map(({ address }) => address);
  // Only the web address reaches the browser. The link with its own scheme opens nothing there,
  // and the mailed links were shown in the app.
  assert.deepEqual(opened, ['https://velquin.example/blog']);
  await overlayIsGone(page);
  await page.evaluate(() => (globalThis as unknown as { velquinPhone: PlayedPhone }).velquinPhone.pressBack());
  await page.waitForURL('**/login');
});

test('settings: the language changes at once, and on the server for who is signed in', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  // Waits until the sheet is gone, so that the next tap does not land on it.
  const choose = async (language: string) => {
    await page.locator('app-config app-field-button button').tap();
    await page.locator('.option').getByText(language).tap();
    await page.locator('.sheet-foot .button').last().tap();
    await page.locator('ion-modal').waitFor({ state: 'detached' });
  };
  await page.goto(app.url);
  await page.getByText('Configuración').tap();
  await choose('English');
  await page.locator('h1').getByText('Configuration').waitFor();
  assert.equal(await page.locator('.switch').count(), 0);
  // While nobody is signed in, the choice stays on the device and no call_kw request is made.
  assert.deepEqual(await sent(app, '/web/dataset/call_kw'), []);

  await app.signIn('demo');
  await page.locator('app-quor-menu-button button').last().tap();
  await page.locator('.menu-boxes button').first().tap();
  await page.locator('.switch').tap();
  await choose('中文');
  await page.locator('h1').getByText('設定').waitFor();
  const server = await Client.of(app.url, 'demo');
  // The screen changes before the server has to know, so the stored language is polled. An empty
  // answer counts as not yet.
  await until(async () => {
    const [user] = (await server.call('res.users', 'read', [[2], ['lang']])) as { lang: string }[];
    return user?.lang === 'zh_CN';
  });
  await page.locator('app-config app-back-btn button').tap();
  // Posts on the wall must follow the new language without a reload; the reload below then shows
  // that it lasts.
  await page.locator('wall-post time').getByText('小時前').first().waitFor();
  await page.reload();
  await page.locator('app-tabs').getByText('首頁').waitFor();
});

test('contact: who writes hears whether it arrived, and sends it once', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  await page.locator('app-quor-menu-button button').last().tap();
  await page.getByText('Contáctenos').tap();
  await page.locator('.columns').waitFor();
  const [name, email] = [input(page, 'name'), input(page, 'email')];
  await name.fill('María');
  // The rest of the form is valid, so the one-letter ending of this address is what keeps the
  // button disabled.
  await email.fill('maria@sub-domain.example.c');
  await page.locator('textarea').fill('¿Cómo publico un evento?');
  const send = page.locator('form .button');
  assert.equal(await send.isDisabled(), true);
  await email.fill('maria@velquin.example');
  await app.server('fail', { match: '/website_form/crm.lead', how: 'false' });
  await send.tap();
  await dialog(page, 'ERROR').waitFor();
  await close(page);
  // A refused message stays in the form, ready to be sent again.
  assert.equal(await page.locator('textarea').inputValue(), '¿Cómo publico un evento?');

  // An answer that comes after the screen was left leads nowhere.
  const late = await hold(page, '/website_form/crm.lead');
  await send.tap();
  await late.asked();
  await app.open('/app/config');
  await page.locator('app-config').waitFor();
  await late.release();
  await dialog(page, 'Solicitud de contacto enviada').waitFor();
  await close(page);
  await overlayIsGone(page);
  // The dialog still tells of the success, but the late answer must not move the user away from
  // the settings.
  assert.match(page.url(), /config$/);
  await page.goBack();
  await page.waitForURL('**/app/wall/**');
  // Two taps, two requests: the refused one and the held one. A silent repeat would make three.
  assert.equal((await sent(app, '/website_form/crm.lead')).length, 2);

  // Opened during a sign-in that is refused, the screen leaves no overlay on the next one.
  const signIn = '/web/session/app/authenticate';
  const refusal = await hold(page, signIn);
  await app.server('fail', { match: signIn, how: 'false' });
  // A full page load starts the app anew, and its sign-in with the stored account is the request
  // held above.
  await page.goto(`${app.url}/app/info`);
  await page.locator('app-info').waitFor();
  await refusal.release();
  await page.waitForURL('**/login');
  assert.equal(await page.locator('ion-loading').count(), 0);
});

/** What a played phone offers to a test: see src/app/core/phone/phone-trial.ts. */
interface PlayedPhone {
  /**
   * Entries differ by kind: a sign-out carries its provider, a browser entry its address.
   */
  left: { kind: string; address?: string; provider?: string }[];
  openLink(address: string): void;
  pressBack(): void;
}
