/*
 * Draws one checkbox per column and hands each change straight to the table, which holds the
 * state: nothing is kept here or saved on closing. The boxes follow `columns()`, so a reset or a
 * change made elsewhere shows up as well.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { Icon } from '@library/kit/icon/icon';
import { TableRef } from '../table-ref';

/** The columns of a table, to be shown or hidden. */
@Component({
  selector: 'kn-column-choices',
  imports: [Icon, TranslatePipe],
  template: `
    <div class="kn-list kn-scrolls small">
      <button type="button" (click)="table().resetPreferences()">
        <kn-icon class="small" name="refreshApp" />
        {{ keys.TableActionResetToDefault | translate }}
      </button>
      @for (column of table().columns(); track column.name) {
        <label>
          <input
            type="checkbox"
            tabindex="0"
            [checked]="!column.hidden"
            [disabled]="column === only()"
            (change)="toggle(column.name, $any($event.target).checked)"
          />
          {{ column.label }}
        </label>
      }
    </div>
  `,
  styleUrl: './column-choices.css',
})
export class ColumnChoices {
  readonly table = input.required<TableRef>();
  protected readonly keys = CommonTK;
  /** Without it the table would show empty lines. */
  protected readonly only = computed(() => {
    // With two visible columns `others` has one entry and no box is locked; with one it is empty,
    // and that column is returned.
    const [first, ...others] = this.table()
      .columns()
      .filter(({ hidden }) => !hidden);
    // The template compares by identity, so this has to be the very object from `columns()`, not a
    // copy.
    return others.length ? undefined : first;
  });

  protected toggle(name: string, visible: boolean): void {
    this.table().updateVisibleColumns([{ name, visible }]);
  }
}
