import { Service, inject } from '@angular/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalService } from '@library/kit/modal/modal.service';
import { TranslateService } from '@ngx-translate/core';
import { ShellTK } from './dictionaries/shell';

/** Questions that several screens ask alike. */
@Service()
export class DialogsService {
  private readonly modals = inject(ModalService);
  private readonly translate = inject(TranslateService);
  private leaving?: Promise<boolean>;

  /** Whoever asks while the question is open gets the same answer: the back button may be pressed twice. */
  confirmLeaveWithoutSaving(): Promise<boolean> {
    this.leaving ??= this.confirm(
      ShellTK.UnsavedChangesModalTitle,
      ShellTK.UnsavedChangesModalMessage,
      ShellTK.LeaveLabel,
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
    const text = (key: string) => this.translate.instant(key) as string;
    const answer = await this.modals.openConfirm({
      title: text(title),
      message: text(message),
      confirmLabel: text(confirm),
      cancelLabel: text(cancel),
      isDestructive,
    });
    return answer === true;
  }
}
