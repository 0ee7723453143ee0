import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { SelectMaster } from './select-master';

/** Ticks one record, or all of them where it has none. */
@Component({
  selector: 'kn-select-cell',
  imports: [TranslatePipe],
  template: `
    <label>
      <input
        type="checkbox"
        tabindex="0"
        [attr.aria-label]="((keys.ActionSelect | translate) + ' ' + label()).trim()"
        [checked]="isSelected()"
        [indeterminate]="!item() && !isSelected() && master.selected().length > 0"
        [disabled]="!isSelected() && !isThereMore()"
        (change)="toggle($any($event.target).checked)"
      />
    </label>
  `,
  styleUrl: './select-cell.css',
})
export class SelectCell<Item> {
  readonly item = input<Item>();
  /** What the record is called, for readers of the screen. */
  readonly label = input('');

  protected readonly master = inject<SelectMaster<Item>>(SelectMaster);
  protected readonly keys = SharedTermsTK;
  protected readonly isSelected = computed(() => {
    const item = this.item();
    return item ? this.master.isSelected(item) : this.master.allSelected();
  });
  /** A tick for records that are still to come would stay without any. */
  protected readonly isThereMore = computed(() =>
    this.item() ? this.master.canSelect() : this.master.records().length > 0,
  );

  protected toggle(isTicked: boolean): void {
    const item = this.item();
    if (item) this.master.toggle(item);
    else if (isTicked) this.master.selectAll();
    else this.master.deselectAll();
  }
}
