/*
 * Loads companies through a CompaniesClient, leaving query building, conversion to seeds and the
 * findBy fallback to QueryLoader. The base class calls query for lists and getItem for one company
 * by id.
 */
import { CompaniesClient, DataSeed, Query, RequestOptions } from '@sdk';
import { ExpressionContext } from '@library/expressions/expression-context';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { DataSourceConverter } from '../sources/data-source-converter';
import { CompanySourceConfig } from '../sources/source-config';
import { DataLoaderOptions } from './data-loader';
import { QueryLoader } from './query-loader';

export class CompanyLoader extends QueryLoader<CompanySourceConfig> {
  /**
   * The inherited findAllBy starts its warning with this text when sourceConfig has no findBy,
   * then searches instead.
   */
  protected override readonly cannotFindBy = 'Company datasource does not support findByAll';

  constructor(
    sourceConfig: CompanySourceConfig,
    config: DataLoaderOptions | undefined,
    readonly companiesClient: CompaniesClient,
    dataSourceConverter: DataSourceConverter,
    expressionParser: ExpressionParser,
  ) {
    super(sourceConfig, config, dataSourceConverter, expressionParser);
  }

  /** Companies stay plain seeds. */
  override getOptions(
    context?: ExpressionContext,
    scope?: object,
    signal?: AbortSignal,
  ): Promise<DataSeed[]> {
    // An empty text builds the same query as the inherited getOptions; going through search skips
    // its seedToOption step.
    return this.search('', context, scope, signal);
  }

  protected query(query: Query, options: RequestOptions) {
    return this.companiesClient.query(query, options);
  }

  protected getItem(id: string) {
    return this.companiesClient.get(id);
  }
}
