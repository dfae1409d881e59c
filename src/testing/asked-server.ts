import { vi } from 'vitest';

/** Lets everything run that waits for no answer. */
export const settled = () => new Promise<void>((over) => setTimeout(over));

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
          await settled();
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
      callPublic: ask('callPublic'),
      objectSave: ask('objectSave'),
      objectupdate: ask('objectupdate'),
      getContext: () => ({ uid: 7, lang: 'es_ES' }),
      session: new AbortController().signal,
    } as never,
    loading: { during: <T>(work: Promise<T>) => work, showError: vi.fn() },
  };
}
