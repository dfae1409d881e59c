/** One store of the local database, whether Dexie or the memory holds it. */
export interface RecordStore<T extends { id?: number }> {
  /** The first row that has all of these values. */
  first(match: Partial<T>): Promise<T | undefined>;
  /** Every row that has all of these values, oldest first. */
  all(match?: Partial<T>): Promise<T[]>;
  add(record: T): Promise<number>;
  update(id: number, fields: Partial<T>): Promise<unknown>;
  delete(id: number): Promise<unknown>;
  clear(): Promise<unknown>;
}

/** Stands in for a database that the device refuses; its rows live as long as the page. */
export class MemoryStore<T extends { id?: number }> implements RecordStore<T> {
  private rows: T[] = [];
  private lastId = 0;

  async first(match: Partial<T>): Promise<T | undefined> {
    return (await this.all(match))[0];
  }

  async all(match: Partial<T> = {}): Promise<T[]> {
    const keys = Object.keys(match) as (keyof T)[];
    return this.rows.filter((row) => keys.every((key) => row[key] === match[key]));
  }

  async add(record: T): Promise<number> {
    record.id = ++this.lastId;
    this.rows.push(record);
    return record.id;
  }

  async update(id: number, fields: Partial<T>): Promise<void> {
    Object.assign(this.rows.find((row) => row.id === id) ?? {}, fields);
  }

  async delete(id: number): Promise<void> {
    this.rows = this.rows.filter((row) => row.id !== id);
  }

  async clear(): Promise<void> {
    this.rows = [];
  }
}
