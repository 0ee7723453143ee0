import { Directive, WritableSignal, computed, input, signal } from '@angular/core';

/** Where a node stands in its tree. */
export interface DirectoryRenderInfo {
  node: object;
  parentRenderInfo?: DirectoryRenderInfo;
  hasChildren: boolean;
  isLastChild: boolean;
}

interface NodeState {
  isOpen: WritableSignal<boolean>;
  isShown: WritableSignal<boolean>;
}

/**
 * Stands around the rows of a tree and knows all of it: the rows (`knDirectory`, `knFile`) may be nested in any way.
 * Nodes are the caller's own records, known by their identity.
 */
@Directive({ selector: '[knDirectoryRoot]' })
export class DirectoryRoot {
  readonly root = input.required<readonly object[]>();
  /** The name of the property that holds the children of a node. */
  readonly childrenProperty = input<string>();

  private readonly infos = computed(() => this.addInfos(new Map(), this.root()));
  /** Outlives the rows, and changes of the tree. */
  private readonly states = new WeakMap<object, NodeState>();

  getInfo(node: object): DirectoryRenderInfo {
    const info = this.infos().get(node);
    if (!info) throw new Error('DirectoryRoot: failed to find node, check your dom configuration');
    return info;
  }

  stateOf(node: object): NodeState {
    const state = this.states.get(node) ?? { isOpen: signal(true), isShown: signal(true) };
    this.states.set(node, state);
    return state;
  }

  /** A row shows while every row above it is shown and open. */
  isVisible({ node, parentRenderInfo: parent }: DirectoryRenderInfo): boolean {
    const isReached = !parent || (this.stateOf(parent.node).isOpen() && this.isVisible(parent));
    return isReached && this.stateOf(node).isShown();
  }

  private addInfos(
    infos: Map<object, DirectoryRenderInfo>,
    nodes: readonly object[],
    parentRenderInfo?: DirectoryRenderInfo,
  ): Map<object, DirectoryRenderInfo> {
    for (const node of nodes) {
      if (typeof node !== 'object') {
        console.warn('DirectoryRoot: directory node not an object');
        continue;
      }
      const children = this.childrenOf(node);
      const isLastChild = node === nodes.at(-1);
      const info = { node, parentRenderInfo, hasChildren: children.length > 0, isLastChild };
      this.addInfos(infos.set(node, info), children, info);
    }
    return infos;
  }

  private childrenOf(node: object): readonly object[] {
    const property = this.childrenProperty() as keyof typeof node | undefined;
    return (property && node[property]) ?? [];
  }
}
