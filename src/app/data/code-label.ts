import type { TextKey } from '@core/i18n/text-key';

/** Finds the text of a key in the interface's language. */
export interface Translator {
  instant(key: TextKey): unknown;
}

/** The text that stands for a server's code, for display filters and for code. */
export type CodeLabel = (code: unknown, translator: Translator) => string;

/** Labels for codes, from their translation keys. A code without a key shows as nothing, or as it is. */
export function codeLabel(keys: Readonly<Record<string, TextKey>>, others: 'empty' | 'unchanged' = 'empty'): CodeLabel {
  const keyOf = new Map(Object.entries(keys));
  return (code, translator) => {
    const key = keyOf.get(code as string);
    if (key) return String(translator.instant(key));
    return others === 'unchanged' && code ? String(code) : '';
  };
}
