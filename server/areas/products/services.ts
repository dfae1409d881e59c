import { keepsContacts } from '../../base/people.ts';
import { now } from '../../orm/dates.ts';
import type { Call, Right } from '../../orm/declaration.ts';
import type { Env } from '../../orm/env.ts';
import type { Rec } from '../../orm/record.ts';
import { toId, type Value, type Values } from '../../orm/values.ts';
import { administers } from '../network/directory.ts';

const isServiceForm = ({ context }: Env): boolean => context['form_view_ref'] === 'generic_group.product_form_view';

/** Where the context names no group: the current one, but for those who make products in the ERP. */
export const offeringGroup = (env: Env): Value =>
  (isServiceForm(env) || !keepsContacts(env)) && (env.user?.get('current_generic_group_id') ?? false);

/** Nobody offers a service in the name of a foreign business. */
export const offersThere: Right = (env, product, values = {}) => {
  const group = env.record('generic.group', toId(values['generic_group_id']) ?? 0);
  return !group || group.id === product?.get('generic_group_id') || administers(env, group);
};

/** What a new product starts with; in the network's form it is a service that is for sale and published. */
export function productDefaults({ env, model, args: [fields] }: Call): Values {
  if (!isServiceForm(env)) return model.defaults(fields);
  const service: Values = {
    type: 'service',
    categ_id: 8,
    uom_id: 1,
    uom_po_id: 1,
    currency_id: env.user?.one('company_id')?.get('currency_id') ?? false,
    list_price: 1,
    sale_ok: true,
    purchase_ok: false,
    website_published: true,
  };
  const asked = Object.entries(service).filter(([name]) => [fields].flat().includes(name));
  return { ...model.defaults(fields), ...Object.fromEntries(asked) };
}

/** The directory orders its services by the day on which they were first published. */
export function datePublication(product: Rec): void {
  if (product.get('generic_group_id') && product.get('website_published') && !product.get('date_published')) {
    product.set({ date_published: now() });
  }
}
