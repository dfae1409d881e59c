import type { OdooProvider } from '@core/server/odoo.provider';
import type { CallButtonParams, Domain } from '@core/server/types';
import { OdooTool } from '@core/tools/odoo-tool';

type Server = Pick<OdooProvider, 'sendRequest' | 'getContext'>;

/** Of use only where it names a record or a domain. */
interface ButtonReply {
  res_id?: number;
  domain?: unknown;
}

/**
 * Presses a workflow button of the server on one record. The call carries only the context given here, not the
 * session's. It has succeeded unless it rejects.
 */
export function callButton(
  odoo: Server,
  model: string,
  method: string,
  id: number,
  context: Record<string, unknown> = {},
): Promise<ButtonReply | undefined> {
  const params: CallButtonParams = {
    model,
    method,
    domain_id: null,
    context_id: odoo.getContext().uid ?? null,
    args: [[id], context],
  };
  return OdooTool.callButton(odoo, params) as Promise<ButtonReply | undefined>;
}

const NOTHING: Domain = [['id', 'in', []]];
const WORDS: Record<string, string> = { '(': '[', ')': ']', True: 'true', False: 'false', None: 'null' };

/** Some actions tell their domain as the server's own code would write it: "[('id', 'in', (7, 8))]". */
function readDomain(text: string): unknown {
  const signs = /'((?:[^'\\"]|\\')*)'|"[^"\\]*"|,(?=\s*[)\]])|[()]|\b(?:True|False|None)\b/g;
  const json = text.replace(signs, (sign, quoted?: string) =>
    quoted === undefined ? (WORDS[sign] ?? (sign === ',' ? '' : sign)) : JSON.stringify(quoted.replaceAll("\\'", "'")),
  );
  try {
    return JSON.parse(json);
  } catch {
    return undefined;
  }
}

/** Whether a domain names records or their partner; one that tells only their type selects everybody's. */
const isNarrow = (domain: unknown): domain is Domain =>
  Array.isArray(domain) &&
  domain.some(
    (term) => Array.isArray(term) && /^id$|partner/.test(String(term[0])) && !/^(not|!)/.test(String(term[1])),
  );

/** The records to which a button leads. An answer that can't be read selects none: others must never pass for these. */
export function domainOf(reply: ButtonReply | undefined): Domain {
  const told = reply?.domain;
  const domain = typeof told === 'string' ? readDomain(told) : told;
  return isNarrow(domain) ? domain : NOTHING;
}

/** The context keys that name the record on which a server wizard works. */
export const activeRecord = (model: string, id: number) => ({ active_id: id, active_ids: [id], active_model: model });
