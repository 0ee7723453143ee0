/*
 * Converts table inputs, meaning search text, sort order and filter values, into flat string
 * parameters and back, and into a query for the server. The filters are delegated to one
 * FilterConfig, while text and order are handled here under the keys q and sort. Reading has two
 * forms, an immediate one and an asynchronous one that waits for the filter values to be resolved.
 */
import { Query, QueryOperators, SortDirections, mergeAstNodes } from '@sdk';
import type { AstNode } from '@sdk';
import { Subject } from 'rxjs';
import type { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { Sort } from '@library/foundation/sort';
import type { FilterAstNodeAdapter } from '../filters/filter-ast-node-adapter';
import { FilterConfig } from '../filters/filter-config';
import type { FilterEntry, FilterValues } from '../filters/filter-entry';
import type { FilterSerializer } from '../filters/filter-serializer';
import type { TableInputs } from '../table/table-inputs';

/** Carries what somebody looks for between a list, its requests and its address. */
export class TableInputManager {
  /** What the user changes, and nobody else. */
  readonly onChanges = new Subject<TableInputs>();
  readonly filterManager: FilterConfig;

  constructor(
    readonly entries: FilterEntry[] = [],
    hierarchyUnitLoader: HierarchyUnitLoader,
    serializer?: FilterSerializer | null,
    astNodeAdapter?: FilterAstNodeAdapter | null,
    /** Always holds, whatever the user asks for. */
    private readonly staticFilter?: AstNode,
  ) {
    this.filterManager = new FilterConfig(entries, hierarchyUnitLoader, serializer, astNodeAdapter);
  }

  /**
   * Empty inputs leave no key. A name filter "Tower" with the text "quay" gives name and q, but no
   * sort. The names q and sort are reserved: they would overwrite a filter of the same identifier.
   */
  serializeInputs({ q, sort, filters }: TableInputs): Record<string, string> {
    return {
      ...(filters && this.filterManager.serializeAll(filters)),
      ...(q && { q }),
      ...(sort && { sort: sort.toString() }),
    };
  }

  /** At once: what a filter names by its id has no name yet. */
  readInputs({ q, sort, ...params }: Record<string, string>): TableInputs {
    return toInputs(q, sort, this.filterManager.readAll(params));
  }

  async deserializeInputs({ q, sort, ...params }: Record<string, string>): Promise<TableInputs> {
    return toInputs(q, sort, await this.filterManager.deserializeAll(params));
  }

  createQuery({ q, sort, filters }: TableInputs = {}): Query {
    // The static filter is joined by And, so the user's filters can narrow it but not lift it.
    const node = mergeAstNodes(QueryOperators.And, this.filterManager.toAstNode(filters), this.staticFilter);
    const query = new Query().fromAst(node);
    // The star makes it a prefix search: "quay" is sent as "quay*". A text of blanks alone adds no
    // search.
    if (q?.trim()) query.q(`${q}*`);
    if (sort) query.sort(sort.name, sort.direction ?? SortDirections.Descending);
    return query;
  }
}

/**
 * A missing text or order leaves its key out instead of setting it to undefined, so spreading the
 * result over other inputs does not erase theirs. The filters are set in either case.
 */
const toInputs = (q: string | undefined, sort: string | undefined, filters: FilterValues): TableInputs => ({
  ...(q !== undefined && { q }),
  ...(sort !== undefined && { sort: Sort.fromString(sort) }),
  filters,
});
