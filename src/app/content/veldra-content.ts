import { Injector, Service, inject } from '@angular/core';
import { PlatformConfig } from '@app/core/config/platform-config';
import {
  Client,
  ContentClient,
  Definition,
  PlatformRequest,
  ProjectContentOptions,
  Query,
  RequestOptions,
  Table,
  TenantClient,
} from '@sdk';

/** What the project has published, as every screen reads it: from the platform, or from the device. */
@Service()
export class VeldraContent extends ContentClient {
  private readonly config = inject(PlatformConfig);
  private readonly injector = inject(Injector);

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

  override async getAssetUrl(id: string): Promise<string> {
    const ask = () => super.getAssetUrl(id);
    return this.config.offline ? (await this.loadReader()).getAssetUrl(id, ask) : ask();
  }

  protected override async read<T>(
    path: (string | number)[],
    options: PlatformRequest,
    query?: Query,
  ): Promise<T> {
    const ask = () => super.read<T>(path, options, query);
    return this.config.offline ? (await this.loadReader()).read(path, query, ask) : ask();
  }

  private async loadReader() {
    const { OfflineContentReader } = await import('./offline/offline-content-reader');
    return this.injector.get(OfflineContentReader);
  }
}
