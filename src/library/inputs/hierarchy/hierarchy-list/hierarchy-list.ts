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
    { icon: 'edit', title: this.keys.ActionEdit, run: (index: number) => this.edit(index) },
    { icon: 'delete', title: this.keys.ActionRemove, run: (index: number) => this.remove(index) },
  ];

  /** Without an index the unit is a new one. */
  protected edit(index?: number): void {
    const entries = this.value ?? [];
    const entry = index === undefined ? null : entries[index];
    const others = this.allowDuplicates() ? [] : entries.filter(({ id }) => id !== entry?.id);
    const data = {
      value: entry,
      selectLeafsOnly: this.selectLeafsOnly(),
      unselectableUnits: [...(this.unselectableUnits() ?? []), ...others],
    };
    void this.openPicker(data, (unit) => {
      if (unit) this.write(entries.toSpliced(index ?? entries.length, 1, unit));
    });
  }

  private remove(index: number): void {
    this.write(this.value?.toSpliced(index, 1));
  }
}
