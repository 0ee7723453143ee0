/*
 * Adapts the platform's client to the loader interface, turning "not found" into an empty answer
 * for single units and for children, while other errors reach the caller.
 */
import { Service, inject } from '@angular/core';
import { ErrorType, HierarchyClient, HierarchyUnitExtended, ensureKnError } from '@sdk';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';

/** Reads the units of the platform. */
@Service()
export class KnHierarchyUnitLoader implements HierarchyUnitLoader {
  private readonly client = inject(HierarchyClient);

  getUnit(id: string): Promise<HierarchyUnitExtended | undefined> {
    return this.client.getUnit(id).catch(unlessFound(undefined));
  }

  getUnits(ids: string[]): Promise<HierarchyUnitExtended[]> {
    return this.client.getUnits(ids);
  }

  async getChildren(
    parentId: string,
    query?: string,
    params?: Record<string, unknown>,
  ): Promise<HierarchyUnitExtended[]> {
    // The query isn't sent along: the children that come back are filtered here by label.
    const children = await this.client.getUnitChildren(parentId, { params }).catch(unlessFound([]));
    // Only a blank query is emptied. Any other keeps its outer spaces, which then have to match
    // too.
    const text = query?.trim() ? query.toLowerCase() : '';
    return children.filter(({ label }) => label.toLowerCase().includes(text));
  }

  search(params: Record<string, unknown>): Promise<HierarchyUnitExtended[]> {
    return this.client.search(params);
  }
}

const unlessFound =
  <T>(answer: T) =>
  (error: unknown): T => {
    // The error is normalised only to read its type; the caller gets the original object.
    if (ensureKnError(error).type === ErrorType.NotFound) return answer;
    throw error;
  };
