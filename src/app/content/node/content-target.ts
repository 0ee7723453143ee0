import { ActivatedRouteSnapshot } from '@angular/router';
import { newSegment } from '@app/core/route-segments';
import { ContentType, StructureNode, StructureNodeType } from '@sdk';
import { ContentOptions, ContentTypeName } from './content-screen';

export interface ContentTarget extends ContentOptions {
  /** Absent when only the project knows what its identifier names. */
  type?: ContentTypeName;
}

const nodeTypes: Partial<Record<StructureNodeType, ContentTypeName>> = {
  [StructureNodeType.IFrame]: 'IFrame',
  [StructureNodeType.PdfViewer]: 'PdfViewer',
  [StructureNodeType.View]: ContentType.View,
  [StructureNodeType.Page]: ContentType.Page,
  [StructureNodeType.Collection]: ContentType.Collection,
  [StructureNodeType.CollectionItem]: ContentType.CollectionItem,
  [StructureNodeType.FormBucket]: ContentType.Table,
  [StructureNodeType.Form]: ContentType.Form,
};

/** What the address and the node that leads there mean to show. */
export function findContentTarget(
  { data, params }: Pick<ActivatedRouteSnapshot, 'data' | 'params'>,
  node?: StructureNode | null,
): ContentTarget {
  const { id, bucket, identifier, $definition } = params as Record<string, string | undefined>;
  const type = (data['contentType'] as ContentTypeName | undefined) ?? (node ? typeOf(node) : undefined);
  if (type === ContentType.Form && id === newSegment) return { type, bucket, identifier: $definition };
  return {
    type,
    bucket,
    identifier: node?.definitionIdentifier ?? identifier,
    id: node?.id ?? id,
    tags: node?.tags,
  };
}

const typeOf = ({ type }: StructureNode) => nodeTypes[type] ?? 'Custom';
