/*
 * Drives the app in a browser and checks its card lists, the buttons on their cards and the home
 * screen against what the page shows, what `sent` has recorded and what the server tells a direct
 * `Client`. Most helpers look through `shown`, the page on top, so the same steps serve each list.
 * `scrollToEnd` brings a list to rest before its titles are compared. Each test opens its own app,
 * while the subtests within it share that app and run in order, often going on from the list,
 * search or filter that the one before has left.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Locator } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import { answered, type App, openApp, until } from './support/app.ts';
import { drag } from './support/drag.ts';
import { arrived, hold, openAs } from './support/records.ts';
import { searchInSheet } from './support/sheets.ts';
import { sent } from './support/walk.ts';

/**
 * A path of read requests, not of a screen: it is matched against the traffic by `sent`, `hold`,
 * `page.route` and the server's `fail`.
 */
const BUSINESSES = '/app/generic_groups/company';
const COMMUNITY = '/website/app/search/follow';

/**
 * Pages one has left stay in the outlet as hidden ones, and `app-tabs` is itself a page around the
 * others, so both are excluded. `last()` settles for the upper page while two are visible during a
 * transition.
 */
const shown = ({ page }: App) => page.locator('ion-router-outlet > .ion-page:not(.ion-page-hidden, app-tabs)').last();
const cards = (app: App) => shown(app).locator('card-frame [role=article]');
const sections = (app: App) => shown(app).locator('card-frame section');
const counter = (app: App) => shown(app).locator('.list-toolbar-count');
const tab = ({ page }: App, name: string) => page.locator('app-tabs nav').getByText(name).tap();
/**
 * Makes the page read its data again. The content has to stand at its top, as a pull from further
 * down would merely scroll.
 */
const pull = (app: App) => drag(app, [200, 300], [0, 300]);

/**
 * Needs a list with at least one card, since it waits for that and not just for the page. The tag
 * in the selector keeps a card of the list being left from ending the wait too early.
 */
async function openList(app: App, area: string, tag: string): Promise<void> {
  await app.open(`/app/${area}`);
  await app.page.locator(`app-${tag}-list:not(.ion-page-hidden) [role=article]`).first().waitFor();
}

/**
 * `ion-content` scrolls an element within its shadow root, so it has to be moved by its own
 * method. The optional call does nothing while the component is not yet defined. A value beyond
 * the end, such as 1e6, is cut to the bottom by the browser.
 */
const scrollTo = (app: App, top: number) =>
  shown(app)
    .locator('ion-content')
    .evaluate(
      (content: Element & { scrollToPoint?(x: number, y: number): void }, y) => content.scrollToPoint?.(0, y),
      top,
    );

/** Of all cards: a long list holds those near the screen only, so each section is visited. */
async function titles(app: App): Promise<string[]> {
  const found: string[] = [];
  // Sections are taken in document order, which keeps the order of the list. Titles are read right
  // after each visit, as the next visit may take those cards away again. The page is left at the
  // last section.
  for (const section of await sections(app).all()) {
    await visit(section);
    found.push(...(await section.locator('h2').allTextContents()));
  }
  return found.map((title) => title.trim());
}

/**
 * A section stays in the document when its cards do not, so it can be scrolled to before its
 * heading exists. The wait then lasts until the cards are drawn.
 */
async function visit(section: Locator): Promise<void> {
  await section.evaluate((element) => element.scrollIntoView());
  await section.locator('h2').first().waitFor();
}

/** Tells the titles, once the counter agrees with them. */
async function scrollToEnd(app: App): Promise<string[]> {
  let total: string | undefined;
  await until(async () => {
    await scrollTo(app, 1e6);
    // The back reference wants the same number twice: "1 - 20 / 45" goes on scrolling, "1 - 45 /
    // 45" ends with "45". A missing counter gives an empty text and another round instead of an
    // error.
    total = /^1 - (\d+) \/ \1$/.exec((await counter(app).allInnerTexts()).join().replace(/\s+/g, ' '))?.[1];
    return !!total;
  });
  assert.equal(await shown(app).locator('app-next-page').count(), 0);
  let all: string[] = [];
  // The counter may be ahead of the cards, so the titles are gathered anew until there are as many
  // as it says.
  await until(async () => (all = await titles(app)).length === Number(total));
  return all;
}

/**
 * `fill` replaces the former text, so an empty one ends a search. The answer is not awaited here:
 * callers wait for the request, the counter or the cards.
 */
async function search(app: App, text: string): Promise<void> {
  const field = shown(app).locator('app-search-box input');
  await field.fill(text);
  await field.press('Enter');
}

/**
 * Taps the options in the order given and confirms them together. The modal has to be gone before
 * returning, or it would catch the next tap meant for the page.
 */
async function choose(app: App, choice: string, ...options: string[]): Promise<void> {
  await shown(app).locator('.choice', { hasText: choice }).tap();
  for (const option of options) await app.page.locator('.option', { hasText: option }).first().tap();
  await app.page.getByRole('button', { name: 'Ok', exact: true }).tap();
  await app.page.locator('ion-modal').waitFor({ state: 'detached' });
}

/** Taps, and tells where that leads and with which state; then comes back. */
async function leadsTo(app: App, control: Locator): Promise<[string, Record<string, unknown>]> {
  const { page } = app;
  const before = page.url();
  await control.tap();
  await until(async () => page.url() !== before);
  // Read before going back, because `history.state` belongs to the entry currently shown.
  const state = await page.evaluate(() => history.state as Record<string, unknown>);
  const { pathname } = new URL(page.url());
  // The address changes before the transition is over. Without this wait, the one after `goBack`
  // could be met by the page that is still leaving.
  await control.waitFor({ state: 'hidden' });
  await page.goBack();
  await control.waitFor();
  return [pathname, state];
}

// The first subtest ends on the community list with a search for "p", from which the second goes
// on. The fourth takes over the services with the filters of the third.
test('the six lists page, search, sort and filter', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');

  await t.test('each goes to its end and asks for each page once', async () => {
    for (const [area, tag, path, step] of [
      ['business', 'business', BUSINESSES, 10],
      ['groups', 'group', '/app/generic_groups/group', 10],
      ['organizations', 'organization', '/app/generic_groups/club', 10],
      ['professionals', 'professional', '/app/members', 10],
      ['services', 'service', '/app/services', 10],
      ['community', 'community', COMMUNITY, 15],
    ] as const) {
      // Forgotten before the list opens, so that its first page is counted but no read of an
      // earlier list is.
      await app.forgetRequests();
      await openList(app, area, tag);
      const all = await scrollToEnd(app);
      const pages = (await sent(app, path)).map((params) => Number(params['page']));
      // With a single page the comparison below would say nothing about paging.
      assert.ok(pages.length > 1, area);
      // With 25 titles and a step of 10, `Math.ceil(2.5)` gives 3, so the requests must be for
      // pages 1, 2 and 3, in this order and without a repeat.
      assert.deepEqual(
        pages,
        Array.from({ length: Math.ceil(all.length / step) }, (_, i) => i + 1),
      );
      // The listener is set before the search so that the request cannot slip by. The answer is
      // awaited too, as the counter of the unfiltered list could otherwise satisfy `scrollToEnd`
      // at once.
      const searching = page.waitForRequest(`**${path}`);
      await search(app, 'p');
      await answered(await searching);
      assert.deepEqual(
        await scrollToEnd(app),
        all.filter((title) => /p/i.test(title)),
      );
    }
  });

  await t.test('the community takes one order, and those whom one follows', async () => {
    await search(app, '');
    await choose(app, 'Ordenar', 'Nombre Z-A');
    await choose(app, 'Filtrar', 'Seguidos por mí');
    const { length } = await scrollToEnd(app);
    // `count` sees only cards that are in the document, so this holds while the followed ones are
    // few enough to be drawn together.
    assert.equal(await cards(app).locator('.follow.immark').count(), length);
    const { sorting, follow, name } = (await sent(app, COMMUNITY)).at(-1)!;
    assert.deepEqual([sorting, follow, name], ['name_desc', true, undefined]);
  });

  await t.test('services combine a letter, two orders, a country, a price and a specialization', async () => {
    await openList(app, 'services', 'service');
    await search(app, 'a');
    await choose(app, 'Ordenar', 'Nombre A-Z', 'Mayor precio');
    await choose(app, 'Especializaciones', 'Exportación');
    // The filter is a form with a sheet of its own for the country, so `choose` does not fit. The
    // sheet is confirmed with "Ok" first, and "Filtrar" then applies country and price together.
    await shown(app).locator('.choice', { hasText: 'Filtrar' }).tap();
    await page.locator('ion-modal .country button').tap();
    await searchInSheet(page, 'ecuador');
    await page.locator('.option', { hasText: 'Ecuador' }).tap();
    await page.getByRole('button', { name: 'Ok', exact: true }).tap();
    await page.locator('app-select-sheet').waitFor({ state: 'detached' });
    // One key press moves the first knob by one step, which arrives below as the lower bound of
    // 200. The other knob is not touched and adds no term.
    await page.locator('ion-range [role=slider]').first().press('ArrowRight');
    await page.locator('ion-modal').getByRole('button', { name: 'Filtrar' }).tap();
    // The tap returns before the request is out, and the reads before it lack the price, so the
    // latest one is polled until it has it.
    await until(async () => String((await sent(app, '/app/services')).at(-1)!['search']).includes('list_price'));
    await scrollToEnd(app);

    const last = (await sent(app, '/app/services')).at(-1)!;
    assert.equal(last['sorting'], 'list_price_desc,name');
    // The order of the terms is not that of the taps: the specialization was chosen before the
    // country and still comes last. The strict comparison also tells the text '63' from a number.
    assert.deepEqual(JSON.parse(String(last['search'])), [
      ['name', 'ilike', 'a'],
      ['generic_group_id.country_id.id', 'in', ['63']],
      ['list_price', '>=', 200],
      ['generic_group_id.specialization_ids.id', 'in', [5]],
    ]);
    const lines = await cards(app).locator('.subtitle').allTextContents();
    // Everything but digits and dots is dropped, so "$1,250.00" would become 1250.
    const prices = lines.map((line) => Number(line.replace(/[^\d.]/g, '')));
    // Prices fall along the list, so the last is the lowest and stands for the others against the
    // bound. `toSorted` below returns a copy; sorting in place would compare the array with
    // itself.
    assert.ok(prices.length > 2 && prices.at(-1)! >= 200);
    assert.deepEqual(
      prices,
      prices.toSorted((a, b) => b - a),
    );
  });

  await t.test(
    'the filter is there again, takes a state and is cleared; specializations are not read again',
    async () => {
      // Picked by its content, so that a sheet opened over it is not mistaken for it.
      const filter = page.locator('ion-modal', { has: page.locator('.filters') });
      const searched = async () => String((await sent(app, '/app/services')).at(-1)!['search']);
      const close = async (button: string) => {
        await filter.getByRole('button', { name: button }).tap();
        await filter.waitFor({ state: 'detached' });
      };
      // The check at the end covers the requests from here on: opening the specializations once
      // more must get by without reading them.
      await app.forgetRequests();
      // The choice now bears the chosen name as its label and is therefore found under it.
      await choose(app, 'Exportación', 'Exportación');
      await shown(app).locator('.choice', { hasText: 'Ecuador' }).tap();
      await filter.locator('.country', { hasText: 'Ecuador' }).waitFor();
      await filter.locator('.state button').tap();
      await page.locator('.option', { hasText: 'Guayas' }).tap();
      await page.getByRole('button', { name: 'Ok', exact: true }).tap();
      await page.locator('app-select-sheet').waitFor({ state: 'detached' });
      await close('Filtrar');
      await until(async () => (await searched()).includes('generic_group_id.state_id.id'));

      await shown(app).locator('.choice', { hasText: 'Ecuador, Guayas' }).tap();
      await close('Limpiar');
      // The letter belongs to the search box and not to the filter, so it is the one term that
      // clearing leaves.
      await until(async () => (await searched()) === '[["name","ilike","a"]]');
      await shown(app).locator('.choice', { hasText: 'Ecuador' }).waitFor({ state: 'detached' });
      assert.ok(!(await app.requests()).some(({ params }) => params['model'] === 'gravon.specialization'));
    },
  );
});

test('a list holds on a poor line, and keeps its place', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const closeDialog = async () => {
    await page.locator('ion-alert button').tap();
    await page.locator('ion-alert').waitFor({ state: 'detached' });
  };
  const retry = () => shown(app).locator('app-read-failure button').tap();
  // The subtests need several pages, and sections far enough from the screen to lose their cards.
  await app.server('many', { model: 'generic.group', count: 120 });
  await app.signIn('demo');

  await t.test('a failed page says so, and the retry goes on where the list stood', async () => {
    // The failure is used up by the first read, so the retry gets through without it being
    // switched off.
    await app.server('fail', { match: BUSINESSES, how: '500' });
    await tab(app, 'Negocios');
    await closeDialog();
    // `app-info-box` is what an empty result shows, and a failed read must not pass for one.
    assert.equal(await shown(app).locator('app-info-box').count(), 0);
    await retry();
    await counter(app).getByText('1 - 10').waitFor();

    // Here the request breaks off in the browser and has no answer at all, and it goes on doing so
    // until `unrouteAll`.
    await page.route(`**${BUSINESSES}`, (route) => route.abort());
    await scrollTo(app, 1e6);
    // Compared again once the dialog is closed: a failure may not shift the cards one is looking
    // at.
    const place = await cards(app).last().boundingBox();
    await closeDialog();
    assert.deepEqual(await cards(app).last().boundingBox(), place);
    await page.unrouteAll();
    assert.equal(await cards(app).count(), 10);
    await app.forgetRequests();
    await retry();
    await cards(app).nth(19).waitFor({ state: 'attached' });
    // The records were forgotten just before the retry, so the first is its own. It must ask for
    // page 2, the one that failed, and not begin again at 1.
    assert.equal(Number((await sent(app, BUSINESSES))[0]!['page']), 2);
  });

  await t.test('one returns to the thirtieth card, which shows a vote given meanwhile', async () => {
    const all = await scrollToEnd(app);
    await visit(sections(app).nth(5));
    // Sections hold five cards, so the last of the sixth is the thirtieth, with index 29 in
    // `itemsPages`.
    const card = sections(app).nth(5).locator('[role=article]').last();
    const like = card.locator('.like');
    await card.locator('h2').scrollIntoViewIfNeeded();
    const wasLiked = await like.getAttribute('aria-pressed');
    const voting = page.waitForRequest('**/votes/set_vote/');
    await like.tap();
    const vote = await voting;
    await answered(vote);
    // A trial tap only performs the checks before a tap: it waits until the heading is still and
    // uncovered, so the place measured next is final.
    await card.locator('h2').tap({ trial: true });
    const place = (await card.boundingBox())!.y;

    await card.locator('h2').tap();
    await page.locator('app-business-list').waitFor({ state: 'hidden' });
    // The navigation state hands the profile the ids of the whole list, one for each title.
    const { itemsPages } = await page.evaluate(() => history.state as { itemsPages: number[] });
    assert.equal(itemsPages.length, all.length);
    assert.ok(page.url().endsWith(`/app/business/business-view/${itemsPages[29]}`));
    // The same vote again takes it back.
    await page.request.fetch(vote);
    await page.goBack();
    await until(async () => (await like.getAttribute('aria-pressed')) === wasLiked);
    await until(async () => Math.abs((await card.boundingBox())!.y - place) < 2);
    assert.deepEqual(await titles(app), all);
  });

  await t.test('far cards leave their height behind, and the keyboard reaches each', async () => {
    const height = async () => (await shown(app).locator('card-frame').boundingBox())!.height;
    const focused = () => page.evaluate(() => document.activeElement?.querySelector('h2')?.textContent.trim());
    const all = await titles(app);
    const whole = await height();
    await visit(sections(app).first());
    await cards(app).first().getByRole('link').focus();
    await visit(sections(app).last());
    // Shows that the cards in between are really gone; the height measured before that would prove
    // nothing.
    await sections(app).nth(5).locator('h2').first().waitFor({ state: 'detached' });
    assert.ok(Math.abs((await height()) - whole) < 1);

    // The focus has outlasted the scroll away from it.
    const reached = [await focused()];
    // Stops without a heading inside, such as a card's buttons, give no title and are passed over.
    // The check in each round also ends the loop if the focus falls out of the list, as it would
    // where the next section is not drawn in time.
    while (reached.length < 30) {
      await page.keyboard.press('Tab');
      const title = await focused();
      if (title) reached.push(title);
      assert.equal(await shown(app).locator('card-frame:focus-within').count(), 1);
    }
    assert.deepEqual(reached, all.slice(0, 30));
  });

  await t.test('late answers to a search and a pull change nothing', async () => {
    // Three reads are held: that of the pull, that of the search for "Taller" and that of the new
    // order.
    const late = [await hold(page, BUSINESSES), await hold(page, BUSINESSES), await hold(page, BUSINESSES)];
    await scrollTo(app, 0);
    await pull(app);
    // The hold set up last catches the first read. Waiting for it makes sure that the pull has
    // asked before the search begins.
    await late[2].asked();
    await search(app, 'Taller');
    await choose(app, 'Ordenar', 'Nombre Z-A');
    // While its answer is outstanding, a new search shows no cards rather than those of the former
    // one.
    assert.deepEqual(await titles(app), []);
    await search(app, 'Cacao');
    const found = await scrollToEnd(app);
    // Released only when the list for "Cacao" is complete, so that each of these answers comes too
    // late.
    for (const read of late) await read.release();
    assert.deepEqual(await titles(app), found);
    assert.ok(found.every((title) => title.includes('Cacao')));
    await search(app, 'Cacao de la luna');
    await shown(app).locator('app-info-box').waitFor();
  });

  await t.test('a restriction holds through a return, and ends with a tap on the tab', async () => {
    await app.open('/app/professionals/professionals;member_filter_ids=0');
    await page.locator('app-professional-list app-info-box').waitFor();
    await app.open('/app/services/services;filter_id=2');
    await page.locator('service-card').first().waitFor();
    // Only the way to a profile and back matters here, so the result is dropped. The scroll that
    // follows checks that later pages keep the restriction as well.
    await leadsTo(app, page.locator('service-card h2').first());
    const owners = async () => new Set(await cards(app).locator('.owner b').allTextContents());
    await scrollToEnd(app);
    assert.deepEqual([...(await owners())], ['Cooperativa Café Altura']);
    await tab(app, 'Servicios');
    await until(async () => (await owners()).size > 1);
  });
});

test('a list loses none that remains when others end some during a look at a profile', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.server('many', { model: 'product.template', count: 80 });
  await openAs(app, 'demo', '/app/services');
  // Each reading is awaited before the next scroll, so at least thirty services are loaded when
  // the profile opens.
  for (const held of ['1 - 10', '1 - 20', '1 - 30']) {
    await counter(app).getByText(held).waitFor();
    await scrollTo(app, 1e6);
  }
  await visit(sections(app).first());
  await cards(app).nth(1).locator('h2').tap();
  await arrived(page, 'app-service-view');

  const demo = await Client.of(app.url, 'demo');
  const services = async () => {
    // A step of 1000 brings all services in one page, as a reference in the server's own order.
    const { items } = await demo.form('/app/services', { fields: { items: ['name'] }, page: 1, step: 1000 });
    return items as { id: number; name: string }[];
  };
  // These are the 15th to 17th, on the second page of ten. Once they end, the former 31st to 33rd
  // move up to places 28 to 30, so a list that simply went on with page 4 would miss them.
  const ended = (await services()).slice(14, 17).map(({ id }) => id);
  await demo.call('product.template', 'write', [ended, { active: false }]);
  await page.goBack();
  await arrived(page, 'app-service-list');
  assert.deepEqual(
    await scrollToEnd(app),
    (await services()).map(({ name }) => name.trim()),
  );
});

test('what is set above a list shows for as long as it is in force, and ends with the stay', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/services');
  const filter = (name: string) => shown(app).locator('.choice', { hasText: name });
  await filter('Filtrar').tap();
  await page.locator('ion-modal .country button').tap();
  await searchInSheet(page, 'ecuador');
  await page.locator('.option', { hasText: 'Ecuador' }).tap();
  await page.getByRole('button', { name: 'Ok', exact: true }).tap();
  await page.locator('app-select-sheet').waitFor({ state: 'detached' });
  await page.locator('ion-modal').getByRole('button', { name: 'Filtrar' }).tap();
  await page.locator('ion-modal').waitFor({ state: 'detached' });
  const all = await scrollToEnd(app);
  await visit(sections(app).nth(2));
  // Rounded, since fractions of a pixel may differ. The array also compares how many cards are
  // drawn.
  const place = () =>
    cards(app).evaluateAll((each) => each.map((card) => Math.round(card.getBoundingClientRect().top)));
  const left = await place();

  // The tab begins the list anew, the way back goes on from where it was left.
  await tab(app, 'Grupos');
  await arrived(page, 'app-group-list');
  await page.goBack();
  await arrived(page, 'app-service-list');
  // Not polled: the place must be right as soon as the page has arrived.
  assert.deepEqual(await place(), left);
  await tab(app, 'Grupos');
  await arrived(page, 'app-group-list');
  await tab(app, 'Servicios');
  await arrived(page, 'app-service-list');
  assert.deepEqual(await scrollToEnd(app), all);
  await filter('Ecuador').tap();
  await page.locator('ion-modal .country', { hasText: 'Ecuador' }).waitFor();
  await page.locator('ion-modal').getByRole('button', { name: 'Filtrar' }).tap();

  await page.locator('app-quor-menu-button button:visible').last().tap();
  await page.getByText('Salir').tap();
  await page.locator('input[name=user]').fill('luis');
  await page.locator('input[name=password]').fill('luis');
  await page.locator('.submit').tap();
  await arrived(page, 'app-wall-list');
  // Another account now uses the same browser page. The country must be gone from the label and
  // from the result, hence the longer list.
  await tab(app, 'Servicios');
  await filter('Filtrar').waitFor();
  assert.equal(await filter('Ecuador').count(), 0);
  assert.ok((await scrollToEnd(app)).length > all.length);
});

test('votes, follows, contact and chat reach the record of their card', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('ana');

  // The ids of a row differ by purpose: the professional opened as 2 is voted for, followed and
  // contacted as 102. Without `vote` no like is tapped, and without `contact` the subtest ends
  // after the profile.
  for (const { area, tag, name, profile, vote, partner, contact } of [
    {
      area: 'business',
      tag: 'business',
      name: 'Café Altura',
      profile: 'business-view/2',
      vote: 'generic.group 2',
      partner: 202,
      contact: ['gravonGenericGroup', 2],
    },
    {
      area: 'groups',
      tag: 'group',
      name: 'Productores',
      profile: 'group-view/39',
      vote: 'generic.group 39',
      partner: 239,
      contact: ['gravonGenericGroup', 39],
    },
    {
      area: 'organizations',
      tag: 'organization',
      name: 'Exportadores',
      profile: 'organization-view/27',
      vote: 'generic.group 27',
      partner: 227,
    },
    {
      area: 'professionals',
      tag: 'professional',
      name: 'Quiñónez',
      profile: 'professional-view/2',
      vote: 'res.partner 102',
      partner: 102,
      contact: ['gravonmembers', 102],
    },
    {
      area: 'services',
      tag: 'service',
      name: 'Saco de café',
      profile: 'service-view/4',
      vote: 'product.template 4',
      partner: 202,
      contact: ['gravonservice', 4],
    },
    { area: 'community', tag: 'community', name: 'Carmen Wong', profile: 'community-view/139', partner: 139 },
  ]) {
    await t.test(area, async () => {
      await openList(app, area, tag);
      await search(app, name);
      await counter(app).getByText('1 - 1 /').waitFor();
      const card = page.locator(`app-${tag}-list [role=article]`);
      const counts = () => card.locator('.like, .follow').allInnerTexts();
      const before = await counts();
      const send = async (button: string, path: string) => {
        const sending = page.waitForRequest((request) => request.url().includes(path));
        await card.locator(button).tap();
        await answered(await sending);
        return (await sent(app, path)).at(-1)!;
      };

      if (vote) {
        const sent = await send('.like', '/votes/set_vote');
        assert.equal(`${sent['object_model']} ${sent['object_id']}`, vote);
      }
      if (tag !== 'service') assert.equal((await send('.follow', '/website_wall/wall/toggle_follow'))['id'], partner);
      // Each count must differ from the one at the same place before, so a like cannot make up for
      // a follow that did nothing.
      await until(async () => (await counts()).every((count, place) => count !== before[place]));
      const after = await counts();
      // The new read shows that the server has kept the counts and that they were not merely
      // changed on the card.
      const reading = page.waitForRequest((request) => !!request.postData()?.includes('display_name'));
      await pull(app);
      await answered(await reading);
      assert.deepEqual(await counts(), after);
      assert.ok(page.url().endsWith(`/${area}/${area}`), 'no button opened the card');

      assert.equal((await leadsTo(app, card.locator('h2')))[0], `/app/${area}/${profile}`);
      if (!contact) return;
      const [form, state] = await leadsTo(app, card.locator('.contacto'));
      // The path may carry parameters after a semicolon, which are cut off before comparing.
      assert.deepEqual([form.split(';')[0], state[contact[0]]], ['/app/contact-information', contact[1]]);
      const [chat, { backUrl }] = await leadsTo(app, card.locator('.chat'));
      assert.match(chat, /communication-messenger-view\/\d+$/);
      assert.equal(backUrl, `/app/${area}/${area}`);
      // The subtests share one record of requests, so the latest opening is the one of this card.
      // It must name the partner, not the id of the card.
      const opening = (await app.requests()).findLast(({ body }) => body.includes('channel_get_and_minimize'));
      assert.deepEqual(opening!.params['args'], [[partner]]);
    });
  }
});

// One zone lies behind UTC and one ahead, so a mix-up of local time and UTC shows in either
// direction.
for (const timezone of ['America/Guayaquil', 'Asia/Shanghai']) {
  test(`the home screen fills each row as its answer comes, in ${timezone}`, async (t) => {
    const app = await openApp(t, { timezone });
    const { page } = app;
    const rows = async () =>
      (await page.locator('.slide-title').allInnerTexts()).map((title) => title.split(/\s/)[0]).join(' ');
    await app.signIn('demo');
    // The services are held back and the members fail, so both rows are missing at first while the
    // others are already there. Only the held one joins later, and no alert may tell of the
    // failure.
    const services = await hold(page, '/app/services');
    await app.server('fail', { match: '/app/members', how: 'error' });
    const reading = page.waitForResponse('**/app/events');
    await app.open('/app/home');

    await until(async () => (await rows()) === 'Próximos Negocios Grupos Organizaciones');
    await page.locator('app-home .spinner').waitFor();
    await services.release();
    await page.locator('app-home .spinner').waitFor({ state: 'detached' });
    assert.equal(await rows(), 'Servicios Próximos Negocios Grupos Organizaciones');
    assert.equal(await page.locator('ion-alert').count(), 0);

    // The server's times name no zone: "2024-05-01 13:05:00" becomes "2024-05-01T13:05:00Z",
    // without which it would be read in the zone of the machine running the test.
    const asUtc = (time: string) => new Date(`${time.replace(' ', 'T')}Z`);
    const terms = JSON.parse(String((await sent(app, '/app/events'))[0]!['search'])) as string[][];
    // The limit is one hour in milliseconds. Both zones are at least five hours from UTC, so a
    // local time would miss it.
    assert.ok(Math.abs(asUtc(terms[2]![2]!).getTime() - Date.now()) < 3_600_000, 'now is UTC');
    const reply = (await (await reading).json()) as { items: { date_begin: string }[] };
    // 13:05 UTC is "8:05 AM" in Guayaquil, of which "8:05" is looked for.
    const hour = asUtc(reply.items[0]!.date_begin).toLocaleTimeString('en', { timeZone: timezone, timeStyle: 'short' });
    await page.locator('events-slide-list time').first().getByText(hour.split(/\s/)[0]!).waitFor();
    const event = page.locator('events-slide-list .home-slides > *');
    assert.deepEqual([await event.count(), await event.last().innerText()], [5, 'Ver más']);

    await app.server('fail', { match: BUSINESSES, how: 'error' });
    await app.server('fail', { match: '/app/generic_groups/group', how: 'error' });
    await pull(app);
    await until(async () => (await rows()) === 'Servicios Próximos Negocios Empresarios Organizaciones');
  });
}

test('the home screen and the hub lead on', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  const addresses = async (controls: string) => {
    const found: string[] = [];
    // One after the other, as each control leaves the page and returns to it. `slice(5)` takes off
    // "/app/", so "/app/services/services" gives "services/services".
    for (const control of await page.locator(controls).all()) found.push((await leadsTo(app, control))[0].slice(5));
    return found;
  };
  const FORMS = [
    'services/service-add',
    'events/event-add',
    'business/business-add',
    'groups/group-add',
    'organizations/organization-add',
  ];
  await app.signIn('demo');
  await app.open('/app/home');
  // `all()` does not wait, so the sixth row has to be there before the controls are gathered.
  await page.locator('.slide-title').nth(5).waitFor();

  const areas = ['services', 'my-events', 'business', 'professionals', 'groups', 'organizations'];
  assert.deepEqual(
    await addresses('.slide-title'),
    areas.map((area) => `${area}/${area}`),
  );
  assert.deepEqual(await addresses('members-slide-list .see-more'), ['professionals/professionals']);
  assert.deepEqual(await addresses('app-home a.button'), ['network-orders/network-order-add', ...FORMS]);
  // `areas` follows the order of the rows, so its index also finds the row. The second card must
  // open the second id handed on.
  for (const [place, area] of areas.entries()) {
    const [address, { itemsPages }] = await leadsTo(app, page.locator('.home-slides').nth(place).locator('h3').nth(1));
    assert.match(address, new RegExp(`^/app/${area}/[a-z-]+-view/${(itemsPages as number[])[1]}$`));
  }

  await tab(app, 'Publica');
  await page.locator('app-create a').first().waitFor();
  assert.deepEqual(await addresses('app-create app-tile-menu a'), FORMS);
});
