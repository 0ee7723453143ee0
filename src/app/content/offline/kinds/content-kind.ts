import { Compound, Query } from '@sdk';
import { ContentAsset, ContentDbStore } from '../content-stores';
import type { FileUse } from '../content-files';
import type { ContentSource } from '../content-source';

export type Id = string | number;
export type Entry = [key: IDBValidKey, value: unknown];

/** What the device holds of the project. */
export interface DeviceContent {
  get<T>(store: ContentDbStore, key: IDBValidKey, index?: string): Promise<T | undefined>;
  list(store: ContentDbStore, query?: Query, keys?: IDBKeyRange): Promise<Compound[]>;
  /** Lets the files of an answer be opened without a network. */
  showFiles(uses: Iterable<FileUse>): Promise<void>;
}

/** All that the application knows of one kind of published content on the device. */
export interface ContentKind<Content> {
  /** What an installation takes along; what the user may not read is missing. */
  fetch(source: ContentSource): Promise<Content>;
  store(content: Content): Partial<Record<ContentDbStore, Entry[]>>;
  /** Pictures and files that it shows, but for those in its texts. */
  files(content: Content): ContentAsset[];
  /** What the platform would answer to a request below the address of this kind. */
  read(device: DeviceContent, address: Id[], query?: Query): Promise<unknown>;
}

export const byIdentifier = (one: { identifier: string }): Entry => [one.identifier, one];

/** Addresses hold every id as a text. A text that is no number finds nothing under 0 either. */
export const toNumber = (id: Id) => (id === '' || isNaN(Number(id)) ? id : Number(id));
