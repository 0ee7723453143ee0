import { BucketSchema, Compound, Definition, StructureNode, Table, isNotNull } from '@sdk';
import { getNodeContent } from '../navigation/node-kinds';
import { filesIn, ofRecord, picturesInTexts, valueOnField } from './content-files';
import { ContentInfo } from './content-info';
import { ContentAsset, ContentDbStore, getAssetKey, onlyKey } from './content-stores';

/** All that one version of a project has published. What the user may not read is missing. */
export interface OfflineContentPackage {
  info: ContentInfo;
  structure?: StructureNode;
  identifiers?: Record<string, { type: string }>;
  pages: Compound[];
  views: { compound: Compound; definition?: Definition }[];
  collections: { definition: Definition; compounds: Compound[] }[];
  forms: { definition: Definition; versions: Definition[] }[];
  buckets: { bucket: string; schema?: BucketSchema }[];
  tables: Table[];
}

type Entry = [key: IDBValidKey, value: unknown];

/** How the content lies in its database. */
export function toEntries(content: OfflineContentPackage): [ContentDbStore, Entry[]][] {
  const { structure, identifiers, pages, views, collections, forms, buckets, tables } = content;
  const byIdentifier = (one: { identifier: string }): Entry => [one.identifier, one];
  const entries: [ContentDbStore, Entry[]][] = [
    [ContentDbStore.Structure, [[onlyKey, structure]]],
    [ContentDbStore.Identifiers, [[onlyKey, identifiers]]],
    [ContentDbStore.Pages, pages.map((page) => [String(page['identifier'] ?? page.id), page])],
    [ContentDbStore.Views, views.map(({ compound }) => [String(compound.id), compound])],
    [
      ContentDbStore.ViewDefinitions,
      views.map(({ compound, definition }) => [String(compound.id), definition]),
    ],
    [ContentDbStore.Collections, collections.map(({ definition }) => byIdentifier(definition))],
    [
      ContentDbStore.Items,
      collections.flatMap(({ definition, compounds }) =>
        compounds.map((item): Entry => [[definition.identifier, item.id], item]),
      ),
    ],
    [ContentDbStore.Forms, forms.map(({ definition }) => byIdentifier(definition))],
    [
      ContentDbStore.FormVersions,
      forms.flatMap(({ versions }) =>
        versions.map((form): Entry => [`${form.identifier}.${form.version}`, form]),
      ),
    ],
    [ContentDbStore.Buckets, buckets.map(({ bucket, schema }) => [bucket, schema])],
    [ContentDbStore.Tables, tables.map(byIdentifier)],
  ];
  return entries.map(([store, list]) => [store, list.filter(([, value]) => isNotNull(value))]);
}

/** Every picture and file that the content shows or links to, by its key. */
export function extractAssets(content: OfflineContentPackage): Map<string, ContentAsset> {
  const { pages, views, collections, structure } = content;
  const assets = [
    ...pages.flatMap((page) => filesOf(page['fields'] as Definition['fields'], valueOnField)),
    ...views.flatMap(({ definition, compound }) => filesOf(definition?.fields, ofRecord(compound))),
    ...collections.flatMap(({ definition, compounds }) =>
      compounds.flatMap((item) => filesOf(definition.fields, ofRecord(item))),
    ),
    ...picturesInTexts(content),
    ...filesBelow(structure),
  ];
  // A file that has an address need not be looked up.
  const [found, named] = [true, false].map((hasUrl) => assets.filter(({ url }) => !!url === hasUrl));
  return new Map([...named, ...found].map((asset) => [getAssetKey(asset), asset]));
}

const filesOf = (fields: Definition['fields'] = [], valueOf: Parameters<typeof filesIn>[1]) =>
  Array.from(filesIn(fields, valueOf), ({ file }) => file);

/** What the menu opens. */
function filesBelow(node?: StructureNode): ContentAsset[] {
  if (!node) return [];
  const below = (node.children ?? []).flatMap(filesBelow);
  const id = getNodeContent(node)?.file;
  return id ? [...below, { id }] : below;
}
