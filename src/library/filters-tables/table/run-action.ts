/*
 * Has to be called where `inject` works, as it fetches its services at once; the function it
 * returns can then run at any later time.
 */
import { inject } from '@angular/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { ToastService } from '@library/kit/toast/toast.service';
import { TableAction, TableActionMultiplicity, TableRowContext } from './table-config';

/** Runs an action for some rows, and says so when it fails. */
export function runAction(): (action: TableAction, rows: TableRowContext[]) => Promise<void> {
  const toasts = inject(ToastService);
  const text = injectText();
  return async ({ action, multiplicity }, rows) => {
    try {
      // Awaited inside the try, so a rejected promise is caught like a direct throw. Without a
      // function nothing happens.
      await action?.(multiplicity === TableActionMultiplicity.Single ? rows[0] : rows);
    } catch (error) {
      console.error('Table: an action has failed', error);
      toasts.error(text(CommonTK.FeedbackFail));
    }
  };
}
