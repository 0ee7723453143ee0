import { computed, signal } from '@angular/core';
import { HierarchyUnitExtended, HierarchyUnitFormData } from '@sdk';
import { HierarchyFunctions } from '@library/foundation/hierarchy/hierarchy-functions';

type Units = readonly HierarchyUnitExtended[];

/** Offers the children of one unit. */
export interface HierarchyLevel {
  /** That of the unit. */
  id: string;
  label: string;
  disabled: boolean;
  selection: HierarchyUnitFormData | null;
}

/** The way from the root down to the chosen unit, and the levels at which one turns off it. */
export class HierarchyUnitInputController {
  private readonly way = signal<Units>([]);
  private readonly ceiling = signal<string | null>(null);
  /** How far the way is given. */
  private readonly start = computed(() => Math.max(0, this.depthOf(this.ceiling())));

  readonly inputs = computed<HierarchyLevel[]>(() => {
    const way = this.way();
    const withChildren = way.filter((unit, depth) => depth < way.length - 1 || hasChildren(unit));
    return withChildren.map(({ id, childrenLabel }, depth) => ({
      id,
      label: childrenLabel ?? '',
      disabled: depth < this.start(),
      selection: way[depth + 1] ? HierarchyFunctions.toFormData(way[depth + 1]) : null,
    }));
  });

  /** Puts each unit below its parent, in place of what stood there. */
  append(...units: Units): void {
    this.way.update((way) => units.reduce(appendTo, way));
  }

  /** Locks the way down to a unit. */
  disable(id: string | null): void {
    this.ceiling.set(id);
  }

  /** Whether a way that begins below the root leads on from where the choice begins. */
  isInReach(way: Units): boolean {
    const given = this.way().slice(1, this.start() + 1);
    return way.length > given.length && given.every(({ id }, depth) => way[depth].id === id);
  }

  /** Goes back to a level. */
  clearSelection(id: string): void {
    this.goBackTo(this.depthOf(id));
  }

  reset(): void {
    this.goBackTo(this.start());
  }

  getSelected(): HierarchyUnitFormData | null {
    const unit = this.way()
      .slice(this.start() + 1)
      .at(-1);
    return unit ? HierarchyFunctions.toFormData(unit) : null;
  }

  /** Whether the way ends where no level follows. */
  get leafSelected(): boolean {
    return !!this.getSelected() && !hasChildren(this.way().at(-1)!);
  }

  private depthOf(id: string | null): number {
    return this.way().findIndex((unit) => unit.id === id);
  }

  private goBackTo(depth: number): void {
    this.way.update((way) => way.slice(0, depth + 1));
  }
}

const hasChildren = ({ childCount }: HierarchyUnitExtended) => childCount !== 0;

function appendTo(way: Units, unit: HierarchyUnitExtended): Units {
  if (!unit.parentId) return [unit];
  const parent = way.findIndex(({ id }) => id === unit.parentId);
  // The user may not read every unit: what is missing is left out.
  return [...(parent < 0 ? way : way.slice(0, parent + 1)), unit];
}
