/*
 * Offers the options of a claim as data seeds. The whole claim is fetched and then filtered or
 * searched here, and since no result is kept, each call that needs options fetches it again.
 */
import { DataSeed, TenantClient, isNotNull } from '@sdk';
import { DataSourceConverter } from '../sources/data-source-converter';
import { UserClaimsSourceConfig } from '../sources/source-config';
import { DataLoader, DataLoaderOptions } from './data-loader';

/** The options of one user claim. */
export class ClaimLoader implements DataLoader {
  constructor(
    readonly sourceConfig: UserClaimsSourceConfig,
    readonly config: DataLoaderOptions | undefined,
    readonly tenantClient: TenantClient,
    readonly dataSourceConverter: DataSourceConverter,
  ) {}

  getOptions(): Promise<DataSeed[]> {
    return this.search();
  }

  async search(q?: string | null): Promise<DataSeed[]> {
    // Missing text becomes the empty string, which every display text includes, so getOptions
    // receives all options that convert to a seed.
    const text = (q ?? '').toLowerCase();
    const options = await this.loadOptions();
    // Matches anywhere in the text and ignores case: "nor" finds "North".
    return options
      .filter(({ display }) => display.toLowerCase().includes(text))
      .map((option) => this.mapToSeed(option))
      .filter(isNotNull);
  }

  async findAllBy(q?: string | null): Promise<DataSeed[]> {
    // Unlike search, an empty query finds nothing here instead of everything.
    if (!q) return [];
    console.warn('ClaimLoader datasource does not support findByAll, falling back on search');
    return this.search(q);
  }

  async get(id: string): Promise<DataSeed | null> {
    const options = await this.loadOptions();
    // For an unknown id the converter is given undefined, and its answer is returned.
    return this.mapToSeed(options.find((option) => option.id === id));
  }

  mapToSeed(item: unknown): DataSeed | null {
    return this.dataSourceConverter.toDataSeed(item, this.sourceConfig);
  }

  private async loadOptions() {
    const { id } = this.sourceConfig;
    // A source without an id has no options and causes no request.
    if (!id) return [];
    return (await this.tenantClient.getUserClaim(id)).options ?? [];
  }
}
