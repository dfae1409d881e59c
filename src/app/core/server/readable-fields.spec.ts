/*
 * Runs field reads against a fake server that refuses forbidden names and logs each question. The
 * tests check the answers and the order of questions: the full read, the fields beyond doubt, each
 * doubtful field alone, then the reduced read. What was learnt lasts as long as the session
 * signal.
 */
import { expect, it } from 'vitest';
import { HttpFailure, OdooError } from './failures';
import { ReadableFields } from './readable-fields';

const NAMES = ['name', 'invoice_count', 'sale_order_count'];
const session = new AbortController().signal;

/** A server that refuses a read of any of these; the line fails a question for `lost` alone. */
const serverRefusing = (forbidden: string[], lost?: string) => {
  const asked: string[] = [];
  const ask = (fields: readonly string[]) => {
    asked.push(fields.join());
    if (fields.join() === lost) return Promise.reject(new HttpFailure(0, '', '', undefined));
    const failure = new OdooError('AccessError', '', { data: { exception_type: 'access_error' } });
    // Answering with the fields themselves lets a test see which names were finally read.
    return fields.some((name) => forbidden.includes(name)) ? Promise.reject(failure) : Promise.resolve(fields);
  };
  return { ask, asked };
};

it('leaves out the counts that its user may not see, and finds them out once in a stay', async () => {
  const readable = new ReadableFields();
  const { ask, asked } = serverRefusing(['invoice_count']);
  expect(await readable.read(session, 'res.partner', NAMES, ask)).toEqual(['name', 'sale_order_count']);
  // Emptied in place, since `ask` keeps pushing to this same array.
  asked.length = 0;
  await readable.read(session, 'res.partner', NAMES, ask);
  expect(asked).toEqual(['name,sale_order_count']);
  // Without a name every field would be asked for.
  await expect(readable.read(session, 'res.partner', ['invoice_count'], ask)).rejects.toBeInstanceOf(OdooError);
  expect(asked.at(-1)).toBe('invoice_count');
  asked.length = 0;
  // Another signal clears what was learnt, so the full list is tried again.
  await readable.read(new AbortController().signal, 'res.partner', NAMES, ask);
  expect(asked[0]).toBe(NAMES.join());
});

it('keeps a record closed that is refused itself, after one more question', async () => {
  const { ask, asked } = serverRefusing(NAMES);
  const reading = new ReadableFields().read(session, 'res.partner', NAMES, ask);
  await expect(reading).rejects.toBeInstanceOf(OdooError);
  // The refusal of `name` alone ends it before either count is asked for singly.
  expect(asked).toEqual([NAMES.join(), 'name']);
});

it('tells of the line where that fails a question', async () => {
  const { ask } = serverRefusing(['invoice_count'], 'sale_order_count');
  const reading = new ReadableFields().read(session, 'res.partner', NAMES, ask);
  await expect(reading).rejects.toBeInstanceOf(HttpFailure);
});
