/*
 * Checks the line editor inside the form of an order, mostly by the rows it shows and the relation
 * commands it would send. The server is a fake one: a test takes the questions asked so far with
 * `server.next()` and answers them by hand, and it answers onchanges through the functions
 * gathered in `onchanges`, so it decides what comes late or out of turn. Calling `makeOrder()`
 * again within a test stands for the next form, which takes over from the earlier one that the
 * test has kept.
 */
import type { FormValues } from '@ui/forms/form/form-fields';
import { FormState } from '@ui/forms/form/form-state';
import { beforeEach, describe, expect, it } from 'vitest';
import { askedServer, settled } from '../../../../testing/asked-server';
import { LineEditor } from './line-editor';

type Line = { id: number } & FormValues;

/**
 * A line as the server gives it. Its price of 2 is the base of the tests: typing 2 again takes a
 * change back.
 */
const line = (id: number) => ({
  id,
  name: `Rope ${id}`,
  product_id: [id, 'Rope'],
  price: 2,
  unit: [1, 'Metre'],
  taxes: [40],
});
/** Line 2 at another price. */
const PRICED = [1, 2, { id: 2, price: 6 }];

let server: ReturnType<typeof askedServer>;
let editor: LineEditor<Line>;
let order: FormState;
let shared: object | undefined;
let keepsLines: boolean;
/**
 * The open questions in the order they were asked: calling `onchanges[0]` answers the first. A
 * second `makeOrder()` doesn't empty the list.
 */
let onchanges: ((values: object) => void)[];

beforeEach(() => {
  server = askedServer();
  onchanges = [];
  shared = undefined;
  keepsLines = false;
  // Comes last, since it spreads `server` into the services of the form.
  makeOrder();
});

function makeOrder(): void {
  const services = { ...server, users: {} as never };
  const asks = () => new Promise<object>((answer) => onchanges.push(answer));
  editor = new LineEditor<Line>(
    {
      model: 'order.line',
      heading: 'CRM_SALE_ORDENLINE',
      addTitle: 'CRM_SALE_ORDENLINE_ADD',
      editTitle: 'CRM_SALE_ORDENLINE_EDIT',
      rows: () => [],
      blank: () => ({ price: 1 }),
      // Read through functions, so that a test can still change both variables after the editor is
      // made.
      shared: () => shared,
      keepsLines: () => keepsLines,
      form: {
        product_id: { kind: 'one', required: true, asks },
        price: { kind: 'number' },
        taxes: { kind: 'several', choices: () => [[41, 'VAT']] },
      },
    },
    services,
  );
  order = new FormState<FormValues>({ partner: { kind: 'one' }, lines: { kind: 'lines', editor } }, services);
}

async function openOrder(): Promise<void> {
  order.fill({ id: 7, partner: [1, 'Ana'], lines: [1, 2, 3] });
  await server.next()[0]!.answer([line(1), line(2), line(3)]);
}

/** Opens a line, gives it a price where there is one, and takes it. */
async function edit(id: number, price?: number): Promise<void> {
  editor.open(editor.rows().find((row) => row.id === id)!);
  if (price !== undefined) editor.form.change('price', price);
  await editor.take();
}

/**
 * Untouched lines come first, then the changed ones in the order of their last change.
 */
const ids = () => editor.rows().map(({ id }) => id);

describe('the commands', () => {
  it('are deletes, creates and updates, one a line, and go with the rows when the record is read anew', async () => {
    await openOrder();
    expect(order.changedValues()).toEqual({});
    for (const [id, price] of [
      [1, 5],
      [2, 6],
      [1, 7],
    ] as const) {
      editor.open(editor.rows().find((row) => row.id === id)!);
      editor.form.change('price', price);
      await editor.finish();
    }
    editor.remove(line(2));
    editor.add();
    editor.form.change('product_id', [9, 'Sail']);
    // The taxes come as commands: [5] empties the list and [4, 41] links 41, which is sent as the
    // one command [6, false, [41]]. The undefined price takes away the 1 of the blank line, so
    // none is expected in the create.
    onchanges[0]!({ price: undefined, taxes: [[5], [4, 41]] });
    expect(await order.check()).toBe(true);
    expect(ids()).toEqual([3, 1, -15]);
    expect(order.changedValues()['lines']).toEqual([
      [2, 2, false],
      [0, false, { product_id: 9, taxes: [[6, false, [41]]] }],
      [1, 1, { id: 1, price: 7 }],
    ]);
    // Filling the form anew has to drop changes, deletes and the added line alike.
    order.clear();
    await openOrder();
    expect([ids(), order.changedValues()]).toEqual([[1, 2, 3], {}]);
  });

  it('give all lines what the record shares with them, also those that did not come', async () => {
    order.fill({ lines: [1, 2, 3] });
    // A plain variable, not a signal: `rows` takes note of it only when something else it depends
    // on changes, as the remove and the add below do.
    shared = { unit: [5, 'Mile'] };
    editor.remove(line(2));
    editor.add();
    editor.form.change('product_id', [9, 'Sail']);
    onchanges[0]!({});
    await order.check();
    expect(editor.rows()).toMatchObject([{ unit: [5, 'Mile'] }]);
    expect(editor.commands()).toMatchObject([
      [2, 2, false],
      [0, false, { product_id: 9, unit: 5 }],
      [1, 1, { id: 1, unit: 5 }],
      [1, 3, { id: 3, unit: 5 }],
    ]);
  });

  it.each([
    ['line 1 comes back where the server lets none go', true, [1, 2, 3], [], [1, 3, 2], [PRICED]],
    ['line 1 stays deleted where that was no reason', false, [1, 2, 3], [], [3, 2], [[2, 1, false], PRICED]],
    ['line 1 is named where others had deleted it, and left alone', false, [2, 3], ['Rope 1'], [3, 2], [PRICED]],
    ['nothing is left to send where all of it is gone', false, [3], ['Rope 1', 'Rope 2'], [3], undefined],
  ])('after a refusal: %s', async (_, keeps, left, gone, rows, commands) => {
    keepsLines = keeps;
    await openOrder();
    editor.remove(line(1));
    editor.open(line(2));
    editor.form.change('price', 6);
    await editor.finish();
    // The names of lines that are gone come from the former read, which is why `renew` gathers
    // them before it reads again.
    expect(order.renew({ lines: left })).toEqual(gone);
    await server.next().at(-1)!.answer(left.map(line));
    expect([ids(), editor.commands()]).toEqual([rows, commands]);
  });

  it('of an interrupted form go on in the next, with its open line', async () => {
    const addLine = (id: number) => {
      editor.add();
      // `set` rather than `change`: no onchange is left open for `finish()` to wait for.
      editor.form.set({ product_id: [id, 'Sail'] });
    };
    await openOrder();
    editor.remove(line(2));
    addLine(7);
    await editor.finish();
    addLine(8);
    const earlier = order;
    makeOrder();
    await openOrder();
    order.takeOver(earlier);
    expect(editor.isNew()).toBe(true);
    await editor.finish();
    // The counter of temporary ids was taken over too. A fresh one would begin at the same id
    // again and give this line that of the one with product 7.
    addLine(9);
    await order.check();
    expect(order.changedValues()['lines']).toMatchObject([
      [2, 2, false],
      ...[7, 8, 9].map((product_id) => [0, false, { product_id }]),
    ]);
  });

  it('hold what was changed in a saved line, in an interrupted form too, and show the rest as others have left it', async () => {
    await openOrder();
    for (const [id, price] of [
      [1, 5],
      [2, 6],
      [1, 7],
    ] as const) {
      await editor.finish();
      editor.open(editor.rows().find((row) => row.id === id)!);
      editor.form.change('price', price);
    }
    const earlier = order;
    makeOrder();
    order.fill({ lines: [1, 2] });
    await server.next()[0]!.answer([{ ...line(1), unit: [5, 'Mile'] }, line(2)]);
    order.takeOver(earlier);
    await order.check();
    expect(editor.rows()).toMatchObject([{ price: 6 }, { price: 7, unit: [5, 'Mile'] }]);
    expect(editor.commands()).toEqual([PRICED, [1, 1, { id: 1, price: 7 }]]);
  });

  it('name what others have saved in the values that are changed, but not what was saved here', async () => {
    const rivals = async (price: number) => {
      const asked = editor.rivals();
      await server
        .next()
        .at(-1)!
        .answer([{ id: 2, price }]);
      return (await asked).map(({ line, value }) => [line, value]);
    };
    await openOrder();
    await edit(2, 6);
    expect([await rivals(2), await rivals(6), await rivals(4)]).toEqual([[], [], [['Rope 2', 4]]]);
    const earlier = order;
    makeOrder();
    order.fill({ id: 7, partner: [1, 'Ana'], lines: [2] });
    await server.next()[0]!.answer([{ ...line(2), price: 4 }]);
    order.takeOver(earlier);
    // The new form has read 4 itself, yet the change was made over 2, and that is carried along
    // with it: 4 still counts as another's.
    expect(await rivals(4)).toEqual([['Rope 2', 4]]);
    const sent = editor.sent();
    await edit(2, 7);
    // The 6 is saved now, and only the 7 typed since stays a change. What it was made over is
    // forgotten, so the new read's 6 is what the server is compared with.
    editor.goOn([2], sent, new Map());
    await server.next()[0]!.answer([{ ...line(2), price: 6 }]);
    expect(await rivals(6)).toEqual([]);
  });

  it('hold what another partner brings, but for what was typed, and lose it with that partner', async () => {
    await openOrder();
    await edit(1, 5);
    const choose = (partner: [number, string], taxes: number[]) => {
      order.change('partner', partner);
      order.set({ lines: [1, 2].map((id) => ({ id, values: { price: 9, taxes } })) }, 'partner');
    };
    choose([2, 'Luis'], [41]);
    expect(await order.check()).toBe(true);
    const taxes = [[6, false, [41]]];
    expect(editor.commands()).toEqual([
      [1, 1, { id: 1, price: 5, taxes }],
      [1, 2, { id: 2, price: 9, taxes }],
    ]);
    // The server's answer for the former partner isn't what the lines had.
    choose([1, 'Ana'], [42]);
    expect(editor.rows()).toEqual([line(2), line(3), { ...line(1), price: 5 }]);
    expect(order.changedValues()).toEqual({ lines: [[1, 1, { id: 1, price: 5 }]] });
    // What it brings to a line doesn't depend on the product that was chosen there meanwhile.
    await edit(1, 2);
    editor.open(line(1));
    editor.form.change('product_id', [9, 'Sail']);
    onchanges.pop()!({ taxes: [] });
    await editor.take();
    choose([2, 'Luis'], [41]);
    editor.open(editor.rows().find(({ id }) => id === 1)!);
    editor.form.change('product_id', [1, 'Rope']);
    await editor.take();
    expect(editor.commands()![0]).toEqual([1, 1, { id: 1, price: 9, taxes }]);
    choose([1, 'Ana'], []);
    await edit(1, 5);
    // A line that lacks something by now is opened, and holds the save back.
    order.set({ lines: [{ id: 1, values: { product_id: false }, from: 'price' }] }, 'partner');
    expect([await order.check(), editor.form.hintOf('product_id')]).toEqual([false, 'FORM_ERROR_NO_FIELD']);
  });

  it('leave out a line that was only looked at, and a change that was taken back unless the server may have it', async () => {
    await openOrder();
    await edit(1);
    expect([ids(), order.isChanged()]).toEqual([[1, 2, 3], false]);
    await edit(1, 5);
    await edit(2, 6);
    await edit(1);
    expect(ids()).toEqual([3, 1, 2]);
    await edit(1, 2);
    expect([ids(), editor.commands()]).toEqual([[1, 3, 2], [PRICED]]);
    // A save with an unknown outcome may have left 6 on the server, so going back to 2 has to be
    // sent as a change.
    order.delivery.lost = [order.sent()];
    await edit(2, 2);
    expect(editor.commands()).toEqual([[1, 2, { id: 2, price: 2 }]]);
  });

  it("leave the defaults' rows to the server until one is touched, and stay through other defaults", async () => {
    const defaults = { lines: [[0, 0, { product_id: 4 }]] };
    order.fill(defaults);
    await settled();
    expect([ids(), order.allValues(), server.next()]).toEqual([[-15], {}, []]);
    editor.remove(editor.rows()[0]!);
    // The editor's own `fill` would bring the row back. The order's form has to spare lines that
    // were touched, and to send the empty list.
    order.fill(defaults);
    expect([ids(), order.allValues()]).toEqual([[], { lines: [] }]);
  });
});

it('a closed line takes what it is told: who tells it has left out what was typed', async () => {
  await openOrder();
  await edit(1, 5);
  // With a `from` of its own the value is laid over the line's changes, not under them: 9 replaces
  // the typed 5.
  order.set({ lines: [{ id: 1, values: { price: 9 }, from: 'price' }] }, 'partner');
  expect([editor.rows().at(-1)!['price'], editor.turnOf(line(1), 'price')!.isByHand]).toEqual([9, false]);
});

it("what was saved here is taken for nobody else's change, though the lines as they are now come late", async () => {
  await openOrder();
  await edit(1, 5);
  const sent = editor.sent();
  await edit(1, 6);
  editor.goOn([1, 2, 3], sent, new Map());
  const rivals = editor.rivals();
  await settled();
  const now = [1, 2, 3].map((id) => ({ ...line(id), price: id === 1 ? 5 : 2 }));
  // Answers the latest question first, so the rivals' read comes before that of the saved lines.
  // Without waiting for the latter, the saved 5 would be held against the former 2 and taken for a
  // rival's.
  for (const asked of server.next().reverse()) await asked.answer(now);
  expect(await rivals).toEqual([]);
});

describe('an open line', () => {
  it("holds the record's save back while it is incomplete", async () => {
    await openOrder();
    editor.add();
    expect([order.isChanged(), await order.check(), editor.isOpen()]).toEqual([true, false, true]);
    expect(editor.form.hintOf('product_id')).toBeDefined();
  });

  it.each([
    ['it is cancelled', () => editor.close(), undefined],
    [
      'another product has its answer',
      async () => {
        editor.form.change('product_id', [8, 'Oar']);
        await settled();
        onchanges[1]!({ price: 4 });
      },
      [[1, 1, expect.objectContaining({ product_id: 8, price: 4 })]],
    ],
  ])('waits for a slow answer no longer once %s', async (_, goOn, commands) => {
    await openOrder();
    editor.open(line(1));
    editor.form.change('product_id', [9, 'Sail']);
    const saving = editor.finish();
    // `settled()` wins the race only while `finish()` is still waiting; otherwise the result would
    // be true or false.
    expect(await Promise.race([saving, settled()])).toBeUndefined();
    await goOn();
    expect([await saving, editor.commands()]).toEqual([true, commands]);
  });

  it('keeps the list that was chosen in it, by name, whatever another partner brings', async () => {
    await openOrder();
    editor.open(line(1));
    editor.form.change('taxes', [[41, 'VAT']]);
    order.change('partner', [2, 'Luis']);
    order.set({ lines: [{ id: 1, values: { taxes: [42] } }] }, 'partner');
    expect(editor.form.values()!['taxes']).toEqual([[41, 'VAT']]);
    // The next form's lines come late.
    const earlier = order;
    makeOrder();
    order.fill({ id: 7, partner: [1, 'Ana'], lines: [1, 2, 3] });
    // Taken over before the lines are there, the open line rests on what the earlier editor had
    // opened, and still sends only the chosen taxes once they come.
    order.takeOver(earlier);
    await server.next()[0]!.answer([line(1), line(2), line(3)]);
    await editor.take();
    expect(editor.commands()).toEqual([[1, 1, { id: 1, taxes: [[6, false, [41]]] }]]);
  });

  it('that is set aside asks nothing without its order: the form that goes on does', async () => {
    await openOrder();
    editor.open(editor.rows()[1]!);
    editor.form.change('product_id', [9, 'Sail']);
    const aside = order.setAside();
    // `splice(0)` also empties the list, so the answers given below belong to questions asked
    // after this.
    for (const answer of onchanges.splice(0)) answer({ price: 1 });
    await settled();
    // Clears away the questions so far, because `openOrder()` answers the first one it finds.
    server.next();
    await openOrder();
    order.takeOver(aside);
    for (const answer of onchanges) answer({ price: 5 });
    await editor.take();
    expect(editor.commands()).toEqual([[1, 2, { id: 2, product_id: 9, price: 5 }]]);
  });

  it('takes no answer that was asked for another one', async () => {
    await openOrder();
    editor.open(line(1));
    editor.form.change('product_id', [9, 'Sail']);
    const saving = editor.finish();
    editor.open(line(2));
    onchanges[0]!({ price: 99 });
    await saving;
    expect([editor.form.values()!['price'], editor.commands()]).toEqual([2, undefined]);
  });
});
