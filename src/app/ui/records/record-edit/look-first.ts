import type { Translate } from '@core/i18n/inject-translate';
import { textOfHtml } from '@core/tools/plain-text';
import { isPair } from '@data/erp/relation-commands';
import { figure } from '@ui/basics/filters/amount.pipe';
import { EMPTY } from '@ui/basics/filters/no-false.pipe';
import { timeOrDay } from '@ui/basics/filters/time-or-day.pipe';
import { trueFalse } from '@ui/basics/filters/true-false.pipe';
import type { KindName } from '@ui/forms/form/field-kinds';
import type { Field, FormValues } from '@ui/forms/form/form-fields';
import type { FormState } from '@ui/forms/form/form-state';
import { differs, HTML, isStored } from '@ui/forms/form/same-values';

/** Of a list each user changes a part. A picture can't be told in words, and weighs more than the save. */
const APART: readonly KindName[] = ['several', 'lines', 'picture'];

/** What is read beside a form's own fields: a lock that depends on the record goes by its state. */
export const stepsOf = (fields: FormState['fields']): string[] =>
  Object.values(fields).some(({ locked }) => typeof locked === 'function') ? ['state'] : [];

/**
 * Looks at a saved record before its form writes it, and gives what others have saved meanwhile in place of what is
 * changed here, a line for each. Rejects where the record has gone on to another state, and shows it as it is now.
 * `read` gives some of its fields, or all that the form reads.
 */
export async function lookFirst<T>(
  form: FormState<T>,
  read: (fields?: string[]) => Promise<FormValues>,
  translate: Translate,
): Promise<string[]> {
  const { fields } = form;
  if (!form.isChanged()) return [];
  const touched = form.touched().map(([name]) => name);
  const changed = touched.filter((name) => fields[name] && !APART.includes(fields[name].kind));
  // What is chosen there brings something to each line.
  const asking = changed.filter((name) => fields[name]!.asks);
  const lists = Object.keys(fields).filter((name) => asking.length && fields[name]!.editor?.isBehind);
  const steps = stepsOf(fields);
  const names = [...changed, ...lists, ...steps];
  const [now, inLines] = await Promise.all([names.length ? read(names) : ({} as FormValues), rivalsInLines(form)]);

  const rivals = changed.filter((name) => isRival(form, name, now[name]));
  const hasMoved = steps.some((name) => differs(form.readValue(name), now[name]));
  const isBehind = (name: string) => fields[name]!.editor!.isBehind!(now[name]);
  const isDue = lists.some(isBehind) || (lists.length > 0 && asking.some((name) => rivals.includes(name)));
  const isLocked = (name: string) => form.holds(fields[name]!.locked);
  if (hasMoved || isDue || changed.some(isLocked)) {
    const record = await read();
    // Which lines can go depends on it.
    form.layUnder({ state: record['state'] });
    const gone = form.renew(record);
    const locked = changed.filter(isLocked);
    for (const name of locked) form.takeBack(name);
    if (hasMoved || locked.length) throw translate('COMUN_CHANGED_SINCE');
    if (gone.length) throw [translate('COMUN_LINES_GONE'), ...gone].join('\n');
    for (const name of asking) await follow(form, name, record, lists);
  }

  const words = rivals.map((name) => [name, told(fields[name]!, now[name], translate)] as const);
  form.layUnder(Object.fromEntries(rivals.map((name) => [name, now[name]])));
  if (rivals.length) form.rivals.set(Object.fromEntries(words));
  return [
    ...words.map(([name, theirs]) => `${translate(fields[name]!.label!)}: ${theirs}`),
    ...inLines.map(({ line, field, value }) => `${line}, ${translate(field.label!)}: ${told(field, value, translate)}`),
  ];
}

/** Others have saved neither what its user saw there nor what they want, or wanted at an earlier save. */
function isRival<T>(form: FormState<T>, name: string, theirs: unknown): boolean {
  const { kind } = form.fields[name]!;
  const stored = form.kindOf(name).toForm(theirs);
  const ours = [form.values() as FormValues, ...form.saved, ...form.delivery.lost.map(({ held }) => held)];
  return differs(form.seen(name), theirs) && !ours.some((values) => isStored(values[name], stored, kind));
}

const rivalsInLines = async <T>({ fields }: FormState<T>) =>
  (await Promise.all(Object.values(fields).map(({ editor }) => editor?.rivals?.() ?? []))).flat();

/** Has the lines of the `record` as it is now follow from what was chosen in a field. */
async function follow<T>(form: FormState<T>, name: string, record: FormValues, lists: string[]): Promise<void> {
  const { isSameOpening } = form;
  const values = { ...record, [name]: (form.values() as FormValues)[name] };
  const question = { from: name, isTyped: (other: string) => other === name, read: (other: string) => record[other] };
  const answer = Object.entries((await form.fields[name]!.asks!(values, question)) ?? {});
  if (isSameOpening()) form.set(Object.fromEntries(answer.filter(([other]) => lists.includes(other))), name);
}

/** A value of the server, as a person would say it. */
function told({ kind, options }: Field<FormValues>, value: unknown, translate: Translate): string {
  const option = options?.find(([code]) => code === value);
  if (option) return translate(option[1]);
  if (HTML.includes(kind)) return textOfHtml(value as string) || EMPTY;
  if (kind === 'switch' || kind === 'checkbox') return trueFalse(value, translate);
  if (kind === 'day' || kind === 'time' || kind === 'dayOfTime') return timeOrDay(value);
  if (kind === 'money') return figure(Number(value));
  return String((isPair(value) ? value[1] : value) || EMPTY);
}
