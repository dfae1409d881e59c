import { signal } from '@angular/core';
import type { Change } from '@core/server/changes';
import { Newest } from '@core/tools/newest';
import { PagsTool } from '@core/tools/pags-tool';
import { moment, noteRead } from './live-record';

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
  private readonly rejection = signal<unknown>(undefined);

  readonly records = this.held.asReadonly();
  /** How many records the server has. */
  readonly total = this.all.asReadonly();
  /** Whether scrolling may ask for another page. */
  readonly hasMore = this.more.asReadonly();
  readonly state = this.progress.asReadonly();
  /** Why the state is "failed". */
  readonly failure = this.rejection.asReadonly();

  private readonly reads = new Newest();
  private readonly refreshes = new Newest();
  private readonly restarts = new Newest();
  private page = 0;
  /** Records on a full page. */
  private size = 1;
  private pager: ListPage<T>['pager'];
  private reading?: Promise<void>;
  /** Was opened last, or has changed since. */
  private touched?: T;

  /** `model` is whose changes the list shows. */
  constructor(private readonly model?: string) {}

  /** Asks the server for a page, counted from 1. */
  protected abstract read(page: number): Promise<ListPage<T>>;

  /** Tells, for a read that begins now, what stands in the list for a record that it brings. */
  protected renewal(): (fresh: T) => T {
    return (fresh) => fresh;
  }

  /** Has the next refresh read the page of a record that may have changed. */
  touch(...ids: readonly number[]): void {
    this.touched = this.held().find(({ id }) => ids.includes(id)) ?? this.touched;
  }

  /** Whether a change concerns the list. */
  hears({ model, ids }: Change): boolean {
    if (model === this.model) this.touch(...ids);
    return model === this.model;
  }

  clear(): void {
    this.dropReads();
    this.restarts.start();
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

  /** For a pull: begins anew behind what is shown, so that nothing stale stays. A failure rejects and changes nothing. */
  async restart(): Promise<void> {
    if (!this.held().length) return this.reload();
    const isNewest = this.restarts.start();
    const reply = await this.readPage(1);
    if (!isNewest()) return;
    this.dropReads();
    this.size = reply.items.length || 1;
    this.hold(reply.items, 1, reply);
    this.progress.set('loaded');
  }

  /**
   * For a return: reads the beginning and the page of the touched record again behind what is shown. There, new records
   * come and those that are gone leave; all others stay, and with them the place. A failure rejects and changes nothing.
   */
  async refresh(): Promise<void> {
    if (!this.held().length) return this.reload();
    const isNewest = this.refreshes.start();
    const { touched } = this;
    const head = await this.readHead();
    const around = touched && (await this.readAround(touched, head));
    if (!isNewest()) return;
    let records = woven(this.held(), head, this.size);
    if (around) {
      // Where it is still there, it comes with its page.
      const others = records.filter(({ id }) => id !== touched?.id);
      records = woven(others, around, this.size);
    }
    this.hold(records, this.pagesHeld(records, around ?? head), head.reply);
    if (this.touched === touched) this.touched = undefined;
    if (!this.reading) this.progress.set('loaded');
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
      const reply = await this.readPage(page);
      if (!isNewest()) return;
      if (page === 1) this.size = reply.items.length || 1;
      this.hold([...this.held(), ...reply.items], page, reply, isSearch);
      this.progress.set('loaded');
    } catch (failure) {
      if (!isNewest()) return;
      this.more.set(false);
      this.rejection.set(failure);
      this.progress.set('failed');
      throw failure;
    }
    // New records have pushed those of this page on, so that it brought nothing.
    if (this.held().length === before && this.more()) await this.add(page + 1, isSearch);
  }

  private async readPage(page: number): Promise<ListPage<T>> {
    const renew = this.renewal();
    const asked = moment();
    const reply = await this.read(page);
    for (const record of reply.items) noteRead(record, asked);
    return { ...reply, items: reply.items.map(renew) };
  }

  /** The first page, and further ones until they meet what is held: new records may fill more than a page. */
  private async readHead(): Promise<Head<T>> {
    const known = new Set(this.held().map(({ id }) => id));
    const reply = await this.readPage(1);
    const pageCount = reply.pager?.page_count || 1;
    if (pageCount > 1) this.size = reply.items.length || 1;
    const items = [...reply.items];
    const last = Math.min(pageCount, Math.ceil(known.size / this.size));
    let page = 1;
    while (page < last && !items.some(({ id }) => known.has(id))) items.push(...(await this.readPage(++page)).items);
    return { items, start: 0, isLast: page >= pageCount, reply };
  }

  /** The page on which a record stood, and those beside it when it has moved; none where the head tells of it. */
  private async readAround(record: T, head: Head<T>): Promise<Stretch<T> | undefined> {
    const place = woven(this.held(), head, this.size).findIndex(({ id }) => id === record.id);
    if (place < 0 || head.isLast || holds(head, record)) return undefined;
    const pageCount = head.reply.pager?.page_count || 1;
    const page = Math.min(Math.floor(place / this.size) + 1, pageCount);
    const own = await this.readPage(page);
    const pages = holds(own, record) ? [page] : [page - 1, page, page + 1].filter((at) => at >= 1 && at <= pageCount);
    const replies = await Promise.all(pages.map(async (at) => (at === page ? own : this.readPage(at))));
    const items = replies.flatMap((reply) => reply.items);
    return { items, start: (pages[0]! - 1) * this.size, isLast: pages.includes(pageCount) };
  }

  /** How far the records reach on the server, counted from the last stretch whose place there is known. */
  private pagesHeld(records: readonly T[], { items, start, isLast }: Stretch<T>): number {
    const beyond = records.length - 1 - records.findIndex(({ id }) => id === items.at(-1)?.id);
    const pages = (start + items.length + beyond) / this.size;
    return (isLast ? Math.ceil(pages) : Math.floor(pages)) || 1;
  }

  /** An empty page tells the number of records in its pager, all others in the count of the search. */
  private hold(records: readonly T[], page: number, reply: ListPage<T>, isSearch = false): void {
    const { items, pager, search_count } = reply;
    this.page = page;
    // Whatever the pager promises, nothing follows an empty page.
    this.pager = items.length ? pager : undefined;
    this.held.set(eachOnce(records));
    this.all.set((items.length || isSearch ? search_count : pager?.total) ?? 0);
    this.more.set(PagsTool.getPageOfPager(page, this.pager).hasMoreData);
  }

  private dropReads(): void {
    this.reads.start();
    this.refreshes.start();
    this.reading = undefined;
  }
}

/** Pages that follow one another. */
interface Stretch<T> {
  items: readonly T[];
  /** How many records the server has before them. */
  start: number;
  isLast: boolean;
}

/** Those from the first one on, with its reply. */
type Head<T> = Stretch<T> & { reply: ListPage<T> };

const holds = ({ items }: { items: readonly { id: number }[] }, record: { id: number }): boolean =>
  items.some(({ id }) => id === record.id);

/**
 * Puts pages that were read again in the place of the records which they cover. A record that came from more than
 * `reach` places away has moved, and tells nothing of where the pages begin or end.
 */
function woven<T extends { id: number }>(held: readonly T[], stretch: Stretch<T>, reach: number): readonly T[] {
  const { items, start, isLast } = stretch;
  const ids = new Set(items.map(({ id }) => id));
  const end = start + items.length;
  const places = held.flatMap(({ id }, at) => (ids.has(id) && at >= start - reach && at < end + reach ? [at] : []));
  const from = start && (places[0] ?? start);
  const to = isLast ? held.length : (places.at(-1) ?? end - 1) + 1;
  const others = (records: readonly T[]) => records.filter(({ id }) => !ids.has(id));
  return [...others(held.slice(0, from)), ...items, ...others(held.slice(to))];
}

/** A record that moved on between two reads came twice. */
function eachOnce<T extends { id: number }>(records: readonly T[]): readonly T[] {
  const ids = new Set<number>();
  return records.filter(({ id }) => !ids.has(id) && ids.add(id));
}
