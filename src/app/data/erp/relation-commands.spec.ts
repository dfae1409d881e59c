/*
 * Checks how the values of relation fields are turned into Odoo's numbered commands and back into
 * ids, and what onchange sends, returns and reports. The first group calls functions with literal
 * values. The second hands onchange a stub for the call, a context and a Subject for the warnings,
 * so neither a server nor Angular's injector takes part.
 */
import { Subject } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import { onchange } from './onchange';
import { createdValues, lineCommands, linkedIds, serverValues } from './relation-commands';

describe('relation commands', () => {
  // The temporary -15 is stripped from the create, while the update keeps its 9. Taxes stay in the
  // order 7, 3, and an empty list is sent as a replacement by nothing, which empties the field.
  it('send deletes, creates and updates in this order, without names and temporary ids', () => {
    const tax_id = [7, 3].map((id) => [id, 'IVA']);
    const line = { id: 9, supervisory: [2, 'Ana'], tax_id: [] };
    expect(
      lineCommands({ updated: [line], created: [{ id: -15, product_id: [4, 'Pan'], tax_id }], deleted: [8] }),
    ).toStrictEqual([
      [2, 8, false],
      [0, false, { product_id: 4, tax_id: [[6, false, [7, 3]]] }],
      [1, 9, { id: 9, supervisory: 2, tax_id: [[6, false, []]] }],
    ]);
  });

  // [3, 7] is as long as a pair, but its second item is no string, so it counts as two ids. A
  // value that already holds commands must not be wrapped again.
  it('take two ids for no pair, and leave commands and empty values as they are', () => {
    const kept = { lines: [[4, 1, false]], user_id: false, price: 0 };
    expect(serverValues({ ...kept, tag_ids: [3, 7] })).toEqual({ ...kept, tag_ids: [[6, false, [3, 7]]] });
  });

  // Commands apply in turn. In the second row 1 is linked and cleared, 2 is held by its update,
  // and 3 is linked and unlinked, which leaves 2. The string in [5, "IVA"] makes it a pair and not
  // a clear.
  it.each([
    ['[[5], [4, 7], [4, 3]]', [7, 3]],
    ['[[4, 1], [5, 0, 0], [1, 2, {}], [4, 3], [3, 3]]', [2]],
    ['[[6, 0, [1, 2]], [0, 0, {}]]', [1, 2]],
    ['[29, 30]', [29, 30]],
    ['[[5, "IVA"]]', [5]],
    ['false', []],
  ])('%s links %j', (value, ids) => expect(linkedIds(JSON.parse(value))).toEqual(ids));

  it('find the unsaved records among the defaults', () => {
    expect(createdValues(JSON.parse('[[6, 0, []], [0, 0, {"name": "General"}]]'))).toEqual([{ name: 'General' }]);
  });
});

describe('onchange', () => {
  const getContext = () => ({ lang: 'es_ES' });
  const warnings = new Subject<{ title: string; message: string }>();
  const call = { model: 'sale.order.line', field: 'product_id', values: { product_id: [4, 'Pan'] }, spec: {} };

  // Only a saved id goes into the list of ids. A temporary one stays among the values, and a
  // missing one is sent there as false.
  it.each([
    [12, [12], 12],
    [-15, [], -15],
    [undefined, [], false],
  ])('names the record %s by %j', async (id, ids, sent) => {
    const callPlain = vi.fn().mockResolvedValue({ value: { name: 'Pan' } });
    expect(await onchange({ callPlain, getContext, warnings }, { ...call, id })).toEqual({ name: 'Pan' });
    const args = [ids, { id: sent, product_id: 4 }, 'product_id', {}, { lang: 'es_ES' }];
    expect(callPlain).toHaveBeenCalledWith('sale.order.line', 'onchange', args);
  });

  it('gives nothing for a reply without values', async () => {
    const callPlain = vi.fn().mockResolvedValue(undefined);
    expect(await onchange({ callPlain, getContext, warnings }, call)).toBeUndefined();
  });

  it('tells what the server has to say against a value, and not again', async () => {
    const warning = { title: 'Pan', message: 'Retirado' };
    const callPlain = vi.fn().mockResolvedValue({ warning });
    const told = vi.fn();
    warnings.subscribe(told);
    // The stub gives the same warning both times; isRepeated keeps the second from being passed
    // on.
    for (const isRepeated of [false, true]) {
      await onchange({ callPlain, getContext, warnings }, { ...call, isRepeated });
    }
    expect(told.mock.calls).toEqual([[warning]]);
  });
});
