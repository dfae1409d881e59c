import type { OdooProvider } from '@core/server/odoo.provider';
import type { FieldList } from '@core/server/types';

/** The server's values for a new record. The call carries these context keys in place of the session's whole context. */
export function defaultValues(
  odoo: Pick<OdooProvider, 'getContext' | 'sendRequest'>,
  model: string,
  fields: FieldList,
  keys: object,
): Promise<Record<string, unknown>> {
  const { lang, uid } = odoo.getContext();
  const kwargs = { context: { lang, tz: false, uid, ...keys } };
  return odoo.sendRequest(`/web/dataset/call_kw/${model}`, { model, method: 'default_get', args: [fields], kwargs });
}
