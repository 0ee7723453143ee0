import { ActivatedRouteSnapshot } from '@angular/router';
import { newSegment } from '@app/core/route-segments';
import { ContentType, StructureNode } from '@sdk';
import { getNodeContent } from '../navigation/node-kinds';
import { ContentOptions, ContentTarget, ContentTypeName } from './content-screen';

/** What the address and the node that leads there mean to show. */
export function findContentTarget(
  { data, params }: Pick<ActivatedRouteSnapshot, 'data' | 'params'>,
  node?: StructureNode | null,
): ContentTarget {
  const { id, bucket, identifier, $definition } = params as Record<string, string | undefined>;
  const type = data['contentType'] as ContentTypeName | undefined;
  if (type === ContentType.Form && id === newSegment) return { type, bucket, identifier: $definition };
  const options = {
    bucket,
    identifier: node?.definitionIdentifier ?? identifier,
    id: node?.id ?? id,
    tags: node?.tags,
  };
  return { type: findMarkedType(options) ?? type ?? (node ? findNodeType(node) : undefined), ...options };
}

/** Nothing for nodes that only stand over others, or lead elsewhere. */
export function findNodeType(node: StructureNode): ContentTypeName | undefined {
  const { definitionIdentifier: identifier, tags } = node;
  return findMarkedType({ identifier, tags }) ?? getNodeContent(node)?.type;
}

/** A tag, or a name that is kept for it, asks for another screen than the content would have. */
function findMarkedType({ identifier, tags = [] }: ContentOptions): ContentTypeName | undefined {
  if (!identifier) return undefined;
  if (identifier === 'directory-template' || tags.includes('directory')) return 'directory';
  if (identifier === 'report' || tags.includes('report')) return 'report';
  return undefined;
}
