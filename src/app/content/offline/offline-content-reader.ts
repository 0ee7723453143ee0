import { Service, inject } from '@angular/core';
import { ErrorService } from '@app/core/errors/error-service';
import { APIPath, Compound, Definition, Field, Query, isAbortError, judgeFailure } from '@sdk';
import { firstValueFrom, toArray } from 'rxjs';
import { filesIn, ofRecord, valueOnField } from './content-files';
import { pageIdIndex } from './content-database';
import { ContentDbStore, onlyKey } from './content-stores';
import { selectCompounds } from './select-compounds';
import { OfflineManager } from './offline-manager';

type Id = string | number;

/** Answers what the platform would, from the content on the device. */
@Service()
export class OfflineContentReader {
  private readonly errors = inject(ErrorService);
  private readonly manager = inject(OfflineManager);

  /** What the device lacks comes from the platform: a newer version of a form, or all of it before it is installed. */
  async read<T>(path: Id[], query: Query | undefined, askPlatform: () => Promise<T>): Promise<T> {
    const found = await this.find(path, query).catch((error) => {
      if (this.manager.installed.info) console.warn('OfflineContent: not read from the device', path, error);
    });
    return (found as T | undefined) ?? this.orNotFound(path.join('/'), askPlatform);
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

  private async find([kind, id, part, version]: Id[], query?: Query): Promise<unknown> {
    switch (kind as APIPath) {
      case APIPath.Structure:
        return this.get(ContentDbStore.Structure, onlyKey);
      case APIPath.Identifiers:
        return this.get(ContentDbStore.Identifiers, onlyKey);
      case APIPath.Views:
        if (!id) return this.list(ContentDbStore.Views, query);
        return part ? this.get(ContentDbStore.ViewDefinitions, id) : this.getView(id);
      case APIPath.Pages:
        return id ? this.getPage(id) : this.list(ContentDbStore.Pages, query);
      case APIPath.Collections:
        if (!id) return this.list(ContentDbStore.Collections, query);
        if (part === APIPath.CollectionsDefinition) return this.get(ContentDbStore.Collections, id);
        return part ? this.getCollectionItem(id, part) : this.queryCollection(id, query);
      case APIPath.Forms:
        if (!id) return this.list(ContentDbStore.Forms, query);
        return version
          ? this.get(ContentDbStore.FormVersions, `${id}.${version}`)
          : this.get(ContentDbStore.Forms, id);
      case APIPath.Buckets:
        return this.get(ContentDbStore.Buckets, id);
      case APIPath.Tables:
        return id ? this.get(ContentDbStore.Tables, id) : this.list(ContentDbStore.Tables, query);
      default:
        return undefined;
    }
  }

  private async getView(id: Id): Promise<Compound | undefined> {
    const view = await this.get<Compound>(ContentDbStore.Views, id);
    const definition = await this.get<Definition>(ContentDbStore.ViewDefinitions, id);
    if (view) await this.urls.replaceIn([...filesIn(definition?.fields ?? [], ofRecord(view))]);
    return view;
  }

  private async getPage(id: Id): Promise<Compound | undefined> {
    const { Pages } = ContentDbStore;
    const page =
      (await this.get<Compound>(Pages, id)) ??
      (await this.get<Compound>(Pages, id, pageIdIndex)) ??
      (await this.get<Compound>(Pages, toNumber(id), pageIdIndex));
    if (page) await this.urls.replaceIn([...filesIn((page['fields'] as Field[]) ?? [], valueOnField)]);
    return page;
  }

  /** Addresses hold every id as a text. */
  private async getCollectionItem(collection: Id, id: Id): Promise<Compound | undefined> {
    const read = (key: Id) => this.db.get<Compound>(ContentDbStore.Items, [collection, key]);
    const item = (await read(id)) ?? (await read(toNumber(id)));
    if (!item) return undefined;
    const [withFiles] = await this.withLocalFilesOf(collection, [item]);
    return withFiles;
  }

  private async queryCollection(collection: Id, query?: Query): Promise<Compound[] | undefined> {
    if (!(await this.get(ContentDbStore.Collections, collection))) return undefined;
    const ofCollection = IDBKeyRange.bound([collection], [collection, []]);
    const items = this.db.getValues<Compound>(ContentDbStore.Items, ofCollection);
    return this.withLocalFilesOf(
      collection,
      selectCompounds(await firstValueFrom(items.pipe(toArray())), query),
    );
  }

  private async withLocalFilesOf(collection: Id, items: Compound[]): Promise<Compound[]> {
    const definition = await this.get<Definition>(ContentDbStore.Collections, collection);
    const fields = definition?.fields ?? [];
    await this.urls.replaceIn(items.flatMap((item) => [...filesIn(fields, ofRecord(item))]));
    return items;
  }

  private async list(store: ContentDbStore, query?: Query): Promise<Compound[]> {
    return selectCompounds(await firstValueFrom(this.db.getValues<Compound>(store).pipe(toArray())), query);
  }

  private get<T>(store: ContentDbStore, key: Id, index?: string): Promise<T | undefined> {
    return this.db.get(store, key, index);
  }

  private get db() {
    return this.manager.installed.db;
  }

  private get urls() {
    return this.manager.installed.urls;
  }
}

/** A text that is no number finds nothing under 0 either. */
const toNumber = (id: Id) => (id === '' || isNaN(Number(id)) ? id : Number(id));
