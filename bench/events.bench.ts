/*
 * Measures swipes in a calendar of 5,000 events, first by month and then by week. For both, a
 * helper makes two swipes to learn the titles, then times six more by waiting for the title that
 * has to come next. All eight run inside one request count, so the same swipes give both the time
 * and the number of reads.
 */
import type { App } from '../e2e/support/app.ts';
import { drag } from '../e2e/support/drag.ts';
import { openAs } from '../e2e/support/records.ts';
import type { Bench } from './support/bench.ts';
import { median, requestsDuring, timeUntil } from './support/measure.ts';

const TITLE = 'app-my-event-list .list-toolbar-count';

/** With 5,000 events, a swipe to the next month or week is drawn at once and asks for nothing. */
export default async function (bench: Bench): Promise<void> {
  const app = await bench.open();
  await app.server('many', { model: 'event.event', count: 5000 });
  await openAs(app, 'ana', '/app/my-events');
  await app.page.locator('day-list button').first().waitFor();
  await app.page.locator('ion-loading').waitFor({ state: 'detached' });

  for (const [period, button] of Object.entries({ month: 'Month', week: 'Week' })) {
    await app.page.getByRole('button', { name: button, exact: true }).tap();
    await app.page.locator(`${period}-grid`).waitFor();
    let time = 0;
    // The time leaves through a variable, as `requestsDuring` gives back just the requests.
    const requests = await requestsDuring(app, async () => (time = await timeOfSwipes(app)));
    bench.row(`swipe to another ${period} of 5,000 events`, time, 'ms', 100);
    bench.row('requests for them', requests.filter(({ path }) => path === '/app/events').length, '', 0);
  }
}

/** To and fro between this period and the next, which are the fullest. */
async function timeOfSwipes(app: App): Promise<number> {
  const swipe = (index: number) => drag(app, [200, 420], [index % 2 ? 150 : -150, 0]);
  const titles: string[] = [];
  // The first title is the next period's and the second the starting one's, so an even index goes
  // forward and an odd one back.
  for (const index of [0, 1]) {
    const before = await app.page.locator(TITLE).innerText();
    await swipe(index);
    titles.push(await app.page.locator(TITLE, { hasNotText: before }).innerText());
  }
  // Six is even, so the takes end where they began. The median of six is the fourth in order.
  return median(6, (index) => timeUntil(app, () => swipe(index), { css: TITLE, text: titles[index % 2] }));
}
