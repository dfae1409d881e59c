/*
 * Tries the journal entries and their printed voucher over HTTP: posting, cancelling, the
 * refusals, the removal of lines and the layout of the PDF. The tests share one server and the
 * session of `demo`, who keeps the books, and ask for a reset before each test. `add` makes an
 * entry, `press` calls a button on it as a form would, and `read` fetches the fields that the
 * buttons change.
 */
import assert from 'node:assert/strict';
import { after, before, beforeEach, describe, test } from 'node:test';
import { startServer, type RunningServer } from '../../app.ts';
import { Client } from '../../http/client.ts';
import type { Value, Values } from '../../orm/values.ts';

let server: RunningServer;
let demo: Client;

before(async () => {
  server = await startServer({ testing: true });
  demo = await Client.of(server.url, 'demo');
});
after(() => server.close());
beforeEach(() => demo.form('/test/reset'));

const GENERAL = 3;
/**
 * A journal without `update_posted`, so its posted entries can't be cancelled.
 */
const CLOSED = 8;
/**
 * A line in the form that a one2many field takes: 0 says that the record is to be created, and the
 * values come third.
 */
const line = (debit: number, credit: number): Value => [0, 'new', { name: 'Flour', account_id: 1, debit, credit }];
/**
 * Balanced unless told otherwise, 5 against 5. The given values are spread last, so a case can
 * replace the lines, the journal or the state.
 */
const add = (values: Values): Promise<Value> =>
  demo.call('account.move', 'create', [{ journal_id: GENERAL, line_ids: [line(5, 0), line(0, 5)], ...values }]);
const read = async (id: Value): Promise<Values> =>
  ((await demo.call('account.move', 'read', [[id], ['name', 'state', 'no_comp', 'amount']])) as Values[])[0];
const press = (method: string, id: Value): Promise<Value> =>
  demo.rpc('/web/dataset/call_button', {
    model: 'account.move',
    method,
    domain_id: null,
    context_id: 2,
    args: [[id], { uid: 2, lang: 'en_US' }],
  });

test('an entry is posted under the next number, taken back and posted again under the same', async () => {
  const id = await add({});
  // A draft has no number yet, only the initial "/"; the amount is the sum of the debits, 5 + 0.
  assert.deepEqual(await read(id), { id, name: '/', state: 'draft', no_comp: false, amount: 5 });
  await press('post', id);
  const posted = await read(id);
  assert.equal(posted['state'], 'posted');
  assert.match(`${String(posted['name'])} ${String(posted['no_comp'])}`, /^VAR\/\d{5} CD-\d{6}$/);
  await press('button_cancel', id);
  assert.equal((await read(id))['state'], 'draft');
  await press('post', id);
  // Compares the whole record, so a second posting that took new numbers would fail.
  assert.deepEqual(await read(id), posted);
});

describe('an entry is refused', () => {
  // Each case starts from the balanced draft and changes just what its refusal needs; the one with
  // nothing to cancel changes nothing, as a draft is enough. The words are matched in English, the
  // language of `demo`.
  const cases: [why: string, method: string, values: Values, words: RegExp][] = [
    ['when it was posted already', 'post', { state: 'posted' }, /not accounted/],
    ['without lines', 'post', { line_ids: [] }, /no journal items/],
    ['when it does not add up', 'post', { line_ids: [line(5, 0), line(0, 4)] }, /not the same/],
    ['when there is nothing to cancel', 'button_cancel', {}, /only an accounted entry/],
    ['when its journal is closed', 'button_cancel', { state: 'posted', journal_id: CLOSED }, /does not allow/],
  ];
  for (const [why, method, values, words] of cases) {
    test(why, async () => {
      const id = await add(values);
      const before = await read(id);
      await assert.rejects(press(method, id), words);
      // A refusal must leave no trace: neither the state nor a number may have changed.
      assert.deepEqual(await read(id), before);
    });
  }
});

test('copies of an entry have its lines, which go with it', async () => {
  await demo.form('/test/many', { model: 'account.move', count: 200 });
  const found = (await demo.call('account.move', 'search_read', [[['id', '>', 100]], ['amount']])) as Values[];
  // Takes an entry with an amount, for it has lines to lose. If none is found, id 0 has no lines
  // and the next check fails.
  const id = found.find(({ amount }) => amount)?.['id'] ?? 0;
  const lines = (): Promise<Value> => demo.call('account.move.line', 'search_count', [[['move_id', '=', id]]]);
  assert.ok(Number(await lines()) > 1);
  await demo.call('account.move', 'unlink', [[id]]);
  assert.equal(await lines(), 0);
});

describe('the voucher of', () => {
  const print = async (id: Value, login = 'demo'): Promise<{ status: number; type: string; text: string }> => {
    const { session } = await Client.of(server.url, login);
    const path = `/report/pdf/multi_l10n_base.multi_account_move_report/${String(id)}`;
    const reply = await fetch(server.url + path, { headers: { 'X-Openerp-Session-Id': session } });
    // Latin-1 gives one character for each byte, so the byte offsets in the PDF can be used as
    // positions in this string.
    const text = Buffer.from(await reply.arrayBuffer()).toString('latin1');
    return { status: reply.status, type: reply.headers.get('content-type') ?? '', text };
  };
  const hex = (text: string): string => Buffer.from(text, 'latin1').toString('hex');

  test('an entry is a PDF with all its lines, whose parts are where it says', async () => {
    // 80 lines are more than one page holds. They have debits only, which a draft may, since the
    // balance is checked on posting.
    const lines = Array.from({ length: 80 }, (_, index) => [0, 'new', { name: `Ñandú (${index})`, debit: 1 }]);
    const { type, text } = await print(await add({ ref: '发票 & 7', line_ids: lines }));
    assert.equal(type, 'application/pdf');
    for (let index = 0; index < 80; index++) assert.ok(text.includes(hex(`Ñandú (${index})`)), `line ${index}`);
    assert.ok(text.includes('53d17968'), 'other scripts');
    // The slash after `Page` keeps the parent node `/Type/Pages` out of the count.
    assert.equal(text.match(/\/Type\/Page\//g)?.length, 3);
    const table = Number(/startxref\n(\d+)/.exec(text)?.[1]);
    // The cross-reference table gives each object in use a row of ten digits for its offset, five
    // for its generation, and an `n`. The free row at the top ends in `f` and is passed over, so
    // the first place belongs to object 1.
    const places = [...text.slice(table).matchAll(/^(\d{10}) 00000 n/gm)].map(([, place]) => Number(place));
    assert.ok(places.length > 10 && places.every((place, index) => text.startsWith(`${index + 1} 0 obj`, place)));
  });

  test('no entry is a page that says so', async () => {
    // An id that isn't there and one that isn't a number get the same kind of answer.
    for (const id of ['999999', 'x']) assert.match((await print(id)).type, /^text\/html/);
  });

  test("others' books is refused", async () => {
    assert.equal((await print(1, 'luis')).status, 403);
  });
});
