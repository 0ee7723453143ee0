import { fetchWhole, patience } from '@sdk';
import { ContentLoader } from './content-loader';
import { ContentAsset } from './content-stores';
import { unlessRefused } from './unless-refused';

export type FileLoader = Pick<ContentLoader, 'getLatestVersion' | 'loadAsset'>;

/** Nothing for what the platform has to be asked for, and for what is no address. */
export const hostOf = ({ url }: Partial<ContentAsset>) => /^https?:\/\/[^/?#]+/i.exec(url ?? '')?.[0];

/** Fetches files in one go. No file decides whether somebody gets into a project, or gets its new version. */
export class FileFetcher {
  private readonly hosts = new Map<string, Promise<boolean>>();

  constructor(private readonly loader: FileLoader) {}

  /** Nothing when the platform has the file no more, and an empty one when it can't be had for now. */
  async fetch(asset: ContentAsset): Promise<Blob | undefined> {
    if (!(await this.isInReach(asset))) return new Blob();
    try {
      return await this.loader.loadAsset(asset);
    } catch {
      await this.demandPlatform();
      return this.loader.loadAsset(asset).catch((failure: unknown) => {
        console.warn(`OfflineContent: the file ${asset.id} is left out for now`, failure);
        return new Blob();
      });
    }
  }

  /** Some networks swallow all that goes to a host: it is asked once, and not for each of its files. */
  isInReach(asset: ContentAsset): Promise<boolean> {
    const host = hostOf(asset);
    if (!host) return Promise.resolve(true);
    const answer = this.hosts.get(host) ?? this.ask(asset.url!);
    this.hosts.set(host, answer);
    return answer;
  }

  private async ask(url: string): Promise<boolean> {
    if (await hasAnswer(url, 'HEAD')) return true;
    await this.demandPlatform();
    // Some hang up on who does not want the file.
    return hasAnswer(url, 'GET');
  }

  /** Without a network, or without the platform, nothing can be said of a file. */
  private async demandPlatform(): Promise<void> {
    await unlessRefused(this.loader.getLatestVersion());
  }
}

/**
 * Whatever it is: storages may tell only their own site that a file is gone. Others answer no question that leaves out
 * who asks.
 */
async function hasAnswer(url: string, method: string): Promise<boolean> {
  const enough = new AbortController();
  const limits = { patience: patience.blocking, signal: enough.signal };
  // What a browser keeps of an answer that may not be read would stand in the place of the file.
  const ask = (mode: RequestMode) => fetchWhole(url, { method, mode, cache: 'no-store' }, limits);
  return Promise.any([ask('no-cors'), ask('cors')])
    .then(
      () => true,
      () => false,
    )
    .finally(() => enough.abort());
}
