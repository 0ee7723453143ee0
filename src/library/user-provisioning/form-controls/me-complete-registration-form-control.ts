import { Service, inject } from '@angular/core';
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
  readonly name = 'MeCompleteRegistrationFormControl';
  readonly usages = [MeUpdateContext];

  private readonly validators = inject(UserValidatorsService);

  buildRoot({ user, lockedConfig }: EditedUser): KnControlGroup {
    const keys = [Username, FirstName, LastName, Email, Phone, Password];
    const group = this.createRoot(keys, { user, data: { ...user }, lockedConfig });
    const password = group.get(Password);
    password?.addValidators(this.validators.passwordIsRequired);
    password?.updateValueAndValidity();
    group.get(Email)?.disable();
    if (!user.canChangeUsername) group.get(Username)?.disable();
    return group;
  }

  toDataModel(group: KnControlGroup): Partial<UserInfo> & { password: string } {
    return group.getRawValue() as Partial<UserInfo> & { password: string };
  }
}
