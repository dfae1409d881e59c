import { db } from './database';

/** A server account that the user saved; it survives signing out. The password is stored encrypted. */
export class MultiInstances {
  id?: number;
  /** @public For a picture of the account. */
  imagen?: string;

  constructor(
    public title: string,
    public user: string,
    public password: string,
    public server: string,
  ) {}

  async save(): Promise<number> {
    return (await db()).multiInstances.add(this);
  }

  async delete(): Promise<void> {
    await (await db()).multiInstances.delete(this.id!);
  }

  /** Every saved account, newest first. */
  static async all(): Promise<MultiInstances[]> {
    return (await (await db()).multiInstances.all()).reverse();
  }
}
