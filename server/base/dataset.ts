import type { Exchange } from '../http/routes.ts';
import { json } from '../http/routes.ts';
import { callMethod, resequence } from '../orm/calls.ts';
import { AccessError } from '../orm/errors.ts';
import { isValues, valuesOf, type Values } from '../orm/values.ts';

const call = ({ env, params }: Exchange): unknown => {
  const { model, method, args, kwargs } = params;
  return callMethod(env, String(model), String(method), Array.isArray(args) ? args : [], valuesOf(kwargs));
};

/** People who fill in a form before they have an account choose a country and its state. */
function callPublic(exchange: Exchange): unknown {
  const { model, method } = exchange.params as Values;
  const isOpen =
    ['res.country', 'res.country.state'].includes(String(model)) &&
    ['name_search', 'name_get', 'read', 'search_read'].includes(String(method));
  if (!isOpen) throw new AccessError(`${String(model)}.${String(method)} is not public.`);
  return call(exchange);
}

/** A button tells an action or nothing at all, whatever its method gave. */
function callButton(exchange: Exchange): Values | false {
  const result = call(exchange);
  return isValues(result) && { type: 'ir.actions.act_window_close', ...result };
}

/** The generic interface to every model. */
export const datasetRoutes = [
  json('/web/dataset/call_kw{/*}?', call),
  json('/web/dataset/call_button', callButton),
  json('/web/dataset/search_read', ({ env, params: { model, domain, fields, sort, ...page } }) =>
    env.model(String(model)).searchRead(domain, fields, { ...page, order: sort }),
  ),
  json('/web/dataset/resequence', ({ env, params }) => resequence(env, params)),
  json('/website_search/public/call_kw', callPublic, { open: true }),
];
