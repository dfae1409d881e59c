/*
 * Tests the accounting reports from outside: a real server is started once, its data is reset
 * before each test, and clients create wizards, press their button and download the PDF. The
 * helper produce goes from a wizard's values to the id of the file, and report turns that file
 * back into lines of text, which the tests compare. Most amounts come from bookQuarter, whose
 * entries lie in early 2001 and partly just outside the period. The tests share the server and the
 * client demo, so they depend on the reset for a known state.
 */
import assert from 'node:assert/strict';
import { after, before, beforeEach, describe, test } from 'node:test';
import { startServer, type RunningServer } from '../../../app.ts';
import { Client } from '../../../http/client.ts';
import type { Value, Values } from '../../../orm/values.ts';

let server: RunningServer;
let demo: Client;

// The client can only log in once the server has told its url, so the two steps stay in this
// order.
before(async () => {
  server = await startServer({ testing: true });
  demo = await Client.of(server.url, 'demo');
});
after(() => server.close());
// Undoes what the test before has booked; otherwise its entries in the same period would change
// the totals.
beforeEach(() => demo.form('/test/reset'));

const [STATEMENT, LEDGER, TRIAL] = ['accounting.report', 'account.report.general.ledger', 'account.balance.report'];
/**
 * Ids of accounts in the sample data that the server starts with. The tests fail if those records
 * get other ids.
 */
const [CASH, BANK, SUPPLIERS, CAPITAL, SALES, RENT] = [1, 3, 16, 22, 23, 29];
const [GENERAL, TILL] = [3, 12];
/** Long before the sample data. */
const PERIOD = { date_from: '2001-02-01T12:00:00.000Z', date_to: '2001-03-31T12:00:00.000Z' };

/**
 * Books one debit and one credit of the same amount, so the entry balances. `more` comes after the
 * defaults and can replace the journal, the state or add a company, but line_ids comes last and
 * stays. The result is the new entry's id, which can be posted later.
 */
const book = (date: string, debited: number, credited: number, amount: number, more: Values = {}): Promise<Value> =>
  demo.call('account.move', 'create', [
    {
      date,
      journal_id: GENERAL,
      state: 'posted',
      ...more,
      line_ids: [
        [0, false, { account_id: debited, debit: amount }],
        [0, false, { account_id: credited, credit: amount }],
      ],
    },
  ]);

/**
 * Two entries lie before the period, three in it, of which two fall on its first and last day, one
 * comes a day after it, and one belongs to company 1. The last two must not show up in demo's
 * reports, which is why their amounts, 7 and 9, are so easy to spot in a total.
 */
async function bookQuarter(): Promise<void> {
  await book('2001-01-02', BANK, CAPITAL, 1000);
  await book('2001-01-31', BANK, SALES, 50);
  await book('2001-02-01', CASH, SALES, 300);
  await book('2001-03-05', RENT, SUPPLIERS, 120);
  await book('2001-03-31', BANK, CASH, 300, { journal_id: TILL });
  await book('2001-04-01', CASH, SALES, 7);
  await book('2001-03-01', CASH, SALES, 9, { company_id: 1 });
}

/**
 * Calls a method as a button of the web client does: a list of ids, then a context with the
 * language. Passing another client presses the button as that user.
 */
const press = (model: string, method: string, id: Value, lang = 'en_US', client = demo): Promise<Value> =>
  client.rpc('/web/dataset/call_button', { model, method, domain_id: null, args: [[id], { lang }] });

async function produce(model: string, values: Values, lang?: string): Promise<Value> {
  const wizard = await demo.call(model, 'create', [{ ...PERIOD, ...values }]);
  // The button answers with an action, whose res_id is the stored file.
  return ((await press(model, 'check_report', wizard, lang)) as Values)['res_id'];
}

/**
 * The name at the end of the path is arbitrary, since the route finds the file by its id alone.
 * The session header decides whose rights apply.
 */
const fetchFile = (id: Value, { session } = demo): Promise<Response> =>
  fetch(`${server.url}/web/content/base.file.report/${String(id)}/file/a.pdf`, {
    headers: { 'X-Openerp-Session-Id': session },
  });

/** The lines of a report's document, their texts parted by "|". */
async function report(model: string, values: Values = {}, lang?: string): Promise<string[]> {
  const file = await (await fetchFile(await produce(model, values, lang))).text();
  // Undoes what the PDF writer does: font 2 holds big-endian UTF-16, which has to be swapped
  // before Buffer can read it, and the others hold one byte a letter.
  const decoded = ([, font, hex]: RegExpExecArray): string =>
    font === '2' ? Buffer.from(hex, 'hex').swap16().toString('utf16le') : Buffer.from(hex, 'hex').toString('latin1');
  // Heights repeat on each page, so pages are split first; grouped over the whole file, lines of
  // different pages would run together.
  return file.split('endstream').flatMap((page) => {
    // The number right before Td is the height, so the texts of one table row share a key. The
    // groups keep the order in which the texts were drawn.
    const lines = Map.groupBy(page.matchAll(/([\d.]+) Td (.*) ET/g), ([, y]) => y);
    // A text that mixes western and other letters is written in several parts, one for each change
    // of font.
    const textOf = ([, , shown]: RegExpExecArray): string =>
      [...shown.matchAll(/F(\d) \d+ Tf<(\w+)>/g)].map(decoded).join('');
    return [...lines.values()].map((texts) => texts.map(textOf).join('|'));
  });
}

const starting = (lines: string[], start: RegExp): string[] => lines.filter((line) => start.test(line));

test('a draft counts among all entries, and once posted among the posted ones', async () => {
  await book('2001-02-10', CASH, SALES, 10);
  const draft = await book('2001-02-11', CASH, SALES, 5, { state: 'draft' });
  const totals = async (target_move: string) => starting(await report(TRIAL, { target_move }), /^Total/);
  assert.deepEqual(await totals('posted'), ['Total|10.00|10.00|0.00']);
  assert.deepEqual(await totals('all'), ['Total|15.00|15.00|0.00']);
  await press('account.move', 'post', draft);
  // Each call gives a list with one line, so the flattened pair is compared with two equal lines.
  assert.deepEqual([await totals('posted'), await totals('all')].flat(), Array(2).fill('Total|15.00|15.00|0.00'));
});

test('the trial balance holds the accounts that were asked for', async () => {
  await bookQuarter();
  const accounts = async (display_account: string) =>
    starting(await report(TRIAL, { display_account }), /^1\.1\.01\.0/);
  const cash = '1.1.01.01 Caja general|300.00|300.00|0.00';
  // The till took in 300 and gave out 300, so its balance is 0. The second account has never moved
  // and appears only among all.
  assert.deepEqual(await accounts('not_zero'), []);
  assert.deepEqual(await accounts('movement'), [cash]);
  assert.deepEqual(await accounts('all'), [cash, '1.1.01.02 Caja chica de la panadería|0.00|0.00|0.00']);
});

test('the balance sheet balances with the result that profit and loss tells, also month by month', async () => {
  await bookQuarter();
  const sheet = await report(STATEMENT, { account_report_id: 4, monthly_comparison: true });
  // Assets are 1,000 + 50 + 300 in the bank and 0 in cash. The other side is capital 1,000,
  // suppliers 120, earlier results 50 and the period's 300 - 120 = 180. By month the sheet shows
  // what stands at the end of each, so February's result is 300 and March's 180.
  assert.deepEqual(starting(sheet, /^(Assets|Earlier|Result|Total)/), [
    'Assets|1,350.00',
    'Earlier results|50.00',
    'Result of the period|180.00',
    'Total of liabilities, equity and results|1,350.00',
    'Assets|1,350.00|1,350.00',
    'Earlier results|50.00|50.00',
    'Result of the period|300.00|180.00',
    'Total of liabilities, equity and results|1,350.00|1,350.00',
  ]);
  const profit = await report(STATEMENT, { account_report_id: 1, debit_credit: true, monthly_comparison: true });
  // Here a month shows only its own movements: 300 of sales in February, -120 for the rent in
  // March. Together they make the 180 above.
  assert.deepEqual(starting(profit, /^(Expenses|Result|Monthly comparison\|Feb)/), [
    'Expenses|120.00|0.00|120.00',
    'Result of the period|120.00|300.00|180.00',
    'Monthly comparison|Feb 2001|Mar 2001',
    'Expenses|0.00|120.00',
    'Result of the period|300.00|-120.00',
  ]);
});

for (const target_move of ['posted', 'all']) {
  test(`the sample books balance over ${target_move} entries`, async () => {
    const always = { date_to: '2070-12-31', target_move };
    // The \1 demands that credit equals debit. At least nine signs, as in 10,000.00, keep an empty
    // report with 0.00 from passing.
    assert.match(starting(await report(TRIAL, always), /^Total/)[0], /^Total\|([\d,.]{9,})\|\1\|0\.00$/);
    const sheet = await report(STATEMENT, { ...always, account_report_id: 4 });
    const [assets, funds] = starting(sheet, /^(Assets|Total)/).map((line) => line.split('|')[1]);
    assert.equal(assets, funds);
  });
}

test('a report that counts a lopsided draft names it', async () => {
  const line_ids = [[0, false, { account_id: CASH, debit: 3 }]];
  // No state is given, so the entry stays a draft, and it has a name, which the note shows instead
  // of its id.
  await demo.call('account.move', 'create', [{ name: 'Half done', date: '2001-02-10', journal_id: GENERAL, line_ids }]);
  assert.match((await report(TRIAL, { target_move: 'all' })).join(), /not the same: Half done/);
});

test('the ledger lists the chosen journals in the chosen order, with a running balance', async () => {
  await bookQuarter();
  // Cash has the lowest code, so the first two dated rows are its own. The entry's cell holds an
  // id that the test can't foresee and is cut out.
  const cash = async (values: Values) =>
    starting(await report(LEDGER, values), /^\d\d\//)
      .slice(0, 2)
      .map((line) => line.replace(/\|\*\d+/, ''));
  assert.deepEqual(await cash({ sortby: 'sort_date' }), [
    '01/02/2001|VAR|300.00|0.00|300.00',
    '31/03/2001|CAJ|0.00|300.00|0.00',
  ]);
  // CAJ sorts before VAR, so the payment of March comes first and takes the balance below 0 until
  // the sale makes up for it.
  assert.deepEqual(await cash({ sortby: 'sort_journal_partner' }), [
    '31/03/2001|CAJ|0.00|300.00|-300.00',
    '01/02/2001|VAR|300.00|0.00|0.00',
  ]);
  // Replaces the default, all journals of the company, with the till alone, so only the transfer
  // of 300 is left.
  const till = await report(LEDGER, { journal_ids: [[6, false, [TILL]]] });
  assert.deepEqual(starting(till, /^(Journals|Total)/), ['Journals|Caja (CAJ)', 'Total|300.00|300.00|0.00']);
});

test("an empty period says so, in the user's language", async () => {
  assert.ok((await report(LEDGER, {}, 'es_ES')).includes('No hay movimientos en este período.'));
  // The Chinese note also takes the two-byte path through the PDF and back.
  assert.ok((await report(STATEMENT, { account_report_id: 8 }, 'zh_TW')).includes('本期間沒有發生額。'));
});

describe('a wizard is refused', () => {
  const cases: [why: string, model: string, values: Values, words: RegExp][] = [
    ['with an end before its start', TRIAL, { date_to: '2001-01-31T12:00:00.000Z' }, /before the start/],
    ['without journals', LEDGER, { journal_ids: [[6, false, []]] }, /at least one journal/],
    ['for a definition that does not exist', STATEMENT, { account_report_id: 999 }, /account_report_id/],
  ];
  for (const [why, model, values, words] of cases) {
    // The refusal must come when the wizard is created, before any button is pressed.
    test(why, () => assert.rejects(demo.call(model, 'create', [{ ...PERIOD, ...values }], { lang: 'en_US' }), words));
  }
});

test("reports are for who keeps the books, and a file is its creator's alone", async () => {
  const luis = await Client.of(server.url, 'luis');
  const refused = /not allowed/;
  const call = (model: string, method: string, args: Value[]) => luis.call(model, method, args, { lang: 'en_US' });
  await assert.rejects(call(LEDGER, 'default_get', [['journal_ids']]), refused);
  await assert.rejects(call(TRIAL, 'create', [PERIOD]), refused);
  // The wizard is demo's and valid, so what is refused here is luis himself.
  await assert.rejects(
    press(TRIAL, 'check_report', await demo.call(TRIAL, 'create', [PERIOD]), 'en_US', luis),
    refused,
  );
  const file = await produce(TRIAL, {});
  await assert.rejects(call('base.file.report', 'read', [[file], ['filename']]), refused);
  // The file exists, but to another user it answers like one that doesn't.
  assert.equal((await fetchFile(file, luis)).status, 404);
});
