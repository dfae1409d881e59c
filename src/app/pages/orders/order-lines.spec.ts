import { TestBed } from '@angular/core/testing';
import { OdooProvider } from '@core/server/odoo.provider';
import type { IdNamePair } from '@core/server/types';
import { CrmDataService } from '@data/erp/crm-data.service';
import type { OrderLine } from '@data/erp/orders.models';
import { LineEditor } from '@ui/records/lines/line-editor';
import { describe, expect, it, vi } from 'vitest';
import { injectLineTable, purchaseLines, saleLines } from './order-lines';

const saved: OrderLine = {
  id: 7,
  name: 'Rope',
  product_id: [1, 'Rope'],
  product_uom_qty: 3,
  price_unit: 2,
  tax_id: [[40, 'Old VAT']],
  price_subtotal: 6,
};

/** An editor in an order of these terms, whose server answers every onchange with these values. */
function editorOf(kind: typeof saleLines, value: object = {}) {
  const odoo = {
    callPlain: vi.fn(async () => ({ value })),
    call: async () => [],
    getContext: () => ({ lang: 'es_ES' }),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: OdooProvider, useValue: odoo },
      { provide: CrmDataService, useValue: {} },
    ],
  });
  const order = {
    settled: async () => ({ partner_id: [9, 'Ana'] as IdNamePair, pricelist_id: [2, 'Wholesale'] as IdNamePair }),
  };
  const table = TestBed.runInInjectionContext(() => injectLineTable(kind, () => order));
  const editor = new LineEditor<OrderLine>(table, { odoo } as never);
  const sent = async () => {
    const isTaken = await editor.finish();
    return isTaken ? { price_unit: undefined, ...editor.commands()![0]![2] } : editor.form.hintOf('price_unit');
  };
  return { editor, odoo, sent };
}

describe('a chosen product', () => {
  const named = { name: 'Sail', product_uom: [2, 'Dozen'] };
  const untaxed = { name: 'Sail', product_id: 2, tax_id: [[6, false, []]] };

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
    const { editor, sent } = editorOf(kind, { ...named, ...given });
    if (line) editor.open(saved);
    else editor.add();
    editor.form.change('product_id', [2, 'Sail']);
    expect(await sent()).toEqual(typeof expected === 'string' ? expected : expect.objectContaining(expected));
  });

  it("is asked for with the order's customer and price list, and the quantity", async () => {
    const { editor, odoo, sent } = editorOf(saleLines, named);
    editor.open(saved);
    editor.form.change('product_id', [2, 'Sail']);
    await sent();
    expect(odoo.callPlain).toHaveBeenCalledWith('sale.order.line', 'onchange', [
      [7],
      expect.objectContaining({ product_uom_qty: 3, order_id: { partner_id: 9, pricelist_id: 2 } }),
      'product_id',
      expect.anything(),
      { lang: 'es_ES', field_parent: 'order_id' },
    ]);
  });
});

it.each([
  ['product_uom_qty', undefined],
  ['price_unit', undefined],
  ['discount', undefined],
  ['name', 6],
] as const)('after a change of %s the subtotal is %s', async (field, subtotal) => {
  const { editor } = editorOf(saleLines);
  editor.open(saved);
  editor.form.change(field, 5);
  await editor.finish();
  expect(editor.rows()[0]!.price_subtotal).toBe(subtotal);
});

it.each([
  [2, -1, 'FORM_ERROR_BELOW_ZERO'],
  [2, 'x', 'FORM_ERROR_NO_NUMBER'],
  [2, 0, undefined],
  [-5, -5, undefined],
])('a price of %s that becomes %s has the hint %s', async (price_unit, typed, hint) => {
  const { editor } = editorOf(saleLines);
  editor.open({ ...saved, price_unit });
  editor.form.change('price_unit', typed);
  expect([await editor.finish(), editor.form.hintOf('price_unit')]).toEqual([!hint, hint]);
});
