import { computed, signal } from '@angular/core';
import type { RecordRow } from '@core/server/types';
import { Newest } from '@core/tools/newest';

/** A list that is read by offset and ends on an empty page. Its reads reject, and leave what is shown. */
export class OffsetList<T extends RecordRow> {
  readonly records = signal<readonly T[]>([]);
  readonly hasMore = signal(false);
  /** What the last read was rejected with, and how to try it again. */
  readonly failed = signal<{ failure: unknown; retry: () => Promise<void> } | undefined>(undefined);
  readonly isLoading = signal(false);
  private readonly isLoaded = signal(false);
  readonly isEmpty = computed(() => this.isLoaded() && !this.records().length);

  private readonly reads = new Newest();
  private offset = 0;
  private moves: Promise<unknown> = Promise.resolve();

  /** Gives a page, of more rows than usual where so many are wanted. */
  constructor(private readonly read: (offset: number, wanted: number) => Promise<T[]>) {}

  /** Begins anew; the rows stay until their successors come. */
  first(): Promise<void> {
    return this.load(true);
  }

  /** Reads again as many rows as are held, so that who comes back finds their place. */
  again(): Promise<void> {
    return this.load(true, this.records().length);
  }

  async next(): Promise<void> {
    if (this.hasMore() && !this.isLoading()) await this.load(false);
  }

  /** For rows that would mislead while others are on their way. */
  clear(): void {
    this.records.set([]);
    this.hasMore.set(false);
    this.isLoaded.set(false);
  }

  /** Tells of a request that moves a row down the server's order: the rows behind it move up by one. */
  movesDown(request: Promise<unknown>): void {
    this.offset = Math.max(0, this.offset - 1);
    this.moves = Promise.allSettled([this.moves, request]);
  }

  private async load(isFirst: boolean, wanted = 0): Promise<void> {
    const isNewest = this.reads.start();
    this.isLoading.set(true);
    this.failed.set(undefined);
    try {
      const page = await this.steadyPage(isFirst, wanted);
      if (isNewest()) this.take(page, isFirst);
    } catch (failure) {
      if (!isNewest()) return;
      this.failed.set({ failure, retry: () => this.load(isFirst, wanted) });
      throw failure;
    } finally {
      if (isNewest()) this.isLoading.set(false);
    }
  }

  /** Of a page that was read while a row moved, nobody knows where it begins. */
  private async steadyPage(isFirst: boolean, wanted: number): Promise<T[]> {
    const { moves } = this;
    await moves;
    const page = await this.read(isFirst ? 0 : this.offset, wanted);
    return moves === this.moves ? page : this.steadyPage(isFirst, wanted);
  }

  private take(page: T[], isFirst: boolean): void {
    const held = isFirst ? [] : this.records();
    const known = new Set(held.map(({ id }) => id));
    this.offset = (isFirst ? 0 : this.offset) + page.length;
    this.records.set([...held, ...page.filter(({ id }) => !known.has(id))]);
    this.hasMore.set(page.length > 0);
    this.isLoaded.set(true);
  }
}
