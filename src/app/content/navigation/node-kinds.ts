import {
  getBucketDocumentsPath,
  getBucketPath,
  getCollectionItemPath,
  getCollectionItemsPath,
  getCollectionPath,
  getFormPath,
  getPagePath,
  getTablePath,
  getViewPath,
} from '@app/core/permissions/resource-paths';
import { ContentType, PermissionAction, StructureNode, StructureNodeType } from '@sdk';
import type { ContentTypeName } from '../node/content-screen';

export type Demand = [path: string[], action: PermissionAction];

/** What a node opens. */
interface NodeContent {
  type: ContentTypeName;
  /** Below that of the node. */
  address: string[];
  /** What the platform asks for when the content is read. */
  demands: (project: string) => Demand[];
}

const { List, Read } = PermissionAction;

/** All that the application knows of each type of node; nothing opens from headings and from links to elsewhere. */
const nodeKinds: Record<StructureNodeType, ((identifier: string, id: string) => NodeContent) | null> = {
  [StructureNodeType.Empty]: null,
  [StructureNodeType.Link]: null,
  [StructureNodeType.Page]: (identifier, id) => ({
    type: ContentType.Page,
    address: [identifier],
    demands: (project) => [[getPagePath(project, id), Read]],
  }),
  [StructureNodeType.View]: (identifier) => ({
    type: ContentType.View,
    address: [identifier],
    demands: (project) => [[getViewPath(project, identifier), Read]],
  }),
  [StructureNodeType.Collection]: (identifier) => ({
    type: ContentType.Collection,
    address: [identifier],
    demands: (project) => [
      [getCollectionPath(project, identifier), Read],
      [getCollectionItemsPath(project, identifier), List],
    ],
  }),
  [StructureNodeType.CollectionItem]: (identifier, id) => ({
    type: ContentType.CollectionItem,
    address: [identifier, id],
    demands: (project) => [[getCollectionItemPath(project, identifier, id), Read]],
  }),
  [StructureNodeType.Form]: (identifier) => ({
    type: ContentType.Form,
    address: [identifier],
    demands: (project) => [[getFormPath(project, identifier), Read]],
  }),
  [StructureNodeType.FormBucket]: (identifier, id) => ({
    type: ContentType.Table,
    address: [identifier],
    demands: (project) =>
      // An id marks a table.
      id
        ? [[getTablePath(project, identifier), Read]]
        : [
            [getBucketPath(project, identifier), Read],
            [getBucketDocumentsPath(project, identifier), List],
          ],
  }),
  [StructureNodeType.Dashboard]: () => ({ type: 'Dashboard', address: ['dashboard'], demands: () => [] }),
  [StructureNodeType.IFrame]: () => ({ type: 'IFrame', address: ['iframe'], demands: () => [] }),
  [StructureNodeType.PdfViewer]: (_, id) => ({
    type: 'PdfViewer',
    address: ['pdf-viewer', id],
    demands: () => [],
  }),
  [StructureNodeType.Custom]: (identifier) => ({
    type: `custom/${identifier}`,
    address: ['custom', identifier],
    demands: () => [],
  }),
};

export function getNodeContent({
  type,
  definitionIdentifier = '',
  id = '',
}: StructureNode): NodeContent | undefined {
  // The platform may have types that are newer than the application.
  return nodeKinds[type]?.(definitionIdentifier, String(id));
}
