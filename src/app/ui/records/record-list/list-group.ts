import { computed, signal, type WritableSignal } from '@angular/core';
import type { Domain, RecordRow } from '@core/server/types';
import { OffsetList } from '@data/offset-list';
import type { RowRead } from './list-reads';

/** A row of the server's grouped read. */
export type GroupReply = Record<string, unknown> & { __domain: Domain };

/** What tells a group from the others: the id of a pair, else the value itself. */
export const groupKey = (value: unknown): unknown => (Array.isArray(value) ? value[0] : value);

/** One group of a list: closed and without records until it is opened. */
export class ListGroup<T extends RecordRow> {
  readonly paged: OffsetList<T>;
  readonly reply: WritableSignal<GroupReply>;
  /** Below 0 where the server gave none. */
  readonly count = signal(-1);
  readonly show = signal(false);
  /** Stands open, without its header. */
  readonly isLeading = signal(false);
  /** The value that its records share. */
  readonly value = computed(() => this.reply()[this.parameter]);

  constructor(
    readonly parameter: string,
    reply: GroupReply,
    rowsOf: (domain: () => Domain) => RowRead<T>,
  ) {
    this.reply = signal(reply);
    this.paged = new OffsetList(rowsOf(() => this.reply().__domain));
    this.take(reply);
  }

  get key(): unknown {
    return groupKey(this.value());
  }

  take(reply: GroupReply): void {
    this.reply.set(reply);
    this.count.set(Number(reply[`${this.parameter.split(':')[0]}_count`] ?? -1));
  }

  /** The group's part of a total. */
  sum(field: string): number {
    return Number(this.reply()[field]) || 0;
  }
}
