/*
 * Shows the same checkboxes as the button in a table's heading, but in a modal. The table comes in
 * as the modal's `data`, because a modal needn't stand below the table's injector. Each change
 * reaches the table at once, so closing has nothing to save.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { CloseButton } from '@library/kit/modal/close-button/close-button';
import { Modal } from '@library/kit/modal/modal';
import type { TableRef } from '../table-ref';
import { ColumnChoices } from './column-choices';

/** The choice of columns where the table has no heading to open it from. */
@Component({
  selector: 'kn-columns-modal',
  imports: [CloseButton, ColumnChoices, TranslatePipe],
  template: `
    <header class="kn-app-bar">
      <kn-close-button />
      <h2>{{ keys.TableActionToggleVisibleColumn | translate }}</h2>
    </header>
    <kn-column-choices [table]="data" />
  `,
  host: { class: 'kn-form-card' },
})
export class ColumnsModal extends Modal<TableRef> {
  protected readonly keys = CommonTK;
}
