/*
 * Puts a button in a table that has `columnToggles` set, and opens the checkboxes of
 * `ColumnChoices` from it. The list box gets the columns as its options but draws them by the
 * `choices` template, so that changes go from the checkboxes to the table and not through a
 * selection here.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { Icon } from '@library/kit/icon/icon';
import { ListBoxTrigger } from '@library/kit/list-box/list-box-trigger';
import { TableRef } from '../table-ref';
import { ColumnChoices } from './column-choices';

/** Lets the user choose the columns. */
@Component({
  selector: 'kn-table-column-toggles',
  imports: [ColumnChoices, Icon, ListBoxTrigger, TranslatePipe],
  template: `
    @if (table.config().columnToggles) {
      <button
        type="button"
        class="kn-action small"
        listBox
        [title]="keys.TableActionToggleVisibleColumn | translate"
        [options]="table.columns()"
        [template]="choices"
      >
        <kn-icon name="view" />
      </button>
    }
    <ng-template #choices><kn-column-choices [table]="table" /></ng-template>
  `,
})
export class ColumnToggles {
  /**
   * Injected without a fallback, so this component works only below a provider of `TableRef`.
   */
  protected readonly table = inject(TableRef);
  protected readonly keys = CommonTK;
}
