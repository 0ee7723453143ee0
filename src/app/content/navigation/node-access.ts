import { Permissions } from '@app/core/permissions/permissions';
import { isPublishedFor } from '@library/foundation/forms/roles';
import { StructureNode } from '@sdk';
import { Demand, getNodeContent } from './node-kinds';

/** What the signed-in user may do with a node. */
export interface NodeAccessInfo {
  /** The user has a role for which the node is meant. */
  matchNodeRules: boolean;
  /** The user may read what the node opens. */
  matchACLs: boolean;
  /** Some node below it is there for the user. */
  hasAccessibleChildren: boolean;
}

/** Looks at each node of a tree once. */
export function checkAccess(
  root: StructureNode,
  projectId: string,
  roles: string[] | undefined,
  permissions: Permissions,
): Map<StructureNode, NodeAccessInfo> {
  const access = new Map<StructureNode, NodeAccessInfo>();
  const isGranted = ([path, action]: Demand) => permissions.may(action, path);

  function check(node: StructureNode): NodeAccessInfo {
    const children = (node.children ?? []).map(check);
    const info = {
      matchNodeRules: isPublishedFor(roles, node.roles),
      matchACLs: (getNodeContent(node)?.demands(projectId) ?? []).every(isGranted),
      // Where one is hidden, so is all below it.
      hasAccessibleChildren: children.some((child) => child.matchNodeRules && child.matchACLs),
    };
    access.set(node, info);
    return info;
  }

  check(root);
  return access;
}
