import { computed, signal } from '@angular/core';
import type { LoadingService } from '@core/dialogs/loading.service';
import type { RecordRow } from '@core/server/types';
import { Loadable, type Reading } from '@core/tools/loadable';
import { Newest } from '@core/tools/newest';
import { moment, noteRead } from '@data/live-record';

/** Something that is read after a record, and belongs to it alone. */
export class Related<T, V> extends Loadable<V> {
  constructor(private readonly read: (record: T, show: (first: V) => void) => ReturnType<Reading<V>>) {
    super();
  }

  follow(record: T, isSame: boolean): Promise<void> {
    const reading: Reading<V> = (show) => this.read(record, show);
    return isSame ? this.renew(reading) : this.load(reading);
  }
}

export type Follower<T> = Pick<Related<T, unknown>, 'follow'>;

/**
 * The record that a screen shows, its neighbours in the list that opened it, and what is read after it. Only the newest
 * read counts. A failed one leaves what was there, and the pager returns to it; past a record that is gone it goes on.
 */
export abstract class ShownRecord<T extends RecordRow> {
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

  private readonly rejection = signal<{ failure: unknown } | undefined>(undefined);
  private readonly reads = new Newest();

  constructor(
    protected readonly loading: Pick<LoadingService, 'during' | 'showError'>,
    protected readonly followers: Follower<T>[],
    /** Reads without the overlay. */
    private readonly isQuiet = false,
  ) {}

  open(id: number, pages: readonly number[] = []): Promise<void> {
    this.pages.set(pages);
    return this.updateData(id);
  }

  /** Reads the record anew, or another one. */
  updateData(id = this.id()): Promise<void> {
    return this.load(id, !this.isQuiet);
  }

  /** Reads the record anew behind what is shown. */
  reload(): Promise<void> {
    return this.load(this.id(), false);
  }

  /** Gives nothing where the record is gone. */
  protected abstract read(id: number): Promise<T | null | undefined>;

  protected show(record: T): void {
    const isSame = this.shownId() === record.id;
    this.data.set(record);
    this.id.set(record.id);
    this.rejection.set(undefined);
    for (const related of this.followers) void related.follow(record, isSame);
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
    this.loading.showError(failure);
  }

  private async load(id: number, isCovered: boolean): Promise<void> {
    const isNewest = this.reads.start();
    this.id.set(id);
    this.isLoading.set(true);
    const asked = moment();
    try {
      const reading = this.read(id);
      const record = await (isCovered ? this.loading.during(reading) : reading);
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
