/*
 * Works on the application directly, without a server. The first test tries forbidden writes
 * through the models as one user; the second takes a stored vote and a stored follow from their
 * tables and reads the partner as the user who made them.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Application } from '../../application.ts';
import { areas } from '../areas.ts';
import type { Values } from '../../orm/values.ts';

const app = new Application({ pollSeconds: 1 }, areas);
const ANA = app.env(3);

test('a member neither gives herself a role nor joins a group by writing a membership', () => {
  const members = ANA.model('generic.group.member');
  const [own] = members.search([
    ['user_id', '=', ANA.uid],
    ['role_id.is_admin', '=', false],
  ]);
  // A group she is not in, so that a move or a new membership there would really gain her
  // something.
  const [foreign] = ANA.model('generic.group').search(['!', ['member_ids.user_id', '=', ANA.uid]]);
  const [admin] = ANA.model('generic.group.member.role').search([['is_admin', '=', true]]);
  const refused: (() => unknown)[] = [
    () => members.write([own.id], { role_id: admin.id }),
    () => members.write([own.id], { generic_group_id: foreign.id }),
    () => members.create({ user_id: ANA.uid, role_id: admin.id, generic_group_id: foreign.id }),
    () => members.create({ user_id: ANA.uid, role_id: admin.id }),
    () => ANA.model('votes').create({ user_id: 2, res_model: 'res.partner', res_id: 103, kind: 'like' }),
  ];
  // The pattern wants the model's name before a closing bracket, so an unrelated error, such as a
  // TypeError from a record not found above, does not pass for a refusal.
  for (const attempt of refused) assert.throws(() => app.store.atomic(attempt), /(member|votes)\)/, String(attempt));
});

test('votes and followers are counted, and the own ones known', () => {
  const fields = ['likes', 'iam_like', 'follow_me_count', 'follow_me'];
  const [voted] = app.store.table('votes').where('res_model', 'res.partner');
  const read = (uid: number): Values => app.env(uid).model('res.partner').read(voted['res_id'], fields)[0];
  const { likes, iam_like } = read(Number(voted['user_id']));
  // The vote found may be of either kind, so iam_like is expected to be true just when it is a
  // like.
  assert.deepEqual([Number(likes) > 0, iam_like], [true, voted['kind'] === 'like']);
  const [follow] = app.store.table('follows').all();
  const partner = app.env(Number(follow['user_id'])).model('res.partner').read(follow['partner_id'], fields)[0];
  assert.deepEqual([Number(partner['follow_me_count']) > 0, partner['follow_me']], [true, true]);
});
