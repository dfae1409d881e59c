/*
 * Drives the accounting menus and the report forms up to the downloaded file, and checks both the
 * file's name and the calls that led to it. A download goes through four requests in turn: create
 * a wizard, check it, read its file name and fetch the file. The tests let these steps fail, hang
 * or answer late, under a page clock that they set and move on themselves. The steps shared by the
 * tests come from one function that opens the app and signs in, and the recorded requests are read
 * back by method and model.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type App, openApp, type Options } from './support/app.ts';
import { minutesPass } from './support/clock.ts';
import { hold } from './support/records.ts';
import { overlayIsGone, uncover } from './support/walk.ts';

type Values = Record<string, unknown>;

const LEDGER = 'account.report.general.ledger';
const TRIAL = 'account.balance.report';
const NO_LINE = 'verifique su conexión';
/**
 * Noon in UTC falls on the same calendar day in nearly every time zone: at -05:00 it is 07:00, at
 * +08:00 it is 20:00.
 */
const noon = (day: string) => `${day}T12:00:00.000Z`;

/** The app at a fixed moment, from which its clock runs on, with the steps of a report's form. */
async function openAccounting(
  t: Parameters<typeof openApp>[0],
  { user = 'demo', time = '2026-11-20T15:00:00Z', ...options }: Options & { user?: string } = {},
) {
  const app = await openApp(t, { time, ...options });
  const { page } = app;
  await app.signIn(user);
  // The outlet keeps the pages beneath the current one in the document, marked as hidden. Without
  // the last condition a text could be found in one of those as well.
  const screen = page.locator('app-tabs ion-router-outlet > .ion-page:not(.ion-page-hidden)');
  const shown = async (address: string) => {
    await page.waitForURL(`**/app/${address}`);
    await screen.waitFor();
  };
  // The last button is the one that accepts. Waiting until the dialog is detached keeps the next
  // step from meeting it while it closes.
  const closeDialog = async (text: string) => {
    const dialog = page.locator('ion-alert', { hasText: text });
    await dialog.locator('.alert-button').last().tap();
    await dialog.waitFor({ state: 'detached' });
  };
  const confirm = async () => {
    await overlayIsGone(page);
    await screen.getByText('Descargar Reporte').tap();
    await closeDialog('Descargar Reporte?');
  };
  // The wait for the download is set up before the cause runs, because an event that came earlier
  // would be lost. The result is the file name that the browser was offered.
  const arrival = async (cause: () => Promise<unknown>) =>
    (await Promise.all([page.waitForEvent('download'), cause()]))[0].suggestedFilename();
  return {
    app,
    page,
    screen,
    shown,
    closeDialog,
    confirm,
    arrival,
    download: () => arrival(confirm),
    tap: (text: string) => screen.getByText(text, { exact: true }).tap(),
    // Opens the sheet of one field, lets the caller choose in it and accepts. It returns once the
    // sheet is gone, so another field can be opened right after.
    inSheet: async (field: string, choose: () => Promise<unknown>) => {
      await screen.locator(`edit-field[name=${field}] button`).tap();
      await choose();
      await page
        .locator('ion-modal')
        .getByRole('button', { name: /^(Ok|Aceptar)$/ })
        .tap();
      await page.locator('ion-modal').waitFor({ state: 'detached' });
    },
  };
}

/**
 * Filters the recorded requests without changing their order, on which the users of the first or
 * last entry rely. Without a model, calls of that method on every model count.
 */
async function calls(app: App, method: string, model?: string): Promise<Values[]> {
  const all = (await app.requests()).map(({ params }) => params);
  return all.filter((params) => params['method'] === method && (!model || params['model'] === model));
}
const lastArgs = async (app: App, method: string) => (await calls(app, method)).at(-1)?.['args'] as unknown[];
/**
 * The values are the first argument of the latest create, so this must be read before another
 * report is sent.
 */
const created = async (app: App) => (await lastArgs(app, 'create'))[0] as Values;

test('an accountant walks through the menus and downloads the five reports', async (t) => {
  const { app, page, screen, shown, tap, inSheet, confirm, download } = await openAccounting(t);
  const go = async (text: string, address: string) => {
    await tap(text);
    await shown(address);
  };
  const back = async (address: string) => {
    await overlayIsGone(page);
    // The address changes before the screen does.
    const left = await screen.elementHandle();
    await screen.locator('app-page-header button').first().tap();
    // The handle stays bound to the page being left, while the locator would match whichever page
    // is on top by now.
    await left!.waitForElementState('hidden');
    await shown(address);
  };
  // Cutting five characters removes "/app/", so "/app/sales/invoices" becomes "sales/invoices".
  const links = () =>
    screen.locator('a.dashboard-item').evaluateAll((all) => all.map((link) => link.getAttribute('href')?.slice(5)));
  const choose = (field: string, text: string) =>
    inSheet(field, () => page.locator('.option', { hasText: text }).tap());

  await page.goto(`${app.url}/app/accounting`);
  await shown('accounting/dashboard');
  await go('Ventas', 'accounting/sales');
  assert.deepEqual(await links(), ['sales/invoices', 'sales/payments', 'sales/clients', 'sales/products']);
  await back('accounting/dashboard');
  await go('Compras', 'accounting/purchases');
  assert.deepEqual(await links(), ['purchases/invoices', 'purchases/payments', 'sales/partners', 'purchases/products']);
  await back('accounting/dashboard');
  await go('Asientos contables', 'accounting/entries');
  await screen.locator('entry-card').first().waitFor();
  await back('accounting/dashboard');
  await go('Reportes financieros', 'accounting/reports');

  const today = noon('2026-11-20');
  const name = (title: string) => `${title} 2026-11-20 - 2026-11-20.pdf`;
  // The order of the values counts too.
  const assertCreated = async (values: Values) =>
    assert.deepEqual(Object.entries(await created(app)), Object.entries(values));

  await go('Libro Mayor', 'accounting/report-general-ledger');
  await screen.getByText(/Facturas de clientes, /).waitFor();
  // The form reads its journals by number when it opens. The numbers are kept to tell below which
  // of them were sent.
  const [journals, fields] = (await calls(app, 'read', 'account.journal'))[0]['args'] as [number[], string[]];
  assert.deepEqual(fields, ['display_name', 'name']);
  await tap('Fecha');
  await tap('Todas');
  // The journals start out selected, so this tap takes the first one away. What is sent is the
  // rest, journals.slice(1).
  await choose('journal_ids', 'Facturas de clientes');
  // A real tap may first scroll the calendar, to another month.
  await inSheet('date_from', async () => {
    const day = ".datetime-ready .calendar-day[data-month='11'][data-day='10']";
    await page.locator(day).dispatchEvent('click');
    // The sheet is accepted only after the day is marked as active; otherwise the former date
    // could be taken.
    await page.locator(`${day}.calendar-day-active`).waitFor();
  });
  assert.equal(await download(), 'Libro mayor 2026-11-10 - 2026-11-20.pdf');
  // The entries are compared as lists because a comparison of two objects would ignore the order
  // of their keys. The 6 in journal_ids is the command that replaces the whole set by the numbers
  // after it.
  await assertCreated({
    target_move: 'posted',
    sortby: 'sort_date',
    journal_ids: [[6, false, journals.slice(1)]],
    initial_balance: false,
    display_account: 'all',
    date_to: today,
    date_from: noon('2026-11-10'),
  });
  // The context of the create must come back unchanged in the check, next to the number of the new
  // wizard, 1.
  const [{ kwargs }] = await calls(app, 'create');
  assert.deepEqual((await calls(app, 'check_report'))[0], {
    model: LEDGER,
    method: 'check_report',
    domain_id: null,
    context_id: 2,
    args: [[1], (kwargs as Values)['context']],
  });
  assert.deepEqual(await lastArgs(app, 'read'), [[1], ['filename']]);
  await back('accounting/reports');

  await go('Balance de Comprobación', 'accounting/report-trial-balance');
  await tap('Con saldo distinto a 0');
  assert.equal(await download(), name('Balance de comprobación'));
  await assertCreated({ target_move: 'posted', display_account: 'not_zero', date_to: today, date_from: today });
  await back('accounting/reports');

  // These values are common to the three statement reports. Overriding a key after the spread
  // leaves it in its first place, so the order is still compared rightly for each of them.
  const statement = {
    account_report_id: 4,
    date_from: today,
    date_from_cmp: false,
    date_to: today,
    date_to_cmp: false,
    debit_credit: false,
    enable_filter: false,
    filter_cmp: 'filter_no',
    label_filter: false,
    target_move: 'posted',
    monthly_comparison: false,
    type_balance: 'bg',
  };
  await go('Balance de Situación', 'accounting/report-balance-sheet');
  await tap('Mostrar columnas debe/haber');
  assert.equal(await download(), name('Balance general'));
  await assertCreated({ ...statement, debit_credit: true });
  await back('accounting/reports');

  await go('Ganancias y Pérdidas', 'accounting/report-profit-and-loss');
  await tap('Comparación mensual');
  assert.equal(await download(), name('Pérdidas y ganancias'));
  await assertCreated({ ...statement, account_report_id: 1, monthly_comparison: true, type_balance: 'pyg' });
  await back('accounting/reports');

  await go('Informe Financiero', 'accounting/report-financial');
  // The record is emptied so that the count of creates below covers this form alone.
  await app.forgetRequests();
  await confirm();
  await tap('Todos los asientos');
  await choose('account_report_id', 'Gastos por temporada');
  assert.equal(await download(), name('Gastos por temporada, con año anterior & variación (%)'));
  // Two confirmations were made, the first without a report chosen. A single create shows that the
  // first one stopped in the form.
  assert.equal((await calls(app, 'create')).length, 1, 'nothing was sent without a definition');
  await assertCreated({ ...statement, account_report_id: 10, target_move: 'all' });
  assert.deepEqual((await lastArgs(app, 'check_report'))[1], { uid: 2 });
  assert.deepEqual((await lastArgs(app, 'read'))[1], ['filename', 'display_name']);
  await choose('account_report_id', 'Local #2');
  // No file's name may hold a colon or a slash.
  assert.equal(await download(), name('Local #2_ arriendo - servicios'));
  // The address keeps the name as it is, percent-encoded: %23 is the hash, %3A the colon and %2F
  // the slash. Unencoded, the hash would end the path and the slash would split it.
  assert.ok((await app.requests()).some(({ path }) => path.includes('/file/Local%20%232%3A%20arriendo%20%2F%20')));

  // A return from a screen that opened over it leaves the form as it is; from the menu it starts afresh.
  await page.locator('app-accounting-dashboard a').first().dispatchEvent('click');
  await shown('accounting/sales');
  await back('accounting/report-financial');
  await screen.getByText('Local #2').waitFor();
  await app.open('/app/accounting/reports');
  await shown('accounting/reports');
  await go('Informe Financiero', 'accounting/report-financial');
  // The form is new again: the choice of posted entries is back, and neither the chosen report nor
  // a notice of unsaved changes is left.
  assert.ok(await screen.getByLabel('Todos los asientos validados').isChecked());
  for (const words of ['Local #2', 'sin guardar']) assert.equal(await screen.getByText(words).count(), 0);
});

// At both moments the day in UTC differs from the local one: 21:00 at -05:00 is 02:00 on the 21st,
// and 07:00 at +08:00 is 23:00 on the 19th. A day taken from UTC would be wrong in either case.
for (const [timezone, time] of [
  ['America/Guayaquil', '2026-11-20T21:00:00-05:00'],
  ['Asia/Taipei', '2026-11-20T07:00:00+08:00'],
]) {
  test(`the day sent is the day shown at ${time}`, async (t) => {
    const { app, screen, download } = await openAccounting(t, { timezone, time });
    await app.open('/app/accounting/report-trial-balance');
    await download();
    // The day shows twice, as the start and as the end of the period.
    assert.equal(await screen.getByText('20/11/2026').count(), 2);
    const { date_from, date_to } = await created(app);
    assert.deepEqual([date_from, date_to], [noon('2026-11-20'), noon('2026-11-20')]);
  });
}

test('a download that fails at any step says so and keeps the form; a slow one is waited for, once', async (t) => {
  const { app, page, screen, tap, confirm, closeDialog, download, arrival } = await openAccounting(t);
  let files = 0;
  page.on('download', () => files++);
  await app.open('/app/accounting/report-trial-balance');
  await tap('Todos los asientos');

  // One failure for each of the first three steps, in the order in which they run. The fourth, the
  // file itself, is held unanswered further down.
  const failures: [match: string, how: string, words: string][] = [
    [`${TRIAL}.create`, 'false', NO_LINE],
    [`${TRIAL}.check_report`, 'error', 'Failed by a test'],
    ['base.file.report.read', '500', NO_LINE],
  ];
  for (const [match, how, words] of failures) {
    await app.server('fail', { match, how });
    await confirm();
    await closeDialog(words);
  }
  // Of three attempts the first ended at the create, so only the second and the third came as far
  // as the check.
  assert.equal((await calls(app, 'check_report')).length, 2, 'nothing is checked without a wizard');
  const unanswered = await hold(page, '/web/content/');
  await confirm();
  await unanswered.asked();
  // Five minutes without an answer are enough for the app to give up. The page's clock is moved
  // on, so the test itself doesn't wait that long.
  await minutesPass(page, 5);
  await closeDialog(NO_LINE);
  assert.ok(await screen.getByLabel('Todos los asientos', { exact: true }).isChecked());
  assert.equal(files, 0);
  await download();

  await app.forgetRequests();
  const steps = [];
  // All four holds must be in place before the confirmation, since each request follows from the
  // answer to the one before.
  for (const text of ['"create"', 'check_report', '"filename"', '/web/content/']) steps.push(await hold(page, text));
  await confirm();
  await uncover(page);
  // The button stays disabled while a download is under way, so a second one can't be started.
  assert.ok(await screen.getByText('Descargar Reporte').isDisabled());
  for (const step of steps) {
    await step.asked();
    // Four minutes for each of four steps make sixteen in all, far beyond the five that ended the
    // attempt above. The patience therefore counts for each request and not for the whole
    // download.
    await minutesPass(page, 4);
    // Releasing the last step brings the file, so that release runs inside the wait for the
    // download.
    await (step === steps.at(-1) ? arrival(step.release) : step.release());
  }
  assert.equal((await calls(app, 'create')).length, 1);
});

test('the ledger is not sent without its journals', async (t) => {
  const { app, page, screen, confirm, closeDialog, arrival } = await openAccounting(t);
  await app.server('fail', { match: 'account.journal.read', how: '500', times: 2 });
  await app.open('/app/accounting/report-general-ledger');
  await closeDialog(NO_LINE);
  await confirm();
  await closeDialog(NO_LINE);
  await overlayIsGone(page);

  const defaults = await hold(page, 'default_get');
  await screen.getByText('Reintentar').tap();
  await uncover(page);
  // The confirmation comes while the defaults are still held back. The form is then left and
  // returned to, and the download must still start once they arrive, and only once.
  await confirm();
  await uncover(page);
  await app.open('/app/wall/wall-list');
  await page.goBack();
  // This answer is made up in place of the server's, so journals 3 and 12 in the create can have
  // come from nowhere else.
  await arrival(() =>
    defaults.release((route) => route.fulfill({ json: { jsonrpc: '2.0', result: { journal_ids: [3, 12] } } })),
  );
  assert.equal((await calls(app, 'create')).length, 1);
  assert.deepEqual((await created(app))['journal_ids'], [[6, false, [3, 12]]]);
});

test('who does not keep the books is told so', async (t) => {
  // This user gets as far as the confirmation; the refusal shows up only after it.
  const { app, confirm, closeDialog } = await openAccounting(t, { user: 'luis' });
  await app.open('/app/accounting/report-balance-sheet');
  await confirm();
  await closeDialog('no tiene acceso');
});
