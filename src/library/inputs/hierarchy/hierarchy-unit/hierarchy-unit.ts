/*
 * A form control for a single unit that does its choosing in a separate picker. Opening gathers
 * the current value and the selection rules into one data object for the inherited `openPicker`,
 * and the unit that comes back goes through the inherited `write`.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { HierarchyUnitFormData } from '@sdk';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { DataDisplayPipe } from '@library/display/pipes/data-display-pipe';
import { UnitReference } from '@library/foundation/hierarchy/hierarchy-functions';
import { Icon } from '@library/kit/icon/icon';
import { HierarchyInput } from '../hierarchy-input';

/** One unit of the hierarchy. */
@Component({
  selector: 'kn-hierarchy-unit',
  imports: [DataDisplayPipe, ErrorLine, Icon, TranslatePipe],
  templateUrl: './hierarchy-unit.html',
  styleUrl: '../../chosen-value.css',
  providers: [provideValueAccessor(() => HierarchyUnit)],
})
export class HierarchyUnit extends HierarchyInput<HierarchyUnitFormData> {
  /**
   * Stricter than `HierarchyUnitPickerData`, where an absent flag adds no leaf rule: unless a page
   * sets this to false, a unit with children is refused.
   */
  readonly selectLeafsOnly = input(true);
  readonly isRequired = input(true);
  /** The choice is one of these, or lies below one. */
  readonly matchOrDescendantsUnits = input<UnitReference[]>();
  /** A box with a button, or a field that opens the picker. */
  readonly template = input<'box' | 'input'>('box');

  protected open(): void {
    // The inputs are read at the moment of opening, so a later change doesn't alter this object.
    const data = {
      value: this.value,
      selectLeafsOnly: this.selectLeafsOnly(),
      isRequired: this.isRequired(),
      unselectableUnits: this.unselectableUnits(),
      matchOrDescendantsUnits: this.matchOrDescendantsUnits(),
    };
    void this.openPicker(data, (unit) => this.write(unit));
  }
}
