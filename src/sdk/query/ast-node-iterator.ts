import { AstNode } from './ast-node';

type NodeTest = (node: AstNode, parent: AstNode | undefined) => boolean;

export interface AstNodeIteratorOptions {
  /** Children before their node; without it a node comes before its children. */
  order?: 'postOrder' | 'preOrder';
  /** Whether the children of a node are visited. */
  canDive?: NodeTest;
  /** Whether the node itself is reported. */
  canEmit?: NodeTest;
}

export interface AstNodeVisit {
  node: AstNode;
  parent: AstNode | undefined;
}

export function* astNodeIterator(
  node: AstNode,
  parent?: AstNode,
  options: AstNodeIteratorOptions = { order: 'postOrder' },
): Generator<AstNodeVisit, void> {
  const { order, canDive, canEmit } = options;
  const isEmitted = () => canEmit?.(node, parent) ?? true;
  if (order !== 'postOrder' && isEmitted()) yield { node, parent };
  if (node.args && (canDive?.(node, parent) ?? true)) {
    for (const child of node.args) yield* astNodeIterator(child, node, options);
  }
  if (order === 'postOrder' && isEmitted()) yield { node, parent };
}
