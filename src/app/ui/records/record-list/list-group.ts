import { computed, signal, type WritableSignal } from '@angular/core';
import type { Domain, RecordRow } from '@core/server/types';
import { Newest } from '@core/tools/newest';
import { PagedRows, type RowSource } from './paged-rows';

/** A row of the server's grouped read. */
export type GroupReply = Record<string, unknown> & { __domain: Domain };

/** What tells a group from the others: the id of a pair, else the value itself. */
export const groupKey = (value: unknown): unknown => (Array.isArray(value) ? value[0] : value);

/** One group of a list: closed and without records until it is opened. */
export class ListGroup<T extends RecordRow> {
  readonly paged: PagedRows<T>;
  readonly source: RowSource<T>;
  readonly reply: WritableSignal<GroupReply>;
  /** Below 0 where the server gave none. */
  readonly count = signal(-1);
  readonly loading = signal(false);
  readonly show = signal(false);
  /** Stands open, without its header. */
  readonly isLeading = signal(false);
  /** The value that its records share. */
  readonly value = computed(() => this.reply()[this.parameter]);

  private readonly openings = new Newest();

  constructor(
    readonly parameter: string,
    reply: GroupReply,
    sourceOf: (domain: () => Domain) => RowSource<T>,
  ) {
    this.reply = signal(reply);
    this.source = sourceOf(() => this.reply().__domain);
    this.paged = new PagedRows(this.source);
    this.take(reply);
  }

  get key(): unknown {
    return groupKey(this.value());
  }

  take(reply: GroupReply): void {
    this.reply.set(reply);
    this.count.set(Number(reply[`${this.parameter.split(':')[0]}_count`] ?? -1));
  }

  /**
   * Reads its rows, or renews those that it holds, and shows them. A failure shows in the place of the rows, with a
   * retry; where older rows stay, it rejects.
   */
  async open(): Promise<void> {
    const isCurrent = this.openings.start();
    this.loading.set(true);
    if (this.paged.rows().length) this.show.set(true);
    try {
      await this.paged.renew();
    } catch (failure) {
      if (!isCurrent()) return;
      if (this.paged.rows().length) throw failure;
      // The rows are still due: while they are asked for again, the group isn't empty.
      this.paged.hasMore.set(true);
      this.paged.cut.set({ failure });
    } finally {
      if (isCurrent()) this.loading.set(false);
    }
    if (isCurrent()) this.show.set(true);
  }

  close(): void {
    this.openings.start();
    this.loading.set(false);
    this.show.set(false);
  }

  /** The group's part of a total. */
  sum(field: string): number {
    return Math.max(0, Number(this.reply()[field]) || 0);
  }
}
