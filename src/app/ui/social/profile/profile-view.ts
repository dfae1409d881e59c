import { computed, type Signal, signal } from '@angular/core';
import type { LoadingService } from '@core/dialogs/loading.service';
import type { Loadable } from '@core/tools/loadable';
import { Newest } from '@core/tools/newest';
import { Related } from '@ui/records/record-view/record-view';
import type { ProfileTable } from './profile-table';

/** What a profile needs of its screen. */
export interface ProfileScreen {
  loading: Pick<LoadingService, 'during' | 'showError'>;
  isShown(): boolean;
  /** Opens another screen in place of this one. */
  giveWayTo(address: string): void;
}

/**
 * The steps of every profile: read the record and then what belongs to it, and step through the ids of the list that
 * opened it. Only the newest read counts.
 */
export class ProfileView<T extends { id: number }> {
  /** The record that is asked for. */
  readonly id = signal(0);
  /** The ids that the pager steps through. */
  readonly pages = signal<readonly number[]>([]);
  /** The record that has arrived. */
  readonly data = signal<T | undefined>(undefined);
  /** Changes with the record, not with each read of it. */
  readonly shownId = computed(() => this.data()?.id);
  /** The newest read has failed, and why. */
  readonly failed = signal<{ failure: unknown } | undefined>(undefined);
  /** What is shown isn't what was asked for. */
  readonly isStale = computed(() => !!this.data() && !!this.id() && this.data()!.id !== this.id());

  private readonly reads = new Newest();
  private readonly followers: Pick<Related<T, unknown>, 'follow'>[] = [];

  constructor(
    readonly table: ProfileTable<T>,
    private readonly screen: ProfileScreen,
  ) {}

  open(id: number, pages: readonly number[] = []): Promise<void> {
    this.pages.set(pages);
    return this.updateData(id);
  }

  /** Reads the record anew, or another one. */
  async updateData(id = this.id()): Promise<void> {
    const { read, waitsFor } = this.table;
    const isNewest = this.reads.start();
    this.id.set(id);
    this.failed.set(undefined);
    if (waitsFor) await waitsFor();
    if (!isNewest()) return;
    const outcome = await this.screen.loading.during(read(id)).then(
      (record) => ({ record, failure: undefined }),
      (failure: unknown) => ({ record: undefined, failure }),
    );
    if (!isNewest()) return;
    if (outcome.record) this.show(outcome.record);
    else this.fail(outcome.failure);
  }

  /** Something that is read after each read of the record, without holding it back. */
  related<V>(read: (record: T) => Promise<V | null>): Loadable<V> {
    const related = new Related(read);
    this.followers.push(related);
    return related;
  }

  /** A question about the record shown: no until its own answer comes. One that fails changes nothing. */
  check(ask: (record: T) => Promise<boolean>): Signal<boolean> {
    const answer: Loadable<boolean> = this.related((record) =>
      ask(record).catch((failure) => {
        console.error(failure);
        return !!answer.value();
      }),
    );
    return computed(() => !!answer.value());
  }

  private show(record: T): void {
    const isSame = this.data()?.id === record.id;
    this.data.set(record);
    this.id.set(record.id);
    for (const related of this.followers) void related.follow(record, isSame);
    if (this.screen.isShown()) this.table.shown?.(record);
  }

  /** The record shown before stays, and the pager returns to it. */
  private fail(failure: unknown): void {
    const { failsTo, tellsFailure } = this.table;
    const address = this.screen.isShown() ? failsTo?.(failure === undefined) : undefined;
    this.id.update((id) => this.data()?.id ?? id);
    if (address) this.screen.giveWayTo(address);
    else this.failed.set({ failure });
    if (address ? tellsFailure : this.screen.isShown()) this.screen.loading.showError(failure);
  }
}
