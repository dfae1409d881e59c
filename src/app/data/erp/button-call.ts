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

const IDS_AS_TEXT = /^\s*\[\s*\(\s*(['"])id\1\s*,\s*(['"])in\2\s*,\s*\[(?<ids>[\d\s,]*)\]\s*\)\s*\]\s*$/;

/** The records to which a button leads. An answer that can't be read selects none: others must never pass for these. */
export function domainOf(reply: ButtonReply | undefined): Domain {
  const domain = reply?.domain;
  if (Array.isArray(domain) && domain.length) return domain as Domain;
  const listed = typeof domain === 'string' ? IDS_AS_TEXT.exec(domain)?.groups?.['ids'] : undefined;
  return [['id', 'in', listed?.match(/\d+/g)?.map(Number) ?? []]];
}

/** The context keys that name the record on which a server wizard works. */
export const activeRecord = (model: string, id: number) => ({ active_id: id, active_ids: [id], active_model: model });
