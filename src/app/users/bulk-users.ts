import { Service, inject } from '@angular/core';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ToastService } from '@library/kit/toast/toast.service';
import { NewUser } from '@library/user-provisioning/form-controls/new-user-record';
import { UsersUpload } from '@library/user-provisioning/form-controls/users-upload-form-controls';
import { PermissionAction, UsersBulkResult, UsersClient, ensureKnRequestError } from '@sdk';

export type BulkAction = PermissionAction.Add | PermissionAction.Invite;

/** Adds or invites many users at once, and tells how it went. */
@Service()
export class BulkUsers {
  private readonly users = inject(UsersClient);
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();

  send(action: BulkAction, records: NewUser[], signal: AbortSignal): Promise<UsersBulkResult> {
    return action === PermissionAction.Add
      ? this.users.bulkAdd(records, { signal })
      : this.users.bulkInvite(records, { signal });
  }

  /** The platform reads the file. */
  upload(
    action: BulkAction,
    { file, additionalData }: UsersUpload,
    signal: AbortSignal,
  ): Promise<UsersBulkResult> {
    return action === PermissionAction.Add
      ? this.users.bulkAddCsv(file, additionalData, { signal })
      : this.users.bulkInviteCsv(file, additionalData, { signal });
  }

  report(action: BulkAction, { successCount: count, errors }: UsersBulkResult): void {
    const isAdding = action === PermissionAction.Add;
    const text = (key: string) => this.text(key, { count, total: count + errors.length });
    if (errors.length) {
      this.toasts.warning(text(isAdding ? VeldraTK.UsersCreateFailedToast : VeldraTK.UsersInviteFailedToast));
    } else {
      this.toasts.success(
        text(isAdding ? VeldraTK.UsersCreateSuccessToast : VeldraTK.UsersInviteSuccessToast),
      );
    }
  }

  /** The data of such a failure can hold the records, with their passwords. */
  reportFailure(error: unknown): void {
    const { message, code } = ensureKnRequestError(error);
    console.warn('BulkUsers: the users could not be sent', message, code);
    this.toasts.error(this.text(SharedTermsTK.ErrorGenericMessage));
  }
}
