/*
 * Walks through the profiles of businesses, members, services and groups, and through the forms
 * that create or change them. Its helpers look only at the page on top, since pages that were left
 * stay in the DOM behind it. A test signs in, opens an address, waits with profileOf until the
 * right heading stands there, acts, and then compares the screen with the recorded requests, which
 * sent finds by address and called by method. Answers to be held back or refused are arranged
 * before the tap that asks for them.
 */
import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { test } from 'node:test';
import type { Locator, Page } from 'playwright-core';
import { type App, openApp, until } from './support/app.ts';
import { otherPhone } from './support/chats.ts';
import { hold } from './support/records.ts';
import { listen, overlayIsGone, sent } from './support/walk.ts';

/**
 * Found relative to this module, so the tests can be started from any directory.
 */
const PICTURE = readFileSync(new URL('../server/data/pictures/services/4.png', import.meta.url));

/**
 * Several pages can be without the hidden mark while one slides over another; the last one is on
 * top. The locator is evaluated at each use, so it follows the navigation.
 */
const shown = (page: Page) => page.locator('app-tabs .ion-page:not(.ion-page-hidden)').last();
const button = (page: Page, name: string) => shown(page).getByRole('button', { name, exact: true });
const field = (page: Page, name: string) => shown(page).locator(`edit-field[name=${name}]`);
/**
 * Covers both kinds of text field, so a test needn't know whether a field has one line or several.
 */
const input = (page: Page, name: string) => field(page, name).locator('input, textarea');
const card = (page: Page, name: string) => shown(page).locator('[role=article] h2', { hasText: name }).first();
const next = (page: Page) => shown(page).locator('.view-pager button').last();
/**
 * Filters by the method's name alone, whatever the model, and keeps the order of sending, so
 * at(-1) is the latest call. Requests without a method drop out.
 */
const called = async (app: App, method: string) =>
  (await app.requests()).map(({ params }) => params).filter((params) => params['method'] === method) as {
    args: unknown[];
    kwargs: { context: Record<string, unknown> };
  }[];

/**
 * A heading whose parent is marked stale doesn't count, because it may still show the former
 * record while the next one loads. Part of the name is enough for a match.
 */
async function profileOf(page: Page, name: string): Promise<void> {
  await page.locator('.ion-page:not(.ion-page-hidden) > profile-frame :not(.stale) > h1', { hasText: name }).waitFor();
}

/**
 * Works for single and multiple choices: each option is tapped in turn, and OK ends the choice
 * once. It waits for the sheet to go, so the next call can't find the old one.
 */
async function choose(page: Page, control: Locator, ...options: string[]): Promise<void> {
  await control.locator('button').first().tap();
  // Only a modal that contains a list counts, so another one that is open at the same time isn't
  // mistaken for it.
  const sheet = page.locator('ion-modal', { has: page.locator('.sheet-list') });
  for (const option of options) await sheet.locator('.option', { hasText: option }).first().tap();
  await sheet.getByRole('button', { name: 'Ok', exact: true }).tap();
  await sheet.waitFor({ state: 'detached' });
}

/**
 * The alert has to offer exactly one button, as Playwright refuses to tap when several match. It
 * returns only when the alert is gone and no longer covers the page.
 */
async function dismiss(page: Page, text: string | RegExp): Promise<void> {
  await page.locator('ion-alert', { hasText: text }).locator('button').tap();
  await page.locator('ion-alert').waitFor({ state: 'detached' });
}

/**
 * The index tells which of the form's pictures is meant; in the own profile 0 is the portrait and
 * 1 the background.
 */
async function pickPicture(page: Page, index = 0, buffer = PICTURE): Promise<void> {
  // The wait starts before the tap, because an event that fires earlier would be missed. It is
  // awaited only after the tap that causes it.
  const choosing = page.waitForEvent('filechooser');
  const choice = shown(page).locator('app-picture-choice').nth(index);
  await choice.locator('button').nth(1).tap();
  await (await choosing).setFiles({ name: 'a.png', mimeType: 'image/png', buffer });
  // The button for removing appears once the picture has been taken in; saving sooner could leave
  // it out.
  await choice.locator('.remove').waitFor();
}

test('from a business to a member, a service and a related one, and back the same way', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  await app.open('/app/business/business-view/2');
  await profileOf(page, 'Café Altura');

  const video = shown(page).locator('profile-video iframe');
  assert.equal(await video.getAttribute('src'), `${app.url}/embed/velquin0002`);
  // The frame comes from the app's own address, so with allow-same-origin its scripts could reach
  // into the app. Without it the browser gives the frame an origin of its own.
  assert.doesNotMatch((await video.getAttribute('sandbox'))!, /same-origin/);
  await shown(page).locator('.contact-row').first().tap();
  await dismiss(page, 'No hay una localización');

  await shown(page).locator('members-item-list [role=article] h2').first().tap();
  await profileOf(page, 'Luis');
  // Clears the record of requests, so the first follow request found below belongs to this tap.
  await app.forgetRequests();
  await shown(page).locator('.my-header .follow').tap();
  await until(async () => (await sent(app, '/website_wall/wall/toggle_follow'))[0]?.['id'] === 104);

  await card(page, 'Café tostado').tap();
  await profileOf(page, 'Café tostado');
  // A service can't be followed, unlike the member before it.
  assert.equal(await shown(page).locator('.my-header .follow').count(), 0);
  await card(page, 'Suscripción de pan').tap();
  await profileOf(page, 'Suscripción de pan');

  // Each step back has to show the page that was left, in the reverse order of the way in.
  for (const name of ['Café tostado', 'Luis', 'Café Altura']) {
    await shown(page).locator('app-back-btn button').tap();
    await profileOf(page, name);
  }

  // The pager moves to another record within the same page, so the address that the page was
  // opened with no longer tells what it shows. A card for that first record must still open it and
  // not the page as it stands.
  await t.test('a card opens its own record, also where the pager has left that address', async () => {
    await shown(page).locator('services-item-list').getByText('Ver más').tap();
    await card(page, 'Café tostado').tap();
    await profileOf(page, 'Café tostado');
    // Steps on until the wanted heading stands there, and gives up after 20 steps so that a pager
    // going round in circles can't run forever.
    for (let step = 0; !(await shown(page).locator('h1').innerText()).includes('Saco de café'); step++) {
      const before = await shown(page).locator('h1').innerText();
      await next(page).tap();
      // Without this wait the next round would read the old heading again and tap once too often.
      await until(async () => (await shown(page).locator('h1').innerText()) !== before);
      assert.ok(step < 20);
    }
    await card(page, 'Café tostado').tap();
    await profileOf(page, 'Café tostado');
  });
});

test('each kind of profile shows what belongs to its record', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  // The keys are the beginnings of the lists' element names: event stands for event-item-list.
  // Counts start at 1, as the last expected card is waited for by its position.
  const holds = async (cards: Record<string, number>) => {
    for (const [list, count] of Object.entries(cards)) {
      const held = shown(page).locator(`${list}-item-list :is([role=article], office-row)`);
      // Too few cards let this wait run out; too many are caught by the exact count after it.
      await held.nth(count - 1).waitFor();
      assert.equal(await held.count(), count, list);
    }
  };
  await app.signIn('demo');
  await app.open('/app/business/business-view/1');
  await profileOf(page, 'Panadería y Pastelería La Espiga Dorada');
  await holds({ event: 2, services: 3, office: 4 });
  assert.equal(await shown(page).locator('profile-intro li').count(), 3);
  await app.open('/app/professionals/professional-view/2');
  await profileOf(page, 'María Fernanda Quiñónez');
  await holds({ business: 1, organizations: 2, groups: 5, services: 3, event: 2 });
  await app.open('/app/organizations/organization-view/25');
  await profileOf(page, 'Cámara de Panaderos');
  await shown(page).locator('session-list', { hasText: 'Miércoles' }).waitFor();
  await app.open('/app/services/service-view/1');
  await page.locator('service-provider', { hasText: 'La Espiga Dorada' }).waitFor();
});

test("the head's buttons belong to the record that the pager has reached", async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  await app.open('/app/business/business-view/1');
  await profileOf(page, 'Espiga Dorada');
  await card(page, 'María Fernanda').tap();
  await profileOf(page, 'María Fernanda');
  // The page was opened for one member and now shows the next. From here on each button has to use
  // the second one's id, 103, and not the one from the address.
  await next(page).tap();
  await profileOf(page, 'Ana Lucía');
  const head = shown(page).locator('.my-header');

  await button(page, 'Código QR').tap();
  await page.locator('app-qr-view img[src*="/res.partner/103/qr_code/"]').waitFor();
  await page.locator('app-qr-view button').tap();
  // An open modal covers the page, so the next tap on the head has to wait for it to go.
  await page.locator('ion-modal').waitFor({ state: 'detached' });

  await head.locator('.contacto').tap();
  await page.locator('app-contact-information .owner', { hasText: 'Ana Lucía' }).waitFor();
  await shown(page).locator('app-back-btn button').tap();
  await profileOf(page, 'Ana Lucía');

  await head.locator('.chat').tap();
  await page.locator('app-messenger-view').waitFor();
  // Only the latest call counts; its one argument is the list of partners to chat with.
  assert.deepEqual((await called(app, 'channel_get_and_minimize')).at(-1)?.args, [[103]]);
  await shown(page).locator('app-back-btn button').tap();
  await profileOf(page, 'Ana Lucía');
});

test('late answers never mix two members, and a record that is gone leaves no trace', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  await app.open('/app/business/business-view/1');
  await profileOf(page, 'Espiga Dorada');
  // The profile of the service will be refused, although its card is still shown on the business.
  await app.server('fail', { match: '/app/services', how: 'error' });
  await card(page, 'Mesa de pan').tap();
  await page.locator('app-service-list [role=article]').first().waitFor();
  // The app falls back to the list and takes the failed view away, so the step back that follows
  // reaches the business and not an empty page.
  await page.locator('app-service-view').waitFor({ state: 'detached' });
  await page.goBack();
  await profileOf(page, 'Espiga Dorada');

  await card(page, 'María Fernanda').tap();
  await profileOf(page, 'María Fernanda');
  // A request of this member that is still on its way could be caught by the hold below, which is
  // meant for the next one.
  await shown(page).locator('member-sections services-item-list [role=article]').first().waitFor();

  // Ana's groups and Lucía's profile are still on their way when Jorge is asked for.
  const groups = await hold(page, '/app/member/group');
  await next(page).tap();
  await profileOf(page, 'Ana Lucía');
  const member = await hold(page, '/app/members');
  // The click is dispatched because the page may be busy with the held answer, and a tap would
  // wait until the button can be used.
  await next(page).dispatchEvent('click');
  // The request has to be on its way before the pager moves on, or there would be no late answer
  // to test.
  await member.asked();
  await next(page).dispatchEvent('click');
  await profileOf(page, 'Jorge');
  await until(async () => !(await shown(page).locator('member-sections .spinner').count()));
  // Taken once no section is loading any more. It serves as the measure for what the two late
  // answers may change, which is nothing.
  const sections = await shown(page).locator('member-sections').textContent();
  await groups.release();
  await member.release();
  await profileOf(page, 'Jorge');
  assert.equal(await shown(page).locator('member-sections').textContent(), sections);

  // A record that doesn't exist is announced, and afterwards the profile from before has to be on
  // top again.
  for (const address of ['/app/organizations/organization-view/9999', '/app/community/community-view/9999']) {
    await app.open(address);
    await dismiss(page, 'Este registro ya no existe.');
    await profileOf(page, 'Jorge');
  }

  await app.open('/app/community/community-view/139');
  await profileOf(page, 'Carmen Wong');
  // A relative address into assets means that the app's own picture stands in for a cover, not one
  // from the server.
  assert.match((await shown(page).locator('.overlaybg img').getAttribute('src'))!, /^assets\//);
  // Opening the profile reports it to the server as viewed, with its id.
  assert.deepEqual((await called(app, 'set_app_viewed')).at(-1)?.args, [[139]]);
  assert.doesNotMatch(await shown(page).locator('profile-contact').innerText(), /555|Ayacucho/);
});

test('an administrator adds a member, once, and only to the own business', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  const search = page.locator('app-business-list app-search-box input');
  await app.open('/app/business');
  await page.locator('app-business-list [role=article]').first().waitFor();
  await overlayIsGone(page);
  // The business is reached through a search, so the pager has a next record within the results,
  // which the end of this test uses.
  await search.fill('Pa');
  await search.press('Enter');
  await overlayIsGone(page);
  await card(page, 'Espiga Dorada').tap();
  await profileOf(page, 'Espiga Dorada');

  const sheet = page.locator('add-member-form');
  // The sheet's first field takes the member and its last one the role. It doesn't wait for an
  // outcome, because the two uses end differently: once the sheet closes, once an alert comes up.
  const add = async () => {
    await button(page, 'Agregar Miembro').tap();
    await choose(page, sheet.locator('edit-field').first(), 'Aurelio');
    await choose(page, sheet.locator('edit-field').last(), 'Moderador');
    await sheet.getByRole('button', { name: 'Añadir Miembros' }).tap();
  };
  await add();
  await sheet.waitFor({ state: 'detached' });
  // The right is asked for after each read of the profile.
  await until(async () => (await sent(app, '/app/user/2/is_admin/1')).length === 2);
  await overlayIsGone(page);
  await shown(page).locator('members-item-list').getByRole('button', { name: 'Ver más' }).tap();
  await card(page, 'Aurelio').waitFor({ state: 'attached' });
  // One request only, with the ids as text, although the profile was read again in between.
  assert.deepEqual(await sent(app, '/website_request/members/add'), [{ ggi: 1, members: '37', rol: '8' }]);

  await add();
  await dismiss(page, 'ya es miembro');
  await overlayIsGone(page);
  // After the refusal the sheet stays open with both choices in it. The pattern [^]* also runs
  // across line breaks, which a dot wouldn't.
  assert.match(await sheet.innerText(), /Aurelio[^]*Moderador/);
  await sheet.getByRole('button', { name: 'Cancelar' }).last().tap();
  await sheet.waitFor({ state: 'detached' });

  const check = await hold(page, '/is_admin/');
  await next(page).tap();
  // The right to add belongs to the business that was left. While the answer for the next one is
  // out, the button has to be gone already, and it must not come back when the answer arrives.
  await button(page, 'Agregar Miembro').waitFor({ state: 'detached' });
  await check.release();
  assert.equal(await button(page, 'Agregar Miembro').count(), 0);

  await app.open('/app/groups/group-view/35');
  await page.locator('app-group-view h1').waitFor();
  await overlayIsGone(page);
  await shown(page).getByRole('tab', { name: 'Miembros' }).tap();
  await button(page, 'Abandonar Comunidad').waitFor();
  await button(page, 'Agregar Miembro').waitFor();
});

test('a photo of the camera goes out small, and a group without the countries is founded at home', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  // Lets the browser decode the picture, as the measures in the file are what counts and not the
  // size at which it is shown.
  const sizeOf = (picture: string) =>
    page.evaluate(async (src) => {
      const image = Object.assign(new Image(), { src });
      await image.decode();
      return [image.naturalWidth, image.naturalHeight];
    }, picture);
  // Draws a picture as large as a camera's inside the page, so no big file has to be kept. The
  // part before the comma is only the data URL's head, and setFiles needs the bytes behind it.
  const photo = await page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 3000, height: 4000 });
    canvas.getContext('2d')!.fillRect(0, 0, 3000, 4000);
    return canvas.toDataURL('image/jpeg').split(',')[1]!;
  });
  await app.signIn('ana');
  await app.open('/app/profile/profile-edit/103');
  await pickPicture(page, 0, Buffer.from(photo, 'base64'));
  await button(page, 'Save').tap();
  await profileOf(page, 'Ana Lucía');
  const { image } = (await called(app, 'write')).at(-1)!.args[1] as { image: string };
  // 3000 × 4000 is scaled by 0.4: the longer side comes to 1600 and the proportions stay 3 to 4.
  assert.deepEqual(await sizeOf(`data:image/jpeg;base64,${image}`), [1200, 1600]);

  // Two searches for the countries get no answer, so the form has to be filled in and saved
  // without that list.
  await app.server('fail', { match: 'res.country.name_search', how: 'drop', times: 2 });
  await app.open('/app/groups/group-add');
  await input(page, 'entity_name').fill('Hornos');
  await input(page, 'entity_description').fill('Bread');
  await button(page, 'Save').tap();
  await page.waitForURL(/genericgroup-view\/\d+$/);
  const [founded] = await sent(app, '/app/group/create');
  // The country and the state still go out, as ids in text form, although neither could be chosen.
  assert.deepEqual([founded!['entity_country'], founded!['entity_state']], ['157', '484']);
});

test('ana publishes a business abroad, and offers a service and changes its price', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const save = () => button(page, 'Save');
  await app.signIn('ana');

  await app.open('/app/business/business-add');
  await field(page, 'entity_state').getByText('Jalisco').waitFor();
  await field(page, 'entity_country').getByText('Mexico').waitFor();
  await save().tap();
  await field(page, 'entity_description').getByText('required').waitFor();
  await input(page, 'entity_name').fill('Hornos & Co');
  await input(page, 'entity_description').fill('Bread\nand more');
  await choose(page, field(page, 'entity_specializations'), 'Farming');
  // The state belongs to the former country, so it has to be emptied along with the change; the
  // request further down carries it as an empty text.
  await choose(page, field(page, 'entity_country'), 'Argentina');
  await field(page, 'entity_state').getByText('Jalisco').waitFor({ state: 'detached' });
  // The first attempt is cut off in the browser and never reaches the server, but the page can't
  // know that. The pattern matches the address with and without a slash at its end.
  await page.route('**/app/company/create{,/}', (route) => route.abort(), { times: 1 });
  await save().tap();
  await dismiss(page, 'Error loading');
  // Two clicks in one script, with no pause in which the button could be disabled from outside.
  // Only one question may follow.
  await save().evaluate((tapped: HTMLElement) => [tapped.click(), tapped.click()]);
  // Nobody can tell whether the first one arrived.
  await page.locator('ion-alert').getByText('Save once more?').waitFor();
  await page.locator('ion-alert .alert-button').last().tap();
  await page.waitForURL(/genericgroup-view\/\d+$/);
  await page.locator('app-business-edit').waitFor({ state: 'detached' });
  await dismiss(page, 'pending approval');
  await shown(page).locator('app-back-btn button').tap();
  await page.waitForURL('**/app/business/business');
  // The server has seen a single request: the aborted one never arrived and the double click sent
  // no second. Fields left blank go out as empty texts, and the line break in the description
  // survives.
  assert.deepEqual(await sent(app, '/app/company/create'), [
    {
      entity_name: 'Hornos & Co',
      entity_description: 'Bread\nand more',
      entity_street: '',
      entity_street2: '',
      entity_city: '',
      entity_zip: '',
      entity_specializations: '4',
      entity_country: '11',
      entity_state: '',
    },
  ]);

  await app.open('/app/services/service-add');
  const step = page.locator('app-service-edit app-group-switch');
  await choose(page, step, 'Espiga Dorada');
  await input(page, 'name').fill('Zumba for bakers');
  // Starts like a number but isn't one as a whole, so the field has to complain instead of saving
  // 12.5.
  await input(page, 'list_price').fill('12,5x');
  await pickPicture(page);
  await app.server('fail', { match: 'res.users.change_current_generic_group', how: 'error', message: 'Not now' });
  await choose(page, step, 'Finanzas');
  await dismiss(page, 'Not now');
  // The switch was refused, so the former group has to be shown again and not the one that was
  // tapped.
  await step.getByText('Espiga Dorada').waitFor();
  await choose(page, step, 'Finanzas');
  // The second request for defaults shows that the form has taken up the new group. Saving before
  // it could send the service under the defaults of the former one.
  await until(async () => (await called(app, 'default_get')).length === 2);
  await save().tap();
  await field(page, 'list_price').locator('app-form-field-info').waitFor();
  await input(page, 'list_price').fill('12,5');
  // Listening starts before the tap, as a message that is shown only briefly could be gone by the
  // time anyone looks.
  const said = await listen(page);
  await save().tap();
  await page.locator('app-service-edit').waitFor({ state: 'detached' });
  await until(async () => (await said()).join() === 'Service published');
  // Anything beyond the first call ends up in more, which has to be empty: the save that the price
  // stopped must not have created a service.
  const [created, ...more] = await called(app, 'create');
  assert.deepEqual([created?.kwargs.context['default_generic_group_id'], more], [37, []]);
  // Compares only the fields named here, so the picture may be there too without being listed. The
  // comma of the price has become a point.
  assert.partialDeepStrictEqual(created?.args[0], { name: 'Zumba for bakers', list_price: '12.5', categ_id: 8 });

  await app.open('/app/services');
  await page.locator('app-service-list app-search-box input').fill('Zumba');
  await page.locator('app-service-list app-search-box input').press('Enter');
  await card(page, 'Zumba').tap();
  await profileOf(page, 'Zumba');
  await shown(page).locator('service-provider', { hasText: 'Finanzas' }).waitFor();
  await shown(page).locator('img.picture').waitFor();
  await button(page, 'Edit').tap();
  // The form fills its price after it opens and shows two decimals; typing earlier could be
  // overwritten.
  await until(async () => (await input(page, 'list_price').inputValue()) === '12.50');
  await input(page, 'list_price').fill('1234.5');
  await save().tap();
  await page.locator('.price', { hasText: '$1,234.50' }).waitFor();
  // Only what was changed goes out, next to the id, so the other fields can't be overwritten by
  // what the form happened to hold.
  assert.deepEqual(Object.keys((await called(app, 'write')).at(-1)!.args[1]!), ['id', 'list_price']);

  await app.forgetRequests();
  await app.open('/app/groups/group-edit/35');
  await page.locator('h1', { hasText: 'Edit Group' }).waitFor();
  // This user gets the heading but no fields, and the lines below check that the group wasn't even
  // read.
  assert.equal(await page.locator('app-group-edit edit-field').count(), 0);
  assert.deepEqual(await called(app, 'read'), []);

  // The form's step has switched the group for the whole app.
  await app.open('/app/genericgroups/my-genericgroups');
  await page.locator('app-my-generic-groups app-group-switch').getByText('Finanzas').waitFor();
});

test('one changes name, pictures and a switch of the own profile', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  // The number in the address is another member's, yet the form opens with the profile of the user
  // who is signed in.
  await app.open('/app/profile/profile-edit/103');
  await profileOf(page, 'María Fernanda');
  // Reads the address anew at each call, as the picture is replaced in the course of the test.
  const cover = () => shown(page).locator('.overlaybg img').getAttribute('src');
  assert.equal(await cover(), `${app.url}/web/image/res.partner/102/background_image/`);

  await button(page, 'Editar').tap();
  await input(page, 'name').fill('Mafer Quiñónez');
  await pickPicture(page);
  await pickPicture(page, 1);
  await input(page, 'visible_phone').uncheck();
  // The write is answered, but with false. That has to count as a failure and leave the form open
  // with its changes, so the second save can send them again.
  await app.server('fail', { match: 'res.partner.write', how: 'false' });
  await button(page, 'Guardar').tap();
  await dismiss(page, 'Error');
  await button(page, 'Guardar').tap();
  await profileOf(page, 'Mafer');

  const written = (await called(app, 'write')).at(-1)!.args[1] as Record<string, string>;
  // Five keys: the id and the four things that were changed. The second picture is stored as
  // background_image.
  assert.deepEqual(Object.keys(written).sort(), ['background_image', 'id', 'image', 'name', 'visible_phone']);
  const picture = `data:image/png;base64,${written['image']}`;
  // The page shows the very picture that was sent. The menu, checked further down, has to show the
  // same one.
  assert.equal(await shown(page).locator('.cont-imag-pro').getAttribute('src'), picture);
  // The cover's address would otherwise stay the same, and the browser could go on showing the old
  // picture from its cache.
  assert.match((await cover())!, /\?unique=/);
  await shown(page).locator('app-quor-menu-button button').tap();
  await page.locator('.menu-head', { hasText: 'Mafer' }).waitFor();
  assert.equal(await page.locator('ion-menu img[src^="data:"]').first().getAttribute('src'), picture);

  // A second phone with its own session shows what another user gets to see, independent of what
  // the first page holds.
  const other = await otherPhone(app, 'luis');
  await other.goto(`${app.url}/app/professionals/professional-view/2`);
  await profileOf(other, 'Mafer');
  const contact = await shown(other).locator('profile-contact').innerText();
  assert.match(contact, /maria\.quinonez@/);
  // The switch for the phone was turned off in the same save, so the number must be missing while
  // the e-mail address is still there.
  assert.doesNotMatch(contact, /555/);
});
