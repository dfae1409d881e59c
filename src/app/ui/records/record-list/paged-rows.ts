import { signal } from '@angular/core';
import type { RecordRow } from '@core/server/types';
import { Newest } from '@core/tools/newest';

const PAGE = 15;

interface Page<R> {
  records: R[];
  /** How many match. */
  length: number;
}

/** The records that match one search, in its order. */
export interface RowSource<T> {
  rows(offset: number, limit: number): Promise<Page<T>>;
  ids(limit: number): Promise<Page<RecordRow>>;
}

/** The rows of a flat list or of one group: they grow page by page, and each record stands once. */
export class PagedRows<T extends RecordRow> {
  readonly rows = signal<readonly T[]>([]);
  /** How many records match. */
  readonly total = signal(0);
  readonly hasMore = signal(false);
  /** The next page didn't come, and why. */
  readonly cut = signal<{ failure: unknown } | undefined>(undefined);
  /** The ids of all that match, once they are known. */
  allIds?: readonly number[];

  private readonly reads = new Newest();
  private isCurrent = this.reads.start();
  private reading?: Promise<void>;
  /** How far the server's order has been read. */
  private offset = 0;
  /** Rows that changed here: each may have left its place on the server, so that the others moved up. */
  private readonly changed = new Set<number>();

  constructor(private readonly source: RowSource<T>) {}

  clear(): void {
    this.startOver();
    this.hold([], 0);
    this.allIds = undefined;
  }

  /** Reads the first page, which takes the place of what is held. Rejects when it fails. */
  first(): Promise<void> {
    return this.replace(() => this.source.rows(0, PAGE));
  }

  /** Brings what is held up to date and keeps its depth. */
  renew(): Promise<void> {
    return this.replace(async () => {
      const { records, length } = await this.source.rows(0, Math.max(PAGE, this.rows().length));
      return { records: unchanged(this.rows(), records), length };
    });
  }

  /** Adds the next page; one at a time, and none while what is held is being replaced. */
  next(): Promise<void> {
    return this.reading ?? this.track(this.addPage());
  }

  has(id: number): boolean {
    return this.rows().some((row) => row.id === id);
  }

  patch(id: number, values: Partial<T>): void {
    this.changed.add(id);
    this.rows.update((rows) => rows.map((row) => (row.id === id ? { ...row, ...values } : row)));
  }

  remove(id: number): void {
    this.changed.add(id);
    this.rows.update((rows) => rows.filter((row) => row.id !== id));
    this.total.update((total) => total - 1);
    this.allIds = this.allIds?.filter((other) => other !== id);
  }

  append(row: T): void {
    this.rows.update((rows) => joined(rows, [row]));
    this.total.update((total) => total + 1);
  }

  /** Puts the row at one place at another. */
  shift(from: number, to: number): void {
    const rows = [...this.rows()];
    rows.splice(to, 0, ...rows.splice(from, 1));
    this.rows.set(rows);
  }

  private startOver(): () => boolean {
    this.reading = undefined;
    this.cut.set(undefined);
    return (this.isCurrent = this.reads.start());
  }

  private async replace(read: () => Promise<Page<T>>): Promise<void> {
    const isCurrent = this.startOver();
    const replacing = read().then(({ records, length }) => {
      if (isCurrent()) this.hold(records, length);
    });
    void this.track(replacing.catch(() => undefined));
    await replacing;
  }

  private track(read: Promise<void>): Promise<void> {
    const reading = read.finally(() => {
      if (this.reading === reading) this.reading = undefined;
    });
    return (this.reading = reading);
  }

  private hold(rows: readonly T[], total: number): void {
    this.rows.set(rows);
    this.total.set(total);
    this.hasMore.set(rows.length > 0 && rows.length < total);
    this.offset = rows.length;
    this.changed.clear();
  }

  private async addPage(): Promise<void> {
    const { isCurrent } = this;
    this.cut.set(undefined);
    try {
      let page = await this.readOn(this.changed.size);
      // Records have gone meanwhile, perhaps from before this page.
      const gone = this.total() - page.length;
      if (isCurrent() && gone > this.changed.size) page = await this.readOn(this.changed.size + gone);
      if (!isCurrent()) return;
      const added = page.records.filter(({ id }) => !this.changed.has(id));
      this.offset = page.from + page.records.length;
      this.rows.update((rows) => joined(rows, added));
      this.total.set(page.length);
      this.hasMore.set(page.records.length > 0 && this.offset < page.length);
    } catch (failure) {
      if (isCurrent()) this.cut.set({ failure });
    }
  }

  /** The next page, begun so many rows earlier. */
  private async readOn(overlap: number): Promise<Page<T> & { from: number }> {
    const from = Math.max(0, this.offset - overlap);
    return { ...(await this.source.rows(from, this.offset - from + PAGE)), from };
  }
}

/** A row that is as it was stays the same object, so that its card isn't drawn again. */
function unchanged<T extends RecordRow>(held: readonly T[], fresh: readonly T[]): T[] {
  const known = new Map(held.map((row) => [row.id, row]));
  return fresh.map((row) => {
    const before = known.get(row.id);
    return before && JSON.stringify(before) === JSON.stringify(row) ? before : row;
  });
}

/** A record that moved to a later page meanwhile must not stand twice. */
function joined<T extends RecordRow>(held: readonly T[], added: readonly T[]): T[] {
  const ids = new Set(held.map(({ id }) => id));
  return [...held, ...added.filter(({ id }) => !ids.has(id))];
}
