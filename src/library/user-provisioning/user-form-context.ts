import { PermissionAction } from '@sdk';

export enum UserFormContextType {
  /** The signed-in user's own record. */
  Me = 'Me',
  User = 'User',
}

/** Whose record a form edits, and what for. */
export interface UserFormContext {
  readonly type: UserFormContextType;
  readonly action: PermissionAction;
}

const { Me, User } = UserFormContextType;

export const UserAddContext: UserFormContext = { type: User, action: PermissionAction.Add };
export const UserInviteContext: UserFormContext = { type: User, action: PermissionAction.Invite };
export const UserUpdateContext: UserFormContext = { type: User, action: PermissionAction.Update };
export const MeUpdateContext: UserFormContext = { type: Me, action: PermissionAction.Update };

/** The two ways to bring in new users. */
export type NewUserAction = PermissionAction.Add | PermissionAction.Invite;

export const toNewUserContext = (action: NewUserAction) =>
  action === PermissionAction.Add ? UserAddContext : UserInviteContext;
