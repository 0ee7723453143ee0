import { inject, signal } from '@angular/core';
import {
  HierarchyUnitExtended,
  HierarchyUnitSelectionMode,
  isAbortError,
  isHierarchyUnitFormData,
} from '@sdk';
import { HierarchyFunctions } from '@library/foundation/hierarchy/hierarchy-functions';
import { LatestTask } from '@library/foundation/latest-task';
import { HierarchyPrefillController } from '@library/inputs/hierarchy/hierarchy-prefill-controller';
import { HierarchyUnitCache } from '@library/inputs/hierarchy/hierarchy-unit-cache';
import type { FieldNode } from '../field-node/field-node';
import { FormService } from '../form/form-service';

/** Finds the unit of a hierarchy that a computed value names. Of several, the choice begins where they meet. */
export class ComputedUnit {
  private readonly units = inject(HierarchyUnitCache);
  private readonly formService = inject(FormService);
  private readonly lookup = new LatestTask();

  readonly preselected = signal<HierarchyUnitExtended | null>(null);
  /** The user may choose only these, and what lies below them. */
  readonly limits = signal<HierarchyUnitExtended[]>([]);

  constructor(private readonly node: FieldNode) {}

  /** Actions wait for it: the value may be part of what they store. */
  async find(value: unknown, write: (unit: unknown) => void): Promise<void> {
    const { hierarchyConfig, bindTo, autofill } = this.node.original;
    const token = this.formService.registerInProgress();
    const prefill = new HierarchyPrefillController(this.units, hierarchyConfig?.ceiling);
    const isAnyTaken = hierarchyConfig?.selectionMode === HierarchyUnitSelectionMode.Any;
    try {
      const { units, ancestor } = await this.lookup.run(() => prefill.getUnitsAndCommonAncestor(value));
      this.preselected.set(ancestor);
      // All units lie in the root: it is no limit.
      if (bindTo && !autofill) this.limits.set(units.every(({ parentId }) => parentId) ? units : []);
      const isOne = units.length === 1 && (isAnyTaken || ancestor?.childCount === 0);
      if (ancestor && isOne && !this.keepsLimit()) write(HierarchyFunctions.toFormData(ancestor));
    } catch (error) {
      if (!isAbortError(error)) throw error;
    } finally {
      this.formService.deregisterInProgress(token);
    }
  }

  /** The user may have chosen more closely than the rule. */
  private keepsLimit(): boolean {
    const { content } = this.node;
    return (
      isHierarchyUnitFormData(content) &&
      this.limits().some((unit) => HierarchyFunctions.isDescendantOf(content, unit, false))
    );
  }
}
