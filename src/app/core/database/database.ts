import type { MultiInstances } from './multi-instances';
import type { NotificationPush } from './notification-push';
import type { OdooData } from './odoo-data';
import type { OfflineData, OfflineIdRecord } from './offline-data';
import type { RecordStore } from './record-store';
import type { Users } from './users';

/** The stores of the local database. */
export interface Stores {
  users: RecordStore<Users>;
  odooData: RecordStore<OdooData>;
  notificationPush: RecordStore<NotificationPush>;
  offlineData: RecordStore<OfflineData>;
  offlineIdRecord: RecordStore<OfflineIdRecord>;
  multiInstances: RecordStore<MultiInstances>;
}

let opened: Promise<Stores> | undefined;

/** Opens the database on its first use; the library behind it isn't needed before. */
export function db(): Promise<Stores> {
  return (opened ??= open());
}

async function open(): Promise<Stores> {
  try {
    const { openStores } = await import('./app-db');
    return await openStores();
  } catch (error) {
    // The library couldn't be fetched: the next use tries again.
    opened = undefined;
    throw error;
  }
}
