/*
 * Walks a member through network orders: posting a request, reading an offer, withdrawing a
 * request and looking at an order that was paid for. The steps are subtests on one page and run in
 * order; several start on the screen or form where the one before ended, so they can't be moved or
 * run alone. Failures and lost answers are set up at the server or on the route, and the outcome
 * is checked on the screen and in the recorded requests.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openApp, until } from './support/app.ts';
import { hold, loseAnswer, stored } from './support/records.ts';
import { rest } from './support/rest.ts';
import { searchInSheet } from './support/sheets.ts';

test('a member posts a request, reads an offer and withdraws a request', async (t) => {
  const app = await openApp(t, { timezone: 'America/Guayaquil' });
  const { page } = app;
  const list = page.locator('app-network-order-list');
  const form = page.locator('app-network-order-add');
  const view = page.locator('app-network-order-view');
  const alert = page.locator('ion-alert');
  const field = (name: string) => form.locator(`edit-field[name=entity_${name}]`);
  const card = (text: string) => list.locator('request-summary', { hasText: text });
  const search = async (text: string) => {
    await list.locator('app-search-box input').fill(text);
    // The first card without the text is looked up anew each time, so this waits until no such
    // card is left and the list is really filtered.
    await list.locator('request-summary', { hasNotText: text }).first().waitFor({ state: 'detached' });
  };
  // Each name is searched for before it is tapped, as a long list may not show it at first. The
  // last button at the foot accepts the whole selection.
  const choose = async (...names: string[]) => {
    const sheet = page.locator('ion-modal');
    for (const name of names) {
      await searchInSheet(page, name);
      await sheet.locator('.option', { hasText: name }).tap();
    }
    await sheet.locator('.sheet-foot .button').last().tap();
    await sheet.waitFor({ state: 'detached' });
  };
  const closeAlert = async (text: string, button: string) => {
    await alert.getByText(text).waitFor();
    await alert.getByRole('button', { name: button }).tap();
    await alert.waitFor({ state: 'detached' });
  };
  await app.signIn('demo');
  await app.open('/app/network-orders');
  await card('PET-1197').waitFor();

  await t.test('the form starts with its presets, and asks again for what failed', async () => {
    await app.server('fail', { match: 'gravon.specialization.search_read', how: '500' });
    await list.locator('.header-bar .act').tap();
    await closeAlert('verifique su conexión', 'OK');
    await form.locator('app-read-failure button').tap();
    await field('state').getByText('Jalisco').waitFor();
    await form.getByText('Crear').tap();
    await until(async () => (await form.getByText('es obligatorio').count()) === 2);
  });

  await t.test('a double tap posts once, and the alert leads back however it is closed', async () => {
    await field('country').locator('button').tap();
    await choose('Ecuador');
    // Another country empties the state, which belonged to the former one. The post below
    // therefore carries an empty no_state.
    await field('state').getByText('Jalisco').waitFor({ state: 'detached' });
    await field('specializations').locator('button').tap();
    await choose('Catering', 'Diseño gráfico');
    await field('description').locator('textarea').fill('Sillas plegables & mesas');

    // The refused post leaves the form filled in, so the same values can be sent again. Its
    // request is then forgotten, and the list of posts below holds what the double tap sent.
    await app.server('fail', { match: '/app/network_order/create', how: 'false' });
    await form.getByText('Crear').tap();
    await closeAlert('verifique su conexión', 'OK');
    await app.forgetRequests();
    // Both clicks happen in one go inside the page, leaving the app no time to draw a disabled
    // button between them. Two taps from outside would be too slow to test this.
    await form.getByText('Crear').evaluate((it: HTMLElement) => (it.click(), it.click()));
    await alert.getByText('se realizó con éxito').waitFor();
    await rest(page);
    // Escape closes the alert without its button, and the form must be left all the same.
    await page.keyboard.press('Escape');
    await alert.waitFor({ state: 'detached' });
    await form.waitFor({ state: 'detached' });

    // The Swedish locale writes a date as year-month-day, as the server expects it. The time zone
    // is the page's, because the day may differ where the test runs.
    const today = new Date().toLocaleDateString('sv', { timeZone: 'America/Guayaquil' });
    const posts = (await app.requests()).filter(({ path }) => path === '/app/network_order/create');
    // Comparing the whole list proves both that there was one post and what it held. In the form
    // encoding a space becomes a plus, the ampersand %26 and the comma between specializations 3
    // and 12 %2C.
    assert.deepEqual(
      posts.map(({ body }) => body),
      [
        'no_description=Sillas+plegables+%26+mesas&no_city=&no_specializations=3%2C12&no_country=63&no_state=' +
          `&no_expiration_date=${today}`,
      ],
    );
    await search('plegables');
    await card('Sillas plegables').getByText('Ecuador').waitFor();
    assert.match(await card('Sillas plegables').locator('.expiry').innerText(), /^\s*en /, 'it holds until tonight');
  });

  await t.test('a request whose answer was lost is posted again only if the member wants it', async () => {
    await list.locator('.header-bar .act').tap();
    await field('state').getByText('Jalisco').waitFor();
    await field('specializations').locator('button').tap();
    await choose('Catering');
    await field('description').locator('textarea').fill('Toldos');
    const post = await hold(page, '/app/network_order/create');
    await form.getByText('Crear').tap();
    // The request is let go but its answer is dropped, so the app can't know whether the request
    // was saved.
    await post.release(loseAnswer);
    await closeAlert('verifique su conexión', 'OK');
    await form.getByText('Crear').tap();
    // Cancelling here keeps the second post from being sent, which the count of one confirms.
    await closeAlert('ya se haya guardado', 'Cancelar');
    assert.equal((await app.requests()).filter(({ body }) => body.includes('no_description=Toldos')).length, 1);
    await form.getByText('Cancelar').tap();
    await form.waitFor({ state: 'detached' });
  });

  await t.test('an offer is read down to its taxes, and its note runs nothing', async () => {
    await search('atún');
    await card('PET-1214').tap();
    await view.locator('.specialization').nth(1).waitFor();
    await view.getByText('OF-00430').tap();
    const offer = page.locator('app-my-network-orders-offer-view');
    await offer.getByText(/- IVA 15 % en ventas de la red\s+- Retención renta 1 %/).waitFor();
    await offer.getByText('pesca artesanal').tap();
    // The title would read "script" if markup in the note had been run by the page or by the tap.
    assert.notEqual(await page.title(), 'script');
    await offer.locator('app-back-btn button').tap();
    await offer.waitFor({ state: 'detached' });
  });

  await t.test('a withdrawn request takes its offers along', async () => {
    await view.getByRole('button', { name: 'Cancelar' }).tap();
    // In this alert the button named Cancelar carries out the withdrawal; it doesn't dismiss the
    // question.
    await closeAlert('cancelará todas las ofertas', 'Cancelar');
    await view.waitFor({ state: 'detached' });
    await card('PET-1214').getByText('Cancelada').tap();
    await view.locator('.offer').first().waitFor();
    // The set folds equal badges into one, so a single entry means that all the offers have the
    // same state.
    assert.deepEqual([...new Set(await view.locator('.offer .badge').allInnerTexts())], ['Cancelado']);
    assert.equal(await view.getByRole('button', { name: 'Cancelar' }).count(), 0);
  });

  await t.test('somebody else’s request shows without its offers', async () => {
    await app.open('/app/network-orders/network-order-view/10');
    await page.getByText('No se han recibido ofertas').waitFor();
  });

  await t.test('an order that was paid for tells how', async () => {
    // The order is looked up in the stored data, so the test depends on no fixed number. The field
    // comes as a pair of number and name, and the name is what the view must show.
    const [order] = await stored(app, 'sale.order', [['payment_acquirer_id', '!=', false]], ['payment_acquirer_id']);
    const [, method] = order['payment_acquirer_id'] as [number, string];
    await app.open(`/app/my-account/my-network-orders-offer-view/${order['id']}`);
    await page.locator('app-my-network-orders-offer-view app-field-row', { hasText: method }).waitFor();
  });
});
