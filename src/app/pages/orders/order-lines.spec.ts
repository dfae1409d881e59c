/*
 * Tests how order lines are priced, checked and turned into commands when a product, a quantity or
 * the partner changes. Most tests get an editor from editorOf, whose fake server answers onchange
 * with fixed values. They change fields of the form, close the line with take or finish, and then
 * look at the rows, the commands, the hints or the recorded questions. Where the order of answers
 * matters, a test replaces single answers or runs fake timers.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { OdooProvider } from '@core/server/odoo.provider';
import type { IdNamePair } from '@core/server/types';
import { LocalConfigProvider } from '@core/settings/local-config.provider';
import { CrmDataService } from '@data/erp/crm-data.service';
import type { OrderLine } from '@data/erp/orders.models';
import { purchaseorderlineModel } from '@data/erp/purchase-orders.models';
import { saleorderlineModel } from '@data/erp/sale-orders.models';
import { LineEditor } from '@ui/records/lines/line-editor';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { settled } from '../../../testing/asked-server';
import { injectLineTable, partnerRules, purchaseLines, saleLines } from './order-lines';

/**
 * The starting point for most cases: 3 pieces at 2 make the subtotal of 6, so these numbers in an
 * expectation mean that the line kept its own.
 */
const saved: OrderLine = {
  id: 7,
  name: 'Rope',
  product_id: [1, 'Rope'],
  product_uom_qty: 3,
  price_unit: 2,
  tax_id: [[40, 'Old VAT']],
  price_subtotal: 6,
};

/** The order's time. In Guayaquil that is still the old year. */
const NEW_YEAR = '2026-01-01 02:00:00';

/**
 * Names the first three arguments; the real call passes two more, which the test of the order's
 * terms looks at.
 */
type OnchangeArgs = [ids: unknown, values: Partial<Record<keyof OrderLine, unknown>>, field: string];

// The time zone is set through the environment and would otherwise leak into the tests that
// follow.
afterEach(() => vi.unstubAllEnvs());

/**
 * An editor in an order of these terms with one saved line, whose server answers every onchange with these values. That
 * line has the server's `usual` price.
 */
async function editorOf(kind: typeof saleLines, value: object = {}, line = saved, usual: object = { price_unit: 2 }) {
  // An onchange for the saved product 1 with the price left false is taken as the question for its
  // usual price. Lines with product 2 therefore get `value`, even while they have no price yet.
  const isUsual = ([, values]: OnchangeArgs) => values.price_unit === false && values.product_id === 1;
  const odoo = {
    callPlain: vi.fn(async (...[, , args]: [string, string, OnchangeArgs]) => ({
      value: isUsual(args) ? usual : value,
    })),
    call: async () => [],
    getContext: () => ({ lang: 'es_ES' }),
    session: new AbortController().signal,
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: OdooProvider, useValue: odoo },
      {
        provide: CrmDataService,
        useValue: { getProductData: async () => [line], keepsPurchaseDiscount: async () => false },
      },
    ],
  });
  // The form holds a plain day here, while readValue below gives the full time of the order. The
  // tests of date_order depend on these two being different.
  const terms = {
    partner_id: [9, 'Ana'] as IdNamePair,
    pricelist_id: [2, 'Wholesale'] as IdNamePair,
    company_id: [3, 'Docks'] as IdNamePair,
    date_order: '2025-12-31',
  };
  const order = {
    settled: async () => terms,
    values: signal(terms),
    readValue: (name: string) => ({ ...terms, date_order: NEW_YEAR })[name],
  };
  const table = TestBed.runInInjectionContext(() => injectLineTable(kind, () => order));
  const editor = new LineEditor<OrderLine>(table, { odoo } as never);
  if (kind === saleLines) editor.fill([saved.id]);
  await editor.savedLines();
  const sent = async () => {
    const isTaken = await editor.finish();
    // The undefined price comes first, so a price in the command overwrites it. Without one the
    // key is still there, which objectContaining needs to match an expected undefined. A line that
    // is held back gives the hint of its price instead.
    return isTaken ? { price_unit: undefined, ...editor.commands()![0]![2] } : editor.form.hintOf('price_unit');
  };
  return { editor, odoo, sent };
}

describe('a chosen product', () => {
  const named = { name: 'Sail', product_uom: [2, 'Dozen'] };
  const untaxed = { name: 'Sail', product_id: 2, tax_id: [[6, false, []]] };

  // The columns are the kind of order, the line to open (undefined adds a new one), what the
  // server answers beside `named`, and the expected part of the command or the hint. In the first
  // case the tax commands [5] and [4, 3], which clear and then link 3, are sent as the single
  // replacement [6, false, [3]], so the old tax 40 is gone. A price of 0 counts as a price, but a
  // missing one does not.
  it.each<[string, typeof saleLines, object | undefined, object, unknown]>([
    [
      'brings its price, unit and taxes',
      saleLines,
      saved,
      { price_unit: 9, tax_id: [[5], [4, 3]] },
      { price_unit: 9, product_uom: 2, tax_id: [[6, false, [3]]] },
    ],
    [
      'may leave the price of a new sale line to the server',
      saleLines,
      undefined,
      {},
      { ...untaxed, price_unit: undefined },
    ],
    ['has to be priced on a saved line', saleLines, saved, {}, 'FORM_ERROR_NO_FIELD'],
    ['has to be priced on a purchase', purchaseLines, undefined, {}, 'FORM_ERROR_NO_FIELD'],
    ['may be free', purchaseLines, undefined, { price_unit: 0 }, { price_unit: 0 }],
    [
      'is counted in pieces where the server names no unit',
      saleLines,
      undefined,
      { product_uom: undefined },
      { product_uom: 1 },
    ],
  ])('%s', async (_, kind, line, given, expected) => {
    const { editor, sent } = await editorOf(kind, { ...named, ...given });
    if (line) editor.open(saved);
    else editor.add();
    editor.form.change('product_id', [2, 'Sail']);
    expect(await sent()).toEqual(typeof expected === 'string' ? expected : expect.objectContaining(expected));
  });

  it.each([
    ['its time', 'America/Guayaquil', NEW_YEAR],
    ['the midnight of a day that was picked', 'UTC', '2025-12-31 00:00:00'],
  ])("is asked for with the order's customer, company, price list and %s", async (_, timezone, date_order) => {
    // In Guayaquil, five hours behind UTC, 02:00 on 1 January is 21:00 on 31 December: the same
    // day as in the form, so the order's exact time is sent. In UTC that time falls on 1 January,
    // so the form's 31 December must have been picked and goes out as its midnight.
    vi.stubEnv('TZ', timezone);
    const { editor, odoo, sent } = await editorOf(saleLines, named);
    editor.open(saved);
    editor.form.change('product_id', [2, 'Sail']);
    await sent();
    // The pairs of the terms are reduced to their ids, and fiscal_position_id is false because the
    // terms have none.
    expect(odoo.callPlain).toHaveBeenCalledWith('sale.order.line', 'onchange', [
      [7],
      expect.objectContaining({
        product_uom_qty: 3,
        order_id: { partner_id: 9, company_id: 3, date_order, pricelist_id: 2, fiscal_position_id: false },
      }),
      'product_id',
      expect.anything(),
      { lang: 'es_ES', field_parent: 'order_id' },
    ]);
  });
});

// The third column lists what the row shows beside the quantity of 12. A typed price of 3 stays,
// and the answered discount of 50 is not applied to it: toEqual treats the missing discount as
// undefined.
it.each<[string, Partial<OrderLine>, object]>([
  ['brings its price', {}, { price_unit: 1, discount: 50, price_subtotal: 6 }],
  ['leaves a typed price, and takes nothing off it', { price_unit: 3 }, { price_unit: 3, price_subtotal: 6 }],
  ['leaves a typed discount', { discount: 5 }, { price_unit: 1, discount: 5, price_subtotal: 6 }],
])('another quantity %s, of which the server is asked once', async (_, typed, expected) => {
  vi.useFakeTimers();
  const { editor, odoo } = await editorOf(saleLines, { price_unit: 1, discount: 50, price_subtotal: 6 });
  editor.open(saved);
  for (const [name, value] of Object.entries(typed)) editor.form.change(name as keyof OrderLine, value);
  await editor.take();
  // What was typed before the line was closed is known when it is opened again.
  editor.open(editor.rows()[0]!);
  // Two quantities in a row, without a pause: the check of the questions below finds 12 but no 1.
  for (const quantity of [1, 12]) editor.form.change('product_uom_qty', quantity);
  const taken = editor.take();
  // The clock is moved while take is still pending. Awaiting take first would leave nobody to run
  // the timer it may be waiting for.
  await vi.runAllTimersAsync();
  await taken;
  vi.useRealTimers();
  const [{ product_uom_qty, price_unit, discount, price_subtotal }] = editor.rows() as [OrderLine];
  expect({ product_uom_qty, price_unit, discount, price_subtotal }).toEqual({ product_uom_qty: 12, ...expected });
  const asked = odoo.callPlain.mock.calls
    .map(([, , args]) => args)
    .filter(([, , field]) => field === 'product_uom_qty');
  // And of the former one, whose price may have been agreed.
  expect(asked.map(([, { product_uom_qty }]) => product_uom_qty)).toEqual([12, 3]);
});

const byTwelve = { product_uom_qty: 12 };
const sail = { product_id: [2, 'Sail'] as IdNamePair };
// The columns are the server's usual terms for the line, the change, the answer to it, and the
// expected price and discount. The saved line has price 2 and discount 15. A usual price of 3
// marks the 2 as agreed, so it stays although 1 is answered; a usual price of 2 lets it become 1.
// A discount of 15 that is also the usual one counts as the price list's own and gives way to 50,
// or to 0 on a product that has none.
it.each<[string, object, Partial<OrderLine>, object, unknown[]]>([
  ['an agreed price with its discount', { price_unit: 3 }, byTwelve, { price_unit: 1, discount: 50 }, [2, 15]],
  ['an agreed discount off the usual price', { price_unit: 2 }, byTwelve, { price_unit: 1, discount: 50 }, [1, 15]],
  ['no discount that the price list shows', { price_unit: 2, discount: 15 }, byTwelve, { discount: 50 }, [2, 50]],
  ['a price for which nobody told another', {}, byTwelve, { price_unit: 1 }, [2, 15]],
  ['an agreed discount on another product', { price_unit: 3 }, sail, { price_unit: 9 }, [9, 15]],
  ['none where the price list shows one', { price_unit: 3 }, sail, { price_unit: 9, discount: 10 }, [9, 10]],
  ['nor a shown one', { price_unit: 2, discount: 15 }, sail, { price_unit: 9 }, [9, 0]],
])('a saved line keeps %s', async (_, usual, change, told, expected) => {
  const { editor } = await editorOf(saleLines, { name: 'Sail', ...told }, { ...saved, discount: 15 }, usual);
  editor.open(editor.rows()[0]!);
  for (const [name, value] of Object.entries(change)) editor.form.change(name as keyof OrderLine, value);
  await editor.take();
  const [{ price_unit, discount }] = editor.rows() as [OrderLine];
  expect([price_unit, discount]).toEqual(expected);
});

// The usual terms equal the saved ones, price 2 and discount 15, so neither counts as agreed. An
// answer that changes one of the two makes the command carry both, even the one that kept its
// value; an answer with neither leaves the quantity alone in it.
it.each<[string, object, object]>([
  ['the price beside a discount that follows from it', { discount: 50 }, { price_unit: 2, discount: 50 }],
  ['the discount beside a price that does', { price_unit: 1 }, { price_unit: 1, discount: 15 }],
  ['neither where none does', {}, {}],
])('with a corrected quantity goes %s', async (_, told, expected) => {
  const usual = { price_unit: 2, discount: 15 };
  const { editor } = await editorOf(saleLines, told, { ...saved, discount: 15 }, usual);
  editor.open(editor.rows()[0]!);
  editor.form.change('product_uom_qty', 12);
  await editor.take();
  // The leading 1 is Odoo's command to update an existing line, here the one with id 7.
  expect(editor.commands()).toEqual([[1, 7, { id: 7, product_uom_qty: 12, ...expected }]]);
});

it('a quantity that is typed before the product has its answer is asked for with all that the product brings', async () => {
  vi.useFakeTimers();
  const { editor, odoo } = await editorOf(saleLines, { name: 'Sail', price_unit: 1, price_subtotal: 12 });
  let answerLate!: (reply: { value: object }) => void;
  // The first question gets a promise that the test settles itself, so its answer can arrive after
  // that of the second.
  odoo.callPlain.mockReturnValueOnce(new Promise((answer) => (answerLate = answer)));
  editor.add();
  editor.form.change('product_id', [2, 'Sail']);
  editor.form.change('product_uom_qty', 12);
  const taken = editor.take();
  await vi.runAllTimersAsync();
  // By now the timers have run and the second question is out. The name 'Late' and the price 9
  // belong to the outdated first one and must not reach the row.
  answerLate({ value: { name: 'Late', price_unit: 9 } });
  expect(await taken).toBe(true);
  vi.useRealTimers();
  expect(editor.rows().at(-1)).toMatchObject({ name: 'Sail', price_unit: 1, product_uom_qty: 12 });
  // The quantity leads to a second question under product_id, not product_uom_qty, because only
  // the product's question brings the name and the rest as well.
  expect(odoo.callPlain.mock.calls.map(([, , args]) => (args as unknown[])[2])).toEqual(['product_id', 'product_id']);
});

it('another partner prices also the line that is closed while others are priced', async () => {
  const { editor, odoo } = await editorOf(saleLines, { name: 'Sail', price_unit: 1, price_subtotal: 1 });
  const addLine = async () => {
    editor.add();
    editor.form.change('product_id', [2, 'Sail']);
    await editor.take();
  };
  await addLine();
  let answer!: (reply: { value: object }) => void;
  odoo.callPlain.mockResolvedValueOnce({ value: {} });
  // The second question of the repricing stays open until `answer` is called, which gives the test
  // time to close another line meanwhile.
  odoo.callPlain.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const { asks } = partnerRules(odoo as never, saleLines, () => editor);
  const told = asks!({ partner_id: [8, 'Eva'] }, { from: 'partner_id', isTyped: () => true, read: () => undefined });
  await settled();
  // Takes the ordinary answer, as the repricing has already used both single ones. Otherwise this
  // would wait for the open promise, which is answered only afterwards.
  await addLine();
  answer({ value: {} });
  const { order_line } = (await told) as unknown as { order_line: { id: number }[] };
  // Both ids are negative, unlike the saved 7: they are the lines added here, including the one
  // that was closed during the repricing.
  expect(order_line.map(({ id }) => id)).toEqual([-15, -16]);
});

it("the order's own partner, chosen again after another one, prices lines by the terms that the order has", async () => {
  const { editor, odoo } = await editorOf(saleLines, { name: 'Sail', price_unit: 1, price_subtotal: 1 });
  editor.add();
  editor.form.change('product_id', [2, 'Sail']);
  await editor.take();
  // Forgets the questions asked while the line was added but keeps the way the mock answers, so
  // the check below sees the partner's change alone.
  odoo.callPlain.mockClear();
  const { asks } = partnerRules(odoo as never, saleLines, () => editor);
  const order = { id: 5, partner_id: [9, 'Ana'] as IdNamePair, pricelist_id: [7, 'Own'] as IdNamePair };
  await asks!(order, { from: 'partner_id', isTyped: () => false, read: () => undefined });
  // Price list 7 comes from the order passed to asks, not the 2 of the editor's own terms; company
  // and date are false because that order has neither. Comparing the complete list of calls also
  // shows that there was a single question.
  expect(odoo.callPlain.mock.calls).toEqual([
    [
      'sale.order.line',
      'onchange',
      expect.arrayContaining([
        expect.objectContaining({
          order_id: { partner_id: 9, company_id: false, date_order: false, pricelist_id: 7, fiscal_position_id: false },
        }),
      ]),
    ],
  ]);
});

it.each([
  ['sale', saleLines, saleorderlineModel],
  ['purchase', purchaseLines, purchaseorderlineModel],
])('the line of a %s asks for nothing that would not be read back', async (_, kind, fields) => {
  const { editor } = await editorOf(kind);
  // A form field that the model's list lacks could be edited and sent, but would be absent when
  // the line is read again.
  expect(fields).toEqual(expect.arrayContaining(Object.keys(editor.form.fields)));
});

it.each([
  ['keeps one', { discount: { type: 'float' } }, true],
  ['is a standard one', {}, false],
])(
  "a purchase's line has a discount as its server %s, of which it is asked until it answers",
  async (_, fields, keeps) => {
    // The first call fails and the second answers. CrmDataService is not replaced here, unlike in
    // editorOf.
    const call = vi.fn().mockRejectedValueOnce(new Error()).mockResolvedValueOnce(fields);
    TestBed.configureTestingModule({
      providers: [
        { provide: OdooProvider, useValue: { call } },
        { provide: LocalConfigProvider, useValue: {} },
      ],
    });
    const shown = [];
    // The sale shows its discount without asking. The first purchase meets the failure and hides
    // it, the second asks again and gets the answer, and the third reuses that answer: four
    // tables, two calls.
    for (const kind of [saleLines, purchaseLines, purchaseLines, purchaseLines]) {
      const { form } = TestBed.runInInjectionContext(() => injectLineTable(kind, () => undefined as never));
      await settled();
      shown.push((form.discount!.shown as () => boolean)());
    }
    expect([shown, call.mock.calls.length]).toEqual([[true, false, keeps, keeps], 2]);
  },
);

it('an emptied price holds a new line back, until the next answer brings one', async () => {
  const { editor } = await editorOf(saleLines, { name: 'Sail', price_unit: 1, price_subtotal: 1 });
  editor.add();
  editor.form.change('product_id', [2, 'Sail']);
  // Waits for the product's answer, so that the price emptied next is the 1 it brought and no late
  // answer fills it again.
  await editor.form.settled();
  editor.form.change('price_unit', false);
  expect([await editor.take(), editor.form.hintOf('price_unit')]).toEqual([false, 'FORM_ERROR_NO_FIELD']);
  // The new quantity asks the server once more, and its answer sets the price back to 1, which
  // lets the line be taken.
  editor.form.change('product_uom_qty', 2);
  expect([await editor.take(), editor.rows().at(-1)!.price_unit]).toEqual([true, 1]);
});

it('a quantity for which nobody tells a price costs what the line did, and not what another quantity would', async () => {
  const { editor, odoo } = await editorOf(saleLines);
  editor.open(saved);
  for (const [quantity, value] of [
    [12, { price_unit: 1, price_subtotal: 12 }],
    [13, {}],
  ] as const) {
    // Goes to the next question, the one about the new quantity; further ones get the default
    // answers of editorOf.
    odoo.callPlain.mockResolvedValueOnce({ value });
    editor.form.change('product_uom_qty', quantity);
    await editor.form.settled();
  }
  // The answer for 12 had set the price to 1. For 13 no price is told, so it falls back to the
  // line's own 2, and the subtotal is left undefined because neither 6 nor 12 would fit.
  expect(editor.form.values()).toMatchObject({ price_unit: 2, price_subtotal: undefined });
});

// A changed price or discount takes the answered subtotal of 15 but not the answered price of 99.
// A changed name leaves the subtotal at 6. In all three cases the command holds the changed field
// and no subtotal.
it.each([
  ['price_unit', 15],
  ['discount', 15],
  ['name', 6],
] as const)('after a change of %s the subtotal is %s, which is not saved', async (field, subtotal) => {
  const { editor } = await editorOf(saleLines, { price_unit: 99, price_subtotal: 15 });
  editor.open(saved);
  editor.form.change(field, 5);
  await editor.finish();
  await settled();
  expect(editor.rows()[0]!.price_subtotal).toBe(subtotal);
  expect(editor.commands()).toEqual([[1, 7, { id: 7, [field]: 5 }]]);
});

// Emptied is not the same as zero: false is refused for the quantity while 0 passes. A discount
// may reach 100 but not 101, and a line that already has -5 may keep it.
it.each([
  ['price_unit', 2, -1, undefined],
  ['price_unit', 2, 'x', 'FORM_ERROR_NO_NUMBER'],
  ['price_unit', 2, 0, undefined],
  ['product_uom_qty', 2, false, 'FORM_ERROR_NO_FIELD'],
  ['product_uom_qty', 2, 0, undefined],
  ['discount', 0, 101, 'FORM_ERROR_NO_PERCENT'],
  ['discount', 0, 100, undefined],
  ['discount', -5, -5, undefined],
] as const)('a %s of %s that becomes %s has the hint %s', async (field, before, typed, hint) => {
  const { editor } = await editorOf(saleLines, {}, { ...saved, [field]: before });
  editor.open(editor.rows()[0]!);
  editor.form.change(field, typed);
  // The line is taken exactly when there is no hint, so one column of the table gives both
  // results.
  expect([await editor.take(), editor.form.hintOf(field)]).toEqual([!hint, hint]);
});

// The answer names no price for the new product, and such a line is held back until one is typed.
// The 2 equals the saved price, yet it has to count as typed and not as unchanged.
it('a price that was emptied before another product was chosen may be the former one', async () => {
  const { editor } = await editorOf(saleLines, { name: 'Sail' });
  editor.open(saved);
  editor.form.change('price_unit', false);
  editor.form.change('product_id', [2, 'Sail']);
  await editor.form.settled();
  editor.form.change('price_unit', saved.price_unit);
  expect(await editor.take()).toBe(true);
  expect(editor.rows()[0]!.price_unit).toBe(2);
});
