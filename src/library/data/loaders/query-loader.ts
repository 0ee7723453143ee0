/*
 * Gives sources that take a query their shared way of listing, searching and finding. Each list
 * method has the DataSourceQueryBuilder build a query and hands it to load, which calls the
 * subclass's query and converts the answer into seeds. Single items go through getItem and the
 * same conversion.
 */
import { AstNode, DataSeed, Query, RequestOptions, isNotNull } from '@sdk';
import { ExpressionContext } from '@library/expressions/expression-context';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { DataSourceConverter } from '../sources/data-source-converter';
import { compareByDisplay, seedToOption } from '../sources/seeds';
import { DataLoader, DataLoaderOptions } from './data-loader';
import { DataSourceQueryBuilder, QueriedSourceConfig } from './data-source-query-builder';

/** What the loaders of sources that take a query have in common. */
export abstract class QueryLoader<T extends QueriedSourceConfig = QueriedSourceConfig> implements DataLoader {
  readonly queryBuilder: DataSourceQueryBuilder;
  /**
   * A subclass's override is assigned only after this constructor has returned, so the text must
   * not be read during construction.
   */
  protected readonly cannotFindBy: string = 'Datasource has not set findBy';

  constructor(
    readonly sourceConfig: T,
    readonly config: DataLoaderOptions | undefined,
    readonly dataSourceConverter: DataSourceConverter,
    expressionParser: ExpressionParser,
  ) {
    this.queryBuilder = new DataSourceQueryBuilder(sourceConfig, expressionParser);
  }

  protected abstract query(query: Query, options: RequestOptions): Promise<unknown[]>;
  protected abstract getItem(id: string): Promise<unknown>;

  async getOptions(context?: ExpressionContext, scope?: object, signal?: AbortSignal): Promise<DataSeed[]> {
    const seeds = await this.load(this.queryBuilder.create('', context, scope), signal);
    return seeds.map(seedToOption);
  }

  async search(
    q?: string | null,
    context?: ExpressionContext,
    scope?: object,
    signal?: AbortSignal,
    extraFilter?: AstNode,
  ): Promise<DataSeed[]> {
    // The undefined stands for findBy, which makes the builder search for the text instead of
    // comparing one property.
    return this.load(this.queryBuilder.create(q, context, scope, undefined, extraFilter), signal);
  }

  async findAllBy(
    q?: string | null,
    context?: ExpressionContext,
    scope?: object,
    signal?: AbortSignal,
  ): Promise<DataSeed[]> {
    // Without this check an empty text would add no condition to the query, and a page of
    // unrelated items would come back.
    if (!q) return [];
    const { findBy } = this.sourceConfig;
    if (!findBy) {
      console.warn(`${this.cannotFindBy}, falling back on search`);
      return this.search(q, context, scope, signal);
    }
    const seeds = await this.load(this.queryBuilder.create(q, context, scope, findBy), signal);
    // The query was built without a sort, so the order is made here; sorting in place is fine
    // because load returns a new array.
    return seeds.sort(compareByDisplay);
  }

  async get(id: string): Promise<DataSeed | null> {
    return this.mapToSeed(await this.getItem(id));
  }

  mapToSeed(item: unknown): DataSeed | null {
    return this.dataSourceConverter.toDataSeed(item, this.sourceConfig);
  }

  private async load(query: Query, signal?: AbortSignal): Promise<DataSeed[]> {
    const items = await this.query(query, { signal, analytics: this.config?.requestAnalytics });
    // Items that convert to no seed are dropped, so the result can be shorter than the page that
    // was received.
    return items.map((item) => this.mapToSeed(item)).filter(isNotNull);
  }
}
