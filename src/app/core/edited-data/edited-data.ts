import { DestroyRef, inject } from '@angular/core';
import { isBoolean } from '@sdk';
import { EditedDataService } from './edited-data-service';

/** The base of a screen whose unsaved changes hold back whoever would leave it, sign out or reload. */
export abstract class EditedData {
  protected readonly editedData = inject(EditedDataService);

  constructor() {
    inject(DestroyRef).onDestroy(() => (this.edited = false));
  }

  get edited(): boolean {
    return this.editedData.getEditedStatus(this);
  }
  set edited(edited: boolean) {
    // Forms hand over values of any kind.
    if (!isBoolean(edited)) throw new Error('EditedData Property must be Boolean');
    this.editedData.setEditedStatus(this, edited);
  }
}
