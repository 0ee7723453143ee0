import { ensureKnRequestError, patience } from '@sdk';
import { ContentLoader } from './content-loader';
import { ContentAsset } from './content-stores';
import { unlessRefused } from './unless-refused';

export type FileLoader = Pick<ContentLoader, 'getLatestVersion' | 'loadAsset'>;

/** Nothing for what the platform has to be asked for, and for what is no address. */
export const hostOf = ({ url }: Partial<ContentAsset>) => /^https?:\/\/[^/?#]+/i.exec(url ?? '')?.[0];

/** Fetches files in one go. No file decides whether somebody gets into a project, or gets its new version. */
export class FileFetcher {
  /** Whether they have answered. One that has not is asked once. */
  private readonly hosts = new Map<string | undefined, boolean>();

  constructor(
    private readonly loader: FileLoader,
    /** For hosts that have not answered yet. */
    private readonly firstPatience = patience.usual,
  ) {}

  /** Nothing when the platform has the file no more, and an empty one when it can't be had for now. */
  async fetch(asset: ContentAsset): Promise<Blob | undefined> {
    if (this.hosts.get(hostOf(asset)) === false) return new Blob();
    try {
      return await this.load(asset);
    } catch {
      // Without a network, or without the platform, nothing can be said of the file.
      await unlessRefused(this.loader.getLatestVersion());
      return this.load(asset).catch((failure) => this.leaveOut(asset, failure));
    }
  }

  private async load(asset: ContentAsset): Promise<Blob | undefined> {
    const host = hostOf(asset);
    const limit = this.hosts.has(host) ? patience.usual : this.firstPatience;
    const file = await this.loader.loadAsset(asset, limit);
    this.hosts.set(host, true);
    return file;
  }

  private leaveOut(asset: ContentAsset, failure: unknown): Blob {
    console.warn(`OfflineContent: the file ${asset.id} is left out for now`, failure);
    const host = hostOf(asset);
    const isSilent = ensureKnRequestError(failure).code === undefined;
    if (host && isSilent && !this.hosts.has(host)) this.hosts.set(host, false);
    return new Blob();
  }
}
