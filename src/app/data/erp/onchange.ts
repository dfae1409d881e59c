import type { OdooProvider } from '@core/server/odoo.provider';
import type { FieldValues } from '@core/tools/odoo-tool';
import { isSavedId, withoutName } from './relation-commands';

/** Asks the server what follows from the change of one field. */
export interface OnchangeCall {
  model: string;
  /** Of the record being edited: its own, a temporary one, or none. */
  id?: number | false;
  /** Where the server is to get other record ids than those of a saved `id`. */
  ids?: readonly (number | null)[];
  /** The field that has changed. */
  field: string;
  /** The changed field with its new value, and each field that is wanted back with false, 0 or an empty text. */
  values: object;
  /** The fields of interest: "1" for those whose change runs the server's rules. */
  spec: Readonly<Record<string, '1' | '0' | ''>>;
  /** It was asked before, or beside another question: what the server has to say against the value isn't told. */
  isRepeated?: boolean;
  /** What the call carries beside the language; the rest of the session's context is not added. */
  context?: object;
}

/**
 * The values that the server has changed; a field that it leaves as it was sent is missing, and a reply without values
 * gives undefined. A many-to-one comes as a pair, a list as commands, which `linkedIds` reads. What the server has to
 * say against the new value is told.
 */
export async function onchange<Values = FieldValues>(
  odoo: Pick<OdooProvider, 'callPlain' | 'getContext' | 'warnings'>,
  { model, id = false, ids = isSavedId(id) ? [id] : [], field, values, spec, context = {}, isRepeated }: OnchangeCall,
): Promise<Partial<Values> | undefined> {
  const sent = Object.fromEntries(Object.entries({ id, ...values }).map(([name, value]) => [name, withoutName(value)]));
  // Without a language the server tells names and descriptions in English.
  const args = [ids, sent, field, spec, { lang: odoo.getContext().lang, ...context }];
  type Reply = { value?: Partial<Values> | false; warning?: { title: string; message: string } } | undefined;
  const reply = await odoo.callPlain<Reply>(model, 'onchange', args);
  if (reply?.warning && !isRepeated) odoo.warnings.next(reply.warning);
  return reply?.value || undefined;
}
