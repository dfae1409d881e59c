import { OdooTool } from '@core/tools/odoo-tool';
import { textOfHtml, wordsOf } from '@core/tools/plain-text';
import { withoutNames } from '@data/erp/relation-commands';
import type { KindName } from './field-kinds';
import type { FormValues } from './form-fields';
import type { FormState } from './form-state';

/** The server may keep these in another form than the one that it gets. */
const REWRITTEN: readonly string[] = ['picture', 'lines'];
/** These hold HTML; in any other text a "<" is only a sign. */
export const HTML: readonly KindName[] = ['html', 'own'];

/** Names don't count, nor how a value says that it is empty. */
export function differs(before: unknown, now: unknown): boolean {
  return 'value' in OdooTool.updatePreparateData({ value: withoutNames(before) }, { value: withoutNames(now) });
}

/**
 * Whether a value is stored as it was sent. A text keeps its words: the server may write a formatted one anew. A number
 * gets the decimals of its field, of which an amount has two.
 */
export function isStored(sent: unknown, stored: unknown, kind: KindName): boolean {
  if (!differs(sent, stored)) return true;
  if (typeof sent === 'string' && typeof stored === 'string') {
    const textOf = HTML.includes(kind) ? textOfHtml : String;
    return wordsOf(textOf(sent)) === wordsOf(textOf(stored));
  }
  if (typeof sent !== 'number' || typeof stored !== 'number') return false;
  const decimals = Math.max(2, String(stored).split('.')[1]?.length ?? 0);
  return Math.abs(sent - stored) * 10 ** decimals < 0.50001;
}

/** Whether two records in the server's forms have fields of the form in common, and agree in all of those. */
export function isSameIn(form: Pick<FormState, 'fields' | 'kindOf'>, sent: object, stored: object): boolean {
  const [first, second] = [sent, stored] as [FormValues, FormValues];
  const common = Object.keys(form.fields)
    .filter((name) => !REWRITTEN.includes(form.fields[name]!.kind))
    .filter((name) => first[name] !== undefined && second[name] !== undefined);
  const isSame = (name: string) => {
    const [one, other] = [first, second].map((record) => form.kindOf(name).toForm(record[name]));
    return isStored(one, other, form.fields[name]!.kind);
  };
  return common.length > 0 && common.every(isSame);
}
