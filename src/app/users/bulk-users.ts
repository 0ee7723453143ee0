import { Service, inject } from '@angular/core';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ToastService } from '@library/kit/toast/toast.service';
import { UserProvisioningTK } from '@library/user-provisioning/dictionary';
import { NewUser } from '@library/user-provisioning/form-controls/new-user-record';
import { UsersUpload } from '@library/user-provisioning/form-controls/users-upload-form-controls';
import { UserControlService } from '@library/user-provisioning/user-control-service';
import { NewUserAction, UserAddContext } from '@library/user-provisioning/user-form-context';
import { UserInfoControlKey } from '@library/user-provisioning/user-keys';
import { PermissionAction, UsersBulkResult, UsersClient, ensureKnRequestError, isAbortError } from '@sdk';

/** Adds or invites many users at once, and tells how it went. */
@Service()
export class BulkUsers {
  private readonly access = inject(UserControlService);
  private readonly users = inject(UsersClient);
  private readonly toasts = inject(ToastService);
  private readonly text = injectText();

  send(action: NewUserAction, records: NewUser[], signal: AbortSignal): Promise<UsersBulkResult> {
    const users = records.map((user) => this.complete(action, user));
    return action === PermissionAction.Add
      ? this.users.bulkAdd(users, { signal })
      : this.users.bulkInvite(users, { signal });
  }

  /** The platform reads the file. */
  upload(
    action: NewUserAction,
    { file, additionalData }: UsersUpload,
    signal: AbortSignal,
  ): Promise<UsersBulkResult> {
    const common = this.complete(action, additionalData);
    return action === PermissionAction.Add
      ? this.users.bulkAddCsv(file, common, { signal })
      : this.users.bulkInviteCsv(file, common, { signal });
  }

  /** After a try that nobody has answered, those may be refused who exist since. Nothing else on the screen says so. */
  reportMaybe(): void {
    this.toasts.warning(this.text(VeldraTK.UsersMayExistToast), { about: this, duration: -1 });
  }

  reportCancelled(): void {
    this.toasts.warning(this.text(VeldraTK.UsersUploadCancelledToast), { about: this, duration: -1 });
  }

  report(action: NewUserAction, { successCount: count, errors }: UsersBulkResult): void {
    const isAdding = action === PermissionAction.Add;
    const text = (key: string) => this.text(key, { count, total: count + errors.length });
    if (errors.length) {
      const message = isAdding ? VeldraTK.UsersCreateFailedToast : VeldraTK.UsersInviteFailedToast;
      this.toasts.warning(text(message), { about: this });
    } else {
      const message = isAdding ? VeldraTK.UsersCreateSuccessToast : VeldraTK.UsersInviteSuccessToast;
      this.toasts.success(text(message), { about: this });
    }
  }

  reportNobody(): void {
    this.toasts.warning(this.text(UserProvisioningTK.UserInviteValidatorMinOneUser), { about: this });
  }

  /** The data of such a failure can hold the records, with their passwords. */
  reportFailure(error: unknown): void {
    const { message, code } = ensureKnRequestError(error);
    console.warn('BulkUsers: the users could not be sent', message, code);
    // An end that nobody here has asked for is that of the session, and says so.
    const reason = isAbortError(error) ? message : this.text(SharedTermsTK.ErrorGenericMessage);
    this.toasts.error(reason, { about: this });
  }

  /** Who is added can sign in at once, unless somebody else has to see to it; who is invited only once registered. */
  private complete(action: NewUserAction, user: NewUser): NewUser {
    const isActivated =
      action === PermissionAction.Add &&
      this.access.isFieldEditable(UserAddContext, UserInfoControlKey.IsActive);
    return isActivated ? { ...user, isActive: user.isActive ?? true } : user;
  }
}
