/*
 * Connects a published collection to QueryLoader by supplying the query and the lookup of one
 * item. The collection's id comes from the source config and is read at each call.
 */
import { PublishedContent, Query, RequestOptions } from '@sdk';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { DataSourceConverter } from '../sources/data-source-converter';
import { RecordsSourceConfig } from '../sources/source-config';
import { DataLoaderOptions } from './data-loader';
import { QueryLoader } from './query-loader';

/** The items of one published collection. */
export class CollectionLoader extends QueryLoader<RecordsSourceConfig> {
  constructor(
    sourceConfig: RecordsSourceConfig,
    config: DataLoaderOptions | undefined,
    readonly content: PublishedContent,
    dataSourceConverter: DataSourceConverter,
    expressionParser: ExpressionParser,
  ) {
    super(sourceConfig, config, dataSourceConverter, expressionParser);
  }

  protected async query(query: Query, options: RequestOptions) {
    const { id } = this.sourceConfig;
    // Without a collection id the result is an empty list and no request is made.
    return id ? this.content.queryCollection(id, query, options) : [];
  }

  protected async getItem(id: string) {
    const collection = this.sourceConfig.id;
    // An item is looked up by collection and item id together, so without a collection the answer
    // is null, as for nothing found.
    return collection ? this.content.getCollectionItem(collection, id) : null;
  }
}
