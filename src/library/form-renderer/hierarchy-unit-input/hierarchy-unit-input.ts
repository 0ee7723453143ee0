/*
 * Connects a form field with the picker for hierarchy units. The field's definition supplies
 * label, ceiling and selection mode, while the unit computed by the form's rules supplies the
 * preselection and the limits. The cache of units is provided here, so each input has its own.
 */
import { Component, computed, inject } from '@angular/core';
import { HierarchyUnitSelectionMode } from '@sdk';
import { FormFieldService } from '@library/form-engine/behaviours/form-field-service';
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
      [preselected]="computedUnit?.preselected() ?? null"
      [matchOrDescendantsUnits]="computedUnit?.limits() ?? []"
    >
      <kn-label-notes [field]="this" />
    </kn-hierarchy-unit>
  `,
  providers: [HierarchyUnitCache],
})
export class HierarchyUnitInput extends FieldInput {
  /**
   * May be missing when no rules apply, so the template falls back to no preselection and an empty
   * list of limits.
   */
  protected readonly computedUnit = inject(FormFieldService).unit;
  /**
   * Anything but Any, including a field without a configuration, restricts the choice to the
   * lowest units.
   */
  protected readonly selectLeafsOnly = computed(
    () => this.field.hierarchyConfig?.selectionMode !== HierarchyUnitSelectionMode.Any,
  );
}
