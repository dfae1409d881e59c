/*
 * Answers what the session's user is to a group and puts users into groups. The endpoint and the
 * wizard both go through addMember, so the checks on the administrator, the user, the role and an
 * existing membership hold whichever way a member is added.
 */
import type { Exchange } from '../../http/routes.ts';
import type { Env } from '../../orm/env.ts';
import { allOf, chars, many2one } from '../../orm/fields.ts';
import type { Rec } from '../../orm/record.ts';
import { toId, type Value, type Values } from '../../orm/values.ts';
import { activeRecords, refuse, wizard } from '../../orm/workflow.ts';
import { administers } from './directory.ts';

const isMember = (group: Rec, userId: number): boolean =>
  group.many('member_ids').some((member) => member.get('user_id') === userId);

/** What the session's user is to a group, whichever user the address names. */
export const tellsOfUser =
  (what: 'is_admin' | 'is_member') =>
  ({ env, parts }: Exchange): Values => {
    const group = env.record('generic.group', toId(parts['id']) ?? 0);
    // An unknown group gives the status alone, without the key that was asked for.
    if (!group) return { status: false };
    return { status: true, [what]: what === 'is_admin' ? administers(env, group) : isMember(group, env.uid) };
  };

/** An administrator gives a user a place in a group, in a role of any type. A first group is the user's current one. */
export function addMember(env: Env, groupId: Value, userId: Value, roleId: Value): Rec {
  const group = env.record('generic.group', toId(groupId) ?? 0);
  const user = env.record('res.users', toId(userId) ?? 0);
  const role = env.record('generic.group.member.role', toId(roleId) ?? 0);
  // The caller's right is checked before the user and the role, so someone who does not administer
  // the group gets the same refusal whatever ids were sent.
  if (!group || !administers(env, group)) {
    refuse(env, {
      es: 'Solo los administradores del grupo pueden agregar miembros.',
      en: "Only the group's administrators may add members.",
      zh: '只有群組的管理員可以新增會員。',
    });
  }
  if (!user?.get('active') || !role) {
    refuse(env, {
      es: 'El usuario o el rol no existe.',
      en: 'The user or the role does not exist.',
      zh: '使用者或角色不存在。',
    });
  }
  // This keeps a user to one membership in a group: a second request is refused, even with another
  // role.
  if (isMember(group, user.id)) {
    refuse(env, {
      es: `${user.name} ya es miembro de ${group.name}.`,
      en: `${user.name} is a member of ${group.name} already.`,
      zh: `${user.name} 已經是 ${group.name} 的會員。`,
    });
  }
  const values = { generic_group_id: group.id, user_id: user.id, role_id: role.id };
  const membership = env.model('generic.group.member').create(values);
  // The new membership's id can be stored only after its creation. A user who has a current group
  // already keeps it when joining a second one.
  if (!user.one('current_generic_group_member_id')) user.set({ current_generic_group_member_id: membership.id });
  return membership;
}

export const addsMember = ({ env, params: { ggi, members, rol } }: Exchange): number =>
  addMember(env, ggi, members, rol).id;

/** The same addition in two steps, as a group's form makes it. */
export const addMemberWizard = wizard({
  fields: allOf(chars('group_type'), {
    generic_group_id: many2one('generic.group'),
    user_id: many2one('res.users'),
    role_id: many2one('generic.group.member.role'),
    position_id: many2one('generic.group.position'),
  }),
  methods: {
    default_get: ({ env, model, args: [fields] }) => {
      const [group] = activeRecords(env, 'generic.group');
      // With no group active this is undefined, and spreading it below adds nothing; otherwise its
      // two values win over the model's defaults.
      const ofGroup = group && { generic_group_id: group.id, group_type: group.get('group_type') };
      return { ...model.defaults(fields), ...ofGroup };
    },
    action_add_member: ({ env, records }) => {
      for (const form of records) {
        const membership = addMember(env, form.get('generic_group_id'), form.get('user_id'), form.get('role_id'));
        // addMember takes no position, so it is written onto the membership afterwards, once the
        // checks have passed.
        membership.set({ position_id: form.get('position_id') });
      }
    },
  },
});
