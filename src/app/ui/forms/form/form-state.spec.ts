/*
 * Builds forms from field definitions and a plain record, changes them as a user would, and
 * compares what a write (`changedValues`) or a create (`allValues`) would send. No component is
 * rendered. Requests wait in a fake server until a test takes them with `server.next()` and
 * answers or fails them, so each test decides the order in which answers arrive. `check` is the
 * step that waits for those answers, which is why most tests await it before they look at the
 * values.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { askedServer, settled } from '../../../../testing/asked-server';
import { countryFields } from './country-fields';
import { type KindName, numberTexts, typedAmount, typedNumber } from './field-kinds';
import type { FormFields, FormValues, Question } from './form-fields';
import { FormState } from './form-state';
import { isSameIn } from './same-values';

let server: ReturnType<typeof askedServer>;
beforeEach(() => (server = askedServer()));
// The time zone is stubbed in the environment of the whole process; left there, it would shift the
// times of later tests.
afterEach(() => vi.unstubAllEnvs());

/**
 * An `id` in the record decides much: only with one does the form count as saved, so that changing
 * a field back to what was read also takes back what followed from it. `fill` reads the choices,
 * so requests for a field's `model` are already waiting when this returns.
 */
function formOf(fields: FormFields<FormValues>, record: object): FormState {
  const users = { getUser: () => Promise.resolve({ company_id: 3 }) } as never;
  const form = new FormState(fields, { ...server, users });
  form.fill(record);
  return form;
}

/** Sold at another price than the usual 9. */
const COFFEE = { id: 5, product: 1, count: 1, price: 8 };

describe('a kind', () => {
  // Each row gives the kind, the value as read, the value as typed and the value as sent. The list
  // goes from 1 and 2 to 2 and 3, and is sent as a link to 3 and a removal of 1, not as a whole
  // list. `toEqual` ignores keys that are undefined, so the last row holds with or without the
  // key.
  it.each<[KindName, unknown, unknown, unknown]>([
    ['number', 3, false, 0],
    ['number', false, 0, 0],
    ['day', '2026-01-01', false, false],
    ['one', [1, 'Manta'], false, false],
    [
      'several',
      [[6, false, [1, 2]]],
      [
        [2, 'Eva'],
        [3, 'Iván'],
      ],
      [
        [4, 3, false],
        [3, 1, false],
      ],
    ],
    ['picture', 'OLD', 'data:image/png;base64,NEW', 'NEW'],
    ['picture', 'OLD', null, undefined],
  ])('%s: read as %j and changed to %j, writes %j', (kind, read, typed, sent) => {
    const form = formOf({ it: { kind } }, { it: read });
    expect(form.changedValues()).toEqual({});
    form.change('it', typed);
    expect(form.changedValues()).toEqual({ it: sent });
  });

  // 02:30:15 in UTC is 21:30:15 of the day before in Guayaquil and 10:30:15 in Taipei, so `late`
  // falls on different days. `picked`, at exactly midnight, is taken as a plain day; converted, it
  // would slip to 28 February in Guayaquil.
  it.each([
    ['America/Guayaquil', '2026-02-28 21:30:15', '2026-02-28', '2026-03-05 14:00:00'],
    ['Asia/Taipei', '2026-03-01 10:30:15', '2026-03-01', '2026-03-05 01:00:00'],
  ])('shows times in %s, and leaves days and untouched times alone', (zone, time, dayOfTime, sent) => {
    vi.stubEnv('TZ', zone);
    const read = { time: '2026-03-01 02:30:15', late: '2026-03-01 02:30:15', picked: '2026-03-01 00:00:00' };
    const form = formOf({ time: { kind: 'time' }, late: { kind: 'dayOfTime' }, picked: { kind: 'dayOfTime' } }, read);
    expect(form.values()).toEqual({ time, late: dayOfTime, picked: '2026-03-01' });
    expect(form.allValues()).toEqual({ time: read.time });
    form.change('time', '2026-03-05 09:00:00');
    form.change('late', '2026-03-05');
    expect(form.changedValues()).toEqual({ time: sent, late: '2026-03-05' });
  });

  // A comma counts as the decimal sign unless it could group thousands: "1,234" is ambiguous and
  // stays text, while "0,125" and "12,3456" can't be groups and become numbers. What can't be read
  // comes back as it was typed.
  it('reads what is typed as a number', () => {
    const typed = ['12,5', ' -0,25', '1.', '0', '', '0,125', ',125', '12,3456', '1,234', '1,234.50', '1e3'];
    const read = [12.5, -0.25, 1, 0, false, 0.125, 0.125, 12.3456, '1,234', '1,234.50', '1e3'];
    expect(typed.map(typedNumber)).toEqual(read);
  });

  // A single separator before exactly three digits groups thousands, so "1.250" is 1250, but not
  // after a lone zero or after four digits. Where both signs occur, the last one is the decimal
  // sign. The 17 digits stay text because a JavaScript number can't hold them exactly.
  it.each([
    ['1.250', 1250],
    ['1,250', 1250],
    ['1,234.56', 1234.56],
    ['1.234,56', 1234.56],
    ['-1.234.567', -1234567],
    ['12,5', 12.5],
    ['0.125', 0.125],
    ['1234.567', 1234.567],
    ['4.50', 4.5],
    ['', false],
    ['1,23,4', '1,23,4'],
    ['12345678901234567', '12345678901234567'],
  ])('reads %s as the amount %s', (typed, amount) => expect(typedAmount(typed)).toBe(amount));

  // The earlier text settles what a separator means while somebody is typing. "6.500" is 6.5 after
  // "6.50", whose point was already decimal, but 6500 after "6". Likewise the comma of "1,250"
  // goes on grouping when a digit is added, which gives 12505.
  it.each([
    ['1,250', '1,2505', 12505],
    ['1,2', '1,2750.50', 12750.5],
    ['1,250', '1,250,000', 1250000],
    ['1,250', '1,250,5', 1250.5],
    ['123,456.00', '1123,456.00', 1123456],
    ['1,25', '1,25', '1,25'],
    ['6.50', '6.500', 6.5],
    ['6.5', '6.55', 6.55],
    ['6', '6.500', 6500],
  ])('after "%s", which stood there before, reads %s as the amount %s', (standing, typed, amount) =>
    expect(typedAmount(typed, standing)).toBe(amount),
  );

  // Three decimals are the trap here: 2.125 written plainly would be read back as 2125 by the
  // grouping rule above.
  it.each([2.125, -14.375, 0.125, 1234.125, 999999, 0.000001, 5])('writes the amount %d as it reads it', (amount) => {
    const { read, write } = numberTexts.money;
    expect(read(write(amount))).toBe(amount);
  });
});

// The server may round an amount or wrap a text in a paragraph, and that still counts as the same
// value. Losing the decimals of 12.4 doesn't. The last row would wrongly match if what stands in
// angle brackets were dropped from plain text as markup.
it.each([
  ['money', 12.125, 12.13, true],
  ['money', 1.2345, 1.235, true],
  ['money', 12.4, 12, false],
  ['money', 0.004, 0.001, false],
  ['html', 'Pan &amp; vino', '<p>Pan &amp; vino</p>', true],
  ['html', 'Cuota de octubre', '<p>Cuota de noviembre</p>', false],
  ['text', 'Ana <ana@espiga.test>', 'Ana <luis@espiga.test>', false],
] as const)('a value of the kind %s sent as %j and stored as %j: the same is %s', (kind, sent, stored, isSame) => {
  expect(isSameIn(formOf({ value: { kind } }, {}), { value: sent }, { value: stored })).toBe(isSame);
});

describe('a check', () => {
  it('shows a hint for each field that asks for something, until that one has it', async () => {
    const fields: FormFields<FormValues> = {
      amount: { kind: 'number', required: true },
      account: { kind: 'text', required: (values) => values['advance'] },
      hidden: { kind: 'text', required: true, shown: false },
      memo: { kind: 'text', recommended: true },
    };
    // `advance` has no field, yet rules see it, because the held values include all that the
    // record brought. The amount 0 counts as empty for a required number.
    const form = formOf(fields, { amount: 0, advance: true });
    const hints = () => Object.keys(fields).map((name) => form.hintOf(name)?.split('_').at(-1));
    expect([await form.check(), hints()]).toEqual([false, ['FIELD', 'FIELD', undefined, 'FIELD']]);
    form.change('amount', 'x');
    form.change('advance', false);
    expect([await form.check(), hints()]).toEqual([false, ['NUMBER', undefined, undefined, 'FIELD']]);
    form.change('amount', 2);
    expect(await form.check()).toBe(true);
  });

  it('waits for what follows from the newest change, which overwrites nothing typed since', async () => {
    const answers: ((values: object) => void)[] = [];
    const asks = () => new Promise<object>((answer) => answers.push(answer));
    const text = { kind: 'text' } as const;
    const form = formOf(
      { partner: { kind: 'one', asks }, email: text, tel: text, price: { kind: 'money' } },
      { price: 0 },
    );
    form.change('partner', [1, 'Ana']);
    form.change('partner', [2, 'Luis']);
    form.change('tel', 'typed');
    // The value is the same as before, but it is now the user's own: the 25 of the later answer
    // must not replace it.
    form.change('price', 0);
    const sent = form.check().then(() => form.allValues());
    await settled();
    form.fill({ email: 'late default', price: 0 });
    // The answer to the newest change comes first and the outdated one after it, so nothing of
    // "ana" may show up in the result.
    answers[1]!({ email: 'luis', tel: '2', price: 25 });
    answers[0]!({ email: 'ana', tel: '1', price: 30 });
    expect(await sent).toEqual({ partner: 2, email: 'luis', tel: 'typed', price: 0 });
  });
});

it('a write takes what follows from a change along, also where that is as it was, and not once that is taken back', async () => {
  const text = { kind: 'text' } as const;
  const asks = () => Promise.resolve({ term: '30 days', address: 'Calle 2', tags: [[6, 0, [4]]] });
  const fields = {
    partner: { kind: 'one', changed: () => ({ memo: '' }), asks },
    term: text,
    address: text,
    memo: text,
    tags: { kind: 'several' },
  };
  const form = formOf(fields as FormFields<FormValues>, {
    id: 5,
    partner: [1, 'Ana'],
    term: '30 days',
    address: 'Calle 1',
    tags: [4],
  });
  form.change('partner', [2, 'Luis']);
  await form.check();
  // `term` and `tags` are sent although they are unchanged, because the partner that brought them
  // differs. The tags go as a whole list, since link and removal commands are made only for lists
  // that the user changed by hand.
  expect(form.changedValues()).toEqual({
    partner: 2,
    term: '30 days',
    address: 'Calle 2',
    memo: '',
    tags: [[6, false, [4]]],
  });
  form.change('partner', [1, 'Ana']);
  await form.check();
  expect([form.values()!['address'], form.changedValues()]).toEqual(['Calle 1', {}]);
});

// The price is ten times the product less the count: 20 - 1 = 19, then 20 - 3 = 17. With the
// product back at 1, the count still stands, so the question is asked again and gives 10 - 3 = 7.
// With both back, the price is the 8 that was read, not the 9 that the formula would give.
it('what follows from two changes stays until both are taken back', async () => {
  const asks = async ({ product, count }: FormValues) => ({ price: Number(product) * 10 - Number(count) });
  const count = { kind: 'number', repeats: 'product' } as const;
  const form = formOf({ product: { kind: 'own', asks }, count, price: { kind: 'money' } }, COFFEE);
  const changes = async (name: string, value: number) => {
    form.change(name, value);
    await form.check();
    return form.changedValues();
  };
  expect(await changes('product', 2)).toEqual({ product: 2, price: 19 });
  expect(await changes('count', 3)).toEqual({ product: 2, count: 3, price: 17 });
  expect(await changes('product', 1)).toEqual({ count: 3, price: 7 });
  expect(await changes('count', 1)).toEqual({});
  expect(form.values()).toEqual(COFFEE);
});

describe('beside a change that stands', () => {
  // Nobody tells the price of four.
  const asks = async ({ count }: FormValues, { from }: Question) =>
    from === 'product' ? { price: 30 } : count === 4 ? {} : { price: 10 - Number(count) };
  const fields: FormFields<FormValues> = {
    product: { kind: 'own', asks },
    count: { kind: 'number', repeats: 'product', changed: () => ({ sum: undefined }) },
    price: { kind: 'money' },
  };

  // In the first row, 8 equals what was read but is sent, as the changed count had brought 7
  // before it. In the second, the 7 has both product and count as causes, so it goes with the
  // product, and no answer for four replaces it. In the last, going on would have brought a price
  // of 9.
  it.each<[string, [string, number][], object]>([
    [
      'what was typed is sent, also where it is as it was read',
      [
        ['count', 3],
        ['price', 8],
      ],
      { count: 3, price: 8 },
    ],
    [
      'what had followed from another one goes with that',
      [
        ['product', 2],
        ['count', 3],
        ['count', 4],
        ['product', 1],
      ],
      { count: 4 },
    ],
    ['a number that is only written in another way brings nothing', [['count', 1]], {}],
  ])('%s', async (_, typed, sent) => {
    const form = formOf(fields, { ...COFFEE, sum: 8 });
    for (const [name, value] of typed) {
      form.change(name, value);
      await form.check();
    }
    expect(form.changedValues()).toEqual(sent);
  });
});

describe('a list that others change too', () => {
  const fields: FormFields<FormValues> = { crew: { kind: 'several' } };
  const ids = (form: FormState) => (form.values()!['crew'] as [number, string][]).map(([id]) => id);
  /** Takes 1 out and puts 3 in. */
  const changed = () => {
    const form = formOf(fields, { crew: [1, 2] });
    form.change('crew', [
      [2, 'Eva'],
      [3, 'Iván'],
    ]);
    return form;
  };

  it('keeps what they have done when it is read again, also in the form that goes on', () => {
    // The user's change is kept as "add 3, remove 1" and laid over the new list 1, 2, 9, which
    // gives 2, 9, 3. It has to be worked out against the old list; against the new one, 9 would
    // look as if the user had removed it.
    const [same, next] = [changed(), formOf(fields, { crew: [1, 2, 9] })];
    same.fill({ crew: [1, 2, 9] });
    next.takeOver(changed());
    for (const form of [same, next]) {
      expect([ids(form), form.changedValues()]).toEqual([
        [2, 9, 3],
        {
          crew: [
            [4, 3, false],
            [3, 1, false],
          ],
        },
      ]);
    }
  });

  it('keeps it after a save without an answer, of which the server may have all or nothing', () => {
    const form = changed();
    // The server may now hold 1 and 2, or 2 and 3. Going back to 1 and 2 therefore still sends
    // both commands: 1 is linked in case its removal arrived, and 3 is removed in case its
    // addition did.
    form.delivery.lost = [form.sent()];
    form.change('crew', [
      [1, 'Ana'],
      [2, 'Eva'],
    ]);
    expect(form.changedValues()).toEqual({
      crew: [
        [4, 1, false],
        [3, 3, false],
      ],
    });
  });
});

it('a failed question holds the form back and is told at its field, until it is answered or another is asked', async () => {
  const asks = vi.fn<() => Promise<object>>().mockRejectedValueOnce(new Error('offline'));
  asks.mockResolvedValue({ email: 'new' });
  const changed = () => ({ email: '' });
  const form = formOf({ partner: { kind: 'one', changed, asks }, email: { kind: 'text' } }, { email: 'old' });
  const failed = () => !!form.questions.open().get('partner')?.failed;
  form.change('partner', [1, 'Ana']);
  // The email is already empty, because `changed` applies at once and doesn't depend on the
  // answer. The open question alone makes the check fail.
  expect([await form.check(), form.values()!['email'], failed()]).toEqual([false, '', true]);
  form.questions.ask('partner');
  expect([await form.check(), form.values()!['email'], failed()]).toEqual([true, 'new', false]);
});

describe('choices', () => {
  it('name what a field holds, also what they lack', async () => {
    const form = formOf({ crew: { kind: 'several', model: 'sailor' } }, { crew: [7, 8], port: [2, 'Manta'] });
    await server.next()[0]!.answer([[7, 'Eva']]);
    // Only 8 is asked for by id, as the name search has already named 7.
    const [others] = server.next();
    expect(others!.args).toEqual(['sailor', 'name_get', [[8]]]);
    await others!.answer([[8, 'Iván']]);
    expect(String(form.values()!['crew'])).toBe('7,Eva,8,Iván');
    // Names are put into the read values, not among the changes, so naming a record doesn't make
    // the form look edited.
    expect([form.isChanged(), form.allValues()]).toEqual([false, { crew: [[6, false, [7, 8]]], port: 2 }]);
  });

  it('tell their failure once unless they are silent, and come at a retry', async () => {
    const one = { kind: 'one', model: 'port' } as const;
    const form = formOf({ a: one, b: one, c: { ...one, silent: true } }, {});
    for (const { fail } of server.next()) await fail();
    // The silent field counts neither for the message nor among the failed ones, but the retry
    // reads its choices as well.
    expect([server.loading.showError.mock.calls.length, form.choices.failed().length]).toEqual([1, 2]);
    form.choices.retry();
    for (const { answer } of server.next()) await answer([[1, 'Manta']]);
    expect([form.choices.failed(), form.choices.of('c')]).toEqual([[], [[1, 'Manta']]]);
  });

  it('lose what was chosen from them once another record is chosen in the field that they follow', () => {
    const one = { kind: 'one' } as const;
    const fields = {
      country: one,
      state: { ...one, follows: ['country'] },
      city: { ...one, follows: ['state'] },
      port: { ...one, follows: ['country'], keeps: true },
    };
    const form = formOf(fields, {
      country: [1, 'Ecuador'],
      state: [2, 'Manabí'],
      city: [3, 'Manta'],
      port: [4, 'Sur'],
    });
    form.change('country', [1, 'Ecuador']);
    expect(form.changedValues()).toEqual({});
    // The loss passes down the chain: `city` follows only `state`, yet goes with the country.
    // `port` stays because of `keeps`.
    form.change('country', [9, 'Perú']);
    expect(form.changedValues()).toEqual({ country: 9, state: false, city: false });
  });

  it('are asked for once more before a save where an empty field would take its value from them', async () => {
    const silent = { country: { silent: true }, state: { silent: true } };
    const form = formOf(countryFields<FormValues>(server.odoo, 'country', 'state', silent), {});
    await server.next()[0]!.fail();
    // Not awaited here: the check waits for the answers that the next lines give, first the
    // countries and then the states of the chosen one.
    const checking = form.check();
    await server.next()[0]!.answer([[157, 'México']]);
    await server.next()[0]!.answer([[484, 'Jalisco']]);
    expect([await checking, form.allValues()]).toEqual([true, { country: 157, state: 484 }]);
  });

  it('preset a country by its id where its name is another; the states are those of the newest one', async () => {
    const form = formOf(countryFields<FormValues>(server.odoo, 'country', 'state'), {});
    await server.next()[0]!.answer([[157, 'Mexico']]);
    await server.next()[0]!.answer([[484, 'Aguascalientes']]);
    expect([form.isChanged(), form.allValues()]).toEqual([false, { country: 157, state: 484 }]);
    form.change('country', [63, 'Ecuador']);
    form.change('country', [173, 'Peru']);
    const [late, newest] = server.next();
    // The newer request is answered first; the states of the country chosen before it come later
    // and must not replace these.
    await newest!.answer([[2, 'Lima']]);
    await late!.answer([[1, 'Guayas']]);
    expect([form.choices.of('state'), form.allValues()]).toEqual([[[2, 'Lima']], { country: 173, state: false }]);
  });
});

it('a new form in which a text was emptied again holds nothing that is worth keeping', () => {
  const form = formOf({ name: { kind: 'text' } }, {});
  // The record has no id, so nothing is taken back: the empty text stays among the changes, but it
  // doesn't differ from a missing one and so doesn't count.
  const isChanged = ['Horno', ''].map((name) => (form.change('name', name), form.isChanged()));
  expect(isChanged).toEqual([true, false]);
});
