import { Component, computed, inject, signal } from '@angular/core';
import {
  HierarchyUnitExtended,
  HierarchyUnitSelectionMode,
  isAbortError,
  isHierarchyUnitFormData,
} from '@sdk';
import { HierarchyFunctions } from '@library/foundation/hierarchy/hierarchy-functions';
import { LatestTask } from '@library/foundation/latest-task';
import { FormService } from '@library/form-engine/form/form-service';
import { HierarchyPrefillController } from '@library/inputs/hierarchy/hierarchy-prefill-controller';
import { HierarchyUnitCache } from '@library/inputs/hierarchy/hierarchy-unit-cache';
import { HierarchyUnit } from '@library/inputs/hierarchy/hierarchy-unit/hierarchy-unit';
import { FieldInput, FieldInputConnection } from '../field-input';
import { LabelNotes } from '../label-notes';

/** One unit of the hierarchy. Where the form's rules name several, or one to look in, the choice begins there. */
@Component({
  selector: 'kn-hierarchy-unit-input',
  imports: [FieldInputConnection, HierarchyUnit, LabelNotes],
  template: `
    <kn-hierarchy-unit
      [knFieldInput]="this"
      [label]="field.label"
      [placeholder]="field.placeholder"
      [ceiling]="field.hierarchyConfig?.ceiling"
      [selectLeafsOnly]="selectLeafsOnly()"
      [isRequired]="field.isRequired"
      [preselected]="preselectedUnit()"
      [matchOrDescendantsUnits]="matchOrDescendantsUnits()"
    >
      <kn-label-notes [field]="this" />
    </kn-hierarchy-unit>
  `,
  providers: [HierarchyUnitCache],
})
export class HierarchyUnitInput extends FieldInput {
  private readonly units = inject(HierarchyUnitCache);
  private readonly formService = inject(FormService);
  private readonly lookup = new LatestTask();

  protected readonly selectLeafsOnly = computed(
    () => this.field.hierarchyConfig?.selectionMode !== HierarchyUnitSelectionMode.Any,
  );
  protected readonly preselectedUnit = signal<HierarchyUnitExtended | null>(null);
  protected readonly matchOrDescendantsUnits = signal<HierarchyUnitExtended[]>([]);

  /** Actions wait for it: the value may be part of what they store. */
  async takeComputed(value: unknown, write: (value: unknown) => void): Promise<void> {
    const token = this.formService.registerInProgress();
    const prefill = new HierarchyPrefillController(this.units, this.field.hierarchyConfig?.ceiling);
    try {
      const { units, ancestor } = await this.lookup.run(() => prefill.getUnitsAndCommonAncestor(value));
      this.preselectedUnit.set(ancestor);
      if (this.field.bindTo && !this.field.autofill) this.limitTo(units);
      const isOne = units.length === 1 && (!this.selectLeafsOnly() || ancestor?.childCount === 0);
      if (ancestor && isOne && !this.keepsLimit()) write(HierarchyFunctions.toFormData(ancestor));
    } catch (error) {
      if (!isAbortError(error)) throw error;
    } finally {
      this.formService.deregisterInProgress(token);
    }
  }

  /** All units lie in the root: it is no limit. */
  private limitTo(units: HierarchyUnitExtended[]): void {
    this.matchOrDescendantsUnits.set(units.every(({ parentId }) => parentId) ? units : []);
  }

  /** The user may have chosen more closely than the rule. */
  private keepsLimit(): boolean {
    const { content } = this;
    return (
      isHierarchyUnitFormData(content) &&
      this.matchOrDescendantsUnits().some((unit) => HierarchyFunctions.isDescendantOf(content, unit, false))
    );
  }
}
