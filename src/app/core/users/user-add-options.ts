import { Service, inject } from '@angular/core';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { UserControlService } from '@library/user-provisioning/user-control-service';
import { NewUserAction, toNewUserContext } from '@library/user-provisioning/user-form-context';
import { PermissionAction } from '@sdk';
import { RequiredUserFields } from './required-fields';

const { Add, Invite } = PermissionAction;

/** The ways in which the signed-in user can bring in others: all that each demands must be open to the user. */
@Service()
export class UserAddOptions {
  private readonly access = inject(UserControlService);
  private readonly text = injectText();

  /** The lists of roles and claims must have loaded. */
  get(): { identifier: string; name: string }[] {
    return [
      {
        identifier: Invite as NewUserAction,
        name: this.text(SharedTermsTK.ActionInvite),
      },
      {
        identifier: Add as NewUserAction,
        name: this.text(SharedTermsTK.ActionCreate),
      },
    ].filter(({ identifier }) => this.canFill(identifier));
  }

  private canFill(action: NewUserAction): boolean {
    const context = toNewUserContext(action);
    return RequiredUserFields[action]!.every((field) => this.access.isFieldEditable(context, field));
  }
}
