import type { RecordRow } from '@core/server/types';
import { GrowingList, type Stretch } from './growing-list';

interface Page<T> {
  records: readonly T[];
  /** How many match. */
  length: number;
}

/** A list that is read by offset and limit, so that a return reads all that is held at once. */
export class OffsetList<T extends RecordRow> extends GrowingList<T> {
  /** The ids of all that match, once they are known. */
  allIds?: readonly number[];

  constructor(
    private readonly rows: (offset: number, limit: number) => Promise<Page<T>>,
    size = 15,
  ) {
    super();
    this.size = size;
  }

  override clear(): void {
    super.clear();
    this.allIds = undefined;
  }

  override remove(id: number): void {
    super.remove(id);
    this.allIds = this.allIds?.filter((other) => other !== id);
  }

  append(row: T): void {
    this.records.update((rows) => [...rows.filter(({ id }) => id !== row.id), row]);
    this.total.update((total) => total + 1);
  }

  /** Puts the row at one place at another. */
  shift(from: number, to: number): void {
    const rows = [...this.records()];
    rows.splice(to, 0, ...rows.splice(from, 1));
    this.records.set(rows);
  }

  protected async read(offset: number, limit: number): Promise<Stretch<T>> {
    const { records, length } = await this.rows(offset, limit);
    const end = offset + records.length;
    return { records, end, total: length, isLast: !records.length || end >= length };
  }

  /** A row that is as it was stays the same object, so that its card isn't drawn again. */
  protected async readAgain(): Promise<Stretch<T>> {
    const held = Math.max(this.size, this.records().length);
    let fresh = await this.read(0, held);
    // New rows push the last ones out, and with them the place: those come, too, unless more are new than were held.
    const come = Math.min(fresh.total - this.total(), held);
    if (come > 0 && !fresh.isLast) {
      const pushed = await this.read(fresh.end, come);
      fresh = { ...pushed, records: [...fresh.records, ...pushed.records] };
    }
    const known = new Map(this.records().map((row) => [row.id, row]));
    const kept = (row: T) => {
      const before = known.get(row.id);
      return before && JSON.stringify(before) === JSON.stringify(row) ? before : row;
    };
    return { ...fresh, records: fresh.records.map(kept) };
  }
}
