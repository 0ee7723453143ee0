import { StructureNode, StructureNodeType } from '@sdk';
import { nodeToCommands } from './node-commands';

/**
 * Kinds of nodes whose screens are there. The navigation leaves out the others: add a kind when its screen lands,
 * and delete this file with the last one.
 */
const built = new Set([StructureNodeType.Form]);

/** Also without the headings that would stand over nothing. */
export function withBuiltScreens(root: StructureNode): StructureNode {
  return { ...root, children: (root.children ?? []).flatMap(keepBuilt) };
}

function keepBuilt(node: StructureNode): StructureNode[] {
  const children = (node.children ?? []).flatMap(keepBuilt);
  const opensNothing = nodeToCommands(node) && !built.has(node.type);
  const isEmptied = !children.length && !!node.children?.length;
  return opensNothing || isEmptied ? children : [{ ...node, children }];
}
