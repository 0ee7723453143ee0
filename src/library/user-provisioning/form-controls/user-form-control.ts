import { inject } from '@angular/core';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { UserAuthProviderInfo, UserInfo } from '@sdk';
import { UserControlFactory } from '../user-control-factory';
import { UserControlKey } from '../user-keys';
import { UserLockConfig } from '../user-locks';

/** A stored user whose record is edited. */
export interface EditedUser {
  user: UserInfo;
  lockedConfig?: UserLockConfig;
  userAuthProvidersInfo?: UserAuthProviderInfo[];
}

/** One kind of form: knows its fields, builds their controls and reads out what is sent. */
export abstract class UserFormControl {
  protected readonly factory = inject(UserControlFactory);

  /** The values of those fields that the form has. */
  protected read(group: KnControlGroup, keys: readonly UserControlKey[]): Record<string, unknown> {
    const values = keys.map((key) => [key, this.factory.getModelValue(group, key)]);
    return Object.fromEntries(values.filter(([, value]) => value !== undefined));
  }
}
