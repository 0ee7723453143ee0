/*
 * Sends requests to the reporting service and prepares the loaders for filters that offer items to
 * choose from. `getConfig` and `getData` name the path and the check for a chart's answer and
 * leave the sending to `get`, which other reports can call directly with their own segments. `get`
 * puts the address together and rewords a refusal. `createFilterLoader` sends nothing itself: it
 * maps a loader config to a source and hands that to the loader factory.
 */
import { Service, inject } from '@angular/core';
import {
  Client,
  DataSourceType,
  ErrorType,
  FieldType,
  PermissionAction,
  PlatformRequest,
  RequestOptions,
  ensureKnRequestError,
  isDictionary,
  patience,
} from '@sdk';
import { Config } from '@app/core/config/app-config';
import { ErrorService } from '@app/core/errors/error-service';
import { Permissions } from '@app/core/permissions/permissions';
import {
  getBucketDocumentsPath,
  getCollectionItemsPath,
  getUsersPath,
} from '@app/core/permissions/resource-paths';
import type { DataLoader } from '@library/data/loaders/data-loader';
import { DataLoaderFactory } from '@library/data/loaders/data-loader-factory';
import type { SourceConfig, SourceConfigMapping } from '@library/data/sources/source-config';
import {
  buildSourceConfigMappings,
  displayMapping,
  idMapping,
} from '@library/data/sources/source-config-mappings';
import { isConfig, readConfig, readData } from './read-answer';
import type { ReportConfig, ReportData, ReportFilterLoaderConfig } from './report-models';
import { toDateText } from './to-date-text';

/** By what the reporting service knows an item of a collection. */
export const IDENTIFIER_PROPERTY = '_identifierProperty';

/** Asks the reporting service, which works for all projects of all tenants. */
@Service()
export class ReportService {
  private readonly client = inject(Client);
  private readonly config = inject(Config).korvane;
  private readonly permissions = inject(Permissions);
  private readonly loaders = inject(DataLoaderFactory);
  private readonly errors = inject(ErrorService);

  async getConfig(report: string): Promise<ReportConfig> {
    return readConfig(await this.get(['charts', report, 'config'], { isAnswer: isConfig }));
  }

  async getData(
    report: string,
    params: Record<string, unknown>,
    options?: RequestOptions,
  ): Promise<ReportData> {
    // The day by the user's clock. It is placed after `params`, so it wins over a `today` that a
    // caller passes.
    const today = toDateText(new Date());
    const asked = { ...options, params: { ...params, today }, isAnswer: isDictionary };
    return readData(await this.get(['charts', report, 'data'], asked), params['interval']);
  }

  /** Fails where the tenant has no reports, before anything is sent. */
  async get<Answer>(segments: string[], options: PlatformRequest): Promise<Answer> {
    // As the method is async, a missing setting comes as a rejected promise, which callers catch
    // like a failed request.
    const { reportingApiUrl, tenant, projectId, preview } = this.config;
    if (!reportingApiUrl) throw new Error('No reportingApiUrl provided');
    if (!tenant) throw new Error('No tenant provided');
    // Only the segments are encoded: a report id `a/b` becomes `a%2Fb` and stays one segment,
    // while the slashes of the base address are kept.
    const place = [reportingApiUrl, tenant, projectId, ...(preview ? ['preview'] : [])];
    const url = [...place, ...segments.map(encodeURIComponent)].join('/');
    // The options come last, so a caller can set a patience of its own.
    return this.client
      .get<Answer>(url, { patience: patience.summary, ...options })
      .catch((error: unknown) => {
        // The service would speak of its own paths.
        const isForbidden = ensureKnRequestError(error).type === ErrorType.Forbidden;
        throw isForbidden ? this.errors.createForbiddenError() : error;
      });
  }

  /** Gives nothing for a source that the user may not list. */
  createFilterLoader(config?: ReportFilterLoaderConfig): DataLoader | undefined {
    const source = config && this.toSource(config);
    return source && this.loaders.create(source);
  }

  private toSource(config: ReportFilterLoaderConfig): SourceConfig | undefined {
    const { type, id, nameProperty: name, identifierProperty } = config;
    const { projectId } = this.config;
    const mayList = (path: string[]) => this.permissions.may(PermissionAction.List, path);
    // Each source needs an id and a display text; further mappings are added behind these two.
    const seeds = (id: string, display: string, ...others: SourceConfigMapping[]) =>
      buildSourceConfigMappings([idMapping(id), displayMapping(display), ...others]);
    switch (type) {
      case DataSourceType.Collection: {
        if (!id || !projectId || !mayList(getCollectionItemsPath(projectId, id))) return undefined;
        // The item keeps its platform id, and the property that the reporting service goes by is
        // carried beside it as text. With `identifierProperty` set to `code`, the item's code is
        // found under `_identifierProperty`; without it, the id is.
        const own = { from: identifierProperty ?? 'id', to: IDENTIFIER_PROPERTY, type: FieldType.Text };
        return { type, id, ...seeds('id', name ?? 'name', own) };
      }
      case DataSourceType.Users:
        return mayList(getUsersPath()) ? { type, ...seeds('id', 'username') } : undefined;
      case DataSourceType.UserClaims:
        return id ? { type, id, ...seeds('id', 'display') } : undefined;
      // Here `identifierProperty` takes the place of the id itself, unlike in a collection, where
      // it comes in addition.
      case DataSourceType.Bucket:
        return id && projectId && mayList(getBucketDocumentsPath(projectId, id))
          ? { type, id, ...seeds(identifierProperty ?? 'id', name ?? 'name') }
          : undefined;
      default:
        return undefined;
    }
  }
}
