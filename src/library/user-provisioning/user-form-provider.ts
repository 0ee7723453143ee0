import { InjectionToken } from '@angular/core';
import { AstNode, PermissionAction, UserInfo } from '@sdk';

export interface FormPermissionInfo {
  granted: boolean;
  /** What records must be like for the grant to hold. */
  condition?: AstNode;
  /** Names of fields, roles and claims; absent means all. */
  fields?: string[];
}

/** A user who may not be stored yet. */
export type FormUser = Partial<UserInfo> | null | undefined;

/** What the signed-in user may see and do of users, and which fields must be filled. */
export interface UserFormProvider {
  getReadUserPermissionInfo(user: FormUser): FormPermissionInfo;
  canReadUserField(field: string, user: FormUser): boolean;
  getEditUserPermissionInfo(user: FormUser, action: PermissionAction): FormPermissionInfo;
  canEditUserField(field: string, user: FormUser, action: PermissionAction): boolean;
  isEditUserFieldRequired(field: string, action: PermissionAction): boolean;

  getReadMePermissionInfo(user: FormUser): FormPermissionInfo;
  canReadMeField(field: string, user: FormUser): boolean;
  getUpdateMePermissionInfo(user: FormUser): FormPermissionInfo;
  canUpdateMeField(field: string, user: FormUser): boolean;
  isUpdateMeFieldRequired(field: string): boolean;

  canListUsers(): boolean;
  canListRoles(): boolean;
  canListCompanies(): boolean;
  canListClaims(): boolean;
  canListHierarchies(): boolean;

  /** Of other users; the own record is nobody's to invite or to delete. */
  canInvite(): boolean;
  canUpdate(user: FormUser): boolean;
  canDelete(user: FormUser): boolean;
}

export const UserFormProvider = new InjectionToken<UserFormProvider>('UserFormProvider');
