/*
 * Times the way from a business card to its profile, then pages once through as many profiles as
 * the list shows cards. That round is also a warm-up: memory is read after it, so the 50 steps
 * that follow go over profiles seen before, and growth points to something left behind.
 */
import type { Bench } from './support/bench.ts';
import { median, memoryOf, timeUntil } from './support/measure.ts';

const PROFILE = 'app-business-view';
const TITLE = `${PROFILE} h1`;

/** A profile opens and pages at once, and paging leaves nothing behind. */
export default async function (bench: Bench): Promise<void> {
  const app = await bench.open();
  const { page } = app;
  await app.signIn('demo');
  await page.locator('app-tabs nav').getByText('Negocios').tap();
  const cards = page.locator('app-business-list group-card h2');
  await cards.first().waitFor();

  // The first take starts from the list. Later ones go back and wait until the profile is gone, as
  // `timeUntil` refuses a title that is already shown.
  const opening = await median(5, async (take) => {
    if (take) {
      await page.locator(`${PROFILE} app-back-btn button`).tap();
      await page.locator(PROFILE).waitFor({ state: 'detached' });
    }
    return timeUntil(app, () => cards.first().tap(), TITLE);
  });
  bench.row("from a tap on a card to the profile's header", opening, 'ms', 1000);

  // By now the list has drawn them all.
  const names = (await cards.allTextContents()).map((name) => name.trim());
  let position = 0;
  const next = page.locator(`${PROFILE} .view-pager button`).last();
  // The position runs on across calls and wraps: with 40 names, position 40 expects the first name
  // again.
  const step = () => timeUntil(app, () => next.tap(), { css: TITLE, text: names[++position % names.length]! });
  bench.row('a step of the pager', await median(names.length, step), 'ms', 500);

  const before = await memoryOf(app);
  for (let steps = 0; steps < 50; steps++) await step();
  const after = await memoryOf(app);
  bench.row('memory after 50 steps against before', after.heap / before.heap, 'times', 1.2);
  bench.row('nodes after 50 steps against before', after.nodes / before.nodes, 'times', 1.2);
}
