/*
 * Tells the user forms what may be read, edited, listed, invited or deleted, and which fields are
 * required. Questions about an existing user go to `UserPermissions`, those about collections to
 * `Permissions`. Questions about one's own profile go first to `invited`, if it is set, so whoever
 * opens the forms for an invitation has to set it before they ask.
 */
import { Service, inject } from '@angular/core';
import {
  FormPermissionInfo,
  FormUser,
  UserFormProvider,
} from '@library/user-provisioning/user-form-provider';
import { UserInfoControlKey } from '@library/user-provisioning/user-keys';
import { PermissionAction, isInvited } from '@sdk';
import { PlatformConfig } from '../config/platform-config';
import { GrantedInfo, PermissionChecker } from '../permissions/permission-checker';
import { Permissions } from '../permissions/permissions';
import {
  getCompaniesPath,
  getDefaultClaimsPath,
  getHierarchyUnitsPath,
  getMePath,
  getRolesPath,
  getUsersPath,
} from '../permissions/resource-paths';
import { toEditInfo, toReadInfo } from './permission-info';
import { RequiredMeFields, RequiredUserFields } from './required-fields';
import { UserPermissions } from './user-permissions';

const { Delete, Invite, List, Read, Update } = PermissionAction;

/** Answers from the permissions of the signed-in user. */
@Service()
export class AppUserFormProvider implements UserFormProvider {
  /** What somebody may do who follows an invitation; whoever is signed in meanwhile is somebody else. */
  invited?: PermissionChecker;

  private readonly permissions = inject(Permissions);
  private readonly users = inject(UserPermissions);
  private readonly config = inject(PlatformConfig);

  getReadUserPermissionInfo(user: FormUser): FormPermissionInfo {
    return toReadInfo(this.users.inspect(Read, user));
  }

  canReadUserField(field: string, user: FormUser): boolean {
    return this.users.inspect(Read, user, field).granted;
  }

  /**
   * Takes the system roles out of the editable fields, in step with `canEditUserField`, which
   * refuses them too. Where `fields` is undefined it stays so, and only the single question keeps
   * the system roles out.
   */
  getEditUserPermissionInfo(user: FormUser, action: PermissionAction): FormPermissionInfo {
    const { fields, ...info } = toEditInfo(this.edit(user, action));
    return { ...info, fields: fields?.filter((field) => field !== UserInfoControlKey.SystemRoles) };
  }

  /** System roles are given by the platform alone. */
  canEditUserField(field: string, user: FormUser, action: PermissionAction): boolean {
    return field !== UserInfoControlKey.SystemRoles && this.edit(user, action, field).granted;
  }

  /**
   * The tenant's demand counts for every action, also for those without a list of their own.
   */
  isEditUserFieldRequired(field: string, action: PermissionAction): boolean {
    return !!RequiredUserFields[action]?.includes(field) || this.isRequiredByTenant(field);
  }

  getReadMePermissionInfo(): FormPermissionInfo {
    return toReadInfo(this.onMe(Read));
  }

  canReadMeField(field: string): boolean {
    return this.onMe(Read, field).granted;
  }

  getUpdateMePermissionInfo(): FormPermissionInfo {
    return toEditInfo(this.onMe(Update));
  }

  canUpdateMeField(field: string): boolean {
    return this.onMe(Update, field).granted;
  }

  isUpdateMeFieldRequired(field: string): boolean {
    return RequiredMeFields.includes(field) || this.isRequiredByTenant(field);
  }

  /**
   * Arrow functions in fields keep their `this`, so they can be handed on as bare functions. Each
   * asks anew when called.
   */
  canListUsers = () => this.permissions.may(List, getUsersPath());
  canListRoles = () => this.permissions.may(List, getRolesPath());
  canListCompanies = () => this.permissions.may(List, getCompaniesPath());
  canListClaims = () => this.permissions.may(List, getDefaultClaimsPath());
  canListHierarchies = () => this.permissions.may(List, getHierarchyUnitsPath());

  canInvite(): boolean {
    return this.permissions.may(Invite, getUsersPath());
  }

  canUpdate(user: FormUser): boolean {
    return this.users.may(Update, user);
  }

  /**
   * Only somebody whose invitation is still open can be deleted here, whatever the permissions say
   * about other users.
   */
  canDelete(user: FormUser): boolean {
    return isInvited(user) && this.users.may(Delete, user);
  }

  /**
   * Only an update looks at the given user. For other actions, such as an invitation, the
   * collection of users decides and `user` is ignored.
   */
  private edit(user: FormUser, action: PermissionAction, field?: string): GrantedInfo {
    if (action === Update) return this.users.inspect(action, user, field);
    return this.permissions.inspect(action, getUsersPath(), field);
  }

  /**
   * Without `invited` the optional call yields undefined, and the permissions of the signed-in
   * user answer. A refusal from `invited` is an answer too and does not fall through to them.
   */
  private onMe(action: PermissionAction, field?: string): GrantedInfo {
    return (
      this.invited?.check(getMePath(), action, { skipCondition: true, field }) ??
      this.permissions.inspect(action, getMePath(), field)
    );
  }

  private isRequiredByTenant(field: string): boolean {
    // Email is the one field a tenant can make required here; while its settings are absent, it
    // demands nothing.
    return field === UserInfoControlKey.Email && !!this.config.tenantSettings?.isUserEmailRequired;
  }
}
