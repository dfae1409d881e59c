/*
 * Opens the invoice list while the read behind its sums is held back, so the rows have to come
 * without it. The sums are then released and timed. After that the request log is cleared and five
 * more pages are loaded, to see whether that read is made again, and a scroll over the loaded list
 * ends the area.
 */
import { hold, openAs } from '../e2e/support/records.ts';
import type { Bench } from './support/bench.ts';
import { FRAME_MS, framesWhileScrolling, timeUntil } from './support/measure.ts';

const MANY = 10_000;
const LIST = 'app-invoice-list ion-content';
/** What the read of all matches asks for. */
const FIGURES = '["id","amount_total_signed","residual_signed"]';

/** With 10,000 invoices the first rows don't wait for the sums, and further pages don't ask for them again. */
export default async function (bench: Bench): Promise<void> {
  const app = await bench.open();
  const { page } = app;
  // Half of them are customers'.
  await app.server('many', { model: 'account.invoice', count: 2 * MANY });
  await openAs(app, 'demo', '/app/sales/dashboard');
  await page.locator('app-tile-menu a').first().waitFor();

  const sums = await hold(page, FIGURES);
  const open = () => app.open('/app/sales/invoices');
  bench.row('first rows of 10,000, the sums kept back', await timeUntil(app, open, 'invoice-card'), 'ms', 1000);
  const total = Number((await page.locator('.list-toolbar-count:visible b').last().innerText()).replace(/\D/g, ''));
  if (total < MANY) throw new Error(`Only ${total} invoices`);
  // `timeUntil` throws if a `$` already stands there, so this also checks that the sums were
  // missing until now. It has no aim and is printed for information.
  bench.row('their sums', await timeUntil(app, sums.release, { css: '.foot-totals b', text: '$' }), 'ms');

  await app.forgetRequests();
  // `nth` counts from 0: the first round waits for card 16, the last for card 76.
  for (let pages = 1; pages <= 5; pages++) {
    await page.locator('invoice-card').last().scrollIntoViewIfNeeded();
    await page
      .locator('invoice-card')
      .nth(15 * pages)
      .waitFor({ state: 'attached' });
  }
  const again = (await app.requests()).filter(({ body }) => body.includes(FIGURES));
  bench.row('reads of all matches over five more pages', again.length, '', 0);
  const { work } = await framesWhileScrolling(app, LIST, { frames: 120 });
  bench.row('work a frame, scrolling', work, 'ms', FRAME_MS);
}
