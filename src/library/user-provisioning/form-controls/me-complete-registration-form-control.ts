/*
 * Builds the form with which an invited user completes the registration, on top of the shared
 * control factory. The factory decides on the controls, then this class tightens them: names and
 * password become required, and what the invitation has fixed is disabled.
 */
import { Service, inject } from '@angular/core';
import { AbstractControl, ValidatorFn } from '@angular/forms';
import { KnControl } from '@library/controls/kn-control';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { UserInfo } from '@sdk';
import { MeUpdateContext } from '../user-form-context';
import { UserInfoControlKey } from '../user-keys';
import { UserValidatorsService } from '../user-validators-service';
import { EditedUser, UserFormControl } from './user-form-control';

const { Email, FirstName, LastName, Password, Phone, Username } = UserInfoControlKey;

/** What somebody says who follows an invitation. */
@Service()
export class MeCompleteRegistrationFormControl extends UserFormControl {
  private readonly validators = inject(UserValidatorsService);

  buildRoot({ user, lockedConfig }: EditedUser): KnControlGroup {
    const keys = [Username, FirstName, LastName, Email, Phone, Password];
    const group = this.factory.createControlTree({
      context: MeUpdateContext,
      keys,
      // Who comes by a valid invitation is pending, also where the own record doesn't tell it.
      user: { ...user, isActive: false },
      data: { ...user },
      lockedConfig,
    });
    [Username, FirstName, LastName].forEach((key) => demand(group.get(key), this.validators.fieldIsRequired));
    demand(group.get(Password), this.validators.passwordIsRequired);
    // Disabled controls are left out of validation, so a fixed name can't block the form through
    // the rule just added. An undefined canChangeUsername counts as no.
    group.get(Email)?.disable();
    if (!user.canChangeUsername) group.get(Username)?.disable();
    return group;
  }

  /**
   * The raw value includes the disabled address and name, which the plain value would drop.
   */
  toDataModel(group: KnControlGroup): Partial<UserInfo> & { password: string } {
    return group.getRawValue() as Partial<UserInfo> & { password: string };
  }
}

function demand(control: AbstractControl | null, rule: ValidatorFn): void {
  // Skips a field for which the group has no control.
  if (!(control instanceof KnControl)) return;
  control.isRequired = true;
  control.addValidators(rule);
  // Adding a validator doesn't run it; without this call an empty field would keep its former
  // state.
  control.updateValueAndValidity();
}
