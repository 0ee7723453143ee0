import { ActivatedRouteSnapshot } from '@angular/router';
import { StructureNode } from '@sdk';
import { getNodeContent } from '../navigation/node-kinds';
import { ContentOptions, ContentTarget, ContentTypeName } from './content-screen';

/** Such an address says by itself what it shows, whatever node or content it stands below. */
export const namesContent = ({ data }: Pick<ActivatedRouteSnapshot, 'data'>) => !!data['contentType'];

export function findNodeTarget(node: StructureNode): ContentTarget {
  const { definitionIdentifier: identifier, id, tags } = node;
  return { type: findNodeType(node), identifier, id, tags };
}

export const isSameTarget = (a?: ContentTarget, b?: ContentTarget): boolean =>
  a?.type === b?.type && a?.identifier === b?.identifier && a?.id === b?.id;

/** Nothing for nodes that only stand over others, or lead elsewhere. */
export function findNodeType(node: StructureNode): ContentTypeName | undefined {
  const { definitionIdentifier: identifier, tags } = node;
  return findMarkedType({ identifier, tags }) ?? getNodeContent(node)?.type;
}

/** Whether it needs an address of its own, wherever it is shown. */
export function leadsOn(node: StructureNode): boolean {
  const content = getNodeContent(node);
  return !!content?.leadsOn && findNodeType(node) === content.type;
}

/** A tag, or a name that is kept for it, asks for another screen than the content would have. */
export function findMarkedType({ identifier, tags = [] }: ContentOptions): ContentTypeName | undefined {
  if (!identifier) return undefined;
  if (identifier === 'directory-template' || tags.includes('directory')) return 'directory';
  if (tags.includes('report')) return 'report';
  return undefined;
}
