import { inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import {
  KnError,
  HierarchyUnitExtended,
  HierarchyUnitFormData,
  HierarchyUnitSelectionMode,
  ensureKnError,
  isAbortError,
  isHierarchyUnitFormData,
  withPatience,
} from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { HierarchyFunctions } from '@library/foundation/hierarchy/hierarchy-functions';
import { LatestTask } from '@library/foundation/latest-task';
import {
  HierarchyPrefillController,
  UnitsAndCommonAncestor,
} from '@library/inputs/hierarchy/hierarchy-prefill-controller';
import { HierarchyUnitCache } from '@library/inputs/hierarchy/hierarchy-unit-cache';
import type { FieldNode } from '../field-node/field-node';
import { FormService } from '../form/form-service';
import { actionPatience } from './action-patience';
import { FieldWarning } from './field-warning';
import { SettlingQueue } from './settling-queue';

type Write = (unit: HierarchyUnitFormData | null) => void;

/** Finds the unit of a hierarchy that a computed value names. Of several, the choice begins where they meet. */
export class ComputedUnit {
  private readonly units = inject(HierarchyUnitCache);
  private readonly formService = inject(FormService);
  private readonly translate = inject(TranslateService);
  private readonly queue = inject(SettlingQueue);
  private readonly lookup = new LatestTask();

  readonly preselected = signal<HierarchyUnitExtended | null>(null);
  /** The user may choose only these, and what lies below them. */
  readonly limits = signal<HierarchyUnitExtended[]>([]);
  /** Looks again for what could not be looked up. */
  retry?: () => void;

  constructor(
    private readonly node: FieldNode,
    private readonly warning?: FieldWarning,
  ) {}

  /**
   * Actions wait for it: the value may be part of what they store. A unit belongs to the value that named it: when
   * another takes its place and can't be found, the field is empty.
   */
  find(value: unknown, take: Write): Promise<void> {
    return this.formService.hold(this.lookUp(value, take));
  }

  /** Whether the field holds the unit that the value names. */
  isNamedBy(value: unknown): boolean {
    const [named, held] = [value, this.node.answer.content].map(HierarchyFunctions.toHierarchyUnitsIds);
    return `${named}` === `${held}`;
  }

  private async lookUp(value: unknown, take: Write): Promise<void> {
    const resume = this.queue.later();
    const write: Write = (unit) => resume(() => take(unit));
    const prefill = new HierarchyPrefillController(this.units, this.node.original.hierarchyConfig?.ceiling);
    this.retry = undefined;
    try {
      const found = await this.lookup.run(() =>
        withPatience(() => prefill.getUnitsAndCommonAncestor(value), { patience: actionPatience }),
      );
      this.warning?.destroy();
      this.take(found, write);
    } catch (error) {
      if (isAbortError(error)) return;
      this.retry = () => void this.find(value, take);
      write(null);
      if (this.node.answer.content != null) return;
      const message = this.translate.instant(CommonTK.HierarchySelectorLoadErrorMessage);
      this.warning?.create(new KnError(message, ensureKnError(error).type));
    }
  }

  private take({ units, ancestor }: UnitsAndCommonAncestor, write: Write): void {
    const { hierarchyConfig, bindTo, autofill } = this.node.original;
    const isAnyTaken = hierarchyConfig?.selectionMode === HierarchyUnitSelectionMode.Any;
    // All units lie in the root: it is no limit.
    const limits = units.every(({ parentId }) => parentId) ? units : [];
    this.preselected.set(ancestor);
    if (bindTo && !autofill) this.limits.set(limits);
    if (units.length && this.fits(limits)) return;
    const isOne = units.length === 1 && (isAnyTaken || ancestor?.childCount === 0);
    write(ancestor && isOne ? HierarchyFunctions.toFormData(ancestor) : null);
  }

  /** The user may have chosen more closely than the rule. */
  private fits(limits: HierarchyUnitExtended[]): boolean {
    const { content } = this.node.answer;
    if (!isHierarchyUnitFormData(content)) return false;
    return !limits.length || limits.some((unit) => HierarchyFunctions.isDescendantOf(content, unit, false));
  }
}
