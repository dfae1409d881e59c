import type { OdooProvider } from '@core/server/odoo.provider';
import type { CallButtonParams } from '@core/server/types';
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

/** The context keys that name the record on which a server wizard works. */
export const activeRecord = (model: string, id: number) => ({ active_id: id, active_ids: [id], active_model: model });
