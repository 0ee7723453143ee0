import { ErrorService } from '@app/core/errors/error-service';
import { IDBPDatabase, IDBPTransaction, deleteDB, openDB } from 'idb';
import { firstValueFrom, toArray } from 'rxjs';
import { LocalDbWrapper } from '../local-db/local-db-wrapper';
import { ContentInfo, ContentOwner, ContentVersionState, getContentKey } from './content-info';
import { ContentAsset, TenantDbStore } from './content-stores';

const { Assets, LeftOut, Projects, Versions } = TenantDbStore;

const keyOf = ({ userId, projectId }: ContentOwner) => [userId, projectId];

const isOf =
  ({ userId, projectId }: ContentOwner) =>
  (other: ContentOwner) =>
    other.userId === userId && other.projectId === projectId;

/** Private windows of Safari keep no blobs. Earlier releases have stored some, which serve as they are. */
interface StoredFile {
  type: string;
  data: ArrayBuffer;
}

/** What the device keeps for one company: which content is in use, and the files of all of it. */
export class TenantDatabase {
  private readonly wrapper: LocalDbWrapper;

  constructor(tenant: string, errors: ErrorService) {
    this.wrapper = new LocalDbWrapper(errors, () => openTenantDb(tenant));
  }

  getActive(owner: ContentOwner): Promise<ContentInfo | undefined> {
    return this.wrapper.get(Projects, keyOf(owner));
  }

  listActive(): Promise<ContentInfo[]> {
    return firstValueFrom(this.wrapper.getValues<ContentInfo>(Projects).pipe(toArray()));
  }

  /** All but those in use. */
  listOthers(): Promise<ContentInfo[]> {
    return firstValueFrom(this.wrapper.getValues<ContentInfo>(Versions).pipe(toArray()));
  }

  async note(info: ContentInfo, state: ContentVersionState): Promise<void> {
    await this.wrapper.put(Versions, { ...info, state }, getContentKey(info));
  }

  /** The one switch: the content is in use from now on; what it replaces and older attempts can go. */
  async activate(info: ContentInfo): Promise<void> {
    const work: Parameters<LocalDbWrapper['tx']>[1] = async (transaction) => {
      const [projects, versions] = [Projects, Versions].map((store) => transaction.objectStore(store));
      const former = (await projects.get(keyOf(info))) as ContentInfo | undefined;
      await projects.put({ ...info, state: ContentVersionState.Active }, keyOf(info));
      const others = (await versions.getAll()) as ContentInfo[];
      const givenUp = others.filter(({ state }) => state === ContentVersionState.Next).filter(isOf(info));
      for (const one of former ? [...givenUp, former] : givenUp) {
        await versions.put({ ...one, state: ContentVersionState.Delete }, getContentKey(one));
      }
      await versions.delete(getContentKey(info));
    };
    await this.wrapper.tx([Projects, Versions], work, 'readwrite');
  }

  /** Its database is gone. */
  async deactivate(info: ContentInfo): Promise<void> {
    await this.wrapper.tx(
      Projects,
      async (transaction) => {
        const projects = transaction.objectStore(Projects);
        const present = (await projects.get(keyOf(info))) as ContentInfo | undefined;
        if (present && getContentKey(present) === getContentKey(info)) await projects.delete(keyOf(info));
      },
      'readwrite',
    );
  }

  /** In the order of the keys. */
  async getAssets(keys: string[]): Promise<(Blob | undefined)[]> {
    const files: (StoredFile | Blob | undefined)[] = await this.wrapper.tx(Assets, (transaction) =>
      Promise.all(keys.map((key) => transaction.objectStore(Assets).get(key))),
    );
    return files.map((file) => (file && 'data' in file ? new Blob([file.data], file) : file));
  }

  async putAsset(key: string, file: Blob, asset: ContentAsset): Promise<void> {
    const stored: StoredFile = { type: file.type, data: await file.arrayBuffer() };
    const work: Parameters<LocalDbWrapper['tx']>[1] = async (transaction) => {
      const [assets, leftOut] = [Assets, LeftOut].map((store) => transaction.objectStore(store));
      await Promise.all([assets.put(stored, key), file.size ? leftOut.delete(key) : leftOut.put(asset, key)]);
    };
    await this.wrapper.tx([Assets, LeftOut], work, 'readwrite');
  }

  async listAssets(): Promise<Set<string>> {
    return new Set(await firstValueFrom(this.wrapper.getKeys<string>(Assets).pipe(toArray())));
  }

  /** By their keys. */
  async listLeftOut(): Promise<Map<string, ContentAsset>> {
    const found = await firstValueFrom(this.wrapper.getAll<ContentAsset>(LeftOut).pipe(toArray()));
    return new Map(found.map(({ key, value }) => [String(key), value]));
  }

  async deleteAssets(keys: string[]): Promise<void> {
    await this.wrapper.delete(LeftOut, keys);
    await this.wrapper.delete(Assets, keys);
  }

  close(): void {
    this.wrapper.db = undefined;
  }
}

async function openTenantDb(tenant: string): Promise<IDBPDatabase> {
  const name = `content-${tenant}`;
  let replaced: Promise<ContentInfo[]> | undefined;
  // Windows of releases that wrote 2 look for the content under former names, and would delete it as gone.
  const database = await openDB(name, 3, {
    upgrade: (database, _former, _version, transaction) => {
      replaced = makeStores(database, transaction);
    },
  });
  const obsolete = (await replaced)?.map((info) => [name, info.projectId, info.name].join('-'));
  for (const one of new Set(obsolete)) void deleteDB(one).catch(() => undefined);
  return database;
}

/**
 * The application that ours has replaced used the same name. Its records are of no use here, and the databases that
 * they tell of only take room; what it has queued lies elsewhere.
 */
async function makeStores(
  database: IDBPDatabase,
  transaction: IDBPTransaction<unknown, string[], 'versionchange'>,
): Promise<ContentInfo[]> {
  const { objectStoreNames: present } = database;
  const isReplaced = present.contains(Projects) && !!transaction.objectStore(Projects).keyPath;
  const lists = isReplaced
    ? [Projects, Versions].map((store) => transaction.objectStore(store).getAll())
    : [];
  const replaced = (await Promise.all(lists)).flat() as ContentInfo[];
  if (isReplaced) for (const store of present) database.deleteObjectStore(store);
  for (const store of Object.values(TenantDbStore))
    if (!database.objectStoreNames.contains(store)) database.createObjectStore(store);
  return replaced;
}
