import { inject } from '@angular/core';
import { AstNode, QueryOperators, Table, mergeAstNodes } from '@sdk';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { normalizeAstNode } from '@library/expressions/normalize-ast-node';
import { TableInputManager } from '@library/filters-tables/container/table-input-manager';
import { FilterAstNodeAdapter } from '@library/filters-tables/filters/filter-ast-node-adapter';
import type { FilterEntry } from '@library/filters-tables/filters/filter-entry';
import { FilterSerializer } from '@library/filters-tables/filters/filter-serializer';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';

interface InputManagerOptions {
  entries?: FilterEntry[];
  /** Of the place where the table stands. */
  filter?: AstNode;
  /** What the expressions of the filters read. */
  context?: Pick<ContextProvider, 'get'>;
}

/** What can be looked for in a published table. Its own filter is worked out once, when its screen opens. */
export function createInputManager(
  table: Table,
  { entries = [], filter, context = inject(ContextProvider) }: InputManagerOptions = {},
): TableInputManager {
  const [units, serializer, adapter] = [
    inject(HierarchyUnitLoader),
    inject(FilterSerializer),
    inject(FilterAstNodeAdapter),
  ];
  const manager = new TableInputManager(entries, units, serializer, adapter);
  const staticFilter = mergeAstNodes(QueryOperators.And, table.filter, filter);
  manager.staticFilterNode = normalizeAstNode(staticFilter, inject(ExpressionParser), {
    self: null,
    root: {},
    ...context.get(),
  });
  return manager;
}
