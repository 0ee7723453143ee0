/*
 * Collects units in a form control by opening the shared picker once for each. A chosen unit is
 * appended to the list, and removing one writes a shorter list without the picker.
 */
import { Component, booleanAttribute, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { HierarchyUnitFormData } from '@sdk';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { DataDisplayPipe } from '@library/display/pipes/data-display-pipe';
import { Icon } from '@library/kit/icon/icon';
import { HierarchyInput } from '../hierarchy-input';

/** Several units of the hierarchy, each a chip before the field that opens the picker. */
@Component({
  selector: 'kn-hierarchy-multi-select',
  imports: [DataDisplayPipe, ErrorLine, Icon, TranslatePipe],
  templateUrl: './hierarchy-multi-select.html',
  styleUrl: '../../chips/chips.css',
  providers: [provideValueAccessor(() => HierarchyMultiSelect)],
})
export class HierarchyMultiSelect extends HierarchyInput<HierarchyUnitFormData[]> {
  readonly selectLeafsOnly = input(true);
  readonly allowDuplicates = input(false, { transform: booleanAttribute });

  protected open(): void {
    // Units already chosen are barred in the picker, unless duplicates are allowed.
    const chosen = this.allowDuplicates() ? [] : (this.value ?? []);
    const data = {
      selectLeafsOnly: this.selectLeafsOnly(),
      unselectableUnits: [...chosen, ...(this.unselectableUnits() ?? [])],
    };
    void this.openPicker(data, (unit) => {
      // The value is read when the unit arrives, not when the picker opens, so the unit joins the
      // list as it is then. A cleared choice adds nothing.
      if (unit) this.write([...(this.value ?? []), unit]);
    });
  }

  protected remove({ id }: HierarchyUnitFormData): void {
    this.control.markAsDirty();
    // Removing the only unit leaves an empty list, while a missing value stays undefined.
    this.control.setValue(this.value?.filter((entry) => entry.id !== id));
  }
}
