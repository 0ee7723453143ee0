/*
 * Answers, for a form context, a field name and perhaps a user, whether the field shows, is open
 * and is required, and which roles, companies and claim values may be chosen. The context decides
 * whether UserFormProvider is asked through its methods for the own record or for other users. A
 * grant restricts in two ways: its field list names fields, roles and claims, while its condition
 * is evaluated and split into clauses that limit values. UserProvisioningCache is read
 * synchronously, so it has to be loaded beforehand.
 */
import { Service, inject } from '@angular/core';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { normalizeAstNode } from '@library/expressions/normalize-ast-node';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { Claim, Company, FieldType, PermissionAction, UserAuthProviderInfo, isInvited } from '@sdk';
import { ConditionClause, getConditionClauses } from './condition-clauses';
import { UserFormContext, UserFormContextType } from './user-form-context';
import { FormPermissionInfo, FormUser, UserFormProvider } from './user-form-provider';
import {
  ActivationDetailFields,
  ClaimsFieldPrefix,
  PermissionGatedUserFields,
  ReadOnlyUserFields,
  RolesFieldPrefix,
  UserInfoControlKey,
  UserInputControlKey,
} from './user-keys';
import { UserLockConfig } from './user-locks';
import { UserProvisioningCache } from './user-provisioning-cache';
import { UserProvisioningProvider } from './user-provisioning-provider';

/** The values of one kind of claim that the signed-in user may give. */
export interface EditableClaimValues {
  type: string;
  values: string[];
}

/** What every user that the signed-in user creates has from the start. */
export interface UserDefaultValues {
  company?: Company;
  claims?: Claim[];
}

/**
 * Names outside this set are refused by isOffered unless they start with 'claims.'; a single role
 * such as 'roles.Admin' is therefore no field, though permissions and locks use such names.
 */
const fieldNames = new Set<string>([
  ...Object.values(UserInfoControlKey),
  ...Object.values(UserInputControlKey),
]);

const isMe = ({ type }: UserFormContext) => type === UserFormContextType.Me;
const isUpdate = ({ action }: UserFormContext) => action === PermissionAction.Update;
const isClaimField = (field: string) => field.startsWith(ClaimsFieldPrefix);

/** What stands behind a prefix, of those names that have it. */
const namesAfter = (prefix: string, names: readonly string[]) =>
  names.filter((name) => name.startsWith(prefix)).map((name) => name.slice(prefix.length));

/** Decides for every form of users which fields show, can be edited and must be filled, and with what. */
@Service()
export class UserControlService {
  private readonly permissions = inject(UserFormProvider);
  private readonly provider = inject(UserProvisioningProvider);
  private readonly cache = inject(UserProvisioningCache);
  private readonly parser = inject(ExpressionParser);
  private readonly expressionContext = inject(ContextProvider);

  /** `field` can also name a single claim. */
  isFieldReadable(context: UserFormContext, field: string, user?: FormUser): boolean {
    if (!this.isOffered(field)) return false;
    // Forms that add or invite have no stored values to protect, so whatever is offered shows.
    if (!isUpdate(context)) return true;
    if (!user?.id) return false;
    // These details follow the status: the call repeats with isActive, which is not in that list,
    // so it goes no deeper.
    if (ActivationDetailFields.includes(field))
      return this.isFieldReadable(context, UserInfoControlKey.IsActive, user);
    if (!isClaimField(field) && !PermissionGatedUserFields.includes(field)) return true;
    const { granted, fields } = this.getReadPermission(context, user);
    switch (field) {
      case UserInfoControlKey.Roles:
        // One readable role is enough to show the list: fields ['roles.Admin'] open it without
        // 'roles' itself.
        return (
          granted && (!fields || fields.includes(field) || namesAfter(RolesFieldPrefix, fields).length > 0)
        );
      case UserInfoControlKey.Claims:
        return granted && (!fields || fields.some(isClaimField));
      default:
        return this.canRead(context, field, user);
    }
  }

  /**
   * The order runs from plain refusals to finer ones: unknown and read-only fields, an update
   * without a stored user, locks, then the grant. Ungated fields are open once these have passed.
   * Roles and claims need at least one entry that may be edited; other gated fields need their own
   * permission and whatever isWithinReach asks.
   */
  isFieldEditable(
    context: UserFormContext,
    field: string,
    user?: FormUser,
    locks?: UserLockConfig,
    authProviders?: UserAuthProviderInfo[],
  ): boolean {
    if (!this.isOffered(field) || ReadOnlyUserFields.includes(field)) return false;
    // A form value without an id counts as no user, so the provider is asked about a new record
    // instead of a half-filled one.
    const stored = user?.id ? user : undefined;
    if (isUpdate(context) && !stored) return false;
    if (this.isFieldLocked(field, locks) || !this.getEditPermission(context, stored).granted) return false;
    if (isClaimField(field)) return this.permissions.canListClaims() && this.canEdit(context, field, stored);
    if (!PermissionGatedUserFields.includes(field)) return true;
    switch (field) {
      case UserInfoControlKey.Roles:
        return this.getEditableRoles(context, stored, locks)?.length !== 0;
      case UserInfoControlKey.Claims:
        return this.canEditSomeClaim(context, stored, locks);
      default:
        return (
          this.isWithinReach(context, field, stored, authProviders) && this.canEdit(context, field, stored)
        );
    }
  }

  isFieldRequired(context: UserFormContext, field: string): boolean {
    return isMe(context)
      ? this.permissions.isUpdateMeFieldRequired(field)
      : this.permissions.isEditUserFieldRequired(field, context.action);
  }

  /**
   * Chooses the lock list by the name's prefix: 'roles.Admin' looks for 'Admin' in roles,
   * 'claims.region' for 'region' in claimTypes, and 'phone' for itself in fields.
   */
  isFieldLocked(field: string, locks?: UserLockConfig): boolean {
    if (!locks) return false;
    const [role] = namesAfter(RolesFieldPrefix, [field]);
    if (role !== undefined) return locks.roles.includes(role);
    const [claim] = namesAfter(ClaimsFieldPrefix, [field]);
    return claim === undefined ? locks.fields.includes(field) : locks.claimTypes.includes(claim);
  }

  /** The names of the roles that the signed-in user may give and take; nothing when that is all of them. */
  getEditableRoles(context: UserFormContext, user?: FormUser, locks?: UserLockConfig): string[] | undefined {
    const { granted, fields } = this.getEditPermission(context, user);
    if (!granted || !this.permissions.canListRoles()) return [];
    const locked = locks?.roles ?? [];
    const coversAll = !fields || fields.includes(UserInfoControlKey.Roles);
    if (coversAll && !locked.length) return undefined;
    // Locks can be subtracted only from a written-out list, so a grant for all roles is expanded
    // from the cache: Admin and Viewer with Viewer locked give ['Admin'].
    const names = coversAll ? this.cache.roles.map(({ name }) => name) : namesAfter(RolesFieldPrefix, fields);
    return names.filter((name) => !locked.includes(name));
  }

  /** The identifiers of the companies that the signed-in user may give; nothing when that is all of them. */
  getEditableCompanies(context: UserFormContext, user?: FormUser): string[] | undefined {
    if (!this.getEditPermission(context, user).granted) return [];
    const clauses = this.getClauses(context, user).filter(({ identifier }) => identifier === 'company.id');
    // Exactly one clause limits the choice. With none or several the result is undefined; a
    // missing grant has already returned an empty array.
    return clauses.length === 1 ? (clauses[0].values as string[]) : undefined;
  }

  getEditableClaimsValues(context: UserFormContext, user?: FormUser): EditableClaimValues[] {
    const clauses = this.getClauses(context, user).filter(({ identifier }) => isClaimField(identifier));
    // A claim type with two clauses is left out altogether: clauses for region, region and locker
    // leave just locker.
    const isAlone = ({ identifier }: ConditionClause) =>
      clauses.filter((clause) => clause.identifier === identifier).length === 1;
    return clauses.filter(isAlone).map(({ identifier, values }) => ({
      type: identifier.slice(ClaimsFieldPrefix.length),
      values: values as string[],
    }));
  }

  /**
   * A company is fetched only when the permission leaves a single identifier; with two there is
   * nothing to preselect. Keys without a value are left out, so spreading the result over other
   * defaults does not overwrite them with undefined.
   */
  async getUserDefaultValueByConditions(context: UserFormContext): Promise<UserDefaultValues> {
    const claims = this.getEditableClaimsValues(context).flatMap((pinned) => this.toDefaultClaims(pinned));
    const companies = this.getEditableCompanies(context);
    const company = companies?.length === 1 ? await this.loadCompany(companies[0]) : undefined;
    return { ...(company && { company }), ...(claims.length > 0 && { claims }) };
  }

  private isOffered(field: string): boolean {
    // Must precede the set lookup, because 'company' is also in fieldNames and would pass with the
    // feature off.
    if (field === UserInfoControlKey.Company) return this.cache.isFeatureFlagCompaniesEnabled;
    return fieldNames.has(field) || isClaimField(field);
  }

  private getReadPermission(context: UserFormContext, user: FormUser): FormPermissionInfo {
    return isMe(context)
      ? this.permissions.getReadMePermissionInfo(user)
      : this.permissions.getReadUserPermissionInfo(user);
  }

  private canRead(context: UserFormContext, field: string, user: FormUser): boolean {
    return isMe(context)
      ? this.permissions.canReadMeField(field, user)
      : this.permissions.canReadUserField(field, user);
  }

  private getEditPermission(context: UserFormContext, user: FormUser): FormPermissionInfo {
    if (!isMe(context)) return this.permissions.getEditUserPermissionInfo(user, context.action);
    return user ? this.permissions.getUpdateMePermissionInfo(user) : { granted: false };
  }

  private canEdit(context: UserFormContext, field: string, user: FormUser): boolean {
    if (!isMe(context)) return this.permissions.canEditUserField(field, user, context.action);
    return !!user && this.permissions.canUpdateMeField(field, user);
  }

  /** What a field needs besides the permission to write it. */
  private isWithinReach(
    context: UserFormContext,
    field: string,
    user: FormUser,
    authProviders?: UserAuthProviderInfo[],
  ): boolean {
    switch (field) {
      case UserInfoControlKey.Username:
        return !isUpdate(context) || isInvited(user);
      case UserInfoControlKey.Company:
        return this.permissions.canListCompanies();
      case UserInfoControlKey.Units:
        return this.permissions.canListHierarchies();
      case UserInfoControlKey.Manager:
        return this.permissions.canListUsers();
      case UserInfoControlKey.IsActive:
        // On another user's record two things must meet to close the status: an external user and
        // a provider with lockedStatus. On the own record it is closed regardless.
        return (
          !isMe(context) && !(user?.isExternal && authProviders?.some(({ lockedStatus }) => lockedStatus))
        );
      default:
        return true;
    }
  }

  private canEditSomeClaim(context: UserFormContext, user: FormUser, locks?: UserLockConfig): boolean {
    const { granted, fields } = this.getEditPermission(context, user);
    if (!granted || !this.permissions.canListClaims()) return false;
    const locked = locks?.claimTypes ?? [];
    if (!fields && !locked.length) return true;
    // Without a field list the cached claim types stand for all of them. A bare 'claims' in the
    // list yields no type, and some() on an empty array is false, which closes the field.
    const types = fields
      ? namesAfter(ClaimsFieldPrefix, fields)
      : this.cache.userClaims.map(({ type }) => type);
    return types.some((type) => !locked.includes(type));
  }

  /** What the permission to edit demands of the records that it is for. */
  private getClauses(context: UserFormContext, user: FormUser): ConditionClause[] {
    const { granted, condition } = this.getEditPermission(context, user);
    if (!granted) return [];
    // Expressions in the condition, such as '$user.company.id', are resolved with these values
    // before the split, so the clauses carry plain values to compare and offer.
    const values = this.expressionContext.get();
    return getConditionClauses(normalizeAstNode(condition, this.parser, values, user ?? undefined));
  }

  private toDefaultClaims({ type, values }: EditableClaimValues): Claim[] {
    const { valueType, options } = this.cache.userClaims.find((config) => config.type === type) ?? {};
    const isOption = (value: string) => !!options?.some(({ id }) => id === value);
    // A Choice holds one value, so several candidates leave it open: with 'north' and 'south' both
    // being options, MultiChoice gives two claims and Choice none. A type missing from the cache
    // has no valueType and gives none.
    const isGiven =
      valueType === FieldType.MultiChoice || (valueType === FieldType.Choice && values.length === 1);
    return isGiven ? values.filter(isOption).map((value) => ({ type, value })) : [];
  }

  private async loadCompany(id: string): Promise<Company | undefined> {
    const source = 'UserControlService.getUserDefaultValueByConditions';
    if (!this.provider.getCompany) {
      console.warn(
        `${source} - company load skipped because UserProvisioningProvider.getCompany is not implemented`,
      );
      return undefined;
    }
    try {
      // The await keeps a rejection inside this try; a bare return would hand it to the caller and
      // fail the claims along with the company.
      return await this.provider.getCompany(id);
    } catch (error) {
      console.warn(`${source} - failed to load company ${id}`, error);
      return undefined;
    }
  }
}
