/*
 * Times the two long lists and the customer select on a server filled with 43,000 partners and
 * 20,000 leads. The lists go through one helper that opens them twice: once against the clock,
 * then with later reads kept waiting, to learn how many answers the rows need. The select comes
 * last, on the screen for a new opportunity: its opening is timed first, and then the frames are
 * watched while a name is typed into its search.
 */
import type { App } from '../e2e/support/app.ts';
import { openAs } from '../e2e/support/records.ts';
import type { Bench } from './support/bench.ts';
import { framesDuring, timeUntil } from './support/measure.ts';

const MANY = 10_000;
/** A longer wait between two frames is felt while typing. */
const STUTTER_MS = 100;

/** With 10,000 customers and as many opportunities, lists show after one read and the customer select stays quick. */
export default async function (bench: Bench): Promise<void> {
  const app = await bench.open();
  const { page } = app;
  // A quarter of the partners are customers, and half of the leads opportunities.
  await app.server('many', { model: 'res.partner', count: 4.3 * MANY });
  await app.server('many', { model: 'crm.lead', count: 2 * MANY });
  await openAs(app, 'demo', '/app/sales/dashboard');
  await page.locator('app-tile-menu a').first().waitFor();

  await firstRows(bench, app, 'customers', '/app/sales/clients', 'client-card');
  await firstRows(bench, app, 'opportunities', '/app/sales/opportunitys', 'lead-card');

  // Listens before the screen opens, or the answer could pass before anyone waits for it. The
  // select is tapped once these choices have arrived in full, so their download isn't part of its
  // time.
  const choices = page.waitForResponse(
    (answer) => !!answer.request().postData()?.includes('"res.partner","method":"name_search"'),
  );
  await app.open('/app/sales/opportunity-add');
  await (await choices).finished();
  await page.locator('ion-loading').waitFor({ state: 'detached' });
  const open = () => page.locator('edit-field[name=partner_id] button').tap();
  bench.row('the select of 10,000 customers opens', await timeUntil(app, open, 'ion-modal .option'), 'ms', 500);
  const box = page.locator('ion-modal input[type=search]');
  await box.tap();
  const { longest } = await framesDuring(app, async () => {
    await box.pressSequentially('ventana azul', { delay: 120 });
    await page.locator('.option', { hasText: 'Ventana Azul' }).first().waitFor();
  });
  bench.row('longest frame while it is filtered', longest, 'ms', STUTTER_MS);
}

async function firstRows(bench: Bench, app: App, what: string, address: string, card: string): Promise<void> {
  const { page } = app;
  const ms = await timeUntil(app, () => app.open(address), card);
  // Non-digits go, so that a count written as 10,750 reads as 10750. With fewer than `MANY` the
  // row's label would be untrue.
  const total = Number((await page.locator('.list-toolbar-count:visible b').last().innerText()).replace(/\D/g, ''));
  if (total < MANY) throw new Error(`Only ${total} ${what}`);
  bench.row(`first rows of 10,000 ${what}`, ms, 'ms', 1000);
  // Leaves the list, so that the second opening has to build it anew; a card left over would end
  // the wait for the first card at once.
  await page.locator('app-tabs .ion-page:not(.ion-page-hidden) app-back-btn button').last().tap();
  await page.locator(card).first().waitFor({ state: 'detached' });

  // Once more, and no read but the first is answered before the rows show.
  let reads = 0;
  let answers = 0;
  const shown = Promise.withResolvers<void>();
  await page.route('**/search_read', async (route) => {
    // The first read passes, as `reads` is still 0 then. Later ones wait for the rows or for 10
    // seconds, so a list that does need a second answer ends with a count of 2 instead of hanging.
    if (reads++) await Promise.race([shown.promise, new Promise((over) => setTimeout(over, 10_000))]);
    answers++;
    await route.continue();
  });
  await app.open(address);
  await page.locator(card).first().waitFor();
  // Taken before the held reads are let go, since they raise `answers` too.
  bench.row('reads that they wait for', answers, '', 1);
  shown.resolve();
  await page.unrouteAll({ behavior: 'wait' });
}
