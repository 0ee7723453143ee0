/*
 * Builds the query for a page of a record, user or company source. It combines the source's own
 * filter with an extra one, resolves their expressions against context and scope, and then adds
 * the text.
 */
import { AstNode, Query, QueryOperators, mergeAstNodes } from '@sdk';
import { ExpressionContext } from '@library/expressions/expression-context';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { normalizeAstNode } from '@library/expressions/normalize-ast-node';
import { Sort } from '@library/foundation/sort';
import { CompanySourceConfig, RecordsSourceConfig, UsersSourceConfig } from '../sources/source-config';

export type QueriedSourceConfig = RecordsSourceConfig | UsersSourceConfig | CompanySourceConfig;

export class DataSourceQueryBuilder {
  static readonly queryLimit = 50;

  constructor(
    readonly source: QueriedSourceConfig,
    readonly expressionParser: ExpressionParser,
  ) {}

  /** With `findBy` the text is compared with that property, else searched for everywhere. */
  create(
    q?: string | null,
    context?: ExpressionContext,
    scope?: object,
    findBy?: string,
    extraFilter?: AstNode,
  ): Query {
    const query = new Query();
    // With findBy the configured sort is dropped, because QueryLoader.findAllBy orders the result
    // by display text itself.
    const sort = findBy ? null : Sort.fromString(this.source.sort);
    if (sort) query.sort(sort.name, sort.direction);
    const filter = mergeAstNodes(QueryOperators.And, this.source.filter, extraFilter);
    query.fromAst(normalizeAstNode(filter, this.expressionParser, context, scope));
    if (q && findBy) query.eq(findBy, q);
    else if (q) query.q(q);
    // Matches beyond the first 50 are cut off, so findAllBy sorts only what this page holds.
    return query.limit(DataSourceQueryBuilder.queryLimit);
  }
}
