import { ensureKnRequestError, patience } from '@sdk';
import { ContentLoader } from './content-loader';
import { ContentAsset } from './content-stores';
import { unlessRefused } from './unless-refused';

export type FileLoader = Pick<ContentLoader, 'getLatestVersion' | 'loadAsset'>;

/** Nothing for what the platform has to be asked for, and for what is no address. */
export const hostOf = ({ url }: Partial<ContentAsset>) => /^https?:\/\/[^/?#]+/i.exec(url ?? '')?.[0];

/**
 * Storages may tell only their own site that a file is gone, which looks like no answer at all: a few such files are no
 * verdict on the others of their host.
 */
const mostFailures = 5;

/** Fetches files in one go. No file decides whether somebody gets into a project, or gets its new version. */
export class FileFetcher {
  private readonly answering = new Set<string | undefined>();
  /** How many files of each host could not be had, while none has come. */
  private readonly failures = new Map<string, number>();

  constructor(
    private readonly loader: FileLoader,
    /** For hosts that have not answered yet. */
    private readonly firstPatience = patience.usual,
  ) {}

  /** Nothing when the platform has the file no more, and an empty one when it can't be had for now. */
  async fetch(asset: ContentAsset): Promise<Blob | undefined> {
    if (this.isGivenUp(hostOf(asset))) return new Blob();
    try {
      return await this.load(asset);
    } catch {
      // Without a network, or without the platform, nothing can be said of the file.
      await unlessRefused(this.loader.getLatestVersion());
      return this.load(asset).catch((failure) => this.leaveOut(asset, failure));
    }
  }

  private isGivenUp(host?: string): boolean {
    return !!host && !this.answering.has(host) && (this.failures.get(host) ?? 0) >= mostFailures;
  }

  private async load(asset: ContentAsset): Promise<Blob | undefined> {
    const host = hostOf(asset);
    const limit = this.answering.has(host) ? patience.usual : this.firstPatience;
    const file = await this.loader.loadAsset(asset, limit);
    this.answering.add(host);
    return file;
  }

  private leaveOut(asset: ContentAsset, failure: unknown): Blob {
    console.warn(`OfflineContent: the file ${asset.id} is left out for now`, failure);
    const host = hostOf(asset);
    if (host && ensureKnRequestError(failure).code === undefined) {
      // Nobody waits for a silent one again.
      const weight = failure instanceof TypeError ? 1 : mostFailures;
      this.failures.set(host, (this.failures.get(host) ?? 0) + weight);
    }
    return new Blob();
  }
}
