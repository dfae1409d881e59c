/*
 * These tests leave a list in several ways and check that it comes back looking as it did. Each
 * one takes a snapshot of what is on screen, goes elsewhere by a tap, a reload or a step in the
 * browser's history, returns, and compares. Within a test the steps share one page, so each begins
 * where the one before ended. Some lists also get new rows through a separate client session while
 * they are out of sight.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { Client } from '../server/http/client.ts';
import { openApp } from './support/app.ts';
import { arrived, chooseInToolbar, openAs } from './support/records.ts';
import { rest } from './support/rest.ts';
import { back } from './support/walk.ts';

const list = (page: Page) => page.locator('app-quotation-list');
const card = (page: Page, at: number) => list(page).locator('order-card').nth(at);

/** What one can see of a list: its choices, and where each card stands. */
async function seen(page: Page) {
  const cards = await list(page)
    .locator('order-card')
    .evaluateAll((all) =>
      all.flatMap((each) => {
        const { top } = each.getBoundingClientRect();
        // A card counts only when its top edge lies inside the window, so one that is cut off at
        // the top is left out. The empty array drops a card; the nested one keeps it as a single
        // pair of text and position, since flatMap removes one level.
        return top > 0 && top < innerHeight ? [[each.textContent, Math.round(top)]] : [];
      }),
    );
  return {
    cards,
    choices: await list(page).locator('.choice').allInnerTexts(),
    text: await list(page).locator('app-search-box input').inputValue(),
    groups: await list(page).locator('.group_title').allInnerTexts(),
    sum: await list(page).locator('ion-footer').innerText(),
  };
}

test('a record list is as it was left, also when a tab lay between, or a reload', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/sales/quotations');

  // Each case holds a name, the steps that shape the list, and the zero-based index of the card
  // that is opened later. Both cases run on the same page, so the second starts from the list as
  // the first left it.
  for (const [words, choose, at] of [
    [
      'searched, sorted and far down',
      async () => {
        await list(page).locator('app-search-box input').fill('PV0');
        await chooseInToolbar(page, 'Ordenar', 'Menos reciente');
        await card(page, 14).scrollIntoViewIfNeeded();
      },
      25,
    ],
    [
      'in its groups',
      async () => {
        await chooseInToolbar(page, 'Agrupar', 'Cliente');
        await list(page).locator('.group_title').nth(4).tap();
        await list(page).locator('.group_title').nth(1).tap();
      },
      1,
    ],
  ] as const) {
    await t.test(words, async () => {
      await choose();
      // A trial tap scrolls the card into view and checks that it can be tapped, without tapping
      // it. The real tap further down then has no need to scroll; otherwise it would move the list
      // away from the snapshot.
      await card(page, at).getByLabel('Ver').tap({ trial: true });
      const left = await seen(page);
      await page.reload();
      await arrived(page, 'app-quotation-list');
      assert.deepEqual(await seen(page), left);
      await card(page, at).getByLabel('Ver').tap();
      await arrived(page, 'app-quotation-view');
      await page.locator('.tab-bar').getByText('Grupos').tap();
      await arrived(page, 'app-group-list');
      await page.goBack();
      await arrived(page, 'app-quotation-view');
      await back(page);
      await arrived(page, 'app-quotation-list');
      assert.deepEqual(await seen(page), left);
      // The browser's own step leaves no time to write into the entry that it leaves.
      await page.goBack();
      await arrived(page, 'app-quotation-view');
      // The step back from the list has led to the record again, so the list lies ahead in the
      // history and must also be restored on the way forward.
      await page.goForward();
      await arrived(page, 'app-quotation-list');
      assert.deepEqual(await seen(page), left);
    });
  }
});

test("after a save, the browser's own way back leaves the list and the record as they are", async (t) => {
  const app = await openApp(t);
  const { page } = app;
  // Only the visible header counts, and the label must match in full, because getByLabel would
  // otherwise accept any label that contains the word.
  const act = (label: string) => page.locator('app-page-header:visible').getByLabel(label, { exact: true }).tap();
  await openAs(app, 'demo', '/app/sales/opportunitys');
  const search = page.locator('app-opportunity-list app-search-box input');
  await search.fill('pan');
  await page
    .locator('app-opportunity-list')
    .getByLabel(/^Editar/)
    .first()
    .tap();
  await arrived(page, 'app-opportunity-edit');
  await act('Guardar');
  await arrived(page, 'app-opportunity-list');
  // No arrival is awaited here. The locator is strict, so the next read would throw if a second
  // opportunity list stood in the document.
  await page.goBack();
  assert.equal(await search.inputValue(), 'pan');

  await page.locator('app-opportunity-list').getByLabel(/^Ver/).first().tap();
  await arrived(page, 'app-opportunity-view');
  await page.locator('.view-pager:visible button').last().tap();
  // The title is read after the pager's step, so it is this state, not the record as first opened,
  // that must survive the save and the way back.
  const shown = await page.locator('.view-title:visible').innerText();
  await act('Editar');
  await arrived(page, 'app-opportunity-edit');
  await act('Guardar');
  await arrived(page, 'app-opportunity-view');
  await page.goBack();
  assert.equal(await page.locator('.view-title:visible').innerText(), shown);
});

test('a list of cards is found where it was left, whatever has come above it', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await app.signIn('demo');
  const luis = await Client.of(app.url, 'luis');
  for (const [address, screen, row] of [
    ['/app/wall/wall-list', 'app-wall-list', 'wall-post'],
    ['/app/services/services', 'app-service-list', '[role=article]'],
    ['/app/notifications', 'app-notification-list', '.notice'],
    ['/app/my-events/my-events', 'app-my-event-list', '[role=article]'],
  ] as const) {
    await t.test(screen, async () => {
      await app.open(address);
      await arrived(page, screen);
      // This tab is not tapped again after the return, so the final comparison depends on what the
      // screen itself shows then.
      if (screen === 'app-my-event-list') await page.locator(screen).getByRole('tab', { name: 'Eventos' }).tap();
      const rows = page.locator(screen).locator(row);
      const scroll = async (way: number) => {
        await rest(page);
        // The wheel acts on whatever lies under the pointer, and Playwright does not wait for the
        // scrolling to end, hence the rest before each next step.
        await page.mouse.move(200, 400);
        await page.mouse.wheel(0, way);
      };
      // At most 7200 pixels down and then 700 up, which leaves room to scroll both ways.
      for (let screens = 0; screens < 6; screens++) await scroll(1200);
      await scroll(-700);
      const first = async () => {
        await rest(page);
        const seen = await rows.evaluateAll((all) =>
          all.flatMap((each) => {
            const { top } = each.getBoundingClientRect();
            // The first row that starts below 200 pixels is the mark. Its position is compared in
            // steps of four pixels: 411 and 413 both give 103. Text after the fortieth character
            // does not count.
            return top > 200 ? [[each.textContent?.trim().slice(0, 40), Math.round(top / 4)]] : [];
          }),
        );
        return seen[0];
      };
      const left = await first();
      // The first row must be above the window, or the list was never scrolled and the comparison
      // would prove nothing.
      assert.ok((await rows.first().boundingBox())!.y < 0);
      await page.locator('.tab-bar').getByText('Grupos').tap();
      await arrived(page, 'app-group-list');
      await luis.rpc('/website_wall/wall/post', { content: 'Pan', attachments: [] });
      await page.goBack();
      await arrived(page, screen);
      assert.deepEqual(await first(), left);
    });
  }
});

test('rows that others add push nothing away in a list that was left for a card, or for a tab', async (t) => {
  const app = await openApp(t);
  const { page } = app;
  await openAs(app, 'demo', '/app/projects/projects');
  const cards = page.locator('app-project-list project-card');
  await cards.nth(14).scrollIntoViewIfNeeded();
  await cards.nth(20).getByLabel('Ver').tap({ trial: true });
  // The card is found by the first line of its text, since its index would change if new cards
  // came in above it.
  const left = cards.filter({ hasText: (await cards.nth(20).innerText()).split('\n')[0] });
  // The position is measured once, before both rounds. Any drift therefore adds up over the 34 new
  // projects and must stay below two pixels in total.
  const { y } = (await left.boundingBox())!;
  const colleague = await Client.of(app.url, 'demo');
  for (const [leave, next] of [
    [left.getByLabel('Ver'), 'app-project-view'],
    [page.locator('.tab-bar').getByText('Grupos'), 'app-group-list'],
  ] as const) {
    await leave.tap();
    await arrived(page, next);
    for (let rows = 0; rows < 17; rows++) await colleague.call('project.project', 'create', [{ name: 'Pan' }]);
    await page.goBack();
    await arrived(page, 'app-project-list');
    assert.ok(Math.abs((await left.boundingBox())!.y - y) < 2);
  }
});
