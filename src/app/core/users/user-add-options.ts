import { Service, inject } from '@angular/core';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { UserControlService } from '@library/user-provisioning/user-control-service';
import { UserFormContext, UserFormContextType } from '@library/user-provisioning/user-form-context';
import { PermissionAction } from '@sdk';
import { RequiredUserFields } from './required-fields';

const { Add, Invite } = PermissionAction;

/** The ways in which the signed-in user can bring in others: all that each demands must be open to the user. */
@Service()
export class UserAddOptions {
  private readonly context = inject(UserFormContext);
  private readonly access = inject(UserControlService);
  private readonly text = injectText();

  /** The lists of roles and claims must have loaded. */
  get(): { identifier: string; name: string }[] {
    const { type, action } = this.context;
    const options = [
      { identifier: Invite, name: this.text(SharedTermsTK.ActionInvite) },
      { identifier: Add, name: this.text(SharedTermsTK.ActionCreate) },
    ].filter(({ identifier }) => this.canFill(identifier));
    this.context.set(type, action);
    return options;
  }

  private canFill(action: PermissionAction): boolean {
    this.context.set(UserFormContextType.User, action);
    return RequiredUserFields[action]!.every((field) => this.access.isFieldEditable(field));
  }
}
