import { IDBPDatabase, openDB } from 'idb';
import { ContentInfo, getContentDbName } from './content-info';
import { ContentDbStore } from './content-stores';

/** Addresses name a page by its identifier or by its id. */
export const pageIdIndex = 'id';

/** The stores of a version that is about to be installed. */
export function createContentDb(info: ContentInfo): Promise<IDBPDatabase> {
  return openDB(getContentDbName(info), 1, {
    upgrade: (database, _former, _version, transaction) => {
      for (const store of Object.values(ContentDbStore)) database.createObjectStore(store);
      transaction.objectStore(ContentDbStore.Pages).createIndex(pageIdIndex, 'id');
    },
  });
}

/** Nothing when the database is gone: an empty one would pass for an installed project. */
export async function openContentDb(info: ContentInfo): Promise<IDBPDatabase | undefined> {
  let isMissing = false;
  try {
    return await openDB(getContentDbName(info), 1, {
      upgrade: (_database, _former, _version, transaction) => {
        isMissing = true;
        transaction.done.catch(() => undefined);
        transaction.abort();
      },
    });
  } catch (error) {
    if (isMissing) return undefined;
    throw error;
  }
}
