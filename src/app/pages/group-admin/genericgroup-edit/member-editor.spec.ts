import type { GroupMember } from '@data/directory/generic-group.models';
import { beforeEach, expect, it } from 'vitest';
import { askedServer, settled } from '../../../../testing/asked-server';
import { MemberEditor } from './member-editor';

const member = (id: number): GroupMember => ({ id, user_id: [id + 100, 'Somebody'], role_id: false });
/**
 * The command the editor is expected to send for a deletion: code 2, the member's id, and a
 * placeholder.
 */
const remove = (id: number) => [2, id, false];

let server: ReturnType<typeof askedServer>;
let editor: MemberEditor;

// Each test begins with members 1, 2 and 3 already read and none removed.
beforeEach(async () => {
  server = askedServer();
  editor = new MemberEditor(server.odoo);
  editor.fill([1, 2, 3]);
  await settled();
  await server.next()[0]!.answer([1, 2, 3].map(member));
});

/**
 * The second request is sent only after the first is answered, as it needs the ids from it. They
 * therefore have to be fetched and answered one by one, in this order.
 */
async function reload(ids: number[]): Promise<void> {
  void editor.reloadMembers(7);
  await server.next()[0]!.answer([{ id: 7, member_ids: ids }]);
  await server.next()[0]!.answer(ids.map(member));
}

// In the second case member 3 is removed twice but sent once, and the order of removal is kept. In
// the last one member 2 has left before the new read, so there is nothing to delete.
it.each([
  { removed: [], then: [1, 2, 3, 4], commands: undefined },
  { removed: [3, 1, 3], then: [1, 2, 3, 4], commands: [remove(3), remove(1)] },
  { removed: [1, 2, 3], then: [1, 2, 3], commands: [remove(1), remove(2), remove(3)] },
  { removed: [2], then: [1, 3], commands: undefined },
])('after removing $removed and reading $then, deletes only who is there and not shown', async (each) => {
  for (const id of each.removed) editor.deleteMembers(member(id));
  await reload(each.then);
  expect(editor.commands()).toEqual(each.commands);
  expect(editor.members().map(({ id }) => id)).toEqual(each.then.filter((id) => !each.removed.includes(id)));
});

// The server still knows 2 and 3. Member 1 was to be removed but is gone already, so the name is
// returned and the removal dropped; the one for 2 stays.
it('names after a refusal whom others have removed too, and leaves them alone', () => {
  for (const id of [1, 2]) editor.deleteMembers(member(id));
  expect(editor.renew([2, 3])).toEqual(['Somebody']);
  expect(editor.commands()).toEqual([remove(2)]);
});

it('takes neither a removal nor a late answer into the next opening', async () => {
  editor.deleteMembers(member(1));
  void editor.reloadMembers(7);
  await server.next()[0]!.answer([{ id: 7, member_ids: [1, 2] }]);
  const [late] = server.next();
  // Filling starts a newer read while the reload still waits for its members. It also clears the
  // removal of member 1, so neither that nor the late list may show up below.
  editor.fill(undefined);
  await late!.answer([1, 2].map(member));
  expect([editor.members(), editor.commands()]).toEqual([[], undefined]);
});
