import { Service } from '@angular/core';
import { PermissionAction } from '@sdk';

export enum UserFormContextType {
  /** The signed-in user's own record. */
  Me = 'Me',
  User = 'User',
}

/** Whose record a form edits, and what for. */
export interface UserFormUsage {
  readonly type: UserFormContextType;
  readonly action: PermissionAction;
}

const { Me, User } = UserFormContextType;

export const UserAddContext: UserFormUsage = { type: User, action: PermissionAction.Add };
export const UserInviteContext: UserFormUsage = { type: User, action: PermissionAction.Invite };
export const UserUpdateContext: UserFormUsage = { type: User, action: PermissionAction.Update };
export const MeUpdateContext: UserFormUsage = { type: Me, action: PermissionAction.Update };

/**
 * What forms of users are being built for. Set it in the same turn in which the form is built: another screen may
 * set it during any `await`.
 */
@Service()
export class UserFormContext {
  private usage = UserUpdateContext;

  get type(): UserFormContextType {
    return this.usage.type;
  }

  get action(): PermissionAction {
    return this.usage.action;
  }

  set(type: UserFormContextType, action: PermissionAction): void {
    if (type === Me && action !== PermissionAction.Update) {
      throw new Error(`UserFormContext set type='${type}' and action='${action}' not valid`);
    }
    this.usage = { type, action };
  }

  /** Fails where a form is built for a purpose that it does not serve. */
  guardUsage({ name, usages }: { name: string; usages: readonly UserFormUsage[] }): void {
    const { type, action } = this;
    if (usages.some((usage) => usage.type === type && usage.action === action)) return;
    throw new Error(`${name} used in context ${type}/${action}`);
  }
}
