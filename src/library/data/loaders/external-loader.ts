/*
 * Loads items from an external source by turning configured inputs into URL parameters. Lists and
 * searches both pass through getUrlParams and then the private query, which rejects if a required
 * parameter is empty. The input whose expression is '$q' is kept apart, as its value comes from
 * the caller of search.
 */
import {
  DataSeed,
  DataSourceInputType,
  ErrorType,
  ExternalDataSourcesClient,
  KnError,
  isNotNull,
  isString,
} from '@sdk';
import { ExpressionContext } from '@library/expressions/expression-context';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { DataSourceConverter } from '../sources/data-source-converter';
import { ExternalSourceConfig, SourceConfigInput } from '../sources/source-config';
import { seedToOption } from '../sources/seeds';
import { DataLoader, DataLoaderOptions } from './data-loader';

/** The expression of the parameter that takes the searched text. */
const SEARCH_EXPRESSION = '$q';

type UrlParams = Record<string, string>;

/** Records that the platform fetches from an outside source of the project, selected by URL parameters. */
export class ExternalLoader implements DataLoader {
  readonly id: string;
  readonly inputs: SourceConfigInput[];
  readonly requiredParams: string[];
  private readonly searchInput?: SourceConfigInput;

  constructor(
    readonly sourceConfig: ExternalSourceConfig,
    readonly config: DataLoaderOptions | undefined,
    readonly externalDataSourcesClient: ExternalDataSourcesClient,
    readonly dataSourceConverter: DataSourceConverter,
    readonly expressionParser: ExpressionParser,
  ) {
    this.id = sourceConfig.id;
    this.inputs = sourceConfig.inputs;
    this.requiredParams = this.inputs.filter((input) => input.isRequired).map((input) => input.parameter);
    // Undefined when no input takes the searched text; search then sends the same parameters
    // whatever the text is.
    this.searchInput = this.inputs.find((input) => input.value === SEARCH_EXPRESSION);
  }

  async getOptions(context?: ExpressionContext, scope?: object, signal?: AbortSignal): Promise<DataSeed[]> {
    const items = await this.query(this.getUrlParams(context, scope), signal);
    return items
      .map((item) => this.mapToSeed(item))
      .filter(isNotNull)
      .map(seedToOption);
  }

  /** Gives the items themselves, which take over the members of their seeds. */
  async search(
    q?: string | null,
    context?: ExpressionContext,
    scope?: object,
    signal?: AbortSignal,
  ): Promise<DataSeed[]> {
    const params = this.getUrlParams(context, scope);
    if (this.searchInput) {
      // Returning early avoids the missing-parameter error that query would throw for an empty
      // required text. An optional search parameter is sent as '' instead.
      if (!q && this.searchInput.isRequired) return [];
      params[this.searchInput.parameter] = q ?? '';
    }
    const items = await this.query(params, signal);
    // Changes the received items in place. An item that gives no seed stays as it was, since
    // Object.assign ignores a null source.
    return items.map((item) => Object.assign(item, this.mapToSeed(item)));
  }

  async findAllBy(
    q?: string | null,
    context?: ExpressionContext,
    scope?: object,
    signal?: AbortSignal,
  ): Promise<DataSeed[]> {
    if (!q) return [];
    console.warn('External datasource does not support findByAll, falling back on search');
    return this.search(q, context, scope, signal);
  }

  async get(id: string): Promise<DataSeed | null> {
    return this.mapToSeed(await this.externalDataSourcesClient.get(this.id, id));
  }

  mapToSeed(item: unknown): DataSeed | null {
    return this.dataSourceConverter.toDataSeed(item, this.sourceConfig);
  }

  getUrlParams(context?: ExpressionContext, scope: object = {}): UrlParams {
    const params: UrlParams = {};
    for (const { parameter, type, value } of this.inputs) {
      // The searched text is filled in by search alone, so getOptions sends no such parameter.
      if (!value || value === SEARCH_EXPRESSION) continue;
      const result = this.expressionParser.resolve(value, context, scope, 'External Loader');
      // Texts pass whatever the declared type. A number needs the Number type and must be finite:
      // 2.5 becomes '2.5', while NaN, like any other result, leaves the parameter out.
      if (isString(result)) params[parameter] = result;
      else if (type === DataSourceInputType.Number && Number.isFinite(result))
        params[parameter] = `${result}`;
    }
    return params;
  }

  private async query(params: UrlParams, signal?: AbortSignal) {
    // An empty text counts as missing just like an absent one, but the number 0 has become '0' by
    // now and passes.
    const missing = this.requiredParams.filter((parameter) => !params[parameter]);
    if (missing.length > 0) {
      const message = `Error loading data. Missing required parameters ${missing.join(', ')}`;
      throw new KnError(message, ErrorType.Validation, { formError: true });
    }
    const analytics = this.config?.requestAnalytics;
    const items = await this.externalDataSourcesClient.query(this.id, { params, signal, analytics });
    // Null entries must go before search sees them, because Object.assign throws on a null target.
    return items.filter(isNotNull);
  }
}
