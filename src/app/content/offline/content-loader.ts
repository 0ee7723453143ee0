import { Service, inject } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { Authentication } from '@app/core/session/auth-service';
import { Client, ContentClient, Query, TenantClient, fetchWhole, getKnRequestErrorByStatusCode } from '@sdk';
import { ContentInfo, ContentVersionState, contentShape } from './content-info';
import { OfflineContentPackage } from './content-package';
import { ContentAsset } from './content-stores';
import { inTurns } from './in-turns';
import { unlessRefused } from './unless-refused';
import { Part } from './update-progress';

/** Fetches everything that one installation needs. */
@Service()
export class ContentLoader {
  private readonly auth = inject(Authentication);
  private readonly client = inject(Client);
  private readonly config = inject(Config).korvane;
  private readonly content = inject(ContentClient);
  private readonly tenant = inject(TenantClient);

  /** The latest version that the user may see in the present mode. */
  async getLatestInfo(): Promise<ContentInfo> {
    const { tenant, projectId } = this.config;
    const userId = this.auth.userInfo?.id;
    if (!tenant || !userId) throw new Error('ContentLoader.getLatestInfo: nobody is signed in');
    const { name, version, preview } = await this.content.getLatestVersion();
    const state = ContentVersionState.Next;
    return { tenant, userId, projectId, name, version, preview, state, shape: contentShape };
  }

  async load(info: ContentInfo, report: (part: Part) => void): Promise<OfflineContentPackage> {
    const content = this.createVersionedContent(info);
    // How long a list is shows at its end: until then the bar creeps through the first fifth.
    let requests = 0;
    const list = <T>(read: (query: Query) => Promise<T[]>) =>
      readAll(async (query) => {
        const page = await read(query);
        requests++;
        report({ done: requests, total: 5 * (requests + 10) });
        return page;
      });
    const pages = await list((query) => content.queryPages(query));
    const views = await list((query) => content.queryViews(query));
    const forms = await list((query) => content.queryForms(query));
    const tables = await list((query) => content.queryTables(query));
    const collections = (await unlessRefused(content.getCollections())) ?? [];
    const buckets = [...new Set(forms.map(({ bucket, identifier }) => bucket ?? identifier))];

    const count = views.length + forms.length + buckets.length + collections.length;
    const part = { done: count / 4, total: count + count / 4 };
    const each = <T, R>(items: T[], read: (item: T) => Promise<R>) =>
      inTurns(items, async (item) => {
        const result = await read(item);
        part.done++;
        report(part);
        return result;
      });
    return {
      info,
      pages,
      tables,
      views: await each(views, async (compound) => ({
        compound,
        definition: await unlessRefused(content.getViewDefinition(String(compound.id))),
      })),
      forms: await each(forms, async (definition) => ({
        definition,
        versions: info.preview
          ? []
          : ((await unlessRefused(content.getFormVersions(definition.identifier))) ?? []),
      })),
      buckets: await each(buckets, async (bucket) => ({
        bucket,
        schema: await unlessRefused(content.getBucket(bucket)),
      })),
      collections: await each(collections, async (definition) => ({
        definition,
        compounds: await readAll((query) => content.queryCollection(definition.identifier, query), 10_000),
      })),
      identifiers: await unlessRefused(content.getIdentifiers()),
      structure: await unlessRefused(content.getStructure()),
    };
  }

  /** Nothing when the platform has the file no more, or when its host lets nobody keep it. */
  async loadAsset(asset: ContentAsset): Promise<Blob | undefined> {
    const found = asset.url ? asset : await unlessRefused(this.tenant.getAsset(String(asset.id)));
    const { url, height }: Partial<ContentAsset> = { ...found };
    if (!url) return undefined;
    const address = height
      ? this.content.buildImageUrl({ url, crop: asset.crop }, { width: this.config.maxImageWidth })!
      : url;
    try {
      const response = await fetchWhole(address, {});
      if (response.ok) return await response.blob();
      if ([403, 404, 410].includes(response.status)) return undefined;
      throw getKnRequestErrorByStatusCode(response.status);
    } catch (failure) {
      // A host that answers no script, but does answer, is not out of reach.
      if (failure instanceof TypeError && (await isReachable(address))) return undefined;
      throw failure;
    }
  }

  /** A release is read as such also in preview mode: only then it has all versions of its forms. */
  private createVersionedContent({ projectId, preview, name }: ContentInfo): ContentClient {
    return new ContentClient(this.client, this.tenant, { projectId, preview: !!preview, version: name });
  }
}

/** Reads page after page, up to the first that is not full. */
async function readAll<T>(read: (query: Query) => Promise<T[]>, pageSize = 50): Promise<T[]> {
  const all: T[] = [];
  for (let page: T[] | undefined; !page || page.length >= pageSize; all.push(...page)) {
    page = (await unlessRefused(read(new Query().limit(pageSize, all.length)))) ?? [];
  }
  return all;
}

async function isReachable(address: string): Promise<boolean> {
  const answer = fetch(address, { mode: 'no-cors', signal: AbortSignal.timeout(10_000) });
  return answer.then(
    () => true,
    () => false,
  );
}
