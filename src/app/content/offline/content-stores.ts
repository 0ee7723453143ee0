import { Image } from '@sdk';

/** The stores of a company's database. */
export enum TenantDbStore {
  /** The files of all projects, each once. */
  Assets = 'assets',
  /** What could not be had so far: an empty file stands for each. */
  LeftOut = 'left-out',
  /** The content in use, by user and project. */
  Projects = 'projects',
  /** Content that is being installed, or has been replaced. */
  Versions = 'versions',
}

/** The stores of one version of a project's content. Every record has its key beside it. */
export enum ContentDbStore {
  Structure = 'structure',
  Identifiers = 'identifiers',
  Pages = 'pages',
  Views = 'views',
  ViewDefinitions = 'view-definitions',
  Collections = 'collections',
  /** Of all collections: whatever a collection is called, its items lie here, after their ids in the published order. */
  Items = 'items',
  Forms = 'forms',
  FormVersions = 'form-versions',
  Buckets = 'buckets',
  Tables = 'tables',
  /** The keys of the files that the content needs. */
  Assets = 'assets',
  /** Where each word stands. */
  Indexes = 'indexes',
}

/**
 * The shape of the database since which each store holds what it does now. A new store, and one whose records change,
 * takes the next number.
 */
export const storeShapes: Record<ContentDbStore, number> = {
  [ContentDbStore.Structure]: 1,
  [ContentDbStore.Identifiers]: 1,
  [ContentDbStore.Pages]: 1,
  [ContentDbStore.Views]: 1,
  [ContentDbStore.ViewDefinitions]: 1,
  [ContentDbStore.Collections]: 1,
  [ContentDbStore.Items]: 2,
  [ContentDbStore.Forms]: 1,
  [ContentDbStore.FormVersions]: 1,
  [ContentDbStore.Buckets]: 1,
  [ContentDbStore.Tables]: 1,
  [ContentDbStore.Assets]: 1,
  [ContentDbStore.Indexes]: 1,
};

/** Where a store holds one record only. */
export const onlyKey = 1;

/** A picture or a file, as content names it. */
export interface ContentAsset extends Image {
  id: string | number;
  /** How a file is called. */
  title?: string;
  /** Only pictures have one. */
  height?: number;
}

/** Each part of a picture that is shown by itself is kept by itself. */
export function getAssetKey({ id, crop }: ContentAsset): string {
  return crop ? `${id}_(${crop.x},${crop.y},${crop.width},${crop.height})` : String(id);
}
