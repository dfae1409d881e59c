import { answered, type App } from '../e2e/support/app.ts';
import { type Bench, SLOWDOWN } from './support/bench.ts';
import {
  FRAME_MS,
  framesDuring,
  framesWhileScrolling,
  median,
  memoryOf,
  redrawnDuring,
  scrollerOf,
  timeUntil,
} from './support/measure.ts';

const LIST = 'app-business-list ion-content';
const CARD = 'app-business-list group-card';

/** A tab shows its cards at once; 1,000 of them scroll smoothly, and a vote there touches one. */
export default async function (bench: Bench): Promise<void> {
  const app = await bench.open();
  const { page } = app;
  const tab = (name: string) => page.locator('app-tabs nav').getByText(name).tap();
  await app.signIn('demo');

  const toCards = await median(5, async () => {
    await tab('Publica');
    await page.locator('app-create').waitFor();
    await page.locator(LIST).waitFor({ state: 'detached' });
    return timeUntil(app, () => tab('Negocios'), CARD);
  });
  bench.row('from a tap on a tab to the first cards', toCards, 'ms', 1000);

  // About half of all groups are businesses.
  await app.server('many', { model: 'generic.group', count: 2400 });
  // For the copies the stand-in would draw pictures, each a document of its own; a real server sends bitmaps.
  await page.route('**/web/image/generic.group/**', (route) =>
    route.fulfill({ path: 'server/data/pictures/groups/1.png' }),
  );
  await tab('Negocios');
  // The short list tells what is due to the length, and what to a busy machine.
  await measureIn(bench, app, 40);
  await measureIn(bench, app, 1000);
}

async function measureIn(bench: Bench, app: App, count: number): Promise<void> {
  const { page } = app;
  await scrollThrough(app, count);
  const { work, slow } = await framesWhileScrolling(app, LIST, { step: -33 });
  bench.row(`work a frame, scrolling in ${count.toLocaleString('en')} businesses`, work, 'ms', FRAME_MS);
  bench.row('19 of 20 frames there come within', slow, 'ms', 2 * FRAME_MS + 2);
  bench.row('nodes that the page holds there', (await memoryOf(app)).nodes, '', 10_000);

  const like = (await page.locator(`${CARD} .like`).nth(12).elementHandle())!;
  const vote = async () => {
    const voting = page.waitForRequest('**/votes/set_vote/');
    await like.tap();
    await answered(await voting);
  };
  await like.tap({ trial: true });
  bench.row('cards that a vote there redraws', await redrawnDuring(app, CARD, vote), '', 1);
  const longest = await median(5, async () => (await framesDuring(app, vote)).longest);
  bench.row('longest frame of that vote', longest, 'ms', 100);
}

/** Scrolls on until the toolbar counts so many cards; getting there is not what is measured, and isn't slowed. */
async function scrollThrough(app: App, count: number): Promise<void> {
  const { context, page } = app;
  const phone = await context.newCDPSession(page);
  const scroller = await scrollerOf(app, LIST);
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  await page.waitForFunction(
    ({ scroller, count }) => {
      const counter = document.querySelector('app-business-list .list-toolbar-count')?.textContent ?? '';
      if (Number(/-\s*(\d+)/.exec(counter)?.[1]) >= count) return true;
      scroller.scrollTo(0, scroller.scrollHeight);
      return false;
    },
    { scroller, count },
    { timeout: 300_000 },
  );
  await phone.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
}
