/**
 * Names the node kinds, operators and sort directions of queries, and groups the operators by the
 * way they are used. Node kinds are numbers, which trees carry in their type, so renumbering them
 * would change the meaning of stored filters. Q and astNodeErrorsCheck both rely on the groups.
 */
export enum NodeType {
  Combinator = 0,
  Operator = 1,
  Value = 2,
  Identifier = 3,
  Expression = 4,
}

export enum QueryOperators {
  And = 'and',
  Or = 'or',
  Not = 'not',
  Has = 'has',
  Hasnt = 'hasnt',
  Equal = 'eq',
  NotEqual = 'ne',
  LowerThan = 'lt',
  LowerEqual = 'le',
  GreaterThan = 'gt',
  GreaterEqual = 'ge',
  In = 'in',
  Contains = 'contains',
  Descendants = 'descs',
  Search = 'q',
  Sort = 'sort',
  Offset = 'offset',
  Limit = 'limit',
  Include = 'include',
}

export enum SortDirections {
  Ascending = 'asc',
  Descending = 'desc',
}

export const QueryCombinatorOperators: readonly QueryOperators[] = [
  QueryOperators.And,
  QueryOperators.Or,
  QueryOperators.Not,
];

export const QueryComparisonOperators: readonly QueryOperators[] = [
  QueryOperators.Equal,
  QueryOperators.NotEqual,
  QueryOperators.LowerThan,
  QueryOperators.LowerEqual,
  QueryOperators.GreaterThan,
  QueryOperators.GreaterEqual,
  QueryOperators.In,
  QueryOperators.Contains,
  QueryOperators.Descendants,
];

/**
 * Has to stand after the comparison list, which it copies while the module loads.
 */
export const QueryOperatorOperators: readonly QueryOperators[] = [
  ...QueryComparisonOperators,
  QueryOperators.Has,
  QueryOperators.Hasnt,
  QueryOperators.Search,
  QueryOperators.Sort,
  QueryOperators.Offset,
  QueryOperators.Limit,
  QueryOperators.Include,
];

/**
 * For these, astNodeErrorsCheck accepts identifiers alone, while other operators need two
 * arguments.
 */
export const QueryIdentifierArgsOnlyOperators: readonly QueryOperators[] = [
  QueryOperators.Has,
  QueryOperators.Hasnt,
  QueryOperators.Include,
];
