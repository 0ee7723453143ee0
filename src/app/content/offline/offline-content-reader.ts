import { Service, inject } from '@angular/core';
import { ErrorService } from '@app/core/errors/error-service';
import { Compound, PublishedAddress, Query, isAbortError, judgeFailure } from '@sdk';
import { FileUse } from './content-files';
import { ContentDbStore } from './content-stores';
import { DeviceContent } from './kinds/content-kind';
import { selectCompounds } from './select-compounds';
import { OfflineManager } from './offline-manager';
import { publishedKinds } from './published-kinds';

/** Answers what the platform would, from the content on the device. */
@Service()
export class OfflineContentReader implements DeviceContent {
  private readonly errors = inject(ErrorService);
  private readonly manager = inject(OfflineManager);

  /** What the device lacks comes from the platform: a newer version of a form, or all of it before it is installed. */
  async read<T>(path: PublishedAddress, query: Query | undefined, askPlatform: () => Promise<T>): Promise<T> {
    const found = await this.find(path, query).catch((error) => {
      if (this.manager.installed.info) console.warn('OfflineContent: not read from the device', path, error);
    });
    return (found as T | undefined) ?? this.orNotFound(path.join('/'), askPlatform);
  }

  get<T>(store: ContentDbStore, key: IDBValidKey, index?: string): Promise<T | undefined> {
    return this.db.get(store, key, index);
  }

  /** At once: a cursor takes ten times as long for a large collection. */
  async list(store: ContentDbStore, query?: Query, keys?: IDBKeyRange): Promise<Compound[]> {
    const values = await this.db.tx(store, (transaction) => transaction.objectStore(store).getAll(keys));
    return selectCompounds(values, query);
  }

  showFiles(uses: Iterable<FileUse>): Promise<void> {
    return this.urls.replaceIn([...uses]);
  }

  async getAssetUrl(id: string, askPlatform: () => Promise<string>): Promise<string> {
    return (await this.urls.get(id)) ?? this.orNotFound(id, askPlatform);
  }

  /** Without a network, content that a complete version lacks does not exist. */
  private async orNotFound<T>(name: string, askPlatform: () => Promise<T>): Promise<T> {
    try {
      return await askPlatform();
    } catch (failure) {
      const isKnown = !!this.manager.installed.info;
      if (!isKnown || isAbortError(failure) || judgeFailure(failure) !== 'out of reach') throw failure;
      throw this.errors.createNotFoundError(name);
    }
  }

  private async find([kind, ...address]: PublishedAddress, query?: Query): Promise<unknown> {
    return publishedKinds[kind].read(this, address, query);
  }

  private get db() {
    return this.manager.installed.db;
  }

  private get urls() {
    return this.manager.installed.urls;
  }
}
