import { Service, inject } from '@angular/core';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalService } from '@library/kit/modal/modal.service';
import { ShellTK } from './dictionaries/shell';

/** Questions that several screens ask alike. */
@Service()
export class DialogsService {
  private readonly modals = inject(ModalService);
  private readonly text = injectText();
  private leaving?: Promise<boolean>;

  /** Whoever asks while the question is open gets the same answer: the back button may be pressed twice. */
  confirmLeaveWithoutSaving(leave: string = ShellTK.LeaveLabel): Promise<boolean> {
    this.leaving ??= this.confirm(
      ShellTK.UnsavedChangesModalTitle,
      ShellTK.UnsavedChangesModalMessage,
      leave,
      ShellTK.DontLeaveLabel,
      true,
    ).finally(() => (this.leaving = undefined));
    return this.leaving;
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
