import type { OdooProvider } from '@core/server/odoo.provider';
import type { FieldList } from '@core/server/types';

/** The server's values for a new record. The call carries these context keys in place of the session's whole context. */
export function defaultValues(
  odoo: Pick<OdooProvider, 'getContext' | 'callPlain'>,
  model: string,
  fields: FieldList,
  keys: object,
): Promise<Record<string, unknown>> {
  const { lang, uid } = odoo.getContext();
  return odoo.callPlain(model, 'default_get', [fields], { context: { lang, tz: false, uid, ...keys } });
}
