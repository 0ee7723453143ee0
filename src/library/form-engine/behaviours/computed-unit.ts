import { inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import {
  KnError,
  HierarchyUnitExtended,
  HierarchyUnitSelectionMode,
  ensureKnError,
  isAbortError,
  isHierarchyUnitFormData,
  patience,
  withPatience,
} from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { HierarchyFunctions } from '@library/foundation/hierarchy/hierarchy-functions';
import { LatestTask } from '@library/foundation/latest-task';
import { PatternUtil } from '@library/foundation/records/pattern-util';
import {
  HierarchyPrefillController,
  UnitsAndCommonAncestor,
} from '@library/inputs/hierarchy/hierarchy-prefill-controller';
import { HierarchyUnitCache } from '@library/inputs/hierarchy/hierarchy-unit-cache';
import type { FieldNode } from '../field-node/field-node';
import { FieldWarning } from './field-warning';

const patternUtil = new PatternUtil();

/** Finds the unit of a hierarchy that a computed value names. Of several, the choice begins where they meet. */
export class ComputedUnit {
  private readonly units = inject(HierarchyUnitCache);
  private readonly translate = inject(TranslateService);
  private readonly lookup = new LatestTask();

  readonly preselected = signal<HierarchyUnitExtended | null>(null);
  /** The user may choose only these, and what lies below them. */
  readonly limits = signal<HierarchyUnitExtended[]>([]);

  constructor(
    private readonly node: FieldNode,
    private readonly warning?: FieldWarning,
  ) {}

  /** Null for none or several; nothing while it can't be looked up. */
  async find(value: unknown): Promise<unknown> {
    const prefill = new HierarchyPrefillController(this.units, this.node.original.hierarchyConfig?.ceiling);
    try {
      const found = await this.lookup.run(() =>
        withPatience(() => prefill.getUnitsAndCommonAncestor(value), { patience: patience.blocking }),
      );
      this.warning?.destroy('rule');
      return this.choose(found);
    } catch (error) {
      if (isAbortError(error)) throw error;
      const message = this.translate.instant(CommonTK.HierarchySelectorLoadErrorMessage);
      const failure = new KnError(message, ensureKnError(error).type);
      const { content, origin } = this.node.answer;
      // What was found for the same value before stays.
      if (content == null || !patternUtil.isEqual(origin?.source, value))
        this.warning?.create(failure, 'rule');
      return undefined;
    }
  }

  /** Whether the field holds the unit that the value names. */
  isNamedBy(value: unknown): boolean {
    const [named, held] = [value, this.node.answer.content].map(HierarchyFunctions.toHierarchyUnitsIds);
    return `${named}` === `${held}`;
  }

  private choose({ units, ancestor }: UnitsAndCommonAncestor): unknown {
    const { answer, original } = this.node;
    const { hierarchyConfig, bindTo, autofill } = original;
    const isAnyTaken = hierarchyConfig?.selectionMode === HierarchyUnitSelectionMode.Any;
    // All units lie in the root: it is no limit.
    const limits = units.every(({ parentId }) => parentId) ? units : [];
    this.preselected.set(ancestor);
    if (bindTo && !autofill) this.limits.set(limits);
    if (units.length && this.fits(limits)) return answer.content;
    const isOne = units.length === 1 && (isAnyTaken || ancestor?.childCount === 0);
    return ancestor && isOne ? HierarchyFunctions.toFormData(ancestor) : null;
  }

  /** The user may have chosen more closely than the rule. */
  private fits(limits: HierarchyUnitExtended[]): boolean {
    const { content, origin } = this.node.answer;
    if (!isHierarchyUnitFormData(content) || origin?.giver === 'rule') return false;
    return !limits.length || limits.some((unit) => HierarchyFunctions.isDescendantOf(content, unit, false));
  }
}
