import { lastValueFrom, takeWhile } from 'rxjs';
import { LocalDbWrapper } from '../local-db/local-db-wrapper';
import { OfflineContentPackage, extractAssets, toEntries } from './content-package';
import { ContentDbStore, onlyKey } from './content-stores';
import { FileFetcher, FileLoader, hostOf } from './file-fetcher';
import { inTurns } from './in-turns';
import { TenantDatabase } from './tenant-database';
import { PostUpdateHook } from './post-update-hook';
import { Part } from './update-progress';

export async function storeContent(
  db: LocalDbWrapper,
  content: OfflineContentPackage,
  report: (part: Part) => void,
): Promise<void> {
  const stores = toEntries(content);
  for (const [index, [store, entries]] of stores.entries()) {
    await db.putAll(
      store,
      entries,
      ([key]) => key,
      ([, value]) => value,
    );
    report({ done: index + 1, total: stores.length });
  }
}

/** Fetches the files that the device does not hold yet, and notes all that the content needs. */
export async function storeAssets(
  db: LocalDbWrapper,
  tenant: TenantDatabase,
  content: OfflineContentPackage,
  loader: FileLoader,
  report: (part: Part) => void,
): Promise<void> {
  const assets = extractAssets(content);
  const [known, leftOut] = [await tenant.listAssets(), await tenant.listLeftOut()];
  const missing = [...assets].filter(([key]) => !known.has(key) || leftOut.has(key));
  const fetcher = new FileFetcher(loader);
  // Once files fill a weak line, any host would seem silent.
  await Promise.all(missing.map(([, asset]) => fetcher.isInReach(asset)));
  const part = { done: 0, total: missing.length };
  await inTurns(missing, async ([key, asset]) => {
    const file = await fetcher.fetch(asset);
    if (file) await tenant.putAsset(key, file, asset);
    else console.warn(`OfflineContent: the file ${key} is gone`);
    part.done++;
    report(part);
  });
  await db.put(ContentDbStore.Assets, [...assets.keys()], onlyKey);
}

/** In a row. Some hosts let nobody keep their files, and may have thousands: no start asks for all of them. */
const mostFailures = 20;

/**
 * Asks again for the files that could not be had; those of one host after another, in case that is silent. Each time in
 * another order, so that those which are gone don't keep the others away for good.
 */
export async function fetchLeftOut(
  tenant: TenantDatabase,
  loader: FileLoader,
  isCurrent: () => boolean,
): Promise<void> {
  const fetcher = new FileFetcher(loader);
  const files = [...(await tenant.listLeftOut())].sort(() => Math.random() - 0.5);
  const hosts = new Set(files.map(([, asset]) => hostOf(asset)));
  await inTurns([...hosts], async (host) => {
    let failures = 0;
    for (const [key, asset] of files.filter(([, one]) => hostOf(one) === host)) {
      const file = await fetcher.fetch(asset);
      if (!isCurrent()) return;
      if (file?.size) await tenant.putAsset(key, file, asset);
      failures = file?.size ? 0 : failures + 1;
      if (failures === mostFailures) return;
    }
  });
}

/** Nobody waits for what the hook adds to the content, or has to do without the content when that fails. */
export async function runHook(
  db: LocalDbWrapper,
  content: OfflineContentPackage,
  hook: PostUpdateHook | null,
  isCurrent: () => boolean,
): Promise<void> {
  try {
    const steps = hook?.run(db, content).pipe(takeWhile(isCurrent));
    if (steps) await lastValueFrom(steps, { defaultValue: undefined });
  } catch (error) {
    console.warn('OfflineContent: the post-update hook has not finished', error);
  }
}
