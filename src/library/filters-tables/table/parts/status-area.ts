/*
 * Shows the state of loading from the table it stands in, and connects the table's error and its
 * `retry` to `askAgain`.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { askAgain } from '@library/foundation/device/ask-again';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { Icon } from '@library/kit/icon/icon';
import { Spinner } from '@library/kit/spinner/spinner';
import { TableRef } from '../table-ref';

/** Tells below the rows whether more come, and why there are none. */
@Component({
  selector: 'kn-table-status',
  imports: [Icon, Spinner, TranslatePipe],
  templateUrl: './status-area.html',
  styleUrl: './status-area.css',
})
export class StatusArea {
  protected readonly table = inject(TableRef);
  protected readonly keys = CommonTK;

  constructor() {
    // Both are passed as functions: the error is read when `askAgain` calls for it, where a plain
    // value would stay as it was on creation.
    askAgain(
      () => this.table.status.error,
      () => this.table.retry(),
    );
  }
}
