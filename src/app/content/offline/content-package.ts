import { PublishedKind, isNotNull } from '@sdk';
import { picturesInTexts } from './content-files';
import { ContentInfo } from './content-info';
import { ContentAsset, ContentDbStore, getAssetKey } from './content-stores';
import { Entry } from './kinds/content-kind';
import { listKinds, publishedKinds } from './published-kinds';

type Fetched<Kind extends PublishedKind> = Awaited<ReturnType<(typeof publishedKinds)[Kind]['fetch']>>;

/** All that one version of a project has published. What the user may not read is missing. */
export type OfflineContentPackage = { info: ContentInfo } & { [Kind in PublishedKind]: Fetched<Kind> };

/** How the content lies in its database. */
export function toEntries(content: OfflineContentPackage): [ContentDbStore, Entry[]][] {
  const stores = listKinds().flatMap(([name, kind]) => Object.entries(kind.store(content[name])));
  return stores.map(([store, entries]) => [
    store as ContentDbStore,
    entries.filter(([, value]) => isNotNull(value)),
  ]);
}

/** Every picture and file that the content shows or links to, by its key. */
export function extractAssets(content: OfflineContentPackage): Map<string, ContentAsset> {
  const shown = listKinds().flatMap(([name, kind]) => kind.files(content[name]));
  const assets = [...shown, ...picturesInTexts(content)];
  // A file that has an address need not be looked up.
  const [found, named] = [true, false].map((hasUrl) => assets.filter(({ url }) => !!url === hasUrl));
  return new Map([...named, ...found].map((asset) => [getAssetKey(asset), asset]));
}
