import { Service, inject } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { Authentication } from '@app/core/session/auth-service';
import {
  Client,
  ContentClient,
  ContentVersion,
  MeClient,
  TenantClient,
  fetchWhole,
  getKnRequestErrorByStatusCode,
  isWebPage,
} from '@sdk';
import { IDBPDatabase } from 'idb';
import { ContentInfo, ContentVersionState, contentShape } from './content-info';
import { OfflineContentPackage } from './content-package';
import { ContentSource } from './content-source';
import { ContentAsset } from './content-stores';
import { listKinds } from './published-kinds';
import { digestRights } from './digest-rights';
import { unlessRefused } from './unless-refused';
import { Part } from './update-progress';

/** Fetches everything that one installation needs. */
@Service()
export class ContentLoader {
  private readonly auth = inject(Authentication);
  private readonly client = inject(Client);
  private readonly config = inject(Config).korvane;
  private readonly content = inject(ContentClient);
  private readonly me = inject(MeClient);
  private readonly tenant = inject(TenantClient);

  /** That the user may see in the present mode. */
  getLatestVersion(): Promise<ContentVersion> {
    return this.content.getLatestVersion();
  }

  /** What is to be installed of it: other rights show other parts. */
  async getLatestInfo(): Promise<ContentInfo> {
    const { tenant, projectId } = this.config;
    const userId = this.auth.userInfo?.id;
    if (!tenant || !userId) throw new Error('ContentLoader.getLatestInfo: nobody is signed in');
    // What the session knows of them may be from the visit before.
    const [{ name, version, preview }, permissions] = await Promise.all([
      this.getLatestVersion(),
      this.me.getPermissions(),
    ]);
    const rights = await digestRights(permissions, projectId);
    const state = ContentVersionState.Next;
    return { tenant, userId, projectId, name, version, preview, state, shape: contentShape, rights };
  }

  async load(
    info: ContentInfo,
    report: (part: Part) => void,
    former?: IDBPDatabase,
  ): Promise<OfflineContentPackage> {
    const kinds = listKinds();
    const part = { done: 0, total: kinds.length };
    const reportShare = (share: number) => report({ ...part, done: part.done + share });
    const source = new ContentSource(this.createVersionedContent(info), !!info.preview, reportShare, former);
    const content: Record<string, unknown> = { info };
    for (const [name, kind] of kinds) {
      content[name] = await kind.fetch(source);
      part.done++;
    }
    return content as OfflineContentPackage;
  }

  /** Nothing when the platform has the file no more. */
  async loadAsset(asset: ContentAsset): Promise<Blob | undefined> {
    const found = asset.url ? asset : await unlessRefused(this.tenant.getAsset(String(asset.id)));
    const { url, height }: Partial<ContentAsset> = { ...found };
    if (!url) return undefined;
    const address = height
      ? this.content.buildImageUrl({ url, crop: asset.crop }, { width: this.config.maxImageWidth })!
      : url;
    const response = await fetchWhole(address, {});
    if ([403, 404, 410].includes(response.status)) return undefined;
    if (!response.ok) throw getKnRequestErrorByStatusCode(response.status);
    // A gateway asks for a sign-in in the place of the file.
    if (isWebPage(response) && ![asset.title, pathOf(address)].some(isPageName))
      throw getKnRequestErrorByStatusCode(notAcceptable);
    return response.blob();
  }

  /** A release is read as such also in preview mode: only then it has all versions of its forms. */
  private createVersionedContent({ projectId, preview, name }: ContentInfo): ContentClient {
    return new ContentClient(this.client, this.tenant, { projectId, preview: !!preview, version: name });
  }
}

const notAcceptable = 406;

const isPageName = (name = '') => /\.html?$/i.test(name);

const pathOf = (address: string) => new URL(address, document.baseURI).pathname;
