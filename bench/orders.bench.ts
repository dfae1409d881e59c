/*
 * Measures an order of 200 lines, then the product select of a new order. The first order is made
 * by a direct call to the server, and its tax names are held back so that lines and names can be
 * timed apart. The select is tapped once its choices are downloaded, and frames are taken while
 * its search is typed in.
 */
import { hold } from '../e2e/support/records.ts';
import { Client } from '../server/http/client.ts';
import type { Bench } from './support/bench.ts';
import { FRAME_MS, framesDuring, framesWhileScrolling, timeUntil } from './support/measure.ts';

const LINES = 200;
const VIEW = 'app-quotation-view ion-content';

/** A line chooses among 5,000 products without a stutter, and an order of 200 lines shows and scrolls at once. */
export default async function (bench: Bench): Promise<void> {
  const app = await bench.open();
  const { page } = app;
  await app.server('many', { model: 'product.product', count: 7000 });
  const demo = await Client.of(app.url, 'demo');
  // The leading numbers are commands to the server: 0 creates a line from the values, 6 sets the
  // taxes to the listed ids, here just 1.
  const line = { product_id: 2025, product_uom_qty: 2, product_uom: 1, price_unit: 9.8, tax_id: [[6, false, [1]]] };
  const order_line = Array.from({ length: LINES }, (_, index) => [0, false, { ...line, name: `Café ${index + 1}` }]);
  const id = await demo.call('sale.order', 'create', [{ partner_id: 310, order_line }]);
  await app.signIn('demo');
  await page.locator('wall-post').first().waitFor();

  // The names of the taxes are kept back: the lines must show without them.
  const names = await hold(page, 'account.tax', 'name_get');
  await app.open(`/app/sales/quotation-view/${String(id)}`);
  // The tab is tapped after the names have been asked for, so that their request is already under
  // way when the lines are timed.
  await names.asked();
  const tab = () => page.getByRole('tab', { name: 'Productos' }).tap();
  bench.row(`first of ${LINES} lines, before their tax names`, await timeUntil(app, tab, 'line-card'), 'ms', 300);
  // Index 199 is the 200th line. The lines have to stand before the names are released, or drawing
  // them would count in the names' time.
  await page
    .locator('line-card')
    .nth(LINES - 1)
    .waitFor();
  // A line that already read `IVA` would make `timeUntil` throw, so this also checks that the
  // lines came without the names.
  bench.row('their tax names', await timeUntil(app, names.release, { css: 'line-card', text: 'IVA' }), 'ms', 300);
  const { work } = await framesWhileScrolling(app, VIEW, { frames: 120 });
  bench.row(`work a frame, scrolling in ${LINES} lines`, work, 'ms', FRAME_MS);

  const choices = page.waitForResponse((reply) => !!reply.request().postData()?.includes('"sale_ok"'));
  await app.open('/app/sales/quotation-add');
  await (await choices).finished();
  await page.locator('line-editor').getByText('Agregar').tap();
  // Printed without an aim, so that the table tells how many products the figures beside it stand
  // for.
  const products = Number(await demo.call('product.product', 'search_count', [[['sale_ok', '=', true]]]));
  const open = () => page.locator('edit-field[name=product_id] button').tap();
  bench.row('products to choose from', products, '');
  bench.row('their select opens', await timeUntil(app, open, 'ion-modal .option'), 'ms', 300);
  const typing = await framesDuring(app, async () => {
    await page.locator('ion-modal input[type=search]').pressSequentially('Pan de agua', { delay: 100 });
    // The first option has to match, which tells that the filter has worked; a match further down
    // might have stood there before the typing.
    await page.locator('ion-modal .option').first().getByText('Pan de agua').waitFor();
  });
  bench.row('work a frame, filtering them', typing.work, 'ms', FRAME_MS);
}
