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

const { Claims, FirstName, IsActive, LastName, UnitPaths, Units } = UserInfoControlKey;

/** What conditions and columns speak of that shows, or doesn't, with other fields. */
const leadingFields: Record<string, string[]> = {
  status: [IsActive],
  fullName: [FirstName, LastName],
  [UnitPaths]: [Units],
  ...Object.fromEntries(ActivationDetailFields.map((field) => [field, [IsActive]])),
};

/** Whether whoever may read these fields is told of the one that has this name. */
function isTold(name: string, readFields: readonly string[]): boolean {
  const [first] = name.split('.');
  return (leadingFields[first] ?? [first]).every(
    (field) =>
      !PermissionGatedUserFields.includes(field) ||
      readFields.includes(name) ||
      // Claims are given by their types alone.
      (field !== Claims && readFields.includes(field)),
  );
}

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

  /** Whether lists of users tell a field. */
  isListed(name: string): boolean {
    return this.listed.every((fields) => isTold(name, fields));
  }

  /** Whether records tell it, too. */
  private createTest(): (name: string) => boolean {
    const told = [...this.listed, ...this.readFieldsOf(PermissionAction.Read, getUserPath())];
    return (name) => told.every((fields) => isTold(name, fields));
  }

  private get listed(): string[][] {
    return this.readFieldsOf(PermissionAction.List, getUsersPath());
  }

  /** None where all may be read. */
  private readFieldsOf(action: PermissionAction, path: string[]): string[][] {
    const { readFields } = this.permissions.inspect(action, path).fieldsPermissions;
    return readFields ? [readFields] : [];
  }
}
