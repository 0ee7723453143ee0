import { Service, inject } from '@angular/core';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import type { FormUser } from '@library/user-provisioning/user-form-provider';
import {
  ActivationDetailFields,
  PermissionGatedUserFields,
  UserInfoControlKey,
} from '@library/user-provisioning/user-keys';
import { PermissionAction, UserInfo, mapUserToUserContext } from '@sdk';
import { GrantedInfo } from '../permissions/permission-checker';
import { Permissions } from '../permissions/permissions';
import { getUserPath, getUsersPath } from '../permissions/resource-paths';
import { refused } from './permission-info';

const { FirstName, IsActive, LastName } = UserInfoControlKey;

/** What conditions speak of that shows, or doesn't, with other fields. */
const leadingFields: Record<string, string[]> = {
  status: [IsActive],
  fullName: [FirstName, LastName],
  ...Object.fromEntries(ActivationDetailFields.map((field) => [field, [IsActive]])),
};

/** What the signed-in user may do with another, of whom some fields may be hidden. */
@Service()
export class UserPermissions {
  private readonly permissions = inject(Permissions);
  private readonly context = inject(ContextProvider);

  may(action: PermissionAction, user: FormUser): boolean {
    return this.inspect(action, user).granted;
  }

  inspect(action: PermissionAction, user: FormUser, field?: string): GrantedInfo {
    if (!user?.id) return refused;
    // Permissions speak of users by number.
    return this.permissions.check(getUserPath(Number(user.id)), action, {
      target: mapUserToUserContext(user as UserInfo),
      context: this.context.get(),
      field,
      isKnown: this.createTest(),
    });
  }

  /** Whether lists and records of users tell a field. */
  private createTest(): (name: string) => boolean {
    const told = [
      this.permissions.inspect(PermissionAction.List, getUsersPath()),
      this.permissions.inspect(PermissionAction.Read, getUserPath()),
    ].flatMap(({ fieldsPermissions: { readFields } }) => (readFields ? [readFields] : []));
    return (name) => {
      const [first] = name.split('.');
      return (leadingFields[first] ?? [first]).every(
        (field) =>
          !PermissionGatedUserFields.includes(field) ||
          told.every((fields) => fields.includes(field) || fields.includes(name)),
      );
    };
  }
}
