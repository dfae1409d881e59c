import type { App } from '../e2e/support/app.ts';
import { screenAddresses } from '../e2e/support/route-tables.ts';
import { type Opening, openingOf, openScreen } from '../e2e/support/screens.ts';
import { overlayIsGone } from '../e2e/support/walk.ts';
import { Client } from '../server/http/client.ts';
import type { Bench } from './support/bench.ts';
import { median, memoryOf, roundTripsUntil, timeUntil, untilAllIsFetched } from './support/measure.ts';

/** The first content of each kind of screen. */
const KINDS = {
  lists: 'record-rows .rows > *',
  'directory lists': 'directory-list card-frame > section > *',
  views: 'record-view .view-head',
  profiles: 'profile-frame h1.title',
};
const OWN_WORK_MS = 300;
/** They ask for their lines, tasks or specializations by the ids in the record. */
const NEEDS_TWO_ANSWERS = /offer-view|notebook-view|genericgroup-view/;
/** Asks the server nothing: the app waits there between two screens. */
const REST: Opening = { url: '/app/search', state: {} };
/** Longer than a screen takes to slide in and its overlay to go. */
const SETTLE_MS = 900;

interface Screen extends Opening {
  kind: string;
  content: string;
}

/** Every screen of the route tables: what a hundred of them leave behind, and how soon each shows its content. */
export default async function (bench: Bench): Promise<void> {
  const app = await started(bench);
  const demo = await Client.of(app.url, 'demo');
  const addresses = (await screenAddresses()).filter((address) => address.startsWith('/app/'));
  const openings = await Promise.all(addresses.map((address) => openingOf(demo, address)));
  // A sheet that has an address stays over whatever is opened next.
  const plain = openings.filter(({ url, state }) => !Object.keys(state).length && !url.endsWith('-menu'));

  const screens = await visit(app, plain.slice(0, 10));
  const before = await memoryAtHome(app);
  screens.push(...(await visit(app, plain.slice(10, 100))));
  const after = await memoryAtHome(app);
  screens.push(...(await visit(app, plain.slice(100))));
  bench.row('heap after 100 screens against 10', after.heap / before.heap, 'times', 1.2);
  bench.row('nodes after 100 screens against 10', after.nodes / before.nodes, 'times', 1.2);

  // A screen's first opening is its slowest.
  await bench.close();
  const fresh = await started(bench);
  for (const [kind, ofKind = []] of Object.entries(Object.groupBy(screens, ({ kind }) => kind))) {
    await measure(bench, fresh, kind, ofKind);
  }
}

async function started(bench: Bench): Promise<App> {
  const app = await bench.open();
  await app.signIn('demo');
  await untilAllIsFetched(app);
  return app;
}

/** Opens each on top of the last, and gives those that are a list, a view or a profile. */
async function visit(app: App, openings: Opening[]): Promise<Screen[]> {
  const screens: Screen[] = [];
  for (const opening of openings) {
    await app.open(opening.url);
    await settle(app);
    for (const [kind, content] of Object.entries(KINDS)) {
      if (await app.page.locator(`${content}:visible`).count()) screens.push({ ...opening, kind, content });
    }
  }
  return screens;
}

async function memoryAtHome(app: App) {
  await app.page.locator('app-tabs').getByText('Inicio', { exact: true }).last().tap();
  await app.page.locator('wall-post .post-head').first().waitFor();
  await settle(app);
  return memoryOf(app);
}

async function measure(bench: Bench, app: App, kind: string, screens: Screen[]): Promise<void> {
  const times: [number, string][] = [];
  let waiting = 0;
  for (const screen of screens) {
    const open = () => openScreen(app.page, screen);
    await rest(app);
    times.push([await timeUntil(app, open, screen.content), screen.url]);
    await rest(app);
    const trips = await roundTripsUntil(app, open, screen.content);
    if (trips > (NEEDS_TWO_ANSWERS.test(screen.url) ? 2 : 1)) {
      console.error(`${trips} round trips to ${screen.url}`);
      waiting++;
    }
  }
  const [slowest, url] = times.toSorted(([a], [b]) => b - a)[0];
  const middle = await median(times.length, async (index) => times[index][0]);
  bench.row(`first opening, the middle one of ${times.length} ${kind}`, middle, 'ms', OWN_WORK_MS);
  bench.row(`the slowest, ${url}`, slowest, 'ms', OWN_WORK_MS);
  bench.row('those that take a round trip too many', waiting, '', 0);
}

async function rest(app: App): Promise<void> {
  await openScreen(app.page, REST);
  await settle(app);
}

async function settle({ page }: App): Promise<void> {
  await page.waitForTimeout(SETTLE_MS);
  await overlayIsGone(page);
}
