import { computed, signal } from '@angular/core';
import type { OdooProvider } from '@core/server/odoo.provider';
import type { RelationCommandList } from '@core/server/types';
import { Loadable } from '@core/tools/loadable';
import type { GroupMember, OwnGroup } from '@data/directory/generic-group.models';
import { readRecord, readRecords } from '@data/erp/read-records';
import { linkedIds, relation } from '@data/erp/relation-commands';
import type { NestedEditor } from '@ui/forms/form/form-fields';
import { findLines, type SavedIds, type SentLines } from '@ui/forms/form/sent-lines';

/** The members in a group's form. A removal waits for the save, and outlasts any new read of the list. */
export class MemberEditor implements NestedEditor {
  /** A read that fails leaves the list as it was. */
  readonly read = new Loadable<GroupMember[]>();
  private readonly removed = signal<readonly number[]>([]);
  readonly members = computed(() => this.read.value()?.filter(({ id }) => !this.removed().includes(id)) ?? []);
  /** The server would refuse the whole save for deleting somebody who has left meanwhile. */
  private readonly membersRemove = computed(() => {
    const members = this.read.value();
    return members ? this.removed().filter((id) => members.some((member) => member.id === id)) : this.removed();
  });

  constructor(private readonly odoo: Pick<OdooProvider, 'call'>) {}

  fill(ids: unknown): void {
    this.removed.set([]);
    void this.read.load(() => this.readMembers(ids as number[] | undefined));
  }

  /** Asks the server who belongs to the group now. */
  reloadMembers(groupId: number): Promise<void> {
    return this.read.renew(async () => {
      const group = await readRecord<OwnGroup>(this.odoo, 'generic.group', groupId, ['member_ids']);
      return this.readMembers(group?.member_ids);
    });
  }

  deleteMembers({ id }: GroupMember): void {
    this.removed.update((ids) => (ids.includes(id) ? ids : [...ids, id]));
  }

  another(): MemberEditor {
    return new MemberEditor(this.odoo);
  }

  takeOver(earlier: this): void {
    this.removed.set(earlier.removed());
  }

  isChanged(): boolean {
    return this.membersRemove().length > 0;
  }

  finish(): Promise<boolean> {
    return Promise.resolve(true);
  }

  /** Never a replacement: that would let go of whoever joined since the list was read. */
  commands(): RelationCommandList | undefined {
    return this.isChanged() ? this.membersRemove().map(relation.delete) : undefined;
  }

  sent(): SentLines {
    return { changed: [], deleted: this.membersRemove(), savedIds: [] };
  }

  find(ids: unknown, sent: SentLines): Promise<SavedIds | undefined> {
    return findLines(sent, linkedIds(ids), () => [], Object.is);
  }

  goOn(ids: unknown, { deleted }: SentLines): void {
    this.removed.update((removed) => removed.filter((id) => !deleted.includes(id)));
    void this.read.renew(() => this.readMembers(ids as number[]));
  }

  renew(value: unknown): string[] {
    const ids = linkedIds(value);
    const gone = this.read.value()?.filter(({ id }) => this.removed().includes(id) && !ids.includes(id)) ?? [];
    this.removed.update((removed) => removed.filter((id) => ids.includes(id)));
    void this.read.renew(() => this.readMembers(ids));
    return gone.map(({ user_id }) => (user_id ? user_id[1] : ''));
  }

  private readMembers(ids?: number[]): Promise<GroupMember[]> {
    return readRecords<GroupMember>(this.odoo, 'generic.group.member', ids, ['user_id', 'role_id']);
  }
}
