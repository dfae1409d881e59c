import { signal } from '@angular/core';
import { Newest } from './newest';

/** Reads a value. It may `show` a first form of it, such as lines before the names of their taxes. */
export type Reading<V> = (show: (first: V) => void) => V | null | Promise<V | null>;

/** Something that is on its way, there, or failed and can be asked for again. Only the newest read counts. */
export class Loadable<V> {
  readonly state = signal<'loading' | 'there' | 'failed'>('loading');
  readonly value = signal<V | undefined>(undefined);
  /** What is there is being read again. */
  readonly isDue = signal(false);
  /** What the read was rejected with. */
  readonly failure = signal<unknown>(undefined);

  private readonly reads = new Newest();
  private reading?: Reading<V>;
  private owner?: number;

  /** Reads something else: what was there goes at once. Never rejects; null counts as a failure. */
  load(reading: Reading<V>): Promise<void> {
    this.value.set(undefined);
    return this.renew(reading);
  }

  /** Reads what belongs to a record, behind what is shown as long as that is the same record's. */
  follow(id: number, reading: Reading<V>): Promise<void> {
    const isSame = id === this.owner;
    this.owner = id;
    return isSame ? this.renew(reading) : this.load(reading);
  }

  /** Reads the same again, behind what is shown; a failure leaves the value that was there. */
  async renew(reading: Reading<V> | undefined = this.reading): Promise<void> {
    if (!reading) return;
    this.reading = reading;
    const isNewest = this.reads.start();
    const show = (value: V) => {
      if (!isNewest()) return;
      this.value.set(value);
      this.state.set('there');
    };
    this.isDue.set(this.value() !== undefined);
    if (!this.isDue()) this.state.set('loading');
    try {
      const value = await reading(show);
      if (value === null) throw new Error('Nothing was read.');
      show(value);
    } catch (failure) {
      if (!isNewest()) return;
      this.failure.set(failure);
      this.state.set('failed');
    } finally {
      if (isNewest()) this.isDue.set(false);
    }
  }
}
