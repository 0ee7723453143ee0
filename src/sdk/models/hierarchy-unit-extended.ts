import { HierarchyPath } from '../values/hierarchy';

/** A unit of the tenant's hierarchy; the root answers to the identifier "root". */
export interface HierarchyUnitExtended {
  id: string;
  label: string;
  /** Absent on the root. */
  parentId?: string;
  /** From the first level below the root down to the unit itself; empty on the root. */
  path: HierarchyPath;
  childCount: number;
  /** What the level below is called. */
  childrenLabel?: string;
}
