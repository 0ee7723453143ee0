/*
 * Keeps a list of units as the value of a form control and lets each be changed or removed on its
 * own. Both adding and changing go through edit, which opens the shared picker and writes a new
 * list once a unit comes back. The lists are copied, never changed in place.
 */
import { Component, booleanAttribute, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { HierarchyUnitFormData } from '@sdk';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { DataDisplayPipe } from '@library/display/pipes/data-display-pipe';
import { Icon } from '@library/kit/icon/icon';
import { HierarchyInput } from '../hierarchy-input';

/** Several units of the hierarchy, each on a row of its own. */
@Component({
  selector: 'kn-hierarchy-list',
  imports: [DataDisplayPipe, Icon, TranslatePipe],
  templateUrl: './hierarchy-list.html',
  styleUrl: './hierarchy-list.css',
  host: { role: 'group', '[attr.aria-labelledby]': 'label() ? fieldId : null' },
  providers: [provideValueAccessor(() => HierarchyList)],
})
export class HierarchyList extends HierarchyInput<HierarchyUnitFormData[]> {
  readonly selectLeafsOnly = input(false);
  readonly allowDuplicates = input(false, { transform: booleanAttribute });

  protected readonly actions = [
    { icon: 'edit', title: this.keys.ActionEdit, run: (entry: HierarchyUnitFormData) => this.edit(entry) },
    {
      icon: 'delete',
      title: this.keys.ActionRemove,
      run: (entry: HierarchyUnitFormData) => this.remove(entry),
    },
  ];

  /** Without an entry the unit is a new one. */
  protected edit(entry?: HierarchyUnitFormData): void {
    const entries = this.value ?? [];
    // The entry being edited stays selectable, while the others are barred unless duplicates are
    // allowed.
    const others = this.allowDuplicates() ? [] : entries.filter(({ id }) => id !== entry?.id);
    const data = {
      value: entry ?? null,
      selectLeafsOnly: this.selectLeafsOnly(),
      unselectableUnits: [...(this.unselectableUnits() ?? []), ...others],
    };
    void this.openPicker(data, (unit) => {
      // A new unit is spliced in at the end, where there is nothing to replace. Changing the
      // second of three entries replaces index 1. A cleared choice leaves the list alone.
      if (unit) this.write(entries.toSpliced(entry ? entries.indexOf(entry) : entries.length, 1, unit));
    });
  }

  private remove(entry: HierarchyUnitFormData): void {
    const entries = this.value ?? [];
    // Without the check, an index of -1 would take out the last entry.
    if (entries.includes(entry)) this.write(entries.toSpliced(entries.indexOf(entry), 1));
  }
}
