/*
 * Prepares Angular's TestBed for tests of the user forms and supplies sample roles, claims and a
 * stored user. startProvisioning turns a situation into fake permission and platform providers,
 * registers them and waits until the cache has loaded. Tests therefore have to await it before
 * they create anything that reads the cache. The sample objects are shared between tests, so copy
 * them before changing them.
 */
import { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FeatureFlagProvider } from '@library/foundation/feature-flag-provider';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { provideTranslateService } from '@ngx-translate/core';
import { ClaimConfig, ErrorType, FieldType, KnError, Role, UserInfo } from '@sdk';
import { FormPermissionInfo, UserFormProvider } from '../user-form-provider';
import { UserProvisioningCache } from '../user-provisioning-cache';
import { UserProvisioningProvider } from '../user-provisioning-provider';

/**
 * The type serves as the id, too, unless rest brings another one, since rest is spread last.
 */
const claim = (type: string, valueType: FieldType, rest: Partial<ClaimConfig> = {}): ClaimConfig => ({
  id: type,
  type,
  valueType,
  ...rest,
});

/**
 * Only Admin has a label, so a search for "office" can match by label alone.
 */
export const roles: Role[] = [{ name: 'Admin', label: 'Office' }, { name: 'Staff' }, { name: 'Viewer' }];
const claims = [
  claim('region', FieldType.Choice, {
    options: [
      { id: 'north', display: 'North' },
      { id: 'south', display: 'South' },
    ],
  }),
  claim('languages', FieldType.TextArray),
  claim('trained', FieldType.Bool),
  claim('locker', FieldType.Text),
  claim('mail', FieldType.Email, { isRequired: true }),
];

interface Situation {
  /** Absent permissions allow everything. */
  read?: FormPermissionInfo;
  edit?: FormPermissionInfo;
  /**
   * Names of fields that must be filled, both in the form for users and in the one for one's own
   * profile.
   */
  required?: string[];
  companies?: boolean;
  /**
   * Replaces single methods of the fake; those not named here keep their default answers.
   */
  permissions?: Partial<UserFormProvider>;
  platform?: Partial<UserProvisioningProvider>;
  providers?: Provider[];
}

/** The forms of users for somebody with these permissions; the lists have loaded. */
export async function startProvisioning({
  read = { granted: true },
  edit = { granted: true },
  required = [],
  companies = true,
  permissions,
  platform,
  providers = [],
}: Situation = {}): Promise<void> {
  // Without fields, granted covers every field. With granted and the fields ["phone"], phone is
  // allowed and username is not; an empty list allows nothing, and without granted the list does
  // not matter.
  const allows = ({ granted, fields }: FormPermissionInfo, field: string) =>
    granted && (fields?.includes(field) ?? true);
  const yes = () => true;
  const formProvider: UserFormProvider = {
    getReadUserPermissionInfo: () => read,
    canReadUserField: (field) => allows(read, field),
    getEditUserPermissionInfo: () => edit,
    canEditUserField: (field) => allows(edit, field),
    isEditUserFieldRequired: (field) => required.includes(field),
    getReadMePermissionInfo: () => read,
    canReadMeField: (field) => allows(read, field),
    getUpdateMePermissionInfo: () => edit,
    canUpdateMeField: (field) => allows(edit, field),
    isUpdateMeFieldRequired: (field) => required.includes(field),
    canListUsers: yes,
    canListRoles: yes,
    canListCompanies: yes,
    canListClaims: yes,
    canListHierarchies: yes,
    canInvite: yes,
    canUpdate: yes,
    canDelete: yes,
    ...permissions,
  };
  const provider: UserProvisioningProvider = {
    queryRoles: async () => roles,
    queryCompanies: async () => [],
    getUserClaimConfig: async () => claims,
    // Every username counts as unknown by default; a test for a taken name passes its own method
    // in platform.
    getUserByUsername: async () => {
      throw new KnError('nobody', ErrorType.NotFound);
    },
    getCompany: async (id) => ({ id, name: `Company ${id}` }),
    checkEmail: async () => false,
    ...platform,
  };
  // The reset allows a second call within one test, as a module that is already in use cannot be
  // configured again. The providers of the caller stand last, so they win over the defaults for
  // the same token.
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: UserFormProvider, useValue: formProvider },
      { provide: UserProvisioningProvider, useValue: provider },
      { provide: FeatureFlagProvider, useValue: { get: async () => ({ companies }) } },
      { provide: ContextProvider, useValue: { get: () => ({ user: { company: { id: 'own' } } }) } },
      providers,
    ],
  });
  // This injection creates the module, so further providers have to be passed in beforehand.
  await TestBed.inject(UserProvisioningCache).init();
}

/**
 * ProjectId and locker occur twice, ProjectId is not among the configured claims, and languages
 * has no value. Tests thus meet repeated, unconfigured and absent claims in one record. The roles
 * are not in alphabetical order.
 */
export const storedUser: UserInfo = {
  id: '7',
  username: 'ann',
  firstName: 'Ann',
  phone: '1',
  isActive: true,
  roles: ['Staff', 'Admin'],
  units: ['quay'],
  unitPaths: [],
  claims: [
    { type: 'ProjectId', value: 'harbour' },
    { type: 'region', value: 'north' },
    { type: 'trained', value: 'true' },
    { type: 'ProjectId', value: 'ferry' },
    { type: 'locker', value: 'B 12' },
    { type: 'locker', value: 'B 13' },
    { type: 'mail', value: 'ann@home.example' },
  ],
  company: { id: '1', name: 'Harbour Works' },
  virtualMfaCode: 'secret',
};
