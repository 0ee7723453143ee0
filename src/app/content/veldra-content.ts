import { Injector, Service, inject } from '@angular/core';
import { PlatformConfig } from '@app/core/config/platform-config';
import { RecentAnswers } from '@app/core/recent-answers';
import {
  APIPath,
  Client,
  ContentClient,
  Definition,
  PlatformRequest,
  ProjectContentOptions,
  PublishedAddress,
  Query,
  RequestOptions,
  Table,
  TenantClient,
} from '@sdk';

const [seconds, minutes] = [1000, 60_000];
/** Definitions open again and again; pages are asked for before they are opened. */
const lifetimes: Partial<Record<APIPath, number>> = {
  [APIPath.Forms]: 10 * minutes,
  [APIPath.Tables]: 10 * minutes,
  [APIPath.Buckets]: 10 * minutes,
  [APIPath.Pages]: 10 * seconds,
};

/** What the project has published, as every screen reads it: from the platform, or from the device. */
@Service()
export class VeldraContent extends ContentClient {
  private readonly config = inject(PlatformConfig);
  private readonly injector = inject(Injector);
  private readonly recent = inject(RecentAnswers);

  constructor() {
    super(inject(Client), inject(TenantClient), inject(ProjectContentOptions));
  }

  override getForm(id: string, version?: number, options?: RequestOptions): Promise<Definition> {
    console.warn('VeldraContent.getForm - deprecated, use VeldraFormService instead');
    return super.getForm(id, version, options);
  }

  /** A detail without a title is none. */
  override async getTable(id: string, options?: RequestOptions): Promise<Table> {
    const { detail, ...table } = await super.getTable(id, options);
    return detail?.title ? { ...table, detail } : table;
  }

  override async getAssetUrl(id: string, options?: RequestOptions): Promise<string> {
    const ask = () => super.getAssetUrl(id, options);
    return this.config.offline ? (await this.loadReader()).getAssetUrl(id, ask) : ask();
  }

  protected override read<T>(path: PublishedAddress, options: PlatformRequest, query?: Query): Promise<T> {
    const { preview, offline } = this.config;
    const lifetime = path.length > 1 && !query && lifetimes[path[0]];
    // The device answers at once, and with another version after an update.
    if (!lifetime || preview || offline) return this.find(path, options, query);
    // Whoever gives up leaves the answer to the others.
    const ask = (signal: AbortSignal) => this.find<T>(path, { ...options, signal });
    return this.recent.get(path.join('/'), lifetime, ask, options.signal);
  }

  private async find<T>(path: PublishedAddress, options: PlatformRequest, query?: Query): Promise<T> {
    const ask = () => super.read<T>(path, options, query);
    return this.config.offline ? (await this.loadReader()).read(path, query, ask) : ask();
  }

  private async loadReader() {
    const { OfflineContentReader } = await import('./offline/offline-content-reader');
    return this.injector.get(OfflineContentReader);
  }
}
