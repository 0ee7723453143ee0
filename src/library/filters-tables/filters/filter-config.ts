import { AstNode, Query, QueryOperators, isNotNull, isString, mergeAstNodes } from '@sdk';
import type { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import type { FilterAstNodeAdapter } from './filter-ast-node-adapter';
import { FilterEntry, FilterValues, isFilterSet } from './filter-entry';
import type { FilterSerializer } from './filter-serializer';
import { filterTypes } from './filter-types';
import { KnFilterAstNodeAdapter } from './kn-filter-ast-node-adapter';
import { KnFilterSerializer } from './kn-filter-serializer';

/** Where values are records or lists, a bare text has not been read yet. */
const mayBeText = ({ type }: FilterEntry) =>
  !['record', 'records', 'options', 'texts'].includes(filterTypes[type].holds);

/** A filter that an address names and the screen can't make. */
export interface UnappliedFilter {
  identifier: string;
  label: string;
  text: string;
}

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

  /** Those that can be set. */
  get offered(): FilterEntry[] {
    return this.entries.filter(({ isUnavailable }) => !isUnavailable);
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
    const known = this.entries.map(({ identifier }) => identifier);
    const others = Object.entries(values).filter(([name, value]) => !known.includes(name) && isString(value));
    return {
      ...this.serializer.serializeAll(values, this.entries),
      ...(Object.fromEntries(others) as Record<string, string>),
    };
  }

  /** At once: what a text names by its id only has no name before `deserializeAll`. */
  readAll(params: Record<string, string | undefined>): FilterValues {
    return this.withUnread(params, this.serializer.readAll(params, this.entries));
  }

  async deserializeAll(params: Record<string, string | undefined>): Promise<FilterValues> {
    return this.withUnread(params, await this.serializer.deserializeAll(params, this.entries));
  }

  /** What is set but narrows nothing, as an old or foreign address may have it. */
  unappliedOf(values: FilterValues): UnappliedFilter[] {
    return Object.entries(values).flatMap(([identifier, text]) => {
      const entry = this.entries.find((entry) => entry.identifier === identifier);
      const isApplied = entry && this.toAstNodes(entry, values).length > 0;
      return !text || !isString(text) || isApplied
        ? []
        : [{ identifier, label: entry?.label ?? identifier, text }];
    });
  }

  toAstNode(values?: FilterValues | null): AstNode | undefined {
    const nodes = this.entries.flatMap((entry) => this.toAstNodes(entry, values));
    return mergeAstNodes(QueryOperators.And, ...nodes);
  }

  private toAstNodes(entry: FilterEntry, values?: FilterValues | null): AstNode[] {
    const value = values?.[entry.identifier];
    const isRead = !isString(value) || mayBeText(entry);
    return value && isFilterSet(value) && isRead && !entry.isUnavailable
      ? this.astNodeAdapter.transform(value, entry)
      : [];
  }

  /** What can't be read stays as it was written, or a list would silently hold more than its address asks for. */
  private withUnread(params: Record<string, string | undefined>, values: FilterValues): FilterValues {
    const read = this.serializer.serializeAll(values, this.entries);
    const unread = Object.entries(params).filter(([name, text]) => text && !Object.hasOwn(read, name));
    return { ...values, ...(Object.fromEntries(unread) as FilterValues) };
  }

  toQuery(values?: FilterValues | null): Query {
    return new Query().fromAst(this.toAstNode(values));
  }
}
