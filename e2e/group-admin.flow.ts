/*
 * Walks through the screens for groups and businesses: the list of one's own groups and its
 * switch, the edit form with members and pictures, the profiles, and what different users are
 * offered. Choices made on one screen are followed to the others through addresses, history state
 * and stored records. Requests are held to make answers overlap or get lost, and calls are
 * compared whole to show that nothing was sent twice or needlessly. Most steps wait for the
 * overlay to go before the next tap, and the order of the steps within a test matters.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Locator, Page } from 'playwright-core';
import { openApp, until } from './support/app.ts';
import { agree, callsOf, hold, loseAnswer, openAs, pick, stored } from './support/records.ts';
import { back, overlayIsGone, tapTwice, uncover } from './support/walk.ts';

const CONFIG = '/app/genericgroups/my-genericgroups-config';
const DASHBOARD = '/app/genericgroups/my-genericgroups';
/**
 * The create calls on this model are compared, to show that a double tap adds a member once.
 */
const WIZARD = 'generic.group.add.member.wizard';
const COVER = 'server/data/pictures/groups/7.png';

/**
 * A list can remain in the page beneath another screen, so hidden cards are left out.
 */
const cards = (page: Page) => page.locator('own-group-card:visible');
/**
 * Places count through the whole page, so low ones belong to the first card, that of the chosen
 * group: 0 opens its profile, 1 its services, 2 its professionals.
 */
const link = (page: Page, index: number) => page.locator('.links button').nth(index).tap();
/**
 * Reads what the former screen passed along in the history entry, which the address doesn't show.
 */
const handed = (page: Page, key: string) => page.evaluate((name) => history.state[name], key);

async function switchTo(page: Page, name: string): Promise<void> {
  await page.locator('app-group-switch button:visible').tap();
  await pick(page, name);
}

async function firstCard(page: Page, name: string): Promise<void> {
  // The name has to be in the first card and not just somewhere in the list, so this also waits
  // for the new order.
  await cards(page).first().getByText(name).waitFor();
  await overlayIsGone(page);
}

async function dismiss(page: Page, text: string | RegExp): Promise<void> {
  await page.locator('ion-alert').getByText(text).waitFor();
  await agree(page);
}

/** Opens the sheet that adds a member, and chooses one. */
async function fillMember(page: Page): Promise<Locator> {
  await page.locator('member-cards .add').tap();
  const sheet = page.locator('add-member-form');
  for (const [field, option] of [
    ['members', 'Pedro Naranjo'],
    ['rol', 'Miembro'],
  ]) {
    await sheet.locator(`edit-field[name=${field}] button`).first().tap();
    // The form for the member stands in a sheet too, so the sheet with the choices is told apart
    // by its options or search box.
    const choices = page.locator('ion-modal', { has: page.locator('.option, .search') });
    await choices.locator('.option').getByText(option!).first().tap();
    await choices.getByRole('button', { name: 'Ok' }).tap();
    // The next field is tapped once this sheet has left; otherwise the filter above could match
    // two.
    await choices.waitFor({ state: 'detached' });
  }
  // The caller finishes the form itself: the last button at its foot adds the member, the first
  // closes the sheet.
  return sheet;
}

/** The former cards stay until the page enters, so this waits for those that it reads then. */
async function returnToCards(page: Page, leave: () => Promise<unknown> = () => page.goBack()): Promise<void> {
  // Both texts together single out the read of the card list. The hold has to be set before
  // leaving, since the return sets off that read.
  const list = await hold(page, '"generic.group"', '"limit":10');
  await leave();
  await list.release();
  await cards(page).first().locator('.actions button:enabled').first().waitFor();
  await overlayIsGone(page);
}

test('the chosen group comes first, stands behind the links and is named in the menu', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', CONFIG);
  await firstCard(page, 'La Espiga Dorada');
  assert.equal(await cards(page).count(), 10);

  // The list of the first switch comes last.
  const slow = await hold(page, '"generic.group"', '"limit":10');
  // Holding the switch as well gives control over both steps: it is released first, and then its
  // list is known to have been asked for and stays held.
  const firstSwitch = await hold(page, 'change_current_generic_group');
  await switchTo(page, 'Finanzas sin miedo');
  await firstSwitch.release();
  await slow.asked();
  await uncover(page);
  // Two more overtake it, the last one while the server has yet to answer the one before.
  const slowSwitch = await hold(page, 'change_current_generic_group');
  await switchTo(page, 'Recetas de temporada');
  // Makes sure that this switch has reached the server's side before the next one is chosen, so
  // that the two truly overlap.
  await slowSwitch.asked();
  await uncover(page);
  await switchTo(page, 'Cámara de Panaderos del Litoral');
  await page.locator('app-group-switch').getByText('Cámara de Panaderos').waitFor();
  await slowSwitch.release();
  await firstCard(page, 'Cámara de Panaderos');
  // The oldest list arrives after the newest is on screen, and the names read next must still be
  // those of the last choice.
  await slow.release();
  const names = await cards(page).locator('h2').allTextContents();
  // Ten different names with the chosen one in front: the group that was moved up must not appear
  // a second time in its usual place.
  assert.deepEqual([names[0], names.length, new Set(names).size], ['Cámara de Panaderos del Litoral', 10, 10]);

  await cards(page).first().locator('h2').tap();
  await page.waitForURL('**/organization-view/25');
  await page.locator('app-organization-view h1').getByText('Cámara de Panaderos').waitFor();
  await overlayIsGone(page);
  await returnToCards(page);
  await link(page, 1);
  // 25 is the id of the chosen group, the same as in the address of its profile; the professionals
  // are narrowed by a list of member ids instead.
  await page.waitForURL('**/app/services/services;filter_id=25');
  await overlayIsGone(page);
  await returnToCards(page);
  await link(page, 2);
  await page.waitForURL('**/app/professionals/professionals;member_filter_ids=2,3,5,7,31');
  await overlayIsGone(page);
  await returnToCards(page);

  await app.server('fail', { match: 'res.users.change_current_generic_group', how: 'error', message: 'No se puede.' });
  await switchTo(page, 'Finanzas sin miedo');
  await dismiss(page, 'No se puede.');
  await page.locator('app-group-switch').getByText('Finanzas sin miedo').waitFor();
  await firstCard(page, 'Cámara de Panaderos');

  // A switch in the menu reaches the screen under it.
  await page.locator('app-quor-menu-button button:visible').tap();
  await page.locator('.menu-place p', { hasText: 'Cámara de Panaderos' }).waitFor();
  await page.locator('.menu-place button').tap();
  await page.locator('.option').getByText('Panaderas del Pacífico').tap();
  await page.locator('.sheet-foot').getByText('Cambiar').tap();
  await firstCard(page, 'Panaderas del Pacífico');
  await link(page, 0);
  await dismiss(page, /pendiente/i);
  const view = page.locator('app-genericgroup-view');
  await view.getByText('panaderas@velquin.example').waitFor();
  // The mail address was awaited first, so a count of zero means that the phone is left out and
  // not merely late.
  assert.equal(await view.getByText('555 0144').count(), 0, 'the hidden phone');
  await overlayIsGone(page);
  await returnToCards(page, () => back(page));
  // The switch in the menu put another group first, so the former first one, with id 25, is now
  // the second card.
  await cards(page).nth(1).locator('.actions button').first().tap();
  await page.waitForURL('**/service-add;generic_id=25');
});

test('a form saves what was changed and nothing else, once, and keeps it all through a refusal', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', CONFIG);
  await firstCard(page, 'La Espiga Dorada');
  await cards(page).first().getByRole('button', { name: 'Editar' }).tap();
  const form = page.locator('app-genericgroup-edit');
  const members = form.locator('.member');
  const save = form.locator('.header-bar .act');
  const description = form.locator('edit-field[name=comment] textarea');
  await members.getByText('Jorge').waitFor();
  await overlayIsGone(page);
  // An empty description has to be stopped by the form itself, with a message at the field.
  await description.fill('');
  await save.tap();
  await form.locator('edit-field[name=comment] app-form-field-info').waitFor();
  await description.fill('Pan de cada día.');
  await form.locator('edit-field[name=visible_phone] input').tap();
  const choosing = page.waitForEvent('filechooser');
  // The last of the picture choices is the cover, which is stored as background_image.
  await form.locator('app-picture-choice').last().locator('button').nth(1).tap();
  await (await choosing).setFiles(COVER);
  await form.locator('app-picture-choice .remove').waitFor();
  await members.filter({ hasText: 'Jorge' }).locator('button').tap();

  const sheet = await fillMember(page);
  await tapTwice(sheet.locator('.sheet-foot button').last());
  await members.getByText('Pedro Naranjo').waitFor();
  // A double tap leaves one create call, and the check after it finds one stored membership.
  assert.deepEqual(await callsOf(app, WIZARD, 'create'), [
    [{ generic_group_id: 1, group_type: 'company', position_id: false, user_id: 40, role_id: 9 }],
  ]);
  assert.equal((await stored(app, 'generic.group.member', [['user_id', '=', 40]], ['name'])).length, 1);

  // The server answers false without raising an error, and the form must still treat that as a
  // refusal.
  await app.server('fail', { match: 'generic.group.write', how: 'false' });
  await save.tap();
  await dismiss(page, /permisos/);
  // The refusal must not bring back the member who was taken out.
  assert.equal(await members.getByText('Jorge').count(), 0);
  // The refused write is dropped from the record, so the comparison below sees what the second
  // save sends.
  await app.forgetRequests();
  await returnToCards(page, () => tapTwice(save));
  // The picture is taken from the stored record, because its encoded form isn't known beforehand;
  // further down it is compared with the bytes that the profile shows.
  const [cover] = await stored(app, 'generic.group', [['id', '=', 1]], ['background_image']);
  // Just the changed fields and the id. Jorge's removal goes as one command for record 6, and
  // Pedro isn't listed because the sheet has added him already.
  const values = {
    id: 1,
    comment: 'Pan de cada día.',
    visible_phone: false,
    background_image: cover!['background_image'],
    member_ids: [[2, 6, false]],
  };
  // One call in the list, although the button was tapped twice.
  assert.deepEqual(await callsOf(app, 'generic.group', 'write'), [[[1], values]]);

  await link(page, 0);
  const profile = page.locator('app-business-view');
  await profile.getByText('Pan de cada día.').waitFor();
  // The phone was switched off in the form, so the profile must not show that part.
  assert.equal(await profile.locator('profile-contact .halves').count(), 0, 'the phones');
  await overlayIsGone(page);
  const shownMembers = profile.locator('group-members');
  await shownMembers.getByRole('button', { name: 'Ver más' }).press('Enter');
  await shownMembers.getByText('Pedro Naranjo').waitFor();
  // Pedro is awaited first, so the full list is there when Jorge is looked for.
  assert.equal(await shownMembers.getByText('Jorge').count(), 0);
  const shownCover = await fetch((await profile.locator('.overlaybg img').getAttribute('src'))!);
  // Encodes the bytes of the shown picture again, so the comparison tells whether the very picture
  // that was saved is on display.
  assert.equal(Buffer.from(await shownCover.arrayBuffer()).toString('base64'), values.background_image);

  await app.open('/app/genericgroups/genericgroup-edit/44');
  await form.locator('edit-field[name=specialization_ids]').getByText('Panader').waitFor();
  await overlayIsGone(page);
  assert.equal(await form.locator('edit-field[name=open_community]:visible').count(), 0);
  await form.locator('edit-field[name=specialization_ids] button').first().tap();
  // Tapping the option that is already chosen takes it away, and the pick without a name then
  // confirms the sheet.
  await page.locator('ion-modal .option.chosen').tap();
  await pick(page);
  await app.forgetRequests();
  await save.tap();
  // Nothing on the screen is awaited here, so the recorded calls are asked until the write has
  // come.
  await until(async () => (await callsOf(app, 'generic.group', 'write')).length > 0);
  // Taking away one specialization sends a command for that entry alone, not the whole list.
  assert.deepEqual(await callsOf(app, 'generic.group', 'write'), [
    [[44], { id: 44, specialization_ids: [[3, 1, false]] }],
  ]);
});

test('a member whose addition got no answer shows once the sheet is closed', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/genericgroups/genericgroup-edit/1');
  await overlayIsGone(page);
  const sheet = await fillMember(page);
  const adding = await hold(page, 'action_add_member');
  await sheet.locator('.sheet-foot button').last().tap();
  // The member is added on the server although the form hears nothing, so closing the sheet has to
  // read the members anew for Pedro to appear.
  await adding.release(loseAnswer);
  await agree(page);
  await sheet.locator('.sheet-foot button').first().tap();
  await page.locator('.member').getByText('Pedro Naranjo').waitFor();
});

test('a new business opens under review, is reached through its partner, and leads back to the directory', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/business/business-add');
  await page.locator('edit-field[name=entity_name] input').waitFor();
  await overlayIsGone(page);
  await page.locator('edit-field[name=entity_name] input').fill('Hornos del Sur');
  await page.locator('edit-field[name=entity_description] textarea').fill('Hornos de leña.');
  await page.locator('edit-field[name=entity_country] button').first().tap();
  await pick(page, 'Argentina');
  await page.locator('app-business-edit .header-bar .act').tap();
  await dismiss(page, /pendiente/i);
  const [group] = await stored(app, 'generic.group', [['name', '=', 'Hornos del Sur']], ['partner_id']);
  // The relation comes as a pair of id and name: the id finds the partner's record, and the whole
  // pair is expected in the history state.
  const partner = group!['partner_id'] as [number, string];
  const view = page.locator('app-genericgroup-view');

  await overlayIsGone(page);
  await view.locator('.follow').tap();
  const followed = () => stored(app, 'res.partner', [['id', '=', partner[0]]], ['follow_me']);
  // The tap doesn't tell when the change is stored, so the record is read until it shows.
  await until(async () => (await followed())[0]!['follow_me'] === true);
  await view.locator('.contacto').tap();
  await page.waitForURL('**/app/contact-information;group=*');
  assert.deepEqual(await handed(page, 'gravonOwner'), partner);
  // The profile is hidden but stays in the page while the contacts are open, which is why hidden
  // is awaited and not detached.
  await view.waitFor({ state: 'hidden' });
  await overlayIsGone(page);
  await back(page);
  await view.waitFor();
  await overlayIsGone(page);
  await view.locator('.chat').tap();
  await page.waitForURL('**/app/chat/**');
  await view.waitFor({ state: 'hidden' });
  await page.locator('.header-bar:visible').getByText('Hornos del Sur').waitFor();
  await overlayIsGone(page);
  await page.locator('.header-bar:visible button').first().tap();
  await view.waitFor();
  await overlayIsGone(page);
  await view.locator('app-back-btn button').tap();
  // The back button leads to the directory and not to the form where the business was entered.
  await page.waitForURL('**/app/business/business');
  await view.waitFor({ state: 'hidden' });
  await overlayIsGone(page);
  // The overlay is gone by now, so a repeated notice would be counted here.
  assert.equal(await page.locator('ion-alert').count(), 0, 'the notice comes once, not at each return');

  await app.server('fail', { match: 'generic.group.read', how: 'error', message: 'Sin lectura.' });
  await app.open('/app/genericgroups/genericgroup-view/43');
  await dismiss(page, 'Sin lectura.');
  // A profile that can't be read gives way to the directory once the message is closed.
  await page.waitForURL('**/app/business/business');

  await overlayIsGone(page);

  // A group without a partner.
  await app.open('/app/genericgroups/genericgroup-view/43');
  await view.getByRole('heading', { name: 'Trueque de herramientas' }).waitFor();
  await overlayIsGone(page);
  await view.locator('.follow').tap();
  // With no partner to follow, the tap must leave the count at 0.
  assert.match(await view.locator('.follow').innerText(), /\(0\)/);
  // The picture and the code both depend on a partner, so neither may appear.
  assert.equal(await view.locator('img[src*="res.partner"], app-icon[name=qr-custom]').count(), 0);
});

test('rights decide the buttons and the tiles', async (t) => {
  const ana = await openApp(t);
  await openAs(ana, 'ana', CONFIG);
  // The buttons are disabled once the rights are known, so the count is repeated until it fits.
  await until(async () => (await cards(ana.page).locator('.actions button:disabled').count()) === 6);
  await ana.open(DASHBOARD);
  await ana.page.locator('app-my-generic-groups app-group-switch').getByText('La Espiga Dorada').waitFor();
  await overlayIsGone(ana.page);
  assert.equal(await ana.page.locator('.dashboard-item:visible').count(), 3);

  // Each user gets an app of its own, so the three sign-ins don't disturb one another.
  const loner = await openApp(t);
  await openAs(loner, 'pedro.naranjo', CONFIG);
  // This user is shown a notice box on the same screen where the others have cards.
  await loner.page.locator('app-my-generic-groups-config app-info-box').waitFor();

  const demo = await openApp(t);
  const tiles = demo.page.locator('.dashboard-item:visible');
  await openAs(demo, 'demo', DASHBOARD);
  // The same dashboard showed three tiles to the member before; this user gets six.
  await until(async () => (await tiles.count()) === 6);
  await overlayIsGone(demo.page);
  await tiles.last().tap();
  // The last tile opens a set of links, and the last of those has to lead to the partners.
  await demo.page.locator('.dashboard-links a').last().tap();
  await demo.page.waitForURL('**/app/sales/partners');
});
