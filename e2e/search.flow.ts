/*
 * These two tests drive the search screen in a real page and compare what it shows with the
 * requests the server has recorded. Both sign in first, because openSearch starts from the header
 * of the wall list, and then work through the helpers it returns. The first test follows when a
 * search is sent and which answer may change the results. The second follows a tapped result to
 * its screen and checks what the search field holds on return. The helpers build on locators,
 * which look the element up anew at each use, so they still work after the screen has been hidden
 * or rebuilt.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type App, openApp } from './support/app.ts';
import { hold } from './support/records.ts';
import { overlayIsGone } from './support/walk.ts';

const SEARCH = '/website_search/search_box';

async function openSearch(app: App) {
  const { page } = app;
  await page.locator('app-wall-list app-header-buttons').getByLabel('Buscar').tap();
  const screen = page.locator('app-search');
  const box = screen.locator('input');
  // The screen counts as open only once its field has the focus, so that typing doesn't begin
  // while the page is still moving.
  await page.waitForFunction(() => document.activeElement?.matches('app-search input'));
  return {
    screen,
    box,
    find: async (text: string) => {
      await box.fill(text);
      await box.press('Enter');
    },
    result: (name: string) => screen.locator('.option', { hasText: name }),
    // Gives the parameters of the recorded searches in a list, so one comparison checks both their
    // content and their number.
    searches: async () => (await app.requests()).filter(({ path }) => path === SEARCH).map(({ params }) => params),
  };
}

test('a pause searches; only the newest search counts, and a failed one changes nothing', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  const { screen, box, find, result, searches } = await openSearch(app);

  // Typed by the page's own clock, on which no busy machine makes a pause between two letters.
  await box.evaluate(async (field: HTMLInputElement) => {
    for (const letter of 'feria') {
      // Setting the value by script fires no event, so each letter needs its own input event for
      // the app to notice it.
      field.value += letter;
      field.dispatchEvent(new Event('input'));
      await new Promise((next) => setTimeout(next, 20));
    }
  });
  await result('Feria del Pan').first().waitFor();
  // Five letters come 20 ms apart and make one search. A search for "f" or "fer" would lengthen
  // this list.
  assert.deepEqual(await searches(), [{ app: true, search: 'feria' }]);
  assert.deepEqual(await screen.locator('h2').allInnerTexts(), ['Eventos', 'Publicaciones']);

  // The hold has to stand before the search is sent. It catches only the request with this text,
  // so "joyería" is answered first and the older answer comes last.
  const late = await hold(page, SEARCH, 'cooperativa');
  await find('cooperativa');
  await find('joyería');
  await result('Joyería Filigrana').waitFor();
  await late.release();
  // count() reads the page at once without waiting, so the check comes after the release.
  assert.equal(await result('Cooperativa').count(), 0);

  await app.server('fail', { match: SEARCH, how: 'error', message: 'El buscador descansa' });
  await find('cooperativa');
  const dialog = page.locator('ion-alert').filter({ hasText: 'El buscador descansa' });
  await dialog.getByText('OK').tap();
  await dialog.waitFor({ state: 'detached' });
  // The results from before the failure must still be there. Enter then searches again although
  // the text in the field has not changed.
  await result('Joyería Filigrana').waitFor();
  await box.press('Enter');
  await result('Cooperativa').waitFor();

  await find('xyzzy');
  await screen.getByText('Sin resultados').waitFor();
  await screen.getByLabel('Limpiar').tap();
  await page.waitForURL('**/app/wall/wall-list');
  await screen.waitFor({ state: 'detached' });

  // A text that the opener hands over.
  await app.open('/app/search', { navigationId: 1, search: 'feria' });
  await result('Feria del Pan').first().waitFor();
  // The handed-over text has to stand in the field too, not just lead to results.
  assert.equal(await box.inputValue(), 'feria');
});

test('each kind of result opens its own screen; the way back leads to the text', async (t) => {
  const app = await openApp(t, { platform: 'android' });
  const { page } = app;
  await app.signIn('demo');
  const { screen, box, find, result } = await openSearch(app);
  const open = async (name: string, address: string) => {
    await result(name).first().tap();
    // The leading ** matches whatever comes before the path, and a * in the address itself can
    // stand for a part not known beforehand.
    await page.waitForURL(`**${address}`);
  };

  for (const [text, name, address] of [
    ['café', 'Cooperativa Café Altura', '/app/business/business-view/2'],
    ['café', 'Saco de café lavado', '/app/services/service-view/4'],
    ['café', 'Mesa de Café', '/app/organizations/organization-view/29'],
    ['café', 'Productores de café', '/app/groups/group-view/39'],
    ['café', 'Café verde', '/app/network-orders/network-order-view/4'],
    ['ana', 'Ana Lucía Paredes', '/app/professionals/professional-view/3'],
    ['carmen', 'Carmen Wong', '/app/community/community-view/139'],
    ['feria', 'Feria del Pan', '/app/my-events/my-event-view/1'],
  ] as const) {
    await find(text);
    // The opened screen lies over the search, which stays in the DOM; hence hidden here and not
    // detached.
    await open(name, address);
    // The back key does nothing under the loading overlay.
    await screen.waitFor({ state: 'hidden' });
    // Pages in the background stay in the DOM, so hidden ones are left out. Either the name or a
    // summary will do, and first() avoids an error when both match.
    const shown = page.locator('app-tabs .ion-page:not(.ion-page-hidden)');
    await shown.getByText(name).or(shown.locator('request-summary')).first().waitFor();
    await overlayIsGone(page);
    await app.phone('pressBack');
    await page.waitForURL('**/app/search');
    // On the way back the results are gone but the text remains, which is why every round calls
    // find again, even for the five rows that share "café".
    await result(name).first().waitFor({ state: 'detached' });
    assert.equal(await box.inputValue(), text);
  }
  // A tab ends the search's page.
  await find('feria');
  await open('Feria del Pan', '/app/my-events/my-event-view/1');
  await page.locator('.tab-bar').getByText('Grupos').tap();
  await page.locator('app-group-list').waitFor();
  await app.phone('pressBack');
  await page.waitForURL('**/app/my-events/my-event-view/1');
  await app.phone('pressBack');
  // No find comes before this: the rebuilt page has to search by itself for the text it gets back.
  await result('Feria del Pan').first().waitFor();
  assert.equal(await box.inputValue(), 'feria');

  await find('horno móvil');
  await open('Estaremos en la Feria', '/app/wall/wall-list;specific=*');
  await screen.waitFor({ state: 'hidden' });
  await page.locator('wall-post:visible').getByText('Estaremos en la Feria').waitFor();
  // The wall must show the found post alone. The wait above makes sure that it has been drawn
  // before the count.
  assert.equal(await page.locator('wall-post:visible').count(), 1);
});
