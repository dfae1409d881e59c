import { computed, signal } from '@angular/core';
import type { LoadingService } from '@core/dialogs/loading.service';
import type { OdooProvider } from '@core/server/odoo.provider';
import type { RelationCommandList } from '@core/server/types';
import { Newest } from '@core/tools/newest';
import type { GroupMember, OwnGroup } from '@data/directory/generic-group.models';
import { readRecord, readRecords } from '@data/erp/read-records';
import { linkedIds, relation } from '@data/erp/relation-commands';
import type { NestedEditor } from '@ui/forms/form/form-fields';
import { findLines, type SavedIds, type SentLines } from '@ui/forms/form/sent-lines';

/** The members in a group's form. A removal waits for the save, and outlasts any new read of the list. */
export class MemberEditor implements NestedEditor {
  private readonly read = signal<readonly GroupMember[]>([]);
  private readonly membersRemove = signal<readonly number[]>([]);
  readonly members = computed(() => this.read().filter(({ id }) => !this.membersRemove().includes(id)));
  readonly isLoading = signal(false);
  /** The newest read has failed, and why; the list keeps what it showed. */
  readonly failed = signal<{ failure: unknown } | undefined>(undefined);

  private readonly reads = new Newest();

  constructor(
    private readonly odoo: Pick<OdooProvider, 'call'>,
    private readonly loading: Pick<LoadingService, 'showError'>,
  ) {}

  fill(ids: unknown): void {
    this.read.set([]);
    this.membersRemove.set([]);
    void this.loadMembers(ids as number[] | undefined);
  }

  /** Asks the server who belongs to the group now. */
  reloadMembers(groupId: number): Promise<void> {
    const reading = readRecord<OwnGroup>(this.odoo, 'generic.group', groupId, ['member_ids']);
    return this.loadMembers(reading.then((group) => group?.member_ids));
  }

  deleteMembers({ id }: GroupMember): void {
    this.membersRemove.update((ids) => (ids.includes(id) ? ids : [...ids, id]));
  }

  takeOver(earlier: this): void {
    this.membersRemove.set(earlier.membersRemove());
  }

  isChanged(): boolean {
    return this.membersRemove().length > 0;
  }

  finish(): Promise<boolean> {
    return Promise.resolve(true);
  }

  /** Never a replacement: that would let go of whoever joined since the list was read. */
  commands(): RelationCommandList | undefined {
    if (!this.isChanged()) return undefined;
    return [...this.members().map(({ id }) => relation.link(id)), ...this.membersRemove().map(relation.delete)];
  }

  sent(): SentLines {
    return { changed: [], deleted: this.membersRemove(), savedIds: [] };
  }

  find(ids: unknown, sent: SentLines): Promise<SavedIds | undefined> {
    return findLines(sent, linkedIds(ids), () => [], Object.is);
  }

  goOn(ids: unknown, { deleted }: SentLines): void {
    this.membersRemove.update((removed) => removed.filter((id) => !deleted.includes(id)));
    void this.loadMembers(ids as number[]);
  }

  private async loadMembers(ids?: number[] | Promise<number[] | undefined>): Promise<void> {
    const isNewest = this.reads.start();
    this.failed.set(undefined);
    this.isLoading.set(true);
    try {
      const members = await readRecords<GroupMember>(this.odoo, 'generic.group.member', await ids, [
        'user_id',
        'role_id',
      ]);
      if (isNewest()) this.show(members);
    } catch (failure) {
      if (!isNewest()) return;
      this.failed.set({ failure });
      this.loading.showError(failure);
    } finally {
      if (isNewest()) this.isLoading.set(false);
    }
  }

  /** The server would refuse the whole save for deleting somebody who has left meanwhile. */
  private show(members: readonly GroupMember[]): void {
    this.read.set(members);
    this.membersRemove.update((ids) => ids.filter((id) => members.some((member) => member.id === id)));
  }
}
