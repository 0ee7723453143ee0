/*
 * Turns a source configuration into a loader that suits its type. A factory given to replace takes
 * precedence over the built-in switch, while named sources depend on what registerNamed stored.
 * The built-in loaders share the injected converter, and where a type needs published content or a
 * project that was not provided, the result is undefined instead of an error.
 */
import { Service, inject } from '@angular/core';
import {
  Client,
  CompaniesClient,
  DataSourceType,
  ExternalDataSourcesClient,
  FormDataClient,
  ProjectContentOptions,
  PublishedContent,
  TenantClient,
  UsersClient,
} from '@sdk';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { DataSourceConverter } from '../sources/data-source-converter';
import { SourceConfig } from '../sources/source-config';
import { BucketLoader } from './bucket-loader';
import { ClaimLoader } from './claim-loader';
import { CollectionLoader } from './collection-loader';
import { CompanyLoader } from './company-loader';
import { DataLoader, DataLoaderOptions } from './data-loader';
import { ExternalLoader } from './external-loader';
import { UsersLoader } from './users-loader';

export type LoaderFactory = (source: SourceConfig, options?: DataLoaderOptions) => DataLoader | undefined;

/** Makes the loader of a data source; the whole application shares one, and what it was taught. */
@Service()
export class DataLoaderFactory {
  private readonly client = inject(Client);
  private readonly content = inject(PublishedContent, { optional: true });
  /**
   * Held by reference: a projectId changed on this object later counts for loaders created from
   * then on.
   */
  private readonly project = inject(ProjectContentOptions, { optional: true });
  private readonly expressionParser = inject(ExpressionParser);
  private readonly dataSourceConverter = inject(DataSourceConverter);
  private readonly replaced = new Map<DataSourceType, LoaderFactory>();
  private readonly named = new Map<string, LoaderFactory>();

  /** From now on `factory` makes the loaders of the type. */
  replace(type: DataSourceType, factory?: LoaderFactory): void {
    // A missing factory is ignored, so an earlier replacement stays in force and cannot be removed
    // this way.
    if (factory) this.replaced.set(type, factory);
  }

  registerNamed(id: string, factory?: LoaderFactory): void {
    // Registering the same id again overwrites the earlier factory; a missing one changes nothing.
    if (factory) this.named.set(id, factory);
  }

  create(source?: SourceConfig | null, options?: DataLoaderOptions): DataLoader | undefined {
    if (!source) return undefined;
    const factory = this.replaced.get(source.type);
    // What a replacement returns is final: if it gives undefined, the built-in loader is not
    // tried. A replacement for Named likewise bypasses the registered names.
    return factory ? factory(source, options) : this.createDefault(source, options);
  }

  private createDefault(source: SourceConfig, options?: DataLoaderOptions): DataLoader | undefined {
    const { client, content, project, dataSourceConverter: converter, expressionParser: parser } = this;
    switch (source.type) {
      case DataSourceType.Named:
        // The name is looked up at this moment, so registration has to come before create; an
        // unknown id gives undefined.
        return this.named.get(source.id)?.(source, options);
      case DataSourceType.UserClaims:
        return new ClaimLoader(source, options, new TenantClient(client), converter);
      case DataSourceType.Users:
        return new UsersLoader(source, options, new UsersClient(client), converter, parser);
      case DataSourceType.Company:
        return new CompanyLoader(source, options, new CompaniesClient(client), converter, parser);
      case DataSourceType.Collection:
        return content ? new CollectionLoader(source, options, content, converter, parser) : undefined;
      case DataSourceType.External:
        return project
          ? new ExternalLoader(
              source,
              options,
              new ExternalDataSourcesClient(client, project),
              converter,
              parser,
            )
          : undefined;
      case DataSourceType.Bucket:
        return project
          ? new BucketLoader(source, options, this.formDataClient(source.id, project), converter, parser)
          : undefined;
    }
  }

  /**
   * Copies projectId and preview into a new object on every call, so a Bucket loader keeps the
   * project it was made for, while the next one made follows a switch.
   */
  private formDataClient(bucket: string, { projectId, preview }: ProjectContentOptions) {
    return new FormDataClient(this.client, { bucket, projectId, preview });
  }
}
