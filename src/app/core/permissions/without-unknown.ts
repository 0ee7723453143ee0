import { AstNode, NodeType, QueryOperators } from '@sdk';

/** A condition as far as it can be judged: what it asks of fields that nobody here may know may hold. */
export function withoutUnknown(
  condition: AstNode | undefined,
  isKnown: (name: string) => boolean,
): AstNode | undefined {
  if (!condition?.args) return condition;
  const { args, op, type } = condition;
  if (type !== NodeType.Combinator) {
    return args.every((arg) => arg.type !== NodeType.Identifier || isKnown(String(arg.value)))
      ? condition
      : undefined;
  }
  const judged = args.map((arg) => withoutUnknown(arg, isKnown));
  if (op === QueryOperators.Or && judged.includes(undefined)) return undefined;
  return { ...condition, args: judged.filter((arg) => !!arg) };
}
