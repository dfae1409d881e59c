import type { Exchange } from '../../http/routes.ts';
import type { Env } from '../../orm/env.ts';
import { UserError } from '../../orm/errors.ts';
import { readAllNested } from '../../orm/nested.ts';
import { page } from '../../orm/order.ts';
import { toNumber, valuesOf, type Value, type Values } from '../../orm/values.ts';

const USUAL_STEP = 20;

/** Forms carry lists and objects as their JSON text. */
export function parsed(value: Value): Value {
  if (typeof value !== 'string' || !value) return value;
  try {
    return JSON.parse(value) as Value;
  } catch {
    throw new UserError(`This is no JSON: ${value}`);
  }
}

/** "likes_desc,dislikes" as the models say it, ending in the id so that no page repeats another's records. */
const orderOf = (sorting: Value): string => (sorting ? `${String(sorting).replace(/_desc(?=,|$)/g, ' desc')},id` : '');

/** One page of the records that match, each shaped by the wanted fields. */
export function listPage(env: Env, model: string, fixed: Value[], params: Values): Values {
  const search = parsed(params['search']);
  const found = env
    .model(model)
    .search([...fixed, ...(Array.isArray(search) ? search : [])], { order: orderOf(params['sorting']) });
  const step = toNumber(params['step']) || USUAL_STEP;
  const shown = page(found, { offset: Math.max(toNumber(params['page']) - 1, 0) * step, limit: step });
  return {
    items: readAllNested(shown, valuesOf(parsed(params['fields']))['items']),
    pager: { total: found.length, page_count: Math.ceil(found.length / step) },
    search_count: found.length,
  };
}

/** An endpoint that answers pages of one kind of record. */
export const lists =
  (model: string, fixed: Value[]) =>
  ({ env, params }: Exchange): Values =>
    listPage(env, model, fixed, params);
