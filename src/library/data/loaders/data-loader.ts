import { AstNode, DataSeed } from '@sdk';
import { ExpressionContext } from '@library/expressions/expression-context';
import { SourceConfig } from '../sources/source-config';

export interface DataLoaderOptions {
  /** Tells the platform for whom lists are loaded. */
  requestAnalytics?: { origin: string; id: string };
}

/** Fetches the items of one data source, at most one page at a time, as data seeds. */
export interface DataLoader {
  readonly sourceConfig: SourceConfig;

  getOptions(context?: ExpressionContext, scope?: object, signal?: AbortSignal): Promise<DataSeed[]>;

  search(
    q?: string | null,
    context?: ExpressionContext,
    scope?: object,
    signal?: AbortSignal,
    extraFilter?: AstNode,
  ): Promise<DataSeed[]>;

  /** The items whose `findBy` property equals the text; none for an empty text. */
  findAllBy(
    q?: string | null,
    context?: ExpressionContext,
    scope?: object,
    signal?: AbortSignal,
  ): Promise<DataSeed[]>;

  get(id: string): Promise<DataSeed | null>;

  mapToSeed(item: unknown): DataSeed | null;
}
