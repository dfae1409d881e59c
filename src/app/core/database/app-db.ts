import { Dexie, type Table } from 'dexie';
import { CONFIG_DBNAME } from '../../../config';
import type { Stores } from './database';
import { MultiInstances } from './multi-instances';
import { NotificationPush } from './notification-push';
import { OdooData } from './odoo-data';
import { OfflineData, OfflineIdRecord } from './offline-data';
import { MemoryStore, type RecordStore } from './record-store';
import { Users } from './users';

const REQUEST = 'odooServer,odooDB,odooUser,model,method,args,kwargs,domain,fields,sort,offset,limit';

const VERSION_1 = {
  users: '++id,uid,username,image,company_id,partner_id,display_name,userMail,userChat,grups,companys,patientFavorite',
  odooData: `++id,odooServer,odooDB,odooUser,requestType,model,method,args,kwargs,domain,fields,sort,offset,limit,requestData,syncdate,[${REQUEST.replaceAll(',', '+')}]`,
  notificationPush: '++id,title,body,type,idevent,date,read',
  offlineData: '++id,odooServer,odooDB,odooUser,model,method,args,kwargs,idRecord,createdate,attempts',
  offlineIdRecord: '++id,idRecordOffline,idRecordOnline',
};
const VERSION_2 = { multiInstances: '++id,title,user,password,server,imagen' };

const RECORD_CLASSES = {
  users: Users,
  odooData: OdooData,
  notificationPush: NotificationPush,
  offlineData: OfflineData,
  offlineIdRecord: OfflineIdRecord,
  multiInstances: MultiInstances,
};

/** The indexed database of the device. */
export class appDB extends Dexie {
  constructor() {
    super(CONFIG_DBNAME);
    this.version(1).stores(VERSION_1);
    this.version(2).stores(VERSION_2);
    for (const [name, recordClass] of Object.entries(RECORD_CLASSES)) this.table(name).mapToClass(recordClass);
  }
}

/** The stores on the device; a database that can't be opened is made anew, and else held in memory. */
export async function openStores(): Promise<Stores> {
  const database = (await opens(new appDB())) ?? (await opens(await madeAnew()));
  const names = Object.keys(RECORD_CLASSES);
  const stores = names.map((name) => [name, database ? new DexieStore(database.table(name)) : new MemoryStore()]);
  return Object.fromEntries(stores) as unknown as Stores;
}

async function opens(database: appDB): Promise<appDB | undefined> {
  try {
    await database.open();
    // A damaged database may open, and only fail when it is read.
    await Promise.all(database.tables.map((table) => table.orderBy(table.schema.indexes[0]!.name).first()));
    return database;
  } catch (error) {
    console.error('The local database could not be opened', error);
    return undefined;
  }
}

async function madeAnew(): Promise<appDB> {
  await Dexie.delete(CONFIG_DBNAME).catch(() => undefined);
  return new appDB();
}

class DexieStore<T extends { id?: number }> implements RecordStore<T> {
  constructor(private readonly table: Table<T, number>) {}

  async first(match: Partial<T>): Promise<T | undefined> {
    return (await this.all(match))[0];
  }

  all(match: Partial<T> = {}): Promise<T[]> {
    const [[key, value] = [], ...others] = Object.entries(match);
    if (key === undefined) return this.table.toArray();
    const rows = this.table.where(key).equals(value as number | string);
    return rows.filter((row) => others.every(([name, other]) => row[name as keyof T] === other)).sortBy('id');
  }

  add(record: T): Promise<number> {
    return this.table.add(record);
  }

  update(id: number, fields: Partial<T>): Promise<unknown> {
    return this.table.update(id, fields as never);
  }

  delete(id: number): Promise<unknown> {
    return this.table.delete(id);
  }

  clear(): Promise<unknown> {
    return this.table.clear();
  }
}
