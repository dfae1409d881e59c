import { expect, it } from 'vitest';
import { OdooError } from './failures';
import { ReadableFields } from './readable-fields';

const NAMES = ['name', 'invoice_count', 'sale_order_count'];

/** A server that refuses a read of any of these. */
const serverRefusing = (...forbidden: string[]) => {
  const asked: string[] = [];
  const ask = (fields: readonly string[]) => {
    asked.push(fields.join());
    const failure = new OdooError('AccessError', '', { data: { exception_type: 'access_error' } });
    return fields.some((name) => forbidden.includes(name)) ? Promise.reject(failure) : Promise.resolve(fields);
  };
  return { ask, asked };
};

it('leaves out the counts that its user may not see, and finds them out once in a stay', async () => {
  const readable = new ReadableFields();
  const { ask, asked } = serverRefusing('invoice_count');
  const read = (session: AbortSignal) => readable.read(session, 'res.partner', NAMES, ask);
  const [stay, next] = [new AbortController().signal, new AbortController().signal];
  expect(await read(stay)).toEqual(['name', 'sale_order_count']);
  asked.length = 0;
  await read(stay);
  expect(asked).toEqual(['name,sale_order_count']);
  asked.length = 0;
  await read(next);
  expect(asked[0]).toBe(NAMES.join());
});

it('keeps a record closed that is refused itself', async () => {
  const { ask } = serverRefusing(...NAMES);
  const reading = new ReadableFields().read(new AbortController().signal, 'res.partner', NAMES, ask);
  await expect(reading).rejects.toBeInstanceOf(OdooError);
});
