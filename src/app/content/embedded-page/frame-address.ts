/*
 * Works in two stages: the published address is trimmed, completed and checked, and then the
 * arguments are resolved and added to its query. An address that does not pass ends in undefined
 * before an argument is evaluated.
 */
import { ExpressionParser } from '@library/expressions/expression-parser';
import { HostContext } from '@library/foundation/expressions/context-provider';
import { DataType, StructureArgument, StructureNode, coerceDataToTarget } from '@sdk';
import { linkify } from '../navigation/node-commands';

/** "localhost:80" begins with no scheme. */
const startsWithOtherScheme = /^(?!https?:)[a-z][a-z\d+.-]*:(?!\d)/i;

/** The web address of a page that the project embeds, with its arguments; nothing where there is none. */
export function getFrameAddress(
  { url, args = [] }: Pick<StructureNode, 'url' | 'args'>,
  parser: ExpressionParser,
  context: HostContext,
): string | undefined {
  const published = url?.trim() ?? '';
  const address = linkify(published);
  if (!address || startsWithOtherScheme.test(published) || !URL.canParse(address)) return undefined;
  // A key that comes twice keeps its first place but takes its last value.
  const values = new Map(args.map((argument) => [argument.key, getValue(argument, parser, context)]));
  const present = [...values].filter((entry): entry is [string, string] => entry[1] !== undefined);
  if (!present.length) return address;
  // The query has to stand before the fragment. "/?q=1#today" with t=x1 is split at "#", gets
  // "&t=x1" as there is a "?" already, and is joined to "/?q=1&t=x1#today".
  const [page, ...fragment] = address.split('#');
  const query = `${page.includes('?') ? '&' : '?'}${new URLSearchParams(present)}`;
  return [page + query, ...fragment].join('#');
}

function getValue(
  { value, isExpression }: StructureArgument,
  parser: ExpressionParser,
  context: HostContext,
): string | undefined {
  const result = isExpression && value ? parser.resolve(String(value), context) : value;
  // Null becomes undefined, the one value that the caller filters out.
  return coerceDataToTarget(result, { type: DataType.String }) ?? undefined;
}
