/*
 * Checks what becomes of a form that is left before it is saved, or while its save is still
 * running. The tests leave by a tab, a notification, the phone's back button, a swipe or the
 * browser's history, then return and compare the fields, the offer of unsaved work and the stored
 * records. A held request keeps a save open while the screen changes; it is then released or
 * aborted to end the save behind another screen. Where an empty form is expected, the offer tells
 * whether the earlier text is merely set aside or gone.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Locator } from 'playwright-core';
import { type App, openApp } from './support/app.ts';
import { drag } from './support/drag.ts';
import { Listener } from './support/keyboard.ts';
import { find } from './support/order-form.ts';
import { action, input } from './support/record-parts.ts';
import { agree, arrived, hold, openAs, stored } from './support/records.ts';
import { back, overlayIsGone, uncover } from './support/walk.ts';

const CUSTOMER = 'Agencia de Viajes Mapa y Mochila, Ciudadela Los Samanes, mz. 14, solar 7, Guayaquil, Ecuador';
const COFFEE = 'Café de altura molido 400 g';

/**
 * Waits for the list of services, so the name given has to be that of the tab which leads there.
 */
const tapTab = async ({ page }: App, name: string) => {
  await page.locator('.tab-bar').getByText(name).tap();
  await arrived(page, 'app-service-list');
};
const header = ({ page }: App, label: string) => page.locator('app-page-header:visible').getByLabel(label);
/** What offers something that was left unsaved. */
const offer = ({ page }: App) => page.locator('left-unsaved:visible').filter({ hasText: 'sin guardar' });
const goOn = (app: App) => offer(app).getByText('Recuperar').tap();

test('a half-written quotation outlasts a tab, with its line, but not a new one or its own way back', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  const lines = page.locator('line-editor:visible');
  const partner = page.locator('edit-field[name=partner_id]:visible');
  await openAs(app, 'demo', '/app/sales/quotations');
  await header(app, 'Agregar').tap();
  await overlayIsGone(page);
  await find(page, 'partner_id', CUSTOMER);
  await lines.getByText('Agregar', { exact: true }).tap();
  await find(page, 'product_id', COFFEE);

  // First way: after a tab, the back button returns to the same form, and customer and line are
  // still in it.
  await tapTab(app, 'Servicios');
  await app.phone('pressBack');
  await partner.getByText(CUSTOMER).waitFor();
  await lines.getByText(COFFEE).waitFor();

  await tapTab(app, 'Servicios');
  // Second way: the list is opened anew and a new quotation begun. It has to start empty, even
  // though the one left by the tab is still unsaved.
  await app.open('/app/sales/quotations');
  await header(app, 'Agregar').tap();
  await arrived(page, 'app-quotation-edit');
  await overlayIsGone(page);
  assert.equal(await partner.getByText(CUSTOMER).count(), 0);
  // This second form gets the customer but no line, and is left by its own way back. That tells
  // the two apart later: what is offered has the coffee in it, so it is the one from before.
  await find(page, 'partner_id', CUSTOMER);
  await app.phone('pressBack');
  await arrived(page, 'app-quotation-list');
  await header(app, 'Agregar').tap();
  await arrived(page, 'app-quotation-edit');
  assert.equal(await partner.getByText(CUSTOMER).count(), 0);
  await goOn(app);
  await partner.getByText(CUSTOMER).waitFor();
  await lines.getByText(COFFEE).waitFor();
  // Once taken up, the draft is part of the form and is not offered a second time.
  assert.equal(await offer(app).count(), 0);
});

test('a change that was left by a tab is saved with a later one only if its user goes on with it', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  const amount = input(page, 'amount');
  // Reads the amount from the server, as the form alone can't tell what was really saved.
  const stands = async () => (await stored(app, 'account.payment', [['id', '=', 50]], ['amount']))[0]!['amount'];
  // Goes in by the payment's view each time, which makes this a new opening and not a return to
  // the form that was left.
  const edit = async () => {
    await app.open('/app/sales/payment-view/50');
    await header(app, 'Editar').tap();
    await arrived(page, 'app-payment-edit');
    await overlayIsGone(page);
  };
  const change = async (memo: string) => {
    await input(page, 'communication').fill(memo);
    await header(app, 'Guardar').tap();
    await arrived(page, 'app-payment-view');
  };
  await app.signIn('demo');
  await edit();
  await amount.fill('16');
  await tapTab(app, 'Servicios');
  // The 16 was left behind by the tab. The form opens with the stored 160.30, and saving a new
  // memo must not carry the 16 along.
  await edit();
  assert.equal(await amount.inputValue(), '160.30');
  await change('Abono');
  assert.equal(await stands(), 160.3);

  const listener = new Listener(page);
  // What the listener has been told so far is read and dropped; the match below is for what comes
  // when the form opens.
  await listener.told();
  await edit();
  assert.match(String(await listener.told()), /sin guardar/);
  await listener.press('button', /Recuperar/);
  // The amount that was typed as 16 comes back in the form's own notation, with two decimals.
  assert.equal(await amount.inputValue(), '16.00');
  // Opened anew, the very page that is still there begins anew as well.
  await app.phone('deliverTap', { type: 'notification' });
  await arrived(page, 'app-notification-list');
  await app.open('/app/sales/payment-edit/50');
  await arrived(page, 'app-payment-edit');
  assert.equal(await amount.inputValue(), '160.30');
  // Typed before the draft is taken up. The draft replaces it, and the memo reads 'Abono' again,
  // as stored by the save before.
  await input(page, 'communication').fill('Saldo');
  await goOn(app);
  assert.deepEqual([await amount.inputValue(), await input(page, 'communication').inputValue()], ['16.00', 'Abono']);
  // What was typed meanwhile is offered in its turn.
  await offer(app).getByText('Descartar').tap();
  assert.equal(await offer(app).count(), 0);
  await change('Saldo');
  // Now that the user has gone on with the draft, the save does carry its amount.
  assert.equal(await stands(), 16);
});

test('what is typed while a save runs stays in the form, and goes to the same record', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/helpdesks/helpdesks');
  await header(app, 'Agregar').tap();
  await overlayIsGone(page);
  await input(page, 'name').fill('Neu A');
  // Keeps the create unanswered, so that the name can be changed after it was sent with 'Neu A'.
  const create = await hold(page, 'helpdesk.team', '"create"');
  await header(app, 'Guardar').tap();
  await create.asked();
  await uncover(page);
  await input(page, 'name').fill('Neu A und B');
  await create.release();
  await overlayIsGone(page);
  // The answer to the first save must neither put back the sent name nor close the form over the
  // newer one.
  assert.equal(await input(page, 'name').inputValue(), 'Neu A und B');
  await header(app, 'Guardar').tap();
  await arrived(page, 'app-helpdesk-list');
  // Searches for the part that both names share. A second save that created another team would
  // yield two names here; one shows that it went to the record made by the first.
  const made = await stored(app, 'helpdesk.team', [['name', 'ilike', 'Neu A']], ['name']);
  assert.deepEqual(
    made.map(({ name }) => name),
    ['Neu A und B'],
  );
});

test('a save that ends behind another screen: the form leaves by itself, or has its values and the error', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  await openAs(app, 'demo', '/app/helpdesks/helpdesks');
  // Returns with the save still unanswered and the notifications on the screen. The caller holds
  // the request and decides how it ends: release() lets it through, and an abort makes it fail.
  const saveBehindNotice = async (name: string) => {
    await header(app, 'Agregar').tap();
    await overlayIsGone(page);
    await input(page, 'name').fill(name);
    const create = await hold(page, 'helpdesk.team', '"create"');
    await header(app, 'Guardar').tap();
    await create.asked();
    await uncover(page);
    await app.phone('deliverTap', { type: 'notification' });
    await arrived(page, 'app-notification-list');
    return create;
  };

  // The save succeeds behind the notifications, so the way back leads to the list and not to a
  // form that is done with.
  await (await saveBehindNotice('Muelle')).release();
  await app.phone('pressBack');
  await arrived(page, 'app-helpdesk-list');

  // The connection breaks instead. The error is answered on the screen that is open, and once more
  // in the form, which has kept the name.
  await (await saveBehindNotice('Faro')).release((route) => route.abort());
  await agree(page);
  await app.phone('pressBack');
  await arrived(page, 'app-helpdesk-edit');
  await agree(page);
  assert.equal(await input(page, 'name').inputValue(), 'Faro');
  await header(app, 'Guardar').tap();
  // Nobody can tell whether the first one arrived.
  await page.locator('ion-alert').getByText('¿Guardar una vez más?').waitFor();
  await agree(page);
  await arrived(page, 'app-helpdesk-list');
  // One of each name: saving 'Faro' again after the question has made a single team, since its
  // first create was aborted on the way.
  assert.equal((await stored(app, 'helpdesk.team', [['name', 'in', ['Muelle', 'Faro']]], ['name'])).length, 2);

  // Here a new form is begun while the save of the old one is running. When that ends well, it
  // must leave the new form open and empty, with nothing on offer.
  const create = await saveBehindNotice('Boya');
  await app.open('/app/helpdesks/helpdesks');
  await header(app, 'Agregar').tap();
  await overlayIsGone(page);
  assert.equal(await input(page, 'name').inputValue(), '');
  await create.release();
  await arrived(page, 'app-helpdesk-edit');
  assert.equal(await offer(app).count(), 0);
});

test("the browser's own steps past a form leave what is typed there", async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const name = input(page, 'name');
  await openAs(app, 'demo', '/app/helpdesks/helpdesks');
  await header(app, 'Agregar').tap();
  await overlayIsGone(page);
  await tapTab(app, 'Servicios');
  // The step back leads from the services to the form, which is then filled, passed and returned
  // to by the browser's history alone.
  await page.goBack();
  await name.fill('Faro');
  await page.goForward();
  await arrived(page, 'app-service-list');
  await page.goBack();
  assert.equal(await name.inputValue(), 'Faro');
  // Over an open list or a dialog, the step was meant for that.
  await page.locator('edit-field:visible [aria-haspopup=dialog]').first().tap();
  await page.locator('ion-modal .option').first().waitFor();
  // One step back with the list of choices open arrives at the teams, and the step forward finds
  // the form with its name.
  await page.goBack();
  await arrived(page, 'app-helpdesk-list');
  await page.goForward();
  assert.equal(await name.inputValue(), 'Faro');
  // The same with an error over the form: the step back is taken before the dialog is answered,
  // and the name has to outlast that too.
  await app.server('fail', { match: 'helpdesk.team.create', how: 'error' });
  await header(app, 'Guardar').tap();
  await page.locator('ion-alert').waitFor();
  await page.goBack();
  await arrived(page, 'app-helpdesk-list');
  await agree(page);
  await page.goForward();
  assert.equal(await name.inputValue(), 'Faro');
  // Now nothing lies over the form, so this step back leaves it for good. The step forward opens
  // it empty, unlike the two before.
  await page.goBack();
  await arrived(page, 'app-helpdesk-list');
  await page.goForward();
  assert.equal(await name.inputValue(), '');

  // Moves several entries at once, as a browser's history menu does: negative goes back, positive
  // forward.
  const goFar = async (steps: number, screen: string) => {
    await page.evaluate((by) => history.go(by), steps);
    await arrived(page, screen);
  };
  await name.fill('Muelle');
  // Looks at a customer from the half-filled form and returns by the app's own way back, which
  // must show the same form.
  await app.open('/app/sales/client-view/313');
  await arrived(page, 'app-client-view');
  await back(page);
  await arrived(page, 'app-helpdesk-edit');
  // What was looked at from the form lies before it now.
  await page.goBack();
  await arrived(page, 'app-client-view');
  await page.goBack();
  assert.equal(await name.inputValue(), 'Muelle');
  // The entries are wall, teams and form in this order, so two steps lead from the form to the
  // wall and two more return to it.
  await goFar(-2, 'app-wall-list');
  await goFar(2, 'app-helpdesk-edit');
  assert.equal(await name.inputValue(), 'Muelle');
  await tapTab(app, 'Servicios');
  // The tab has put the services behind the form, hence three steps to the wall; the form is still
  // two steps on from there.
  await goFar(-3, 'app-wall-list');
  await goFar(2, 'app-helpdesk-edit');
  assert.equal(await name.inputValue(), 'Muelle');
});

test("a quotation that didn't reach the server waits for its own opportunity", async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const customer = page.locator('edit-field[name=partner_id]:visible');
  const lines = page.locator('line-editor:visible');
  // Ends once the customer's name is in the form, which shows that the quotation has taken over
  // the data of its opportunity.
  const write = async (opportunity: number, name: string) => {
    await app.open(`/app/sales/opportunity-view/${opportunity}`);
    await action(page, 'Nueva Cotización').tap();
    await agree(page);
    await customer.getByText(name).waitFor();
  };
  await openAs(app, 'demo', '/app/sales/opportunitys');
  await write(52, 'Delicias Andinas de Medellín');
  await lines.getByText('Agregar', { exact: true }).tap();
  await find(page, 'product_id', COFFEE);
  const create = await hold(page, 'sale.order', '"create"');
  await header(app, 'Guardar').tap();
  await create.asked();
  await uncover(page);
  await tapTab(app, 'Servicios');
  // The create breaks off while the services are on the screen; agree() answers the error there,
  // far from the form it belongs to.
  await create.release((route) => route.abort());
  await agree(page);

  await write(80, 'Posada El Balcón de Adobe');
  // A quotation for another opportunity must not get the line of the one that failed.
  assert.equal(await lines.getByText(COFFEE).count(), 0);
  // The list is opened for opportunity 52, so that a new quotation from here belongs to it and its
  // draft can be offered.
  await app.open('/app/sales/quotations;opportunity=52');
  await header(app, 'Agregar').tap();
  await goOn(app);
  await agree(page);
  await customer.getByText('Delicias Andinas de Medellín').waitFor();
  await lines.getByText(COFFEE).waitFor();
});

test("an iPhone's swipe from the edge goes back, but not in a changed form", async (t) => {
  const app = await openApp(t, { platform: 'ios' });
  const { page } = app;
  await openAs(app, 'demo', '/app/helpdesks/helpdesks');
  await header(app, 'Agregar').tap();
  await arrived(page, 'app-helpdesk-edit');
  await overlayIsGone(page);
  await input(page, 'name').fill('Faro');
  // The test browser has a swipe of its own.
  await page.addStyleTag({ content: 'html, body { overscroll-behavior-x: none; }' });
  // Starts five pixels from the left edge, where a swipe back begins. The changed form has to
  // stay.
  await drag(app, [5, 300], [300, 0]);
  await arrived(page, 'app-helpdesk-edit');
  await app.phone('deliverTap', { type: 'notification' });
  await arrived(page, 'app-notification-list');
  // The same movement does go back from the notifications. So it is a valid swipe, and it was the
  // form that refused it before.
  await drag(app, [5, 300], [300, 0]);
  await arrived(page, 'app-helpdesk-edit');

  // A mistaken tap on a tab: no way back leads from there.
  await tapTab(app, 'Servicios');
  await app.open('/app/helpdesks/helpdesks');
  await header(app, 'Agregar').tap();
  await goOn(app);
  // The list was opened anew, so the name comes back through the offer and not with the old page.
  assert.equal(await input(page, 'name').inputValue(), 'Faro');
});

test('a half-filled sheet outlasts a notice, for its own record', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  const comment = page.locator('app-task-reassign textarea');
  const reassign = () => page.locator('.view-toolbar:visible').getByText('Reasignar Tarea').tap();
  await openAs(app, 'demo', '/app/projects/tasks/1');
  await page.locator('task-card .card-text').first().tap();
  await arrived(page, 'app-task-view');
  // The task's sheet is opened by the toolbar and a question, which is why agree() follows each
  // reassign().
  await reassign();
  await agree(page);
  await comment.fill('Te toca a ti');
  await app.phone('deliverTap', { type: 'notification' });
  await arrived(page, 'app-notification-list');
  await app.phone('pressBack');
  await arrived(page, 'app-task-view');

  // Moves on to another task, whose sheet has to be empty although one for the first task is half
  // written.
  await page.locator('.view-pager:visible button').last().tap();
  await reassign();
  await agree(page);
  assert.equal(await comment.inputValue(), '');
  await app.phone('pressBack');
  // The sheet must be gone before the pager is tapped, as it lies over the view.
  await comment.waitFor({ state: 'detached' });
  await page.locator('.view-pager:visible button').first().tap();
  await reassign();
  await agree(page);
  // Back at the first task, the text is offered and not simply filled in.
  await goOn(app);
  assert.equal(await comment.inputValue(), 'Te toca a ti');

  // What is sent behind another screen is no draft any more.
  const sending = await hold(page, 'reassign.task.wizard', '"create"');
  await page.locator('app-task-reassign').getByRole('button', { name: 'Ok' }).tap();
  await sending.asked();
  await uncover(page);
  await app.phone('deliverTap', { type: 'notification' });
  await arrived(page, 'app-notification-list');
  await app.phone('pressBack');
  await arrived(page, 'app-task-view');
  await reassign();
  await agree(page);
  // The request is still unanswered here, and yet the comment counts as sent: offering it could
  // lead to its being sent twice.
  assert.equal(await offer(app).count(), 0);
  await sending.release();
  // Looks again once the answer is in: it must not disturb the sheet that was opened meanwhile.
  assert.deepEqual([await comment.inputValue(), await offer(app).count()], ['', 0]);
});

test('what is written to others outlasts a notice, and a tab where it has a screen of its own', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  // Goes to the notifications and back, without waiting for the screen it returns to, as that
  // differs from caller to caller.
  const lookAtNotices = async () => {
    await app.phone('deliverTap', { type: 'notification' });
    await arrived(page, 'app-notification-list');
    await app.phone('pressBack');
  };

  // The parts share one app and one page and run one after the other, the first of them signing
  // in. Each later one opens its own address, and those that end in a sheet close it first.
  await t.test('to the company', async () => {
    await openAs(app, 'demo', '/app/info');
    await page.locator('app-info textarea').fill('¿Abren hoy?');
    await tapTab(app, 'Servicios');
    await app.phone('pressBack');
    await arrived(page, 'app-info');
    assert.equal(await page.locator('app-info textarea').inputValue(), '¿Abren hoy?');
  });

  await t.test('about a post', async () => {
    const report = page.locator('app-wall-options-report');
    const openReport = async () => {
      await page
        .locator('wall-post', { hasText: 'Cooperativa Café Altura' })
        .first()
        .locator('.post-head .icon-button')
        .tap();
      await page.getByText('Enviar comentarios').tap();
      await report.locator('.reasons button').first().waitFor();
    };
    await app.open('/app/wall/wall-list');
    await openReport();
    await report.locator('.reasons button').first().tap();
    await report.locator('textarea').fill('No es café');
    await lookAtNotices();
    await openReport();
    await goOn(app);
    // The reason that was chosen belongs to the draft as much as the text does.
    assert.equal(await report.locator('[aria-pressed=true]').count(), 1);
    assert.equal(await report.locator('textarea').inputValue(), 'No es café');
    await app.phone('pressBack');
    await report.waitFor({ state: 'detached' });
  });

  await t.test('who comes to an event', async () => {
    const guest = page.locator('app-asistentes-reservation-modal [name=name]').first();
    const quantity = page.locator('ion-modal section', { hasText: 'Acompañante' }).locator('input');
    // Checks the number of guests before it sets it: 0 at first, and 2 on later openings, as the
    // event keeps what was chosen.
    const chooseSeats = async (before: string) => {
      await page.locator('app-my-event-view').getByRole('button', { name: 'Asistir' }).tap();
      assert.equal(await quantity.inputValue(), before);
      await quantity.fill('2');
      await page.locator('ion-modal').getByRole('button', { name: 'Reservar ahora' }).tap();
      await guest.waitFor();
    };
    await app.open('/app/my-events/my-event-view/101');
    await chooseSeats('0');
    await guest.fill('Inés');
    await lookAtNotices();
    await chooseSeats('2');
    await goOn(app);
    assert.equal(await guest.inputValue(), 'Inés');

    // Seats that are being taken are no draft any more.
    const sheet = page.locator('app-asistentes-reservation-modal');
    // One round for each of the two seats; with a field left empty, the form would have cause to
    // refuse before it asks the server.
    for (const seat of [0, 1]) {
      await sheet.locator('[name=name]').nth(seat).fill('Inés');
      await sheet.locator('[name=email]').nth(seat).fill('ines@espiga.example');
    }
    const taking = await hold(page, '/registration/confirm');
    await sheet.locator('.sheet-foot button').last().tap();
    await taking.asked();
    await uncover(page);
    await lookAtNotices();
    await chooseSeats('2');
    // The confirmation is still held at this point, so the names are neither booked nor to be
    // offered again.
    assert.equal(await offer(app).count(), 0);
    await taking.release();
    await agree(page);
    await app.phone('pressBack');
  });

  await t.test('the name of a channel', async () => {
    const nameChannel = async () => {
      await page.getByRole('tab', { name: 'Canales' }).tap();
      await page.locator('.fab').tap();
      await page.getByText('Nuevo Canal').tap();
      await input(page, 'name').waitFor();
    };
    await app.open('/app/chat');
    await nameChannel();
    await input(page, 'name').fill('Horno');
    // The sheet for the name is left half-filled; it is reached again by the same taps, and the
    // offer brings the name back.
    await lookAtNotices();
    await nameChannel();
    await goOn(app);
    assert.equal(await input(page, 'name').inputValue(), 'Horno');
    await app.phone('pressBack');
  });

  await t.test('a request that is posted meanwhile: its form leaves by itself', async () => {
    await app.open('/app/network-orders');
    await header(app, 'Agregar').tap();
    await arrived(page, 'app-network-order-add');
    await find(page, 'entity_specializations', 'Catering y banquetes');
    await page.locator('edit-field[name=entity_description] textarea').fill('Sillas');
    const posting = await hold(page, '/app/network_order/create');
    await page.getByText('Crear', { exact: true }).tap();
    await posting.asked();
    await uncover(page);
    await app.phone('deliverTap', { type: 'notification' });
    await arrived(page, 'app-notification-list');
    // The answer comes while the notifications are on the screen. After it the way back leads to
    // the list, not to a form whose request is posted already.
    await posting.release();
    await agree(page);
    await app.phone('pressBack');
    await arrived(page, 'app-network-order-list');
  });
});

test('who signs in next finds nothing of a form, and hears nothing of its save', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/helpdesks/helpdesks');
  await header(app, 'Agregar').tap();
  await overlayIsGone(page);
  await input(page, 'name').fill('Faro');
  const create = await hold(page, 'helpdesk.team', '"create"');
  await header(app, 'Guardar').tap();
  await create.asked();
  await uncover(page);
  // Leaves the form by a tab with its save still held, then signs out, so that the save outlives
  // the session of the user who began it.
  await tapTab(app, 'Servicios');
  await page.locator('app-quor-menu-button:visible button').last().tap();
  await page.getByText('Salir').tap();
  for (const name of ['user', 'password']) await page.locator(`input[name=${name}]`).fill('ana');
  await page.locator('.submit').tap();
  await arrived(page, 'app-wall-list');
  // The save fails only now, under the next user, who must get no error for it.
  await create.release((route) => route.abort());
  assert.equal(await page.locator('ion-alert').count(), 0);
  // Opens the same form by its address, where a draft tied to the screen alone would turn up
  // again.
  await app.open('/app/helpdesks/helpdesk-add');
  await arrived(page, 'app-helpdesk-edit');
  assert.equal(await input(page, 'name').inputValue(), '');
});

test("a message that didn't arrive waits for its own addressee", async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const subject = input(page, 'subject');
  // Takes the addressee by the position of the card, so the list has to keep its order through the
  // test.
  const writeTo = async (card: number) => {
    await page.locator('service-card:visible .contacto').nth(card).tap();
    await arrived(page, 'app-contact-information');
  };
  await openAs(app, 'demo', '/app/services/services');
  await writeTo(0);
  await subject.fill('Para el primero');
  await page.locator('edit-field[name=comment]:visible textarea').fill('¿Tienen existencias?');
  const sending = await hold(page, 'crm/contact');
  await page.getByRole('button', { name: 'ENVIAR' }).tap();
  await sending.asked();
  await uncover(page);
  await tapTab(app, 'Servicios');
  // The message fails behind the services, and the error is answered there.
  await sending.release((route) => route.abort());
  await agree(page);

  await writeTo(1);
  // The second addressee gets an empty form; only on returning to the first is the message
  // offered.
  assert.equal(await subject.inputValue(), '');
  await tapTab(app, 'Servicios');
  await writeTo(0);
  await goOn(app);
  await agree(page);
  assert.equal(await subject.inputValue(), 'Para el primero');
});

test('what is sent rests meanwhile, so that nothing is added that would stay behind', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const send = page.getByRole('button', { name: 'ENVIAR' }).last();
  // Taps one control after the other, since each appears only once the one before has been tapped.
  const tap = async (...controls: Locator[]) => {
    for (const control of controls) await control.tap();
  };
  // Locators don't look for anything until they are used, so they can be put together here before
  // their screens are open.
  const post = page.locator('wall-post', { hasText: 'Cooperativa Café Altura' }).first();
  const report = [post.locator('.post-head .icon-button'), page.getByText('Enviar comentarios')];
  const reassignment = [action(page, 'Reasignar Tarea'), page.locator('ion-alert .alert-button').last()];
  const message = [page.getByRole('tab', { name: 'Mensajes' }), page.locator('base-mail-message-add button')];
  // Each row gives an address, the control that sends and, where needed, the steps that bring the
  // form up or fill what the loop can't.
  const writings: [address: string, send: Locator, open?: () => Promise<unknown>][] = [
    ['/app/info', send, () => input(page, 'email').fill('maria@velquin.example')],
    ['/app/services/services', send, () => tap(page.locator('service-card .contacto').first())],
    [
      '/app/network-orders/network-order-add',
      page.getByText('Crear', { exact: true }),
      () => find(page, 'entity_specializations', 'Catering y banquetes'),
    ],
    ['/app/business/business-add', header(app, 'Guardar')],
    ['/app/wall/wall-list', send, () => tap(...report)],
    ['/app/projects/task-view/7', page.getByRole('button', { name: 'Ok' }), () => tap(...reassignment)],
    ['/app/sales/lead-view/49', page.locator('ion-modal .act'), () => tap(...message)],
  ];
  await app.signIn('demo');
  for (const [address, send, open] of writings) {
    await app.open(address);
    await open?.();
    // Fills the text fields that are still empty, so that no required one stops the sending;
    // values set by open() are left alone.
    for (const line of await page.locator('edit-field:visible input[type=text]').all())
      if (!(await line.inputValue())) await line.fill('María');
    const box = page.locator('textarea:visible').last();
    await box.fill('Hola');
    // The text that was just typed marks the request, so one hold fits all the addresses,
    // whichever service they send to.
    const sending = await hold(page, 'Hola');
    await send.tap();
    await sending.asked();
    await uncover(page);
    // Sets the focus directly and types with the keyboard, which reaches the box even where a tap
    // would not. The text must stay as it was sent.
    await box.focus();
    await page.keyboard.type(' y adiós');
    assert.equal(await box.inputValue(), 'Hola', address);
  }
});
