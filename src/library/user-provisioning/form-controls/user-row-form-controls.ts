import { Service } from '@angular/core';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { UserAddContext, UserInviteContext } from '../user-form-context';
import { UserInfoControlKey } from '../user-keys';
import { NewUser } from './new-user-record';
import { UserFormControl } from './user-form-control';

const { CanChangeUsername, Email, FirstName, LastName, Password, Phone, Username } = UserInfoControlKey;
const personKeys = [FirstName, LastName, Email, Phone, Username];

/** The person behind one of several users that are added together. */
@Service()
export class UsersAddUserFormControl extends UserFormControl {
  buildRoot(user?: NewUser): KnControlGroup {
    const keys = [...personKeys, Password];
    return this.factory.createControlTree({ context: UserAddContext, keys, user, data: user });
  }

  toDataModel(group: KnControlGroup): NewUser {
    return group.getRawValue() as NewUser;
  }
}

/** The person behind one of several invitations that are sent together. */
@Service()
export class UsersInviteUserFormControl extends UserFormControl {
  buildRoot(user?: NewUser): KnControlGroup {
    const keys = [...personKeys, CanChangeUsername];
    const group = this.factory.createControlTree({ context: UserInviteContext, keys, user, data: user });
    const [email, username, canChangeUsername] = [Email, Username, CanChangeUsername].map((key) =>
      group.get(key),
    );
    if (!username) return group;
    // A name that was chosen stays, and so does the choice to let the person choose.
    if (email && (email.value ?? '') === (username.value ?? '')) {
      this.factory.emailControlAutofillUsernameControl(email, username);
    }
    if (canChangeUsername && username.enabled) {
      if (!username.value) canChangeUsername.disable();
      this.factory.usernameControlToggleCanChangeUsernameControl(username, canChangeUsername);
    }
    return group;
  }

  toDataModel(group: KnControlGroup): NewUser {
    return group.getRawValue() as NewUser;
  }

  toFormModel(record: NewUser): NewUser {
    return { ...record };
  }
}
