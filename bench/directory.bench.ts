import { answered } from '../e2e/support/app.ts';
import { type Bench, SLOWDOWN } from './support/bench.ts';
import {
  FRAME_MS,
  framesDuring,
  framesWhileScrolling,
  median,
  redrawnDuring,
  scrollUntil,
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
  // Getting there is not what is measured.
  const phone = await app.context.newCDPSession(page);
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  await scrollUntil(app, LIST, CARD, 1000);
  await phone.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  const { work, slow } = await framesWhileScrolling(app, LIST);
  bench.row('work a frame, scrolling in 1,000 businesses', work, 'ms', FRAME_MS);
  bench.row('19 of 20 frames there come within', slow, 'ms', 2 * FRAME_MS + 2);

  const like = page.locator(`${CARD} .like`).nth(25);
  const vote = async () => {
    const voting = page.waitForRequest('**/votes/set_vote/');
    await like.tap();
    await answered(await voting);
  };
  await like.scrollIntoViewIfNeeded();
  bench.row('cards that a vote there redraws', await redrawnDuring(app, CARD, vote), '', 1);
  bench.row('longest frame of that vote', (await framesDuring(app, vote)).longest, 'ms', 100);
}
