import { computed, signal } from '@angular/core';
import { Newest } from '@core/tools/newest';

/** Records that follow one another in the server's order. */
export interface Stretch<T> {
  records: readonly T[];
  /** How many there are up to the last of them. */
  end: number;
  /** How many match; 0 where the server doesn't tell. */
  total: number;
  isLast: boolean;
}

/**
 * A list that grows while it is scrolled. Each record stands once, and only the newest read counts: what an earlier one
 * still brings changes nothing.
 */
export abstract class GrowingList<T extends { id: number }> {
  readonly records = signal<readonly T[]>([]);
  readonly total = signal(0);
  /** The next page didn't come, and why. */
  readonly failed = signal<{ failure: unknown } | undefined>(undefined);

  /** What the last page has told; nothing before the first one. */
  private readonly goesOn = signal<boolean | undefined>(undefined);
  /** Another page may be asked for, or one that failed once more. */
  readonly hasMore = computed(() => this.goesOn() || !!this.failed());
  readonly isEmpty = computed(() => this.goesOn() === false && !this.records().length);
  /** The first page is still to come. */
  readonly isAwaited = computed(() => this.goesOn() === undefined && !this.failed());

  /** Records on a page. */
  protected size = 15;
  private readonly reads = new Newest();
  private isCurrent = this.reads.start();
  private readonly reading = signal<Promise<void> | undefined>(undefined);
  readonly isReading = computed(() => !!this.reading());
  /** How far the server's order has been read. */
  protected end = 0;
  /** Records that changed here: each may have left its place on the server, so that the others moved up. */
  private readonly changed = new Set<number>();

  /** Reads so many records from a place on, or the page in which that lies. */
  protected abstract read(start: number, count: number): Promise<Stretch<T>>;
  /** Reads again what is held. */
  protected abstract readAgain(): Promise<Stretch<T>>;

  clear(): void {
    this.startOver();
    this.holdAnew({ records: [], end: 0, total: 0, isLast: true });
    this.goesOn.set(undefined);
  }

  /** Begins anew, since what was shown belongs to another choice; or as it was left, with so many records. */
  async load(least = 0): Promise<void> {
    this.clear();
    const { isCurrent } = this;
    do await this.next(least);
    while (isCurrent() && this.records().length < least && this.goesOn() && !this.failed());
  }

  /** For a pull: begins anew behind what is shown. A failure rejects and leaves that alone. */
  refresh(): Promise<void> {
    return this.replace(() => this.read(0, this.size));
  }

  /**
   * For a return: brings what is held up to date, and keeps the place. A failure rejects and changes nothing. A list that
   * holds nothing begins, with so many records.
   */
  reload(least = 0): Promise<void> {
    return this.replace(() => this.readAgain(), least);
  }

  /**
   * Adds the next page, or what is missing to so many records; one read at a time, and none while what is held is being
   * replaced. `failed` tells of a failure.
   */
  next(least = 0): Promise<void> {
    const reading = this.reading();
    if (reading) return reading;
    return this.goesOn() === false ? Promise.resolve() : this.track(this.addPage(least));
  }

  has(id: number): boolean {
    return this.records().some((record) => record.id === id);
  }

  /** Changes a record where it stands. */
  patch(id: number, values: Partial<T>): void {
    this.changed.add(id);
    this.records.update((records) => records.map((record) => (record.id === id ? { ...record, ...values } : record)));
  }

  remove(id: number): void {
    this.changed.add(id);
    this.records.update((records) => records.filter((record) => record.id !== id));
    this.total.update((total) => total - 1);
  }

  private startOver(): () => boolean {
    this.reading.set(undefined);
    this.failed.set(undefined);
    return (this.isCurrent = this.reads.start());
  }

  private track(read: Promise<void>): Promise<void> {
    const reading = read.finally(() => {
      if (this.reading() === reading) this.reading.set(undefined);
    });
    this.reading.set(reading);
    return reading;
  }

  private replace(read: () => Promise<Stretch<T>>, least = 0): Promise<void> {
    if (!this.records().length) return this.load(least);
    const isCurrent = this.startOver();
    const replacing = read().then(
      (stretch) => {
        if (isCurrent()) this.holdAnew(stretch);
      },
      (failure: unknown) => {
        if (!isCurrent()) return;
        // A page that was on its way has been dropped: the list's end looks again whether one is due.
        this.records.update((records) => [...records]);
        throw failure;
      },
    );
    void this.track(replacing.catch(() => undefined));
    return replacing;
  }

  private holdAnew(stretch: Stretch<T>): void {
    this.changed.clear();
    this.hold(stretch);
  }

  private hold({ records, end, total, isLast }: Stretch<T>): void {
    // A record that moved on between two reads came twice.
    const ids = new Set<number>();
    this.records.set(records.filter(({ id }) => !ids.has(id) && ids.add(id)));
    this.end = end;
    this.total.set(total);
    this.goesOn.set(!isLast);
  }

  private async addPage(least: number): Promise<void> {
    const { isCurrent } = this;
    this.failed.set(undefined);
    try {
      const page = await this.readOn(this.changed.size, least);
      if (!isCurrent()) return;
      const added = page.records.filter(({ id }) => !this.changed.has(id));
      this.hold({ ...page, records: [...this.records(), ...added] });
    } catch (failure) {
      if (isCurrent()) this.failed.set({ failure });
    }
  }

  /** The next page, begun so many records earlier; more, where it shows that others have gone or changed meanwhile. */
  private async readOn(overlap: number, least: number): Promise<Stretch<T>> {
    const start = Math.max(0, this.end - overlap);
    const page = await this.read(start, Math.max(this.end + this.size, least) - start);
    const gone = this.total() - page.total;
    const moved = this.changed.size + (gone > this.changed.size ? gone : 0);
    return moved > overlap ? this.readOn(moved, least) : page;
  }
}
