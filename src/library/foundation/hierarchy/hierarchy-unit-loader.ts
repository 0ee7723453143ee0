import { InjectionToken } from '@angular/core';
import type { HierarchyUnitExtended } from '@sdk';

export interface HierarchyUnitLoader {
  /** Gives nothing for a unit that does not exist. */
  getUnit(id: string): Promise<HierarchyUnitExtended | null | undefined>;
  getUnits(ids: string[]): Promise<HierarchyUnitExtended[]>;
  /** The children whose label holds the query, whatever its case. */
  getChildren(
    parentId: string,
    query?: string,
    params?: Record<string, unknown>,
  ): Promise<HierarchyUnitExtended[]>;
  /** `q` holds the typed text, `ceiling` the id of the unit to search. */
  search(params: Record<string, unknown>): Promise<HierarchyUnitExtended[]>;
}

export const HierarchyUnitLoader = new InjectionToken<HierarchyUnitLoader>('HierarchyUnitLoader');
