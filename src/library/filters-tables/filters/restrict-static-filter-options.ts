import { AstNode, NodeType, QueryOperators } from '@sdk';

/** The options that a record can hold and still pass the fixed filter of a screen. */
export function restrictStaticFilterOptions(
  identifier: string,
  optionIdentifiers: readonly string[],
  filter: AstNode,
): string[] {
  return optionIdentifiers.filter((option) => passes(filter, identifier, option) !== false);
}

/** Nothing where it depends on more than this one value. */
function passes(node: AstNode, identifier: string, option: string): boolean | undefined {
  const { type, op, args = [] } = node;
  if (type === NodeType.Operator) return compares(op, args, identifier, option);
  if (type !== NodeType.Combinator || !args.length) return undefined;
  const results = args.map((arg) => passes(arg, identifier, option));
  switch (op) {
    case QueryOperators.And:
      return results.includes(false) ? false : results.includes(undefined) ? undefined : true;
    case QueryOperators.Or:
      return results.includes(true) ? true : results.includes(undefined) ? undefined : false;
    case QueryOperators.Not:
      return results[0] === undefined ? undefined : !results[0];
    default:
      return undefined;
  }
}

function compares(
  op: AstNode['op'],
  args: AstNode[],
  identifier: string,
  option: string,
): boolean | undefined {
  const field = args.find((arg) => arg.type === NodeType.Identifier);
  const compared = args.find((arg) => arg.type === NodeType.Value);
  if (args.length !== 2 || !compared || field?.value !== identifier) return undefined;
  // A filter may hold true where the option's identifier is the text "true".
  const isNamed = [compared.value].flat().some((value) => String(value) === option);
  switch (op) {
    case QueryOperators.In:
    case QueryOperators.Equal:
      return isNamed;
    case QueryOperators.NotEqual:
      return !isNamed;
    default:
      return undefined;
  }
}
