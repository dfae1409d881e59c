import type { App } from '../e2e/support/app.ts';
import type { Bench } from './support/bench.ts';
import { FRAME_MS, framesWhileScrolling, memoryOf, scrollUntil } from './support/measure.ts';

const WALL = 'app-wall-list ion-content';

/** 200 posts scroll smoothly, and looking at them again takes no more memory. */
export default async function (bench: Bench): Promise<void> {
  const app = await bench.open();
  // Not every post is for this user's eyes.
  await app.server('many', { model: 'wall.news', count: 220 });
  await app.signIn('demo');
  await scrollUntil(app, WALL, 'wall-post', 200);
  // Posts are drawn one a frame, and no finger is as quick as this.
  await app.page.locator('post-skeleton').first().waitFor({ state: 'detached' });

  const { work, slow } = await framesWhileScrolling(app, WALL);
  bench.row('work a frame, scrolling in 200 posts', work, 'ms', FRAME_MS);
  bench.row('19 of 20 frames there come within', slow, 'ms', 2 * FRAME_MS + 2);

  // The first ones fill caches.
  const before = await memoryAfterReturns(app, 5);
  const after = await memoryAfterReturns(app, 15);
  bench.row('heap gained by 15 returns to them', after.heap - before.heap, 'MB', 1);
  bench.row('nodes gained by 15 returns to them', after.nodes - before.nodes, '', 50);
}

async function memoryAfterReturns(app: App, times: number) {
  for (let time = 0; time < times; time++) {
    const answer = app.page.waitForResponse('**/app/wall');
    await app.page.locator('app-tabs').getByText('Inicio').tap();
    await (await answer).finished();
  }
  return memoryOf(app);
}
