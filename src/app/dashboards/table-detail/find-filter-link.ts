import { AstNode, FieldType, NodeType, isString } from '@sdk';
import type { DataPropertyDescriptor } from '@library/data/descriptors/data-descriptor';

export interface FilterLink {
  /** What ties records to the record of the page. */
  identifier: string;
  expression: string;
}

/** The types whose values have the part that a filter compares. */
const wholes: Record<string, readonly FieldType[]> = {
  '._id': [FieldType.Choice, FieldType.Lookup],
  '.value': [FieldType.ZonedDateTime],
};

/** What a record must hold to pass a filter on the record of a detail page. */
export function findFilterLink(filter?: AstNode): FilterLink | undefined {
  for (const { args: [property, value] = [], type } of filter?.args ?? []) {
    const [identifier, expression] = [property?.value, value?.value];
    const isComparison = type === NodeType.Operator && value?.type === NodeType.Expression;
    if (!isComparison || !isString(identifier) || !isString(expression)) continue;
    if (expression.startsWith('$detail.') && identifier !== 'id') return { identifier, expression };
  }
  return undefined;
}

/** A filter compares a part of some values; a record holds the whole. */
export function findLinkedField(
  identifier: string,
  descriptors: ReadonlyMap<string, DataPropertyDescriptor>,
): string | undefined {
  for (const [part, types] of Object.entries(wholes)) {
    const whole = identifier.endsWith(part) && identifier.slice(0, -part.length);
    const descriptor = whole && descriptors.get(whole);
    if (descriptor && types.includes(descriptor.type)) return whole;
  }
  return descriptors.has(identifier) ? identifier : undefined;
}
