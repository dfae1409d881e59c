import { vi } from 'vitest';

/** A question that waits for the test's answer. */
export interface Asked {
  method: string;
  args: unknown[];
  answer: (reply: unknown) => Promise<void>;
  fail: (failure?: unknown) => Promise<void>;
}

/** Stands in for `OdooProvider` where a test decides when and in which order the answers come. */
export function askedServer() {
  const asked: Asked[] = [];
  const ask =
    (method: string) =>
    (...args: unknown[]) =>
      new Promise((resolve, reject) => {
        const settle = (end: (value: unknown) => void) => async (value?: unknown) => {
          end(value);
          // Lets everything run that waited for the answer.
          await new Promise((over) => setTimeout(over));
        };
        asked.push({ method, args, answer: settle(resolve), fail: settle(reject) });
      });
  return {
    asked,
    /** The questions that came since the last look. */
    next: () => asked.splice(0),
    odoo: {
      searchRead4List: ask('searchRead4List'),
      readGroup4List: ask('readGroup4List'),
      call: ask('call'),
      objectSave: ask('objectSave'),
      objectupdate: ask('objectupdate'),
      getContext: () => ({ uid: 7, lang: 'es_ES' }),
    } as never,
    loading: { show: vi.fn(), hide: vi.fn(), showError: vi.fn() },
  };
}
