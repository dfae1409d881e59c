/*
 * Switches a user's vote on a record and the following of a partner. Both functions look for the
 * user's former row and then add, change or remove one, so a user has at most one row for each
 * target. They work on the tables themselves, since the models' access rules let nobody write
 * votes or follows.
 */
import type { Exchange } from '../../http/routes.ts';
import { MissingError, UserError } from '../../orm/errors.ts';
import { toId, type Values } from '../../orm/values.ts';

/** Votes for or against a record. The same vote again withdraws it, the other one takes its place. */
export function vote({ env, params: { object_id, object_model, type } }: Exchange): Values {
  const record = env.record(String(object_model), toId(object_id) ?? 0)?.demand('read');
  if (!record) throw new MissingError('There is nothing to vote on.');
  // The model's name comes from the request, so a record without vote fields is turned away before
  // a row is stored for it.
  if (!record.model.field('likes') || (type !== 'like' && type !== 'dislike')) {
    throw new UserError(`Nobody votes "${String(type)}" on ${record.model.name}.`);
  }
  const { table } = env.model('votes');
  // An id is unique within its model only: partner 7 and product 7 share res_id 7, and the model's
  // name tells their votes apart.
  const former = table
    .where('res_id', record.id)
    .find((row) => row['res_model'] === record.model.name && row['user_id'] === env.uid);
  if (!former) table.add({ user_id: env.uid, res_model: record.model.name, res_id: record.id, kind: type });
  else if (former['kind'] === type) table.remove(former.id);
  else table.change(former.id, { kind: type });
  // The counts are computed from the table, so they are read after the change and include it.
  return { likes: record.get('likes'), dislikes: record.get('dislikes') };
}

/** Follows a partner, or stops it; tells which. */
export function toggleFollow({ env, params }: Exchange): boolean {
  const partner = env.record('res.partner', toId(params['id']) ?? 0);
  if (!partner) throw new MissingError('There is nobody to follow.');
  const { table } = env.model('follows');
  const former = table.where('partner_id', partner.id).find((row) => row['user_id'] === env.uid);
  if (former) table.remove(former.id);
  else table.add({ user_id: env.uid, partner_id: partner.id });
  return !former;
}
