/*
 * Writes a node and what lies below it as request text by recursion: identifiers and values go to
 * their encoders, anything else becomes its operator with the arguments in parentheses. An
 * expression met on the way makes the whole call throw.
 */
import { ErrorType } from '../errors/error-type';
import { KnError } from '../errors/kn-error';
import { isNotNull } from '../guards';
import { AstNode } from './ast-node';
import { encodeIdentifier, encodeValue } from './encode-value';
import { NodeType, QueryOperators } from './query-enums';

/** The text of a node in a request address. */
export function stringifyNode(node: AstNode): string {
  switch (node.type) {
    case NodeType.Identifier:
      return encodeIdentifier(node.value);
    case NodeType.Value:
      return encodeValue(node.value);
    case NodeType.Expression:
      throw new KnError(
        'Query cannot stringify NodeType.Expression, expression must be evaluated and converted to NodeType.Value',
        ErrorType.Validation,
      );
    default:
      return `${node.op}(${stringifyArgs(node).join(',')})`;
  }
}

function stringifyArgs({ op, args = [] }: AstNode): string[] {
  const [limit, offset] = args;
  // Written without the prefix that numbers get elsewhere: limit(50,0), not
  // limit(number:50,number:0).
  if (op === QueryOperators.Limit && isNotNull(limit?.value) && isNotNull(offset?.value)) {
    return [String(limit.value), String(offset.value)];
  }
  const written =
    op === QueryOperators.Include ? args.filter(({ type }) => type === NodeType.Identifier) : args;
  return written.map(stringifyNode);
}
