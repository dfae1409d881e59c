import { db, type Stores } from './database';

const KEPT_FOR_NO_ONE = ['odooData', 'notificationPush', 'offlineData', 'offlineIdRecord'] as const;

/** Empties the local database at sign-out and when the company changes; the saved server accounts stay. */
export const DatabaseTool = {
  cleanData: () => clear(['users', ...KEPT_FOR_NO_ONE]),
  cleanDataNoUser: () => clear(KEPT_FOR_NO_ONE),
};

async function clear(names: readonly (keyof Stores)[]): Promise<void> {
  try {
    const stores = await db();
    await Promise.all(names.map((name) => stores[name].clear()));
  } catch (error) {
    console.error(error);
  }
}
