import type { Change } from '@core/server/changes';
import { PagsTool } from '@core/tools/pags-tool';
import { GrowingList, type Stretch } from './growing-list';
import { moment, noteRead } from './live-record';

/** One page as the server hands it over. */
export interface ListPage<T> {
  items: readonly T[];
  pager?: { total?: number; page_count?: number };
  search_count?: number;
}

/** Pages that follow one another. One may come short, since the server keeps back what the user has hidden. */
interface Pages<T> extends Stretch<T> {
  /** How many records there are before them. */
  start: number;
}

/** A list that is read by pages, and of which a return reads the beginning and the page of the touched record. */
export abstract class PagedList<T extends { id: number }> extends GrowingList<T> {
  /** Was opened last, or has changed since. */
  private touched?: T;
  /** How far the pages lead that the server has told of. */
  private known = 0;

  /** `model` is whose changes the list shows. Without a `step` the server decides how long its pages are. */
  constructor(
    private readonly model?: string,
    private readonly step?: number,
  ) {
    super();
    // As the first page shows.
    this.size = step ?? 1;
  }

  /** Asks the server for a page, counted from 1; where the list has a `step`, for one of so many steps. */
  protected abstract readPage(page: number, times: number): Promise<ListPage<T>>;

  /** Tells, for a read that begins now, what stands in the list for a record that it brings. */
  protected renewal(): (fresh: T) => T {
    return (fresh) => fresh;
  }

  /** Has the next return read the page of a record that may have changed. */
  touch(...ids: readonly number[]): void {
    this.touched = this.records().find(({ id }) => ids.includes(id)) ?? this.touched;
  }

  /** Whether a change concerns the list. */
  hears({ model, ids }: Change): boolean {
    if (model === this.model) this.touch(...ids);
    return model === this.model;
  }

  /** Where one request can't bring them all, those side by side that the server has told of. */
  protected async read(place: number, count = this.size): Promise<Pages<T>> {
    if (this.step && !place) return this.readPages(1, Math.ceil(count / this.step));
    const before = Math.floor(place / this.size);
    const due = Math.min(Math.ceil(count / this.size), Math.ceil(this.known / this.size) - before);
    const asked = Array.from({ length: Math.max(1, due) }, (_, at) => this.readPages(before + at + 1));
    const lost = (await Promise.allSettled(asked)).findIndex(({ status }) => status === 'rejected');
    // A page that failed keeps back only those behind it.
    const come = await Promise.all(asked.slice(0, lost < 0 ? undefined : Math.max(1, lost)));
    return come.reduce(joined);
  }

  protected async readAgain(): Promise<Stretch<T>> {
    const { touched } = this;
    const stretch = await this.readParts(touched);
    if (this.touched === touched) this.touched = undefined;
    return stretch;
  }

  /**
   * New records come and those that are gone leave where it reads; all others stay, and with them the place. What
   * stands on another page now is found beside the one on which it stood.
   */
  private async readParts(touched?: T): Promise<Stretch<T>> {
    const following = Math.max(0, this.total() - this.end);
    let newest = await this.readHead();
    const { total } = newest;
    let records = woven(this.records(), newest, this.size);
    // The server counts fewer than are held: others have gone, and where they stood nothing tells.
    if (total && records.length > total - following) return this.read(0, records.length);
    const place = records.findIndex(({ id }) => id === touched?.id);
    if (place >= newest.records.length) {
      newest = await this.readAround(place, records[place]!);
      // Where it is still there, it comes with its page.
      records = woven(
        records.filter((_, at) => at !== place),
        newest,
        this.size,
      );
    }
    const beyond = records.length - 1 - records.findIndex(({ id }) => id === newest.records.at(-1)?.id);
    return { records, end: newest.end + beyond, total, isLast: newest.isLast };
  }

  private async readPages(page: number, times = 1): Promise<Pages<T>> {
    const renew = this.renewal();
    const asked = moment();
    const { items, pager, search_count = 0 } = await this.readPage(page, times);
    for (const record of items) noteRead(record, asked);
    this.size = Math.max(this.size, items.length / times);
    this.known = (pager?.page_count ?? 0) * times * this.size;
    return {
      records: items.map(renew),
      start: (page - 1) * this.size,
      end: page * times * this.size,
      total: search_count,
      // Whatever the pager promises, nothing follows an empty page.
      isLast: !items.length || !PagsTool.getPageOfPager(page, pager).hasMoreData,
    };
  }

  /** The first page, and further ones until they meet what is held: new records may fill more than a page. */
  private async readHead(): Promise<Pages<T>> {
    const held = this.records();
    let head = await this.read(0);
    while (!head.isLast && head.end < held.length && !head.records.some(({ id }) => this.has(id))) {
      head = joined(head, await this.read(head.end));
    }
    return head;
  }

  private async readAround(place: number, { id }: T): Promise<Pages<T>> {
    let around = await this.read(place);
    if (around.records.some((record) => record.id === id)) return around;
    if (around.start) around = joined(await this.read(around.start - 1), around);
    return around.isLast ? around : joined(around, await this.read(around.end));
  }
}

const joined = <T>(first: Pages<T>, next: Pages<T>): Pages<T> => ({
  ...next,
  start: first.start,
  records: [...first.records, ...next.records],
});

/**
 * Puts records that were read again in the place of those which they cover. One that came from more than `reach` places
 * away has moved, and tells nothing of where they begin or end.
 */
function woven<T extends { id: number }>(held: readonly T[], pages: Pages<T>, reach: number): readonly T[] {
  const { records, start, end, isLast } = pages;
  const ids = new Set(records.map(({ id }) => id));
  const places = held.flatMap(({ id }, at) => (ids.has(id) && at >= start - reach && at < end + reach ? [at] : []));
  const from = start && (places[0] ?? start);
  const to = isLast ? held.length : (places.at(-1) ?? end - 1) + 1;
  const others = (part: readonly T[]) => part.filter(({ id }) => !ids.has(id));
  return [...others(held.slice(0, from)), ...records, ...others(held.slice(to))];
}
