/*
 * Plays a shopper who goes from cart to checkout to confirmation, and one who writes to the owners
 * of offers. Every top-level test opens its own app, while its subtests share the page and run in
 * order, each going on from the screen and the records that the one before has left. Failures are
 * ordered with app.server or made by holding a call on its way. Results are checked on the screen,
 * in the list that app.requests gives, and in records read by a second Client.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Locator } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import type { Value, Values } from '../server/orm/values.ts';
import { type App, openApp, until } from './support/app.ts';
import { hold, loseAnswer } from './support/records.ts';
import { back, tapTwice, uncover } from './support/walk.ts';

/** Closes the alert that holds a text, by one of its buttons. */
async function answer({ page }: App, text: string, button = 'OK'): Promise<void> {
  // The text picks the alert, so another message on the screen makes the wait time out instead of
  // being closed unnoticed.
  const alert = page.locator('ion-alert', { hasText: text });
  await alert.waitFor();
  await alert.getByRole('button', { name: button }).tap();
  // The alert stays in the page while it closes; the next tap could land on it, and a later alert
  // with the same text could be taken for it.
  await alert.waitFor({ state: 'detached' });
}

/**
 * Matches the end of the path, so '/feedback' stands for '/app/payment/transfer/feedback'. It
 * reads the list as it is now, so callers first wait for something on the screen that follows the
 * call.
 */
const sentTo = async (app: App, end: string) =>
  (await app.requests()).filter(({ path }) => path.endsWith(end)).map(({ params }) => params);
/**
 * Gives one entry for each record found, so a comparison with a list of one also proves that there
 * is no second record.
 */
const found = async (who: Client, model: string, domain: Value[], field: string) =>
  ((await who.call(model, 'search_read', [domain, [field]])) as Values[]).map((record) => record[field]);

test('from the cart to the confirmation, over a failing line', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const cart = page.locator('app-shopping-cart');
  const checkout = page.locator('app-onepage');
  const confirmation = page.locator('app-onepage-confirmation');
  const pay = checkout.getByRole('button', { name: 'Pagar' });
  const shows = (screen: Locator, total: string) => screen.locator('.total').getByText(total).waitFor();
  await app.signIn('demo');
  const cartButton = page.getByRole('button', { name: 'Carrito de compras' });
  await cartButton.getByText('5').waitFor();

  await t.test('a failed read is told and can be repeated', async () => {
    // Ordered before the tap that opens the cart, so that this read meets the failure; the one
    // asked for by the button of the failure goes through.
    await app.server('fail', { match: '/app/cart_info', how: '500' });
    await cartButton.tap();
    await cart.locator('app-read-failure button').tap();
    await shows(cart, '$273.65');
    // The last line has no buttons at all, so last() on 'Eliminar' below means the last line that
    // can be removed, which is 9052.
    assert.equal(await cart.locator('cart-line').last().locator('button').count(), 0);
  });

  await t.test('a quantity is changed and a line removed', async () => {
    const sheet = page.locator('app-shopping-cart-edit-product');
    const save = sheet.getByRole('button', { name: 'Guardar' });
    await cart.getByLabel('Editar').first().tap();
    await sheet.locator('input').fill('');
    // isDisabled answers at once, before the form may have reacted to the empty field, so it is
    // asked until it holds.
    await until(() => save.isDisabled());
    await sheet.locator('input').pressSequentially('1,5');
    await app.server('fail', { match: '/shop/cart/update_json', how: 'error', message: 'Sin existencias' });
    await save.tap();
    await answer(app, 'Sin existencias');
    await sheet.locator('input').fill('2');
    await save.tap();
    // The first save was refused and changed nothing, so the total falls once, by one unit: 273.65
    // - 195.85 = 77.80.
    await shows(cart, '$195.85');

    // The line breaks after the server has done it: the cart shows so.
    const removal = await hold(page, '/shop/cart/update_json');
    await cart.getByLabel('Eliminar').last().tap();
    await answer(app, 'eliminar este producto', 'Eliminar');
    await removal.release(loseAnswer);
    await answer(app, 'verifique su conexión');
    await shows(cart, '$155.60');
    // The refused save is listed too: '1,5' went out as the number 1.5. The emptied field sent
    // nothing, and a removal is a quantity of 0.
    assert.deepEqual(await sentTo(app, '/update_json'), [
      { product_id: 524, line_id: 9051, set_qty: 1.5 },
      { product_id: 524, line_id: 9051, set_qty: 2 },
      { product_id: 503, line_id: 9052, set_qty: 0 },
    ]);
  });

  await t.test('a form that lacks a field is not posted', async () => {
    await cart.getByText('Confirmar Orden').tap();
    await shows(checkout, '$155.60');
    assert.ok(await pay.isDisabled());
    await checkout.getByLabel('Vale de la cooperativa').tap();
    await checkout.locator('textarea').fill('Por la tarde');
    // This way of paying enables the button, yet the attempt ends in an alert before anything is
    // posted to the feedback address.
    await pay.tap();
    await answer(app, 'verifique su conexión');
    assert.deepEqual(await sentTo(app, '/feedback'), []);
  });

  await t.test('each step fails once, and still there is one order', async () => {
    await checkout.getByLabel('Transferencia bancaria').tap();
    await checkout.getByText('Banco de los Andes').waitFor();
    // In the order in which paying calls them, so each round gets one step further than the last:
    // the first stops at the transaction, the third only at the validation.
    for (const match of [
      '/shop/payment/transaction/1',
      '/app/payment/transfer/feedback',
      '/app/shop/payment/validate',
    ]) {
      await app.server('fail', { match, how: '500' });
      await pay.tap();
      await answer(app, 'verifique su conexión');
    }
    // A refusal may come with the status of a success.
    const refusal = { error: { data: { message: 'Vuelva a intentarlo' } } };
    // Answered in the browser, so the list below doesn't count this call; times: 1 lets the next
    // one through to the server.
    await page.route('**/app/shop/confirmation', (route) => route.fulfill({ json: refusal }), { times: 1 });
    // Drops the calls of the three failed rounds, so that the list below holds only what follows.
    await app.forgetRequests();
    await tapTwice(pay);
    await answer(app, 'Vuelva a intentarlo');
    // The confirmation doesn't wait for the note.
    const note = await hold(page, '/app/shop/order/observation');
    await tapTwice(pay);
    await shows(confirmation, '$155.60');
    // Two products have no common price.
    await confirmation.locator('dl > div', { hasText: 'Precio unitario' }).getByText('--').waitFor();
    await note.release(loseAnswer);
    await answer(app, 'sus observaciones no llegaron', 'Cancelar');

    // Other calls of the app may come between, so only shop and payment paths count. Each step is
    // listed once: neither the double taps nor the new try after the refusal sent one again.
    const steps = (await app.requests()).map(({ path }) => path).filter((path) => /shop|payment/.test(path));
    assert.deepEqual(
      steps.map((path) => path.split('/').at(-1)),
      ['1', 'feedback', 'validate', 'confirmation', 'observation'],
    );
    const demo = await Client.of(app.url, 'demo');
    // One amount means one transaction, whatever the failed rounds and the double taps did.
    assert.deepEqual(await found(demo, 'payment.transaction', [['reference', 'like', 'CAR-']], 'amount'), [155.6]);
  });

  await t.test('the way back finds nothing to pay but what was paid, and the header no count', async () => {
    await page.goBack();
    await confirmation.waitFor({ state: 'detached' });
    // count doesn't wait, so it is asked only after the confirmation has gone and the checkout is
    // back.
    assert.equal(await pay.count(), 0);
    await checkout.locator('textarea').fill('Por la mañana');
    await checkout.getByRole('button', { name: 'ENVIAR' }).tap();
    await checkout.locator('textarea').waitFor({ state: 'detached' });
    const demo = await Client.of(app.url, 'demo');
    await until(async () => {
      const [note] = await found(demo, 'sale.order', [['name', 'like', 'CAR-']], 'note');
      return note === '<p>Por la mañana</p>';
    });
    await checkout.getByRole('button', { name: 'Detalles de la orden' }).tap();
    await confirmation.locator('.header-bar button').tap();
    await checkout.waitFor({ state: 'detached' });
    // Waiting for 'detached' succeeds at once where nothing was ever shown, so the button must
    // stand before its count can be found gone.
    await cartButton.waitFor();
    await cartButton.locator('.count').waitFor({ state: 'detached' });
  });
});

test('what is paid is what the checkout shows, whatever happens to the cart meanwhile', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const [cart, checkout] = ['app-shopping-cart', 'app-onepage'].map((screen) => page.locator(screen)) as [
    Locator,
    Locator,
  ];
  const pay = checkout.getByRole('button', { name: 'Pagar' });
  // A second session of the same user, through which the cart is changed without the page hearing
  // of it.
  const demo = await Client.of(app.url, 'demo');
  await app.signIn('demo');
  await app.open('/app/shopping-cart');

  await t.test('while the checkout is on its way, the cart stands still', async () => {
    const opening = await hold(page, '/app/shop/payment');
    await cart.getByText('Confirmar Orden').tap();
    // From here the call has left the page and stays unanswered, so the buttons are looked at just
    // while the checkout is on its way.
    await opening.asked();
    await uncover(page);
    for (const label of ['Editar', 'Eliminar', 'Limpiar Carrito', 'Confirmar Orden']) {
      assert.ok(await cart.getByRole('button', { name: label }).first().isDisabled(), label);
    }
    await opening.release();
    await checkout.locator('.total').getByText('$273.65').waitFor();
  });

  await t.test('a cart that was changed elsewhere is paid only once its new total was shown', async () => {
    await checkout.getByLabel('Transferencia bancaria').tap();
    // The page still shows $273.65 when the button is tapped; the payment must stop at the changed
    // total before the feedback is posted.
    await demo.rpc('/shop/cart/update_json', { product_id: 524, line_id: 9051, set_qty: 30 });
    await pay.tap();
    await answer(app, 'El total ha cambiado');
    assert.deepEqual(await sentTo(app, '/feedback'), []);
    await checkout.locator('.total').getByText('$2,374.25').waitFor();
  });

  await t.test('who leaves while it is paid hears of it, and what was typed meanwhile goes along', async () => {
    const validation = await hold(page, '/app/shop/payment/validate');
    await pay.tap();
    await validation.asked();
    await uncover(page);
    await checkout.locator('textarea').fill('Por la tarde');
    await back(page);
    await cart.locator('cart-line').first().waitFor();
    // The note is posted after the validation, so its failure has to be ordered before the
    // validation is released.
    await app.server('fail', { match: '/app/shop/order/observation', how: '500' });
    await validation.release();
    await answer(app, 'Gracias por su orden');
    // This button sends the note again, and the second try arrives, as the last assertion of this
    // subtest shows.
    await answer(app, 'sus observaciones no llegaron', 'ENVIAR');
    await cart.getByText('Su carrito está vacío').waitFor();
    await page.goBack();
    await checkout.getByRole('button', { name: 'Detalles de la orden' }).tap();
    await page.locator('app-onepage-confirmation .header-bar button').tap();
    await page.getByRole('button', { name: 'Carrito de compras' }).locator('.count').waitFor({ state: 'detached' });
    assert.deepEqual(await found(demo, 'payment.transaction', [['reference', 'like', 'CAR-']], 'amount'), [2374.25]);
    assert.deepEqual(await found(demo, 'sale.order', [['name', 'like', 'CAR-']], 'note'), ['<p>Por la tarde</p>']);
  });
});

test('a cart that was emptied elsewhere says so in place of a checkout', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  await app.open('/app/shopping-cart');
  // The lines must be on the screen before the other session clears the cart; otherwise the page
  // might read an empty cart from the start.
  await page.locator('cart-line').first().waitFor();
  await (await Client.of(app.url, 'demo')).rpc('/app/clear_cart');
  await page.getByText('Confirmar Orden').tap();
  await answer(app, 'Su carrito está vacío');
  await page.locator('app-shopping-cart app-info-box').getByText('Su carrito está vacío').waitFor();
  assert.equal(await page.locator('cart-line').count(), 0);
});

test('messages reach their owners; without state the start page opens; the cart is emptied', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const form = page.locator('app-contact-information');
  const send = form.getByRole('button', { name: 'ENVIAR' });
  // Checks on the way that a subject without a comment can't be sent, and leaves the form ready
  // for sending.
  const write = async (subject: string) => {
    await form.getByLabel('Asunto').fill(subject);
    await until(() => send.isDisabled());
    await form.locator('textarea').fill('¿Tienen existencias?');
    await until(() => send.isEnabled());
  };
  const sent = async () => {
    await tapTwice(send);
    await answer(app, 'Solicitud de contacto enviada');
    await form.waitFor({ state: 'detached' });
  };
  await app.signIn('demo');

  await t.test('a business, a professional, a service', async () => {
    // The area makes the address, the tag makes the name of the list element, and the name is
    // searched for.
    for (const [area, tag, name] of [
      ['business', 'business', 'Cacao Arteaga'],
      ['professionals', 'professional', 'Citlali'],
      ['services', 'service', 'Rótulo pintado a mano'],
    ]) {
      await app.open(`/app/${area}/${area}`);
      await page.locator(`app-${tag}-list app-search-box input`).fill(name);
      const cards = page.locator(`app-${tag}-list card-frame [role=article]`);
      // The search narrows the list with a delay, so the tap waits until a single card is left.
      await until(async () => (await cards.count()) === 1);
      await cards.filter({ hasText: name }).locator('.contacto').tap();
      await form.locator('.owner').getByText(name).waitFor();
      // The area serves as the subject, by which the notices are told apart later on.
      await write(area);
      // After the failure the form must still be filled, since sent() taps the button again
      // without writing anything.
      if (area === 'professionals') {
        await app.server('fail', { match: '/website_member/crm/contact', how: '500' });
        await send.tap();
        await answer(app, 'verifique su conexión');
      }
      await sent();
      await page.waitForURL(`**/${area}/${area}`);
    }
  });

  await t.test('a product, whose creator is read', async () => {
    // Only an id is handed over, so the owner's name must come from a read.
    await app.open('/app/contact-information', { data: { id: 504 } });
    await form.locator('.owner').getByText('Luis Alberto').waitFor();
    await write('product');
    await sent();
    assert.deepEqual(await sentTo(app, '/website_social_crm/crm/contact'), [
      { subject: 'product', comment: '¿Tienen existencias?', product_id: 504 },
    ]);
  });

  await t.test('each owner has one notice', async () => {
    const admin = await Client.of(app.url, 'admin');
    for (const [subject, userId] of Object.entries({ business: 31, professionals: 10, services: 20, product: 4 })) {
      const [login] = await found(admin, 'res.users', [['id', '=', userId]], 'login');
      const owner = await Client.of(app.url, String(login));
      const notices = await found(owner, 'mail.message', [['body', 'like', 'Tienen existencias']], 'body');
      // More than one notice would mean that the double tap, or the failed try of the
      // professionals, had sent a message of its own.
      assert.equal(notices.length, 1, subject);
      assert.match(String(notices[0]), new RegExp(`<b>${subject}</b>`));
    }
  });

  await t.test('opened by their addresses, they yield to the start page', async () => {
    for (const address of ['contact-information', 'onepage', 'onepage/onepage-confirmation']) {
      // A full load by address brings no data along, unlike app.open above, and these screens
      // can't stand without it.
      await page.goto(`${app.url}/app/${address}`);
      await page.waitForURL('**/app/wall/**');
    }
  });

  await t.test('emptying the cart asks nothing, and takes the count away', async () => {
    const cartButton = page.getByRole('button', { name: 'Carrito de compras' });
    // The count must be seen first, or its absence at the end would prove nothing.
    await cartButton.locator('.count').waitFor();
    await cartButton.tap();
    await page.getByText('Limpiar Carrito').tap();
    await page.getByText('Su carrito está vacío').waitFor();
    await page.locator('app-shopping-cart app-back-btn button').tap();
    await cartButton.waitFor();
    await cartButton.locator('.count').waitFor({ state: 'detached' });
  });
});
