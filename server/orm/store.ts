/*
 * Keeps the rows of all models in memory and can take back a step that fails. Each insert, change
 * and removal of a row goes through one private write, which hands the store a function that puts
 * the former row back and then drops the table's indexes. While an atomic step runs, the store
 * collects these functions, and when the step throws it calls them newest first. Outside such a
 * step nothing is collected, and a write is final.
 */
import type { Value, Values } from './values.ts';

export type Row = Values & { id: number };

/** The rows of one model, with an index for each field that was looked up by value. */
export class Table {
  private readonly rows = new Map<number, Row>();
  private readonly indexes = new Map<string, Map<Value, Row[]>>();
  private readonly store: Store;
  /**
   * The highest id so far. Removing a row or taking back a step doesn't lower it, so ids given by
   * counting aren't used again.
   */
  private last = 0;

  constructor(store: Store) {
    this.store = store;
  }

  get(id: number): Row | undefined {
    return this.rows.get(id);
  }

  all(): Iterable<Row> {
    return this.rows.values();
  }

  get size(): number {
    return this.rows.size;
  }

  /** The rows whose field holds the value, or whose list holds it. */
  where(field: string, value: Value): Row[] {
    let index = this.indexes.get(field);
    if (!index) {
      index = new Map();
      for (const row of this.rows.values()) {
        // A row with the list [3, 5] is filed under 3 and under 5, one with an empty list under
        // nothing. Keys match by type too: 5 doesn't find "5".
        for (const key of [row[field]].flat()) {
          const same = index.get(key);
          if (same) same.push(row);
          else index.set(key, [row]);
        }
      }
      this.indexes.set(field, index);
    }
    return index.get(value) ?? [];
  }

  add(values: Values, id = this.last + 1): Row {
    const row = { ...values, id };
    this.last = Math.max(this.last, id);
    this.put(id, row);
    return row;
  }

  change(id: number, values: Values): void {
    const row = this.rows.get(id);
    // The id comes last, so the values can't renumber the row. The row is replaced and not
    // altered, which leaves the former object intact for taking the change back.
    if (row) this.put(id, { ...row, ...values, id });
  }

  remove(id: number): void {
    this.put(id, undefined);
  }

  private put(id: number, row: Row | undefined): void {
    const former = this.rows.get(id);
    this.store.remember(() => this.put(id, former));
    if (row) this.rows.set(id, row);
    else this.rows.delete(id);
    this.indexes.clear();
  }
}

/** All data, in memory. */
export class Store {
  private readonly tables = new Map<string, Table>();
  private undo: (() => void)[] | undefined;

  table(model: string): Table {
    let table = this.tables.get(model);
    if (!table) this.tables.set(model, (table = new Table(this)));
    return table;
  }

  clear(): void {
    this.tables.clear();
  }

  /** Runs a step as a whole: when it fails, nothing of it stays. */
  atomic<T>(step: () => T): T {
    // A nested step joins the outer one, whose failure takes back the writes of both.
    if (this.undo) return step();
    const undo = (this.undo = [] as (() => void)[]);
    try {
      return step();
    } catch (error) {
      // Taking back writes through the same path. If the list were still in place, each call would
      // add another to the array being walked, and the loop would never end.
      this.undo = undefined;
      for (const back of undo.reverse()) back();
      throw error;
    } finally {
      this.undo = undefined;
    }
  }

  remember(back: () => void): void {
    this.undo?.push(back);
  }
}
