import type { Sort } from '@library/foundation/sort';
import type { FilterValues } from '../filters/filter-entry';

/** What somebody looks for in a list, and in which order. */
export interface TableInputs {
  q?: string | null;
  sort?: Sort | null;
  filters?: FilterValues;
}
