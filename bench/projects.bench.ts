/*
 * Takes the same measurements with 60 projects and with 10,000, and sets the openings side by side
 * as times and as a ratio. Each run has an installation of its own and closes it at the end, so
 * that the first takes no processor time from the second.
 */
import type { Bench } from './support/bench.ts';
import { FRAME_MS, framesWhileScrolling, median, requestsDuring, scrollUntil, timeUntil } from './support/measure.ts';

const LIST = 'app-project-list ion-content';
const CARD = 'project-card';

/** Ten thousand projects open and scroll as quickly as sixty. */
export default async function (bench: Bench): Promise<void> {
  const few = await measure(bench, 60);
  const many = await measure(bench, 10_000);
  bench.row('first rows of 60', few.opening, 'ms', 300);
  bench.row('first rows of 10,000', many.opening, 'ms', 300);
  bench.row('first rows, 10,000 against 60', many.opening / few.opening, 'times', 1.5);
  bench.row('work a frame, scrolling in 60', few.work, 'ms', FRAME_MS);
  bench.row('work a frame, scrolling in 10,000', many.work, 'ms', FRAME_MS);
  bench.row('requests to scroll to row 60 of 10,000', many.requests, '');
}

async function measure(bench: Bench, count: number) {
  const app = await bench.open();
  await app.server('many', { model: 'project.project', count });
  await app.signIn('demo');
  await app.page.locator('wall-post').first().waitFor();

  // Take 0 comes from the wall. The others go back there and wait until the list is gone, so that
  // it is built anew.
  const opening = await median(3, async (take) => {
    if (take) {
      await app.page.locator('app-tabs').getByText('Inicio').tap();
      await app.page.locator(LIST).waitFor({ state: 'detached' });
    }
    return timeUntil(app, () => app.open('/app/projects'), CARD);
  });
  // This ends at the top again, so the scroll that follows starts from the same place in both
  // runs.
  const requests = await requestsDuring(app, () => scrollUntil(app, LIST, CARD, 60));
  const { work } = await framesWhileScrolling(app, LIST, { frames: 120 });
  await bench.close();
  return { opening, work, requests: requests.length };
}
