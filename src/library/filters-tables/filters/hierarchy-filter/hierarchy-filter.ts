/*
 * Shows the selector while the filter is edited and a row of chips otherwise, both from the one
 * value held by the base class. The row receives the whole filter, so it can read the chips
 * computed here.
 */
import { Component, computed } from '@angular/core';
import { HierarchyUnitFormData } from '@sdk';
import { HierarchyFunctions } from '@library/foundation/hierarchy/hierarchy-functions';
import { HierarchyUnitSelector } from '@library/inputs/hierarchy/hierarchy-unit-selector/hierarchy-unit-selector';
import { ChipRow } from '../chip-row/chip-row';
import { FilterChip, FilterComponent } from '../filter-component';

/** Filters by a unit of the hierarchy and all below it. */
@Component({
  selector: 'kn-filter-hierarchy',
  imports: [ChipRow, HierarchyUnitSelector],
  template: `
    @if (isEdited()) {
      <kn-hierarchy-unit-selector
        [label]="label()"
        [showSearch]="false"
        [ceiling]="entry()?.hierarchyConfig?.ceiling"
        [value]="value()"
        (valueChange)="value.set($event)"
      />
    } @else {
      <kn-filter-chip-row [filter]="this" />
    }
  `,
})
export class HierarchyFilter extends FilterComponent<HierarchyUnitFormData> {
  /**
   * Without a unit there is no chip. Otherwise there is exactly one, for the whole path: under the
   * label x, Port and Yard read "x: Port / Yard", or "x: Yard" in the leaf format.
   */
  readonly chips = computed((): FilterChip<HierarchyUnitFormData>[] => {
    const unit = this.value();
    if (!unit) return [];
    return [
      { text: `${this.label()}: ${HierarchyFunctions.pathToDisplay(unit.path, this.entry()?.format)}` },
    ];
  });
}
