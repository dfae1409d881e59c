/*
 * Runs the calls that name a model and a method. `callMethod` first passes the arguments through
 * `accepted`, which looks over sent values, then prefers a method declared by the model and falls
 * back on the table of generic ones. Generic methods take their arguments by name, so those sent
 * by position are named first. `resequence` uses the same path for its writes.
 */
import type { Method } from './declaration.ts';
import type { Env } from './env.ts';
import { NotFoundError } from './errors.ts';
import { readGroup } from './groups.ts';
import type { Model } from './model.ts';
import { readAllNested } from './nested.ts';
import { checkForm, sentChange, sentNew } from './sent.ts';
import { toNumber, valuesOf, type Value, type Values } from './values.ts';

/** A generic method: the names of its arguments, in the order in which they may come without a name. */
interface Generic {
  names: string[];
  run: (model: Model, given: Values) => unknown;
}
const generic = (names: string, run: Generic['run']): Generic => ({ names: names.split(' '), run });

const GENERICS: Record<string, Generic> = {
  read: generic('ids fields', (model, { ids, fields }) => model.read(ids, fields)),
  read_jsonify: generic('ids fields', (model, { ids, fields }) => readAllNested(model.browse(ids), fields)),
  search: generic('args offset limit order', (model, { args, ...page }) =>
    model.search(args, page).map(({ id }) => id),
  ),
  search_count: generic('args', (model, { args }) => model.search(args).length),
  search_read: generic(
    'domain fields offset limit order',
    (model, { domain, fields, ...page }) => model.searchRead(domain, fields, page).records,
  ),
  read_group: generic(
    'domain fields groupby offset limit orderby lazy',
    (model, { domain, fields, groupby, ...page }) =>
      readGroup(model, domain, fields, String([groupby].flat()[0] || ''), page),
  ),
  name_search: generic('name args operator limit', (model, { name, args, limit }) =>
    model.nameSearch(name, args, limit),
  ),
  name_get: generic('ids', (model, { ids }) =>
    model.browse(ids).map((record) => [record.id, record.demand('read').name]),
  ),
  fields_get: generic('allfields attributes', (model, { allfields }) => {
    // Without a list of names, all declared fields are described. A name for which `shown` gives
    // nothing is left out of the answer.
    const names = Array.isArray(allfields) ? allfields.map(String) : Object.keys(model.declaration.fields);
    const fields = names.map((name) => [name, model.shown(name)] as const);
    return Object.fromEntries(fields.flatMap(([name, field]) => (field ? [[name, { type: field.type }]] : [])));
  }),
  default_get: generic('fields', (model, { fields }) =>
    Object.fromEntries(Object.entries(model.defaults(fields)).filter(([name]) => model.shown(name))),
  ),
  create: generic('values', (model, { values }) => model.create(valuesOf(values)).id),
  write: generic('ids values', (model, { ids, values }) => model.write(ids, valuesOf(values))),
  unlink: generic('ids', (model, { ids }) => model.unlink(ids)),
  onchange: generic('ids values field wanted', (model, { values, field, wanted }) =>
    model.onchange(valuesOf(values), String([field].flat()[0] ?? ''), valuesOf(wanted)),
  ),
};

/** Answers a model call: by the model's own method of that name, or else by the generic one. */
export function callMethod(env: Env, name: string, method: string, sent: Value[], named: Values): unknown {
  const model = env.model(name);
  const [args, kwargs] = accepted(model, method, sent, named);
  const own = ownMethod(model, method);
  if (own) {
    return own({
      env,
      model,
      args,
      kwargs,
      // Worked out only when a method asks for it, as the first argument need not be ids: for
      // `create` it is the values. Each use browses and demands the right to read again.
      get records() {
        return model.browse(args[0]).map((record) => record.demand('read'));
      },
    });
  }
  const known = Object.hasOwn(GENERICS, method) ? GENERICS[method] : undefined;
  if (!known) throw new NotFoundError(`The method ${method} does not exist on the model ${name}.`);
  // For `search_read`, [[], ["name"]] becomes domain [] and fields ["name"]; a sixth value would
  // be called `_5`. An argument sent by name wins over one sent by position, because it is spread
  // last.
  const positional = args.map((value, index): [string, Value] => [known.names[index] ?? `_${index}`, value]);
  return known.run(model, { ...Object.fromEntries(positional), ...kwargs });
}

/** Values are looked over before any `create`, `write` or `onchange` gets them, an area's own too. */
function accepted(model: Model, method: string, args: Value[], kwargs: Values): [Value[], Values] {
  // `ids` and `values` may come by name or by position, and are taken out of the named ones here.
  // Otherwise `create` and `write` would hand back the raw values in `others`, and these would
  // replace the checked ones when `callMethod` merges both.
  const { ids = args[0], values = args[method === 'write' ? 1 : 0], ...others } = kwargs;
  // The form is only checked: `onchange` still gets its arguments as they came.
  if (method === 'onchange') checkForm(model, kwargs['values'] ?? args[1]);
  if (method === 'create') return [[sentNew(model, values)], others];
  return method === 'write' ? [[ids, sentChange(model, ids, values)], others] : [args, kwargs];
}

/**
 * Looks at own properties only, so that a method called "toString" or "constructor" isn't found on
 * the prototype of every object.
 */
function ownMethod({ declaration }: Model, method: string): Method | undefined {
  const methods = declaration.methods ?? {};
  return Object.hasOwn(methods, method) ? methods[method] : undefined;
}

/** Moves records into the order of the given ids. */
export function resequence(env: Env, { model = '', ids, field = 'sequence', offset }: Values): true {
  const moved = Array.isArray(ids) ? ids : [];
  for (const [index, id] of moved.entries()) {
    // Going through `callMethod` keeps the check of values and a model's own `write` in force.
    // With ids [7, 3] and offset 5, record 7 gets 5 and record 3 gets 6.
    callMethod(env, String(model), 'write', [id, { [String(field)]: toNumber(offset) + index }], {});
  }
  return true;
}
