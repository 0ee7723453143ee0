import { inject } from '@angular/core';
import { AstNode, NodeType, QueryOperators, Table, isString, mergeAstNodes } from '@sdk';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { normalizeAstNode } from '@library/expressions/normalize-ast-node';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { isBlank } from '@library/foundation/records/is-blank';
import type { ModuleInfo } from './table-page-config';

/** No alternative is left: there is nothing to ask for. */
export const nothing: AstNode = { type: NodeType.Combinator, op: QueryOperators.Or, args: [] };

/**
 * What a table lists by itself and in its place, whatever the user looks for there. Worked out once, when its screen
 * opens.
 */
export function createStaticFilter({ filter }: Table, module?: ModuleInfo | null): AstNode | undefined {
  const expressions = inject(ExpressionParser);
  const context = { self: null, root: {}, ...(module?.context ?? inject(ContextProvider)).get() };
  const isUntied = ({ type, value }: AstNode) =>
    !!module?.context &&
    type === NodeType.Expression &&
    isString(value) &&
    /\$detail\b/.test(value) &&
    isBlank(expressions.resolve(value, context, undefined, 'createStaticFilter'));
  const whole = mergeAstNodes(QueryOperators.And, filter, module?.filter);
  const possible = whole && findPossible(whole, isUntied);
  return whole && !possible ? nothing : normalizeAstNode(possible, expressions, context);
}

/**
 * A condition without a value is usually left out. But what belongs to a record that lacks the tie belongs to nothing,
 * and not to all.
 */
function findPossible(node: AstNode, isUntied: (value: AstNode) => boolean): AstNode | undefined {
  const { op, args = [] } = node;
  switch (op) {
    case QueryOperators.Not:
    case QueryOperators.NotEqual:
      return node;
    case QueryOperators.And:
    case QueryOperators.Or: {
      const possible = args.flatMap((part) => findPossible(part, isUntied) ?? []);
      const isPossible = op === QueryOperators.And ? possible.length === args.length : possible.length > 0;
      return isPossible || !args.length ? { ...node, args: possible } : undefined;
    }
    default:
      return args.some(isUntied) ? undefined : node;
  }
}
