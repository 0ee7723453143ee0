import { inject } from '@angular/core';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { UserAuthProviderInfo, UserInfo } from '@sdk';
import { UserControlFactory, UserControlSource } from '../user-control-factory';
import { UserFormContext, UserFormUsage } from '../user-form-context';
import { UserControlKey } from '../user-keys';
import { UserLockConfig } from '../user-locks';

/** A stored user whose record is edited. */
export interface EditedUser {
  user: UserInfo;
  lockedConfig?: UserLockConfig;
  userAuthProvidersInfo?: UserAuthProviderInfo[];
}

/** One kind of form: knows its fields, builds their controls and turns them into the record that is sent. */
export abstract class UserFormControl {
  /** A literal text, since production builds rename classes. */
  abstract readonly name: string;
  /** What the form serves for. */
  abstract readonly usages: readonly UserFormUsage[];

  protected readonly context = inject(UserFormContext);
  protected readonly factory = inject(UserControlFactory);

  protected createRoot(keys: UserControlKey[], source: UserControlSource): KnControlGroup {
    this.context.guardUsage(this);
    return this.factory.createControlTree({ keys, ...source });
  }

  /** The values of those fields that the form has. */
  protected read(group: KnControlGroup, keys: readonly UserControlKey[]): Record<string, unknown> {
    const values = keys.map((key) => [key, this.factory.getModelValue(group, key)]);
    return Object.fromEntries(values.filter(([, value]) => value !== undefined));
  }
}
