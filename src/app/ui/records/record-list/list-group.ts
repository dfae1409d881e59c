import { signal } from '@angular/core';
import type { Domain, RecordRow } from '@core/server/types';

/** A row of the server's grouped read. */
export type GroupReply = Record<string, unknown> & { __domain: Domain };

/** One group of a list: closed and without records until it is opened. */
export class ListGroup<T extends RecordRow> {
  readonly datas = signal<readonly T[]>([]);
  readonly hasMoreData = signal(true);
  /** The next page didn't come. */
  readonly hasFailed = signal(false);
  readonly loading = signal(false);
  readonly show = signal(false);

  constructor(
    readonly reply: GroupReply,
    /** The value that its records share, in words where there are any. */
    readonly title: unknown,
    readonly count: number,
  ) {}

  /** The group's part of a total. */
  sum(field: string): number {
    return Math.max(0, Number(this.reply[field]) || 0);
  }
}
