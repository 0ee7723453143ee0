/*
 * Describes units of a hierarchy and the paths that lead to them, with guards that build on each
 * other: a unit needs a valid path, and a path needs valid steps.
 */
import {
  hasLengthAtLeast,
  hasLengthExact,
  isArrayOfType,
  isDictionary,
  isString,
  isStringNotEmpty,
} from '../guards';

export interface HierarchyStep {
  id: string;
  label: string;
}

/** Never empty; from the first level below the root down. */
export type HierarchyPath = HierarchyStep[];
export type HierarchyPaths = HierarchyPath[];

export interface HierarchyUnitFormData {
  id: string;
  label: string;
  /** Ends with the unit itself. */
  path: HierarchyPath;
}

export function isHierarchyStep(value: unknown): value is HierarchyStep {
  // Exactly two keys: a step with anything more is refused, and with it the path or unit that
  // holds it.
  return (
    isDictionary(value) &&
    hasLengthExact(Object.keys(value), 2) &&
    isStringNotEmpty(value['id']) &&
    isString(value['label'])
  );
}

export function isHierarchyPath(value: unknown): value is HierarchyPath {
  // The length is checked separately, since an empty list has no wrong element.
  return isArrayOfType(value, isHierarchyStep) && hasLengthAtLeast(value, 1);
}

export function isHierarchyUnitsPath(value: unknown): value is HierarchyPaths {
  // Neither the list nor a path in it may be empty: both [] and [[]] fail.
  return isArrayOfType(value, isHierarchyPath) && hasLengthAtLeast(value, 1);
}

export function isHierarchyUnitFormData(value: unknown): value is HierarchyUnitFormData {
  return (
    isDictionary(value) &&
    isStringNotEmpty(value['id']) &&
    isString(value['label']) &&
    isHierarchyPath(value['path'])
  );
}
