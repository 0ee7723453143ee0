import { inject } from '@angular/core';
import { Modal } from './modal';
import { ModalService } from './modal.service';

/** Of something that the user fills in: asks before it closes without what was entered. */
export abstract class EditorModal<Data = void, Result = void, Report = void> extends Modal<
  Data,
  Result,
  Report
> {
  private readonly modals = inject(ModalService);

  protected abstract readonly isChanged: boolean;

  /** Asked when the user presses Escape or beside the modal, or goes back. */
  guard(): boolean {
    void this.cancel();
    return true;
  }

  protected async cancel(): Promise<void> {
    if (!this.isChanged || (await this.modals.openLossConfirm())) this.runtime.close();
  }
}
