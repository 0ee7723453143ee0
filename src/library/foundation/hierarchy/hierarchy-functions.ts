/*
 * Works on units of a hierarchy, each of which carries the path that leads from the top down to
 * it. References to units come as bare ids or as objects, and `getId` brings both to one text
 * before they are compared. The two validators share `unitValidator`, which settles empty and
 * malformed values and leaves them only the question of which units to accept.
 */
import type { ValidatorFn } from '@angular/forms';
import type { HierarchyPath, HierarchyUnitFormData } from '@sdk';
import { isDictionary, isHierarchyPath, isHierarchyUnitsPath, isString, isStringNotEmpty } from '@sdk';
import { ValidatorFunctions } from '../validators/validator-functions';

type HierarchyUnit = Pick<HierarchyUnitFormData, 'id' | 'path'>;
/** A unit, or its id. */
export type UnitReference = string | number | { id: string | number } | null | undefined;

export const HierarchyFunctions = Object.freeze({
  getId,
  getCeilingId,
  toFormData,
  isDescendantOf,
  pathToDisplay,
  toHierarchyUnitsIds,
  getUnselectableUnitsValidator,
  getDescendantsValidator,
});

function getId(unit: UnitReference): string | null {
  // Numbers become text, so 7 and '7' name the same unit, and 0 is a valid id. An empty text gives
  // null.
  const id = isDictionary(unit) ? unit['id'] : unit;
  return isStringNotEmpty(id) || typeof id === 'number' ? String(id) : null;
}

/** Of the unit below which one chooses: nothing for the root, which holds them all. */
function getCeilingId(ceiling: UnitReference): string | null {
  const id = getId(ceiling);
  return id === 'root' ? null : id;
}

/** A unit as it is stored. */
function toFormData({ id, label, path }: HierarchyUnitFormData): HierarchyUnitFormData {
  return { id, label, path };
}

function isDescendantOf(unit: HierarchyUnit, ancestor: UnitReference, excludeSelf = true): boolean {
  const ancestorId = getId(ancestor);
  // This has to come before the search of the path: the path may end with the unit itself, which
  // would then count as its own ancestor.
  if (getId(unit) === ancestorId) return !excludeSelf;
  return unit.path.some((step) => step.id === ancestorId);
}

function pathToDisplay(path: HierarchyPath, mode?: string): string {
  const labels = path.map((step) => step.label);
  // An empty path has no last label and gives ''.
  return mode === 'leaf' ? (labels.at(-1) ?? '') : labels.join(' / ');
}

/** The ids of the units in any shape in which hierarchy values are stored. */
function toHierarchyUnitsIds(value: unknown): string[] | null {
  // The outer array is always read as a list of items. Thus [Europe, Italy] gives both ids, while
  // a path nested in a list, [[Europe, Italy]], gives only its leaf, Italy.
  const items: unknown[] = Array.isArray(value) ? value : [value];
  const ids = items
    .flatMap(toIds)
    .map((id) => id.trim())
    .filter(isStringNotEmpty);
  // Null stands for no units at all, so callers never get an empty array. Duplicate ids are kept.
  return ids.length ? ids : null;
}

function toIds(item: unknown): string[] {
  if (isString(item)) return [item];
  if (isDictionary(item)) return isString(item['id']) ? [item['id']] : [];
  if (isHierarchyPath(item)) return item.slice(-1).map((step) => step.id);
  // A list of paths is taken apart path by path, each giving its leaf; anything unknown, such as a
  // number, gives nothing.
  return isHierarchyUnitsPath(item) ? item.flatMap(toIds) : [];
}

function getUnselectableUnitsValidator(units: UnitReference[], message: string): ValidatorFn {
  return unitValidator(units, message, (unit) => !units.some((other) => getId(other) === unit.id));
}

function getDescendantsValidator(units: UnitReference[], includeSelf: boolean, message: string): ValidatorFn {
  // One of the units is enough. The flag is turned round because `isDescendantOf` asks whether to
  // leave the unit itself out.
  return unitValidator(units, message, (unit) =>
    units.some((other) => isDescendantOf(unit, other, !includeSelf)),
  );
}

function unitValidator(units: UnitReference[], message: string, accepts: (unit: HierarchyUnit) => boolean) {
  return ValidatorFunctions.custom((value) => {
    // An empty value is left to other validators, and without units there is nothing to check
    // against.
    if (!units.length || ValidatorFunctions.isEmpty(value)) return true;
    // Whatever else is not an object fails before `accepts` could read its `id` or `path`.
    return isDictionary(value) && accepts(value as unknown as HierarchyUnit);
  }, message);
}
