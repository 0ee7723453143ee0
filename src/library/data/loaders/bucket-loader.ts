/*
 * Connects the form data of a bucket to QueryLoader, which drives the loading and calls back for a
 * query or a single item.
 */
import { FormDataClient, Query, RequestOptions } from '@sdk';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { DataSourceConverter } from '../sources/data-source-converter';
import { RecordsSourceConfig } from '../sources/source-config';
import { DataLoaderOptions } from './data-loader';
import { QueryLoader } from './query-loader';

/** The form data of one bucket. */
export class BucketLoader extends QueryLoader<RecordsSourceConfig> {
  constructor(
    sourceConfig: RecordsSourceConfig,
    config: DataLoaderOptions | undefined,
    readonly formDataClient: FormDataClient,
    dataSourceConverter: DataSourceConverter,
    expressionParser: ExpressionParser,
  ) {
    super(sourceConfig, config, dataSourceConverter, expressionParser);
  }

  /**
   * Passes the query on unchanged; the id of the source config is not added here.
   */
  protected query(query: Query, options: RequestOptions) {
    return this.formDataClient.query(query, options);
  }

  /**
   * The item's id is enough for this request, without naming the bucket.
   */
  protected getItem(id: string) {
    return this.formDataClient.get(id);
  }
}
