import type { SeenRequest } from '../e2e/support/app.ts';
import type { Bench } from './support/bench.ts';
import {
  FRAME_MS,
  framesWhileScrolling,
  isCall,
  longestTaskDuring,
  median,
  requestsDuring,
  roundTripsUntil,
  untilAllIsFetched,
} from './support/measure.ts';

/** A phone's line in town: 9 Mbit/s down, and 60 ms there and back. */
const LINE = { offline: false, latency: 60, downloadThroughput: 9e6 / 8, uploadThroughput: 3e6 / 8 };
/** A longer wait for a tap's answer is felt. */
const FELT_MS = 100;
/** By then the first screen has all that it needs, and no other is fetched yet. */
const SETTLED_MS = 1500;
/** As long as a real server holds a poll. */
const POLL_SECONDS = 50;

/** The first start, the start of somebody who is signed in, and what the app does when it is left alone. */
export default async function (bench: Bench): Promise<void> {
  bench.row('sign-in screen, first start', await median(5, () => firstStart(bench)), 'ms');

  const app = await bench.open({ pollSeconds: POLL_SECONDS });
  const { page } = app;
  await app.signIn('demo');
  await page.locator('wall-post').first().waitFor();

  await app.forgetRequests();
  const toPost = await roundTripsUntil(app, () => page.goto(app.url), 'wall-post');
  bench.row('round trips to the first post, signed in', toPost, '', 2);
  await page.waitForTimeout(SETTLED_MS);
  const longest = await longestTaskDuring(app, () => untilAllIsFetched(app));
  bench.row('calls that this start makes twice', twice(await app.requests()), '', 0);
  bench.row('longest task while screens are fetched', longest, 'ms', FELT_MS);

  await page.goto(app.url);
  await page.locator('wall-post').first().waitFor();
  const { work } = await framesWhileScrolling(app, 'app-wall-list ion-content', { frames: 480, step: 8 });
  bench.row('work a frame, scrolling from the start on', work, 'ms', FRAME_MS);
  await untilAllIsFetched(app);

  await app.forgetRequests();
  await page.waitForTimeout(60_000);
  bench.row('requests in a minute, left alone', (await app.requests()).length, '', 4);

  const calls = await requestsDuring(app, async () => {
    const toRows = await roundTripsUntil(app, () => page.goto(`${app.url}/app/projects`), 'project-card');
    bench.row('round trips to a list, started by its address', toRows, '', 2);
  });
  bench.row("calls for the wall's data then", calls.filter(({ path }) => path === '/app/wall').length, '', 0);
}

/** From the address to the form, with nothing in the cache. */
async function firstStart(bench: Bench): Promise<number> {
  const { context, page, url } = await bench.open();
  const line = await context.newCDPSession(page);
  await line.send('Network.enable');
  await line.send('Network.emulateNetworkConditions', LINE);
  await page.goto(url, { waitUntil: 'commit' });
  const shown = await page.waitForFunction(() => document.querySelector('input[name=user]') && performance.now());
  const ms = Number(await shown.jsonValue());
  await bench.close();
  return ms;
}

function twice(requests: SeenRequest[]): number {
  const calls = requests.filter(isCall).map(({ path, params }) => path + JSON.stringify(params));
  return calls.length - new Set(calls).size;
}
