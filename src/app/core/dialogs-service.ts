/*
 * Puts translated questions to the user through `ModalService` and reduces each answer to a
 * boolean. Questions about unsaved changes end in `confirmLoss`, to which
 * `confirmLeaveWithoutSaving` adds labels of its own, while deletion and retry share `confirm`.
 * Nothing is saved, deleted or retried here: the caller acts on the answer.
 */
import { Service, inject } from '@angular/core';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ConfirmModalData } from '@library/kit/modal/confirm-modal/confirm-modal';
import { ModalOptions } from '@library/kit/modal/modal-config';
import { ModalService } from '@library/kit/modal/modal.service';
import { ShellTK } from './dictionaries/shell';
import { EditedDataService } from './edited-data/edited-data-service';

/** Questions that several screens ask alike. */
@Service()
export class DialogsService {
  private readonly modals = inject(ModalService);
  private readonly text = injectText();
  private readonly editedData = inject(EditedDataService);
  /**
   * Set only while the question about leaving is open.
   */
  private leaving?: Promise<boolean>;

  /** Whoever asks while the question is open gets the same answer: the back button may be pressed twice. */
  confirmLeaveWithoutSaving(leave: string = ShellTK.LeaveLabel): Promise<boolean> {
    // A second caller's `leave` label is ignored while the first question is open. `finally`
    // clears the field after an answer and after a failure alike; otherwise the first outcome
    // would hold for every later attempt.
    this.leaving ??= this.confirmLoss({
      confirmLabel: this.text(leave),
      cancelLabel: this.text(ShellTK.DontLeaveLabel),
    }).finally(() => (this.leaving = undefined));
    return this.leaving;
  }

  /** Asks no longer than there is something to lose: it may be saved meanwhile. */
  async confirmLoss(labels?: Partial<ConfirmModalData>, options?: ModalOptions): Promise<boolean> {
    const { editedData } = this;
    // `isSettled` is left out when nothing is edited at the start, since it would be true from the
    // outset. `labels` are spread last, so that a caller can replace any of the defaults above
    // them.
    const answer = await this.modals.openConfirm(
      {
        title: this.text(ShellTK.UnsavedChangesModalTitle),
        message: this.text(ShellTK.UnsavedChangesModalMessage),
        isDestructive: true,
        isSettled: editedData.edited ? () => !editedData.edited : undefined,
        ...labels,
      },
      options,
    );
    // Only `true` gives the changes up; an undefined answer keeps them.
    return answer === true;
  }

  confirmDelete(): Promise<boolean> {
    return this.confirm(
      ShellTK.DeleteDialogTitle,
      ShellTK.DeleteDialogMessage,
      ShellTK.DeleteLabel,
      ShellTK.DoNotDeleteLabel,
      true,
    );
  }

  /**
   * Leaves `isDestructive` at false, unlike the deletion, as trying again loses nothing.
   */
  confirmRetry(): Promise<boolean> {
    return this.confirm(
      ShellTK.ErrorNoInternet,
      ShellTK.ErrorCheckConnectivity,
      SharedTermsTK.ActionRetry,
      SharedTermsTK.ActionCancel,
    );
  }

  /** A dismissed question is a no. */
  private async confirm(
    title: string,
    message: string,
    confirm: string,
    cancel: string,
    isDestructive = false,
  ): Promise<boolean> {
    const answer = await this.modals.openConfirm({
      title: this.text(title),
      message: this.text(message),
      confirmLabel: this.text(confirm),
      cancelLabel: this.text(cancel),
      isDestructive,
    });
    return answer === true;
  }
}
