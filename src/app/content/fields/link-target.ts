import { RuntimeField } from '@library/data/runtime-definition';
import { CompoundType, FieldType } from '@sdk';

/** Published content that other content leads to. */
export interface LinkContent extends Record<string, unknown> {
  compoundType?: CompoundType;
  /** The page, the view, or the collection of an item. */
  definitionIdentifier?: string;
  /** An item of a collection. */
  id?: string | number;
  /** What a link to a definition leads to. */
  identifier?: string;
}

/** Router commands; none for a link that leads nowhere. */
export function getLinkCommands(
  field: Pick<RuntimeField, 'type' | 'compoundType'>,
  content: LinkContent,
): unknown[] {
  const parts = getParts(field, content).filter((part) => part !== undefined && part !== null && part !== '');
  return parts.length ? ['/', ...parts.map(String)] : [];
}

function getParts(
  { type, compoundType }: Pick<RuntimeField, 'type' | 'compoundType'>,
  { definitionIdentifier, id, identifier, compoundType: ownType }: LinkContent,
): unknown[] {
  if (type === FieldType.DefinitionLink) return [identifier];
  if (type !== FieldType.Link && type !== FieldType.LinkList) return [];
  switch (compoundType ?? ownType) {
    case CompoundType.View:
    case CompoundType.Page:
      return [definitionIdentifier];
    case CompoundType.Collection:
      // An item is nowhere without its collection.
      return definitionIdentifier ? [definitionIdentifier, id] : [];
    default:
      return [];
  }
}
