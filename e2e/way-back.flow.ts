/*
 * Walks through the app at random, yet repeatably for a given seed, to show that half-written text
 * survives. Each form is opened once and filled with its own address, with up to two random steps
 * in between. Afterwards the back button is pressed until every form was met again with its text.
 * `written` links the two halves: `write` adds a form, and `goBack` strikes it off, also when a
 * random step leads there.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openApp } from './support/app.ts';
import { pick } from './support/records.ts';
import { screenAddresses } from './support/route-tables.ts';
import { overlayIsGone } from './support/walk.ts';

/** Another number walks another way. */
const SEED = Number(process.env.SEED ?? 1);

/** Wherever something new is written, but for what is nothing without its opener. */
const FORMS = (await screenAddresses()).filter(
  (address) => /(-add|publish|info|review-edit|notebook-edit)$/.test(address) && !address.includes('messenger'),
);
const TABS = ['Inicio', 'Grupos', 'Servicios', 'Negocios'];
const ENTRIES = ['Mi Perfil', 'Mis Peticiones', 'Eventos'];

/** Numbers below a limit, the same ones for each seed. */
function dice(seed: number): (limit: number) => number {
  // The seed has to be a whole number above zero, as 0 would stay 0. Seed 1 gives 48271 first, so
  // `roll(4)` is 3. The products stay below 2^53 and are therefore exact.
  let state = seed;
  return (limit) => {
    state = (state * 48271) % 2147483647;
    return state % limit;
  };
}

test(`whatever is looked at meanwhile, the way back leads to all that is half-written (SEED=${SEED})`, async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  const roll = dice(SEED);
  const texts = page.locator('ion-content :is(textarea, input:not([type=search], [type=radio], [type=checkbox]))');
  const field = texts.filter({ visible: true }).first();
  const address = () => new URL(page.url()).pathname;
  /** Of each form, until it was seen again. */
  const written = new Set<string>();

  const write = async (form: string) => {
    await app.open(form);
    await overlayIsGone(page);
    // An event and a service belong to a group, and a quotation has no text but in its lines.
    const group = page.locator('group-step:visible app-group-switch button');
    if (await group.count()) {
      await group.tap();
      await pick(page, (await page.locator('ion-modal .option').first().innerText()).trim());
      await overlayIsGone(page);
    } else if (!(await field.count())) {
      await page.locator('line-editor:visible').getByText('Agregar', { exact: true }).tap();
    }
    assert.equal(await field.inputValue(), '', form);
    // With the address as its text, a form can be checked later without a record of what was
    // written where.
    await field.fill(form);
    written.add(form);
  };
  const goBack = async () => {
    await app.phone('pressBack');
    await overlayIsGone(page);
    if (!FORMS.includes(address())) return;
    assert.equal(await field.inputValue(), address());
    written.delete(address());
  };
  const wander = async () => {
    const menu = page.locator('app-quor-menu-button button:visible');
    // Ways that don't apply fall through to a tab: 3 does so in any case, 1 without a menu button,
    // 2 on a form.
    const way = roll(4);
    if (way === 0) await app.phone('deliverTap', { type: roll(2) ? 'notification' : 'comment' });
    else if (way === 1 && (await menu.count())) {
      await menu.last().tap();
      await page.locator('app-side-menu').getByText(ENTRIES[roll(ENTRIES.length)]!).first().tap();
    } else if (way === 2 && !FORMS.includes(address())) await goBack();
    else await page.locator('.tab-bar').getByText(TABS[roll(TABS.length)]!).tap();
    await overlayIsGone(page);
  };

  await app.signIn('demo');
  // A copy, because `splice` empties it while `FORMS` is still needed to recognise forms.
  const forms = [...FORMS];
  while (forms.length) {
    await write(forms.splice(roll(forms.length), 1)[0]!);
    for (let steps = roll(3); steps; steps--) await wander();
  }
  await page.locator('.tab-bar').getByText('Inicio').tap();
  while (written.size) {
    const before = address();
    await goBack();
    // A press that changes nothing means the way back has ended; without this check the loop would
    // run on.
    assert.notEqual(address(), before, `No way back leads to ${[...written].join(', ')}.`);
  }
});
