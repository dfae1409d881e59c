import { signal } from '@angular/core';
import { Newest } from '@core/tools/newest';
import { PagsTool } from '@core/tools/pags-tool';
import { changeCount } from './live-record';

/** One page as the server hands it over. */
export interface ListPage<T> {
  items: readonly T[];
  pager?: { total?: number; page_count?: number };
  search_count?: number;
}

/** Empty before the first read and after `clear`. */
export type ListState = 'empty' | 'loading' | 'loaded' | 'failed';

/**
 * A list that grows page by page. Only the newest reload counts: what an earlier one still brings changes nothing.
 * A failed read rejects, keeps the records and may be asked for again.
 */
export abstract class PagedList<T extends { id: number }> {
  private readonly held = signal<readonly T[]>([]);
  private readonly all = signal(0);
  private readonly more = signal(false);
  private readonly progress = signal<ListState>('empty');

  readonly records = this.held.asReadonly();
  /** How many records the server has. */
  readonly total = this.all.asReadonly();
  /** Whether scrolling may ask for another page. */
  readonly hasMore = this.more.asReadonly();
  readonly state = this.progress.asReadonly();

  private readonly reads = new Newest();
  private readonly refreshes = new Newest();
  private page = 0;
  /** Records on a full page. */
  private size = 1;
  private pager: ListPage<T>['pager'];
  private reading?: Promise<void>;

  /** Asks the server for a page, counted from 1. */
  protected abstract read(page: number): Promise<ListPage<T>>;

  /** What stands in the list once a record that it holds was read again. */
  protected renewed(_held: T, fresh: T): T {
    return fresh;
  }

  clear(): void {
    this.dropReads();
    this.refreshes.start();
    this.page = 0;
    this.pager = undefined;
    this.held.set([]);
    this.all.set(0);
    this.more.set(false);
    this.progress.set('empty');
  }

  /** Begins again at the first page. */
  reload(isSearch = false): Promise<void> {
    this.clear();
    return this.next(isSearch);
  }

  /**
   * Reads the beginning again behind what is shown, at least as far as `record`: new records come on top, those that
   * are gone leave, and what stands beyond stays. A failure rejects and changes nothing.
   */
  async refresh(record?: T): Promise<void> {
    if (!this.held().length) return this.reload();
    const isNewest = this.refreshes.start();
    const place = record ? this.held().indexOf(record) : -1;
    // One page more than held it: new records may have pushed it on.
    const last = place < 0 ? 1 : Math.min(Math.floor(place / this.size) + 2, this.pager?.page_count || 1);
    const changes = new Map(this.held().map((held) => [held, changeCount(held)]));
    const pages = await Promise.all(Array.from({ length: last }, (_, i) => this.read(i + 1)));
    if (isNewest()) this.renew(pages, changes, record);
  }

  /** Adds the next page, if there is one; while it is on its way, no second one is asked for. */
  next(isSearch = false): Promise<void> {
    const { page, hasMoreData } = PagsTool.getPageOfPager(this.page, this.pager);
    if (!hasMoreData) return Promise.resolve();
    if (!this.reading) {
      const reading = this.add(page, isSearch).finally(() => {
        if (this.reading === reading) this.reading = undefined;
      });
      this.reading = reading;
    }
    return this.reading;
  }

  private async add(page: number, isSearch: boolean): Promise<void> {
    const isNewest = this.reads.start();
    this.progress.set('loading');
    const before = this.held().length;
    try {
      const reply = await this.read(page);
      if (!isNewest()) return;
      if (page === 1) this.size = reply.items.length || 1;
      this.hold([...this.held(), ...reply.items], page, reply, isSearch);
      this.progress.set('loaded');
    } catch (failure) {
      if (!isNewest()) return;
      this.more.set(false);
      this.progress.set('failed');
      throw failure;
    }
    // New records have pushed those of this page on, so that it brought nothing.
    if (this.held().length === before && this.more()) await this.add(page + 1, isSearch);
  }

  private renew(pages: readonly ListPage<T>[], changes: ReadonlyMap<T, number>, record?: T): void {
    const before = this.held();
    const known = new Map(before.map((item) => [item.id, item]));
    const fresh = pages.flatMap(({ items }) => items);
    const ids = new Set(fresh.map(({ id }) => id));
    const covered = before.map(({ id }) => ids.has(id)).lastIndexOf(true) + 1;
    // Without a record in common, others may stand between the two: the list begins anew.
    const beyond = covered ? before.slice(covered).filter((item) => item !== record) : [];
    if (!covered) this.dropReads();
    const renewed = fresh.map((item) => {
      const held = known.get(item.id);
      if (!held) return item;
      // What the user did with it while the answer was on its way is newer than the answer.
      return changeCount(held) === changes.get(held) ? this.renewed(held, item) : held;
    });
    const records = [...renewed, ...beyond];
    this.size = pages[0]!.items.length || 1;
    this.hold(records, Math.max(pages.length, Math.floor(records.length / this.size)), pages[0]!);
    if (!this.reading) this.progress.set('loaded');
  }

  /** An empty page tells the number of records in its pager, all others in the count of the search. */
  private hold(records: readonly T[], page: number, reply: ListPage<T>, isSearch = false): void {
    const { items, pager, search_count } = reply;
    this.page = page;
    this.pager = pager;
    this.held.set(eachOnce(records));
    this.all.set((items.length || isSearch ? search_count : pager?.total) ?? 0);
    this.more.set(PagsTool.getPageOfPager(page, pager).hasMoreData);
  }

  private dropReads(): void {
    this.reads.start();
    this.reading = undefined;
  }
}

/** A record that moved on between two reads came twice. */
function eachOnce<T extends { id: number }>(records: readonly T[]): readonly T[] {
  const ids = new Set<number>();
  return records.filter(({ id }) => !ids.has(id) && ids.add(id));
}
