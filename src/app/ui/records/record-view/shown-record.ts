import { computed, inject, signal } from '@angular/core';
import { LoadingService } from '@core/dialogs/loading.service';
import { NavigatorService } from '@core/navigation/navigator.service';
import { injectIsShown } from '@core/navigation/page-life';
import type { Change } from '@core/server/changes';
import { isHeldBack, RecordGone } from '@core/server/failures';
import type { RecordRow } from '@core/server/types';
import { Loadable } from '@core/tools/loadable';
import { Newest } from '@core/tools/newest';
import { isPair } from '@data/erp/relation-commands';
import { moment, noteRead } from '@data/live-record';

/**
 * The record that a screen shows, its neighbours in the list that opened it, and what is read after it. Only the newest
 * read counts. A failed one leaves what was there, and the pager returns to it. Past a record that is gone it goes on;
 * else that one's screen makes way.
 */
export abstract class ShownRecord<T extends RecordRow, Table extends { model?: string } = { model?: string }> {
  protected readonly loading = inject(LoadingService);
  protected readonly navigator = inject(NavigatorService);
  /** Whether its screen is. */
  readonly isShown = injectIsShown();

  /** The record that is asked for. */
  readonly id = signal(0);
  /** The ids that the pager steps through. */
  readonly pages = signal<readonly number[]>([]);
  /** The record that has arrived. */
  readonly data = signal<T | undefined>(undefined);
  /** Changes with the record, not with each read of it. */
  readonly shownId = computed(() => this.data()?.id);
  /** What is shown isn't what was asked for. */
  readonly isStale = computed(() => !!this.shownId() && !!this.id() && this.shownId() !== this.id());
  /** Nobody knows what has become of the record since it was read: it has changed, or is being read again. */
  readonly isDue = signal(false);
  /** What was asked for couldn't be read, and why. */
  readonly failed = signal<{ failure: unknown } | undefined>(undefined);

  private readonly reads = new Newest();
  private readonly followers: ((record: T) => Promise<void>)[] = [];

  /** The table is asked for at each use: a screen's base class is built before its subclass has one. */
  constructor(private readonly tableOf: () => Table) {}

  get table(): Table {
    return this.tableOf();
  }

  open(id: number, pages: readonly number[] = []): Promise<void> {
    this.pages.set(pages);
    return this.load(id);
  }

  /** Reads another record under the overlay, and the same one again behind what is shown. */
  async load(id = this.id()): Promise<void> {
    const isNewest = this.reads.start();
    const isSame = id === this.shownId();
    const isNext = !!this.id() && id !== this.id();
    this.id.set(id);
    this.failed.set(undefined);
    if (isSame) this.isDue.set(true);
    const asked = moment();
    try {
      const reading = this.read(id);
      const record = await (isSame ? reading : this.loading.during(reading));
      if (!isNewest()) return;
      if (!record) return this.miss(isNext);
      noteRead(record, asked);
      this.show(record);
    } catch (failure) {
      if (isNewest()) this.fail(failure ?? new Error('The read has failed.'));
    }
  }

  /**
   * Whether a change concerns the record, or perhaps one that it names: a pair doesn't tell its model. What was asked for
   * before tells nothing of it.
   */
  hears({ model, ids }: Change): boolean {
    const concerns = (id?: number) => model === this.table.model && ids.includes(id!);
    const isMine = concerns(this.id());
    if (isMine) this.reads.start();
    // The pager returns to the record that is still shown where its successor can't be read.
    if (isMine || concerns(this.shownId())) this.isDue.set(true);
    return isMine || Object.values(this.data() ?? {}).some((value) => isPair(value) && ids.includes(value[0]));
  }

  /** Something that is read after each read of the record, without holding it back. `<app-loaded>` shows it. */
  related<V>(read: (record: T, show: (first: V) => void) => Promise<V | null>): Loadable<V> {
    const related = new Loadable<V>();
    this.followers.push((record) => related.follow(record.id, (show) => read(record, show)));
    return related;
  }

  /** Gives nothing where the record is gone. */
  protected abstract read(id: number): Promise<T | null | undefined>;

  /** The record is gone; `isNext` is one to which the pager has led. */
  private miss(isNext: boolean): void {
    const failure = new RecordGone();
    this.data.set(undefined);
    this.failed.set({ failure });
    if (!this.isShown()) return;
    this.loading.showError(failure);
    if (!isNext) this.navigator.onClick_BeforePage();
  }

  protected fail(failure: unknown): void {
    const former = this.isStale() && this.shownId();
    if (former) this.id.set(former);
    else this.failed.set({ failure });
    // Over a record that stays, the screen's own line tells of it.
    if ((former || !(this.data() || isHeldBack(failure))) && this.isShown()) this.loading.showError(failure);
    if (former && this.isDue()) void this.load();
  }

  private show(record: T): void {
    this.data.set(record);
    this.id.set(record.id);
    this.isDue.set(false);
    for (const follow of this.followers) void follow(record);
  }
}
