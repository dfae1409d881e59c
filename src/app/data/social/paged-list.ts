import { signal } from '@angular/core';
import { Newest } from '@core/tools/newest';
import { PagsTool } from '@core/tools/pags-tool';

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
export abstract class PagedList<T> {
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
  private page = 0;
  private pager: ListPage<T>['pager'];
  private reading?: Promise<void>;

  /** Asks the server for a page, counted from 1. */
  protected abstract read(page: number): Promise<ListPage<T>>;

  clear(): void {
    this.reads.start();
    this.reading = undefined;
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
    try {
      const reply = await this.read(page);
      if (isNewest()) this.take(page, reply, isSearch);
    } catch (failure) {
      if (!isNewest()) return;
      this.more.set(false);
      this.progress.set('failed');
      throw failure;
    }
  }

  /** An empty page tells the number of records in its pager, all others in the count of the search. */
  private take(page: number, { items, pager, search_count }: ListPage<T>, isSearch: boolean): void {
    this.page = page;
    this.pager = pager;
    this.held.update((records) => [...records, ...items]);
    this.all.set((items.length || isSearch ? search_count : pager?.total) ?? 0);
    this.more.set(PagsTool.getPageOfPager(this.page, pager).hasMoreData);
    this.progress.set('loaded');
  }
}
