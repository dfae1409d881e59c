import type { Exchange } from '../../http/routes.ts';
import type { Call } from '../../orm/declaration.ts';
import { AccessError } from '../../orm/errors.ts';
import type { Rec } from '../../orm/record.ts';
import { toId, toIds, type Value, type Values } from '../../orm/values.ts';

/** A membership as the app shows it: under the name of its group. */
const pair = (membership: Rec): Value[] => [membership.id, membership.name];

/** Who is signed in, and in the name of which group. */
export function sessionInfo({ env }: Exchange): Values {
  const { user } = env;
  const current = user?.one('current_generic_group_member_id');
  return {
    uid: env.uid,
    username: user?.text('login') ?? '',
    name: user?.name ?? '',
    partner_id: env.partnerId,
    company_id: user?.get('company_id') ?? false,
    user_context: { lang: env.lang, tz: env.timeZone, uid: env.uid },
    user_generic_groups: {
      current_generic_group: current ? pair(current) : false,
      allowed_generic_group: user?.many('member_of_ids').map(pair) ?? [],
    },
  };
}

/** People act in the name of one of their own groups, chosen by its membership. */
export function changeGroup({ env, args: [users, membership] }: Call): true {
  const { user } = env;
  const id = toId(membership);
  const isOwn = toIds(users).join() === String(env.uid) && user?.many('member_of_ids').some((one) => one.id === id);
  if (!isOwn) throw new AccessError(env.model('res.users').refusal());
  user?.set({ current_generic_group_member_id: id });
  return true;
}
