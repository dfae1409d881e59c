import { signal } from '@angular/core';
import { Newest } from '@core/tools/newest';
import type { SocialListReply } from '@data/directory/directory.provider';

/** The few records of one kind that the home screen shows, and how many there are. */
export class HomeRow<T> {
  readonly items = signal<readonly T[]>([]);
  readonly total = signal<number | undefined>(undefined);

  private readonly reads = new Newest();

  constructor(private readonly read: () => Promise<SocialListReply<T>>) {}

  /** Never rejects: a row that can't be read stays as it is, without a word. */
  async load(): Promise<void> {
    const isNewest = this.reads.start();
    const reply = await this.read().catch(() => undefined);
    if (!reply?.pager || !isNewest()) return;
    this.total.set(reply.pager.total);
    this.items.set(reply.items);
  }

  clear(): void {
    this.items.set([]);
    this.total.set(undefined);
  }
}
