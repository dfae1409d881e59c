import { TestBed } from '@angular/core/testing';
import { OdooProvider } from '@core/server/odoo.provider';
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

/** An editor whose server answers every onchange with these values. */
function editorOf(kind: typeof saleLines, value: object = {}) {
  const odoo = { callPlain: vi.fn(async () => ({ value })), call: async () => [], getContext: () => ({}) };
  TestBed.configureTestingModule({
    providers: [
      { provide: OdooProvider, useValue: odoo },
      { provide: CrmDataService, useValue: {} },
    ],
  });
  const table = TestBed.runInInjectionContext(() => injectLineTable(kind));
  const editor = new LineEditor<OrderLine>(table, { odoo } as never);
  const sent = async () => {
    await editor.finish();
    return editor.commands()![0]![2];
  };
  return { editor, odoo, sent };
}

describe('a chosen product', () => {
  it('leaves out the price and the taxes that the server does not give', async () => {
    const { editor, sent } = editorOf(saleLines, { name: 'Sail' });
    editor.open(saved);
    editor.form.change('product_id', [2, 'Sail']);
    expect(await sent()).toEqual({ id: 7, name: 'Sail', product_id: 2, product_uom_qty: 3, tax_id: [[6, false, []]] });
  });

  it.each([
    [1, 9],
    [4, undefined],
  ])('brings the subtotal of one piece only to a line of one: %i', async (quantity, subtotal) => {
    const reply = { name: 'Sail', price_unit: 9, price_subtotal: 9, taxes_id: [[5], [4, 3]] };
    const { editor, odoo, sent } = editorOf(purchaseLines, reply);
    editor.add();
    editor.form.change('product_qty', quantity);
    editor.form.change('product_id', [2, 'Sail']);
    expect(await sent()).toMatchObject({ price_unit: 9, product_uom: 1, taxes_id: [[6, false, [3]]] });
    expect(editor.rows()[0]!.price_subtotal).toBe(subtotal);
    expect(JSON.stringify(odoo.callPlain.mock.calls)).not.toContain('"tax_id"');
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
