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
  /** More than a page: other screens open below its address. As the home page it can't stay at "/". */
  leadsOn: boolean;
  /** What the platform asks for when the content is read. */
  demands: (project: string) => Demand[];
  /** The asset that it shows, and that is taken along for use without a network. */
  file: string | null;
}

const { List, Read } = PermissionAction;

/** All that the application knows of each type of node; nothing opens from headings and from links to elsewhere. */
const nodeKinds: Record<StructureNodeType, ((identifier: string, id: string) => NodeContent) | null> = {
  [StructureNodeType.Empty]: null,
  [StructureNodeType.Link]: null,
  [StructureNodeType.Page]: (identifier, id) => ({
    type: ContentType.Page,
    address: [identifier],
    leadsOn: false,
    demands: (project) => [[getPagePath(project, id), Read]],
    file: null,
  }),
  [StructureNodeType.View]: (identifier) => ({
    type: ContentType.View,
    address: [identifier],
    leadsOn: false,
    demands: (project) => [[getViewPath(project, identifier), Read]],
    file: null,
  }),
  [StructureNodeType.Collection]: (identifier) => ({
    type: ContentType.Collection,
    address: [identifier],
    leadsOn: true,
    demands: (project) => [
      [getCollectionPath(project, identifier), Read],
      [getCollectionItemsPath(project, identifier), List],
    ],
    file: null,
  }),
  [StructureNodeType.CollectionItem]: (identifier, id) => ({
    type: ContentType.CollectionItem,
    address: [identifier, id],
    leadsOn: false,
    demands: (project) => [[getCollectionItemPath(project, identifier, id), Read]],
    file: null,
  }),
  [StructureNodeType.Form]: (identifier) => ({
    type: ContentType.Form,
    address: [identifier],
    leadsOn: true,
    demands: (project) => [[getFormPath(project, identifier), Read]],
    file: null,
  }),
  [StructureNodeType.FormBucket]: (identifier, id) => ({
    type: ContentType.Table,
    address: [identifier],
    leadsOn: true,
    demands: (project) =>
      // An id marks a table.
      id
        ? [[getTablePath(project, identifier), Read]]
        : [
            [getBucketPath(project, identifier), Read],
            [getBucketDocumentsPath(project, identifier), List],
          ],
    file: null,
  }),
  [StructureNodeType.Dashboard]: () => ({
    type: 'Dashboard',
    address: ['dashboard'],
    leadsOn: true,
    demands: () => [],
    file: null,
  }),
  [StructureNodeType.IFrame]: () => ({
    type: 'IFrame',
    address: ['iframe'],
    leadsOn: false,
    demands: () => [],
    file: null,
  }),
  [StructureNodeType.PdfViewer]: (_, id) => ({
    type: 'PdfViewer',
    address: ['pdf-viewer', id],
    leadsOn: false,
    demands: () => [],
    file: id,
  }),
  [StructureNodeType.Custom]: (identifier) => ({
    type: `custom/${identifier}`,
    address: ['custom', identifier],
    leadsOn: identifier === 'sign-in',
    demands: () => [],
    file: null,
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
