/*
 * Keeps writes to the server in the local database until they can be sent, and the pairs of
 * temporary and real ids that belong to such records. An instance is itself the row: `save` hands
 * it to its store, and the static methods read rows back by matching field values. Each method
 * gets its store through `db()` at the time of the call.
 */
import { dayjs } from '../tools/dates';
import { db } from './database';

type Account = Pick<OfflineData, 'odooServer' | 'odooDB' | 'odooUser'>;

/** @public A server write that waits for the line: for work without one. */
export class OfflineData {
  id?: number;
  createdate = dayjs().format('DD/MM/YYYY hh:mm A');
  attempts = 0;

  constructor(
    public odooServer: string,
    public odooDB: string,
    public odooUser: string,
    public model: string,
    public method: string,
    public args: string,
    public kwargs: string,
    public idRecord: number,
  ) {}

  async save(): Promise<number> {
    return (await db()).offlineData.add(this);
  }

  async delete(): Promise<void> {
    // Call it on a stored row only: a new instance has no `id`, which the `!` hides from the type
    // checker.
    await (await db()).offlineData.delete(this.id!);
  }

  static async countDataSync(): Promise<number> {
    // Counts the rows of every account, unlike the queries below.
    return (await (await db()).offlineData.all()).length;
  }

  static async deleteByIdRecord(idRecord: number): Promise<void> {
    // Removes the first match only, so further rows of the same record stay. No match is no error.
    await (await (await db()).offlineData.first({ idRecord }))?.delete();
  }

  static async all(account: Account): Promise<OfflineData[]> {
    return (await db()).offlineData.all(account);
  }

  static async allCreate(account: Account): Promise<OfflineData[]> {
    return (await db()).offlineData.all({ ...account, method: 'create' });
  }

  static async allUpdate(account: Account): Promise<OfflineData[]> {
    return (await db()).offlineData.all({ ...account, method: 'write' });
  }

  static async getDataOffline(account: Account, method: string, model: string): Promise<OfflineData[]> {
    return (await db()).offlineData.all({ ...account, method, model });
  }
}

/** The server's id of a record that was created without a line under a temporary negative one. */
export class OfflineIdRecord {
  id?: number;

  constructor(
    public idRecordOffline: number,
    public idRecordOnline: number,
  ) {}

  async save(): Promise<number> {
    return (await db()).offlineIdRecord.add(this);
  }

  static async get(idRecordOffline: number): Promise<OfflineIdRecord | undefined> {
    return (await db()).offlineIdRecord.first({ idRecordOffline });
  }
}
