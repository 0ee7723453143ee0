import { AstNode, Query, QueryOperators, isNotNull, mergeAstNodes } from '@sdk';
import type { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import type { FilterAstNodeAdapter } from './filter-ast-node-adapter';
import { FilterEntry, FilterValues, isFilterSet } from './filter-entry';
import type { FilterSerializer } from './filter-serializer';
import { KnFilterAstNodeAdapter } from './kn-filter-ast-node-adapter';
import { KnFilterSerializer } from './kn-filter-serializer';

/** The filters of one screen, in the order in which they are shown. Their values belong to the screen. */
export class FilterConfig {
  readonly serializer: FilterSerializer;
  readonly astNodeAdapter: FilterAstNodeAdapter;

  /** Filters that are added later join the very list that is given. */
  constructor(
    readonly entries: FilterEntry[] = [],
    hierarchyUnitLoader: HierarchyUnitLoader,
    serializer?: FilterSerializer | null,
    astNodeAdapter?: FilterAstNodeAdapter | null,
  ) {
    this.serializer = serializer ?? new KnFilterSerializer(hierarchyUnitLoader);
    this.astNodeAdapter = astNodeAdapter ?? new KnFilterAstNodeAdapter();
  }

  add(entry?: FilterEntry | null): void {
    if (!entry) {
      console.warn('FilterConfig: Null entry, add skipped');
    } else if (this.entries.some(({ identifier }) => identifier === entry.identifier)) {
      console.warn(`FilterConfig: identifier '${entry.identifier}' already registered`);
    } else {
      this.entries.push(entry);
    }
  }

  remove(identifier: string): void {
    const index = this.entries.findIndex((entry) => entry.identifier === identifier);
    if (index >= 0) this.entries.splice(index, 1);
  }

  /** Takes out of the record itself what has no value. */
  clean(values: FilterValues): FilterValues {
    for (const [identifier, value] of Object.entries(values)) {
      if (!isNotNull(value)) delete values[identifier];
    }
    return values;
  }

  serializeAll(values: FilterValues): Record<string, string> {
    return this.serializer.serializeAll(values, this.entries);
  }

  deserializeAll(params: Record<string, string | undefined>): Promise<FilterValues> {
    return this.serializer.deserializeAll(params, this.entries);
  }

  toAstNode(values?: FilterValues | null): AstNode | undefined {
    const nodes = this.entries.flatMap((entry) => {
      const value = values?.[entry.identifier];
      return value && isFilterSet(value) ? this.astNodeAdapter.transform(value, entry) : [];
    });
    return mergeAstNodes(QueryOperators.And, ...nodes);
  }

  toQuery(values?: FilterValues | null): Query {
    return new Query().fromAst(this.toAstNode(values));
  }
}
