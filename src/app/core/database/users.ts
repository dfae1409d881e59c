import type { IdNamePair } from '../server/types';
import { db } from './database';

/** Held security groups: the server's answer keyed by XML id, or a list of the held ids. */
export type HeldGroups = Record<string, boolean> | string[];

/** The signed-in user's record, cached on the device. `id` is the local row's, `uid` the server's. */
export class Users {
  // Declared only: a value that isn't there must not be a field, since a save would overwrite the stored one with it.
  declare id?: number;
  declare company_id?: number;
  declare partner_id?: number;
  declare image?: string;
  declare display_name?: string;
  declare grups?: HeldGroups;
  declare companys?: IdNamePair[];
  declare patientFavorite?: number[];
  /** @public Carried along where a stored row has it. */
  declare group_medical_admin?: unknown;

  constructor(
    public uid: number,
    public username: string,
    company_id?: number,
    partner_id?: number,
    id?: number,
    image?: string,
    display_name?: string,
    public userMail = 0,
    public userChat = 0,
    grups?: HeldGroups,
    companys?: IdNamePair[],
  ) {
    Object.assign(this, filled({ company_id, partner_id, id, image, display_name, grups, companys }));
  }

  /** Updates the stored row of the same `uid` with the fields of this record, or adds one: 1, or -1 when storing failed. */
  async save(): Promise<1 | -1> {
    try {
      const { users } = await db();
      const stored = await users.first({ uid: this.uid });
      if (stored?.id) {
        const { id: _id, uid: _uid, ...fields } = this as Partial<Users>;
        await users.update(stored.id, fields);
      } else {
        await users.add(this);
      }
      return 1;
    } catch (error) {
      console.error(error);
      return -1;
    }
  }

  /** @public For a list of favourites on the device. 0 means that nothing changed. */
  async addFavorite(id: number): Promise<1 | 0 | -1> {
    if (this.patientFavorite?.includes(id)) return 0;
    this.patientFavorite = [...(this.patientFavorite ?? []), id];
    return this.save();
  }

  /** @public The same. */
  async deleteFavorite(id: number): Promise<1 | 0 | -1> {
    if (!this.patientFavorite?.includes(id)) return 0;
    this.patientFavorite = this.patientFavorite.filter((favorite) => favorite !== id);
    return this.save();
  }

  static get(uid: number): Promise<Users | null> {
    return find({ uid });
  }

  static getByUsername(username: string): Promise<Users | null> {
    return find({ username });
  }

  static async delete(uid: number): Promise<1 | -1> {
    try {
      const stored = await Users.get(uid);
      if (!stored?.id) return -1;
      await (await db()).users.delete(stored.id);
      return 1;
    } catch {
      return -1;
    }
  }

  /** A new record with the filled fields of a stored row. */
  static parseIUsers(row: Partial<Users>): Users {
    return Object.assign(new Users(row.uid ?? 0, row.username ?? ''), filled(row));
  }
}

async function find(match: Partial<Users>): Promise<Users | null> {
  try {
    const row = await (await db()).users.first(match);
    return row ? Users.parseIUsers(row) : null;
  } catch (error) {
    console.error(error);
    return null;
  }
}

const filled = <T extends object>(fields: T) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value)) as Partial<T>;
