/*
 * Pins down what an edit screen sends: which fields a write or a create carries and in what form.
 * The rest covers dropping false fields, counting unread chats and passing on a plain call. The
 * cases call static methods and share no state, and a mock takes the server's place.
 */
import { describe, expect, it, vi } from 'vitest';
import { OdooTool } from './odoo-tool';

const absent = undefined;
const nothing = {};

describe('the values of a write', () => {
  it.each([
    // old value, new value, what the write carries
    [5, '5', nothing],
    ['abc', 'abc', nothing],
    ['abc', '', { f: '' }],
    [false, '', nothing],
    [false, 0, { f: 0 }],
    [0, '', { f: '' }],
    [null, false, nothing],
    [absent, null, nothing],
    [absent, false, nothing],
    [[5, 'Acme'], 5, { f: 5 }],
    [[5, 'Acme'], [5, 'Acme'], nothing],
    [[1, 2], [1, 2], nothing],
    [[1, 2], [2, 1], { f: [[6, false, [2, 1]]] }],
    [[1, 2], [1, 2, 3], { f: [[6, false, [1, 2, 3]]] }],
    [[1, 2], [], { f: [[6, false, []]] }],
    [false, [], { f: [[6, false, []]] }],
    [[], [], nothing],
    [absent, [4], { f: [[6, false, [4]]] }],
    [null, [4], { f: [[6, false, [4]]] }],
    [[1, 2], [[2, 1, false]], { f: [[2, 1, false]] }],
  ])('%j changed to %j carry %j', (before, after, carried) => {
    // Values are compared as text: 5 and '5' are the same, and so are '', null and false. A
    // changed list of numbers such as [2, 1] goes out as [[6, false, [2, 1]]], while [[2, 1,
    // false]] holds no plain numbers and passes as it is.
    expect(OdooTool.updatePreparateData({ f: before }, { f: after })).toEqual(carried);
  });

  it('keep the id, drop the lists of ids and the date of the last exchange', () => {
    const update = { id: 7, name: 'X', ids: [], syncdate: '2024-01-01', tags: [1] };
    const carried = { id: 7, name: 'X', tags: [[6, false, [1]]] };
    expect(OdooTool.updatePreparateData({ id: 7, name: 'Y' }, update)).toEqual(carried);
    // Without an old record every field counts as changed.
    expect(OdooTool.updatePreparateData(undefined, update)).toEqual(carried);
    expect(update.tags).toEqual([1]);
  });
});

it('prepares the values of a create', () => {
  const data = { id: 1, name: 'X', tag_ids: [3, 4], no_ids: [], partner_id: 9, syncdate: '2024-01-01', price: '' };
  // Number('') makes the empty price 0, and a named field that the data lacks becomes NaN.
  expect(OdooTool.savePreparateData(data, ['price', 'partner_id', 'lacking'])).toEqual({
    id: 1,
    name: 'X',
    tag_ids: [[6, false, [3, 4]]],
    no_ids: [[6, false, []]],
    partner_id: 9,
    price: 0,
    lacking: NaN,
  });
});

it('drops false fields only', () => {
  expect(OdooTool.objectRemoveFalse({ a: false, b: 0, c: '', d: null, e: 'x' })).toEqual({
    b: 0,
    c: '',
    d: null,
    e: 'x',
  });
});

it('counts the chats with unread messages', () => {
  const chats = (...counters: number[]) => counters.map((count) => ({ message_unread_counter: count }));
  const slots = { channel_direct_message: chats(0, 3, 1), channel_channel: [], channel_private_group: chats(2) };
  // Chats are counted, not messages: 3 and 1 in the first list and 2 in the last make 3, not 6.
  expect(OdooTool.countUnreadChat(slots)).toBe(3);
  // An undefined slot isn't taken for an empty list: flat() keeps it, and reading its counter
  // throws.
  expect(() => OdooTool.countUnreadChat({ ...slots, channel_channel: undefined as never })).toThrow();
});

it('calls without a context of its own', async () => {
  const callPlain = vi.fn().mockResolvedValue(true);
  await OdooTool.getMethod({ callPlain }, 'res.partner', 'set_app_viewed', [[5]]);
  expect(callPlain).toHaveBeenCalledWith('res.partner', 'set_app_viewed', [[5]]);
});
