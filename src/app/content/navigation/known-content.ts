import { StructureNode, StructureNodeType } from '@sdk';
import { ContentKinds } from '../node/content-kinds';
import { findNodeType } from '../node/node-target';

/**
 * The navigation without what no screen can show, and without the headings that would stand over nothing. An entry that
 * its author gave no name is called like what it opens.
 */
export function withKnownContent(root: StructureNode, kinds: ContentKinds): StructureNode {
  function keepKnown(node: StructureNode): StructureNode[] {
    const children = (node.children ?? []).flatMap(keepKnown);
    const type = findNodeType(node);
    const isUnknown = !!type && !(type in kinds);
    const isEmptied = node.type === StructureNodeType.Empty && !children.length && !!node.children?.length;
    return isUnknown || isEmptied
      ? children
      : [{ ...node, name: node.name?.trim() || node.definitionLabel, children }];
  }

  return { ...root, children: (root.children ?? []).flatMap(keepKnown) };
}
