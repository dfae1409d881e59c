import type { Translate } from '@core/i18n/inject-translate';
import type { TextKey } from '@core/i18n/text-key';

/** The text that stands for a server's code, for display filters and for code. */
export type CodeLabel = (code: unknown, translate: Translate) => string;

/** Labels for codes, from their translation keys. A code without a key shows as nothing, or as it is. */
export function codeLabel(keys: Readonly<Record<string, TextKey>>, others: 'empty' | 'unchanged' = 'empty'): CodeLabel {
  const keyOf = new Map(Object.entries(keys));
  return (code, translate) => {
    const key = keyOf.get(code as string);
    if (key) return translate(key);
    return others === 'unchanged' && code ? String(code) : '';
  };
}
