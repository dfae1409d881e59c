import { computed, signal } from '@angular/core';
import type { LoadingService } from '@core/dialogs/loading.service';
import type { Change } from '@core/server/changes';
import type { RecordRow } from '@core/server/types';
import { Loadable } from '@core/tools/loadable';
import { Newest } from '@core/tools/newest';
import { moment, noteRead } from '@data/live-record';

/** What a shown record needs of its screen. */
export interface RecordScreen {
  loading: Pick<LoadingService, 'during' | 'showError'>;
  isShown(): boolean;
}

/**
 * The record that a screen shows, its neighbours in the list that opened it, and what is read after it. Only the newest
 * read counts. A failed one leaves what was there, and the pager returns to it; past a record that is gone it goes on.
 */
export abstract class ShownRecord<T extends RecordRow, Table extends { model?: string } = { model?: string }> {
  /** The record that is asked for. */
  readonly id = signal(0);
  /** The ids that the pager steps through. */
  readonly pages = signal<readonly number[]>([]);
  /** The record that has arrived. */
  readonly data = signal<T | undefined>(undefined);
  /** Changes with the record, not with each read of it. */
  readonly shownId = computed(() => this.data()?.id);
  /** True before the first read too, which has not failed. */
  readonly isLoading = signal(true);
  /** What is shown isn't what was asked for. */
  readonly isStale = computed(() => !!this.data() && !!this.id() && this.data()!.id !== this.id());
  /** What was asked for couldn't be read, and why. Nobody knows what became of a record that is still shown. */
  readonly failed = computed(() => (this.isLoading() ? undefined : this.rejection()));

  /** Has changed since it was read. */
  isDue = false;

  private readonly rejection = signal<{ failure: unknown } | undefined>(undefined);
  private readonly reads = new Newest();
  private readonly followers: ((record: T) => Promise<void>)[] = [];

  constructor(
    /** Asked for at each use: a screen's base class is built before its subclass has a table. */
    private readonly tableOf: () => Table,
    private readonly screen: RecordScreen,
  ) {}

  get table(): Table {
    return this.tableOf();
  }

  open(id: number, pages: readonly number[] = []): Promise<void> {
    this.pages.set(pages);
    return this.updateData(id);
  }

  /** Reads the record anew, or another one. */
  updateData(id = this.id()): Promise<void> {
    return this.load(id, true);
  }

  /** The same behind what is shown. */
  reload(id = this.id()): Promise<void> {
    return this.load(id, false);
  }

  /** Whether a change concerns the record. */
  hears({ model, ids }: Change): boolean {
    const isMine = model === this.table.model && ids.includes(this.id());
    this.isDue ||= isMine;
    return isMine;
  }

  /** Something that is read after each read of the record, without holding it back. `<app-loaded>` shows it. */
  related<V>(read: (record: T, show: (first: V) => void) => Promise<V | null>): Loadable<V> {
    const related = new Loadable<V>();
    this.followers.push((record) => related.follow(record.id, (show) => read(record, show)));
    return related;
  }

  /** Gives nothing where the record is gone. */
  protected abstract read(id: number): Promise<T | null | undefined>;

  protected show(record: T): void {
    this.data.set(record);
    this.id.set(record.id);
    this.rejection.set(undefined);
    for (const follow of this.followers) void follow(record);
  }

  /** The failure is undefined where the record is gone. */
  protected fail(failure: unknown): void {
    const isSame = this.shownId() === this.id();
    if (failure === undefined) this.data.set(undefined);
    const shown = this.shownId();
    if (isSame || !shown) this.rejection.set({ failure });
    else this.id.set(shown);
    // Over a record that stays, the screen's own line tells of it.
    if (!isSame || !shown) this.tell(failure);
  }

  protected tell(failure: unknown): void {
    if (this.screen.isShown()) this.screen.loading.showError(failure);
  }

  private async load(id: number, isCovered: boolean): Promise<void> {
    const isNewest = this.reads.start();
    this.id.set(id);
    this.isLoading.set(true);
    this.isDue = false;
    const asked = moment();
    try {
      const reading = this.read(id);
      const record = await (isCovered ? this.screen.loading.during(reading) : reading);
      if (!isNewest()) return;
      if (!record) return this.fail(undefined);
      noteRead(record, asked);
      this.show(record);
    } catch (failure) {
      if (isNewest()) this.fail(failure ?? new Error('The read has failed.'));
    } finally {
      if (isNewest()) this.isLoading.set(false);
    }
  }
}
