import type { BucketSchema } from '../models/bucket-schema';
import type { Compound } from '../models/compound';
import type { Definition } from '../models/definition';
import type { Image } from '../models/image';
import type { StructureNode } from '../models/structure-node';
import type { Table } from '../models/table';
import type { Query } from '../query/query';
import type { RequestOptions } from '../transport/request-options';

/** What a project has published, read from the platform or from the device. */
export abstract class PublishedContent {
  abstract getView(id: string, options?: RequestOptions): Promise<Compound>;
  abstract getViewDefinition(id: string, options?: RequestOptions): Promise<Definition>;

  abstract getPage(id: string, options?: RequestOptions): Promise<Compound>;
  abstract queryPages(query?: Query, options?: RequestOptions): Promise<Compound[]>;

  abstract getCollections(options?: RequestOptions): Promise<Definition[]>;
  abstract getCollectionDefinition(id: string, options?: RequestOptions): Promise<Definition>;
  abstract queryCollection(id: string, query?: Query, options?: RequestOptions): Promise<Compound[]>;
  abstract getCollectionItem(id: string, item: string | number, options?: RequestOptions): Promise<Compound>;

  abstract getBucket(id: string, options?: RequestOptions): Promise<BucketSchema>;
  abstract queryForms(query?: Query, options?: RequestOptions): Promise<Definition[]>;
  abstract getForm(id: string, version?: number, options?: RequestOptions): Promise<Definition>;

  abstract queryTables(query?: Query, options?: RequestOptions): Promise<Table[]>;
  abstract getTable(id: string, options?: RequestOptions): Promise<Table>;

  /** The root of the navigation. */
  abstract getStructure(options?: RequestOptions): Promise<StructureNode>;
  /** What kind of content each identifier of the project names. */
  abstract getIdentifiers(options?: RequestOptions): Promise<Record<string, { type: string }>>;

  abstract getAssetUrl(id: string, options?: RequestOptions): Promise<string>;
  /** An address that gives the image cropped and about as wide as it is shown. */
  abstract buildImageUrl(image: Image, options?: { width?: number }): string | undefined;
}
