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
import { Authentication } from '@app/core/session/auth-service';
import { RoleFunctions } from '@library/foundation/forms/role-functions';
import { PermissionAction, StructureNode, StructureNodeType } from '@sdk';

/** What the signed-in user may do with a node. */
export interface NodeAccessInfo {
  /** The user has a role for which the node is meant. */
  matchNodeRules: boolean;
  /** The user may read what the node opens. */
  matchACLs: boolean;
  /** The user may read what some node below it opens. */
  hasAccessibleChildren: boolean;
}

type Demand = [path: string[], action: PermissionAction];

/** Looks at each node of a tree once. */
export function checkAccess(
  root: StructureNode,
  auth: Authentication,
  projectId: string,
): Map<StructureNode, NodeAccessInfo> {
  const access = new Map<StructureNode, NodeAccessInfo>();
  const isGranted = ([path, action]: Demand) => auth.getGrantedInfoWithoutCondition(path, action).granted;

  function check(node: StructureNode): NodeAccessInfo {
    const children = (node.children ?? []).map(check);
    const info = {
      matchNodeRules: RoleFunctions.areRolesMatching(auth.userInfo?.roles, node.roles),
      matchACLs: getDemands(node, projectId).every(isGranted),
      hasAccessibleChildren: children.some((child) => child.matchACLs || child.hasAccessibleChildren),
    };
    access.set(node, info);
    return info;
  }

  check(root);
  return access;
}

/** What the platform asks for when the node's content is read. */
function getDemands({ type, id, definitionIdentifier = '' }: StructureNode, project: string): Demand[] {
  const { List, Read } = PermissionAction;
  switch (type) {
    case StructureNodeType.Collection:
      return [
        [getCollectionPath(project, definitionIdentifier), Read],
        [getCollectionItemsPath(project, definitionIdentifier), List],
      ];
    case StructureNodeType.CollectionItem:
      return [[getCollectionItemPath(project, definitionIdentifier, id ?? ''), Read]];
    case StructureNodeType.Form:
      return [[getFormPath(project, definitionIdentifier), Read]];
    case StructureNodeType.FormBucket:
      // An id marks a table.
      if (id) return [[getTablePath(project, definitionIdentifier), Read]];
      return [
        [getBucketPath(project, definitionIdentifier), Read],
        [getBucketDocumentsPath(project, definitionIdentifier), List],
      ];
    case StructureNodeType.Page:
      return [[getPagePath(project, id ?? ''), Read]];
    case StructureNodeType.View:
      return [[getViewPath(project, definitionIdentifier), Read]];
    default:
      return [];
  }
}
