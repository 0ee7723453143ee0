/*
 * Checks the decisions of UserControlService and the loading of UserProvisioningCache against a
 * setup that startProvisioning builds from the overrides a test hands it. Most tests await that
 * setup and then question the service through access(), which looks it up in the current injector.
 * The cache tests at the end depart from this order: they leave the setup pending or let it fail.
 */
import { TestBed } from '@angular/core/testing';
import { AstNode, NodeType, Q } from '@sdk';
import { roles, startProvisioning, storedUser } from './testing/provisioning';
import { UserControlService } from './user-control-service';
import { MeUpdateContext, UserAddContext, UserUpdateContext } from './user-form-context';
import { UserLockConfig } from './user-locks';
import { UserProvisioningCache } from './user-provisioning-cache';

const access = () => TestBed.inject(UserControlService);
const locks = (locked: Partial<UserLockConfig>): UserLockConfig => ({
  fields: [],
  roles: [],
  claimTypes: [],
  units: [],
  ...locked,
});

// The columns are the title, the fields of the read permission (undefined means all), names that
// must show and names that must not. A bare 'claims' opens no claims because they count by the
// prefix 'claims.', whereas changePasswordOnNextLogin shows in that same row because no permission
// gates it.
it.each([
  ['all to those who may read all', undefined, ['roles', 'claims', 'phone', 'lastActivationReason'], []],
  [
    'single roles and claims',
    ['roles.Admin', 'claims.region'],
    ['roles', 'claims', 'claims.region'],
    ['phone'],
  ],
  ['no claims by their bare name', ['claims'], ['changePasswordOnNextLogin'], ['claims', 'roles']],
  ['the reason with the status', ['isActive'], ['lastActivationReason'], ['username']],
  ['nothing of an unknown name', undefined, [], ['roles.Admin', 'fullName']],
])('shows %s', async (_, fields, shown, hidden) => {
  await startProvisioning({ read: { granted: true, fields } });
  const isShown = (field: string) => access().isFieldReadable(UserUpdateContext, field, storedUser);
  expect([shown.filter(isShown), hidden.filter(isShown)]).toEqual([shown, []]);
  expect(access().isFieldReadable(UserUpdateContext, 'phone')).toBe(false);
});

it('hides companies where the tenant has none', async () => {
  await startProvisioning({ companies: false });
  expect([
    access().isFieldReadable(UserAddContext, 'company'),
    access().isFieldReadable(UserAddContext, 'phone'),
  ]).toEqual([false, true]);
  expect(access().isFieldEditable(UserAddContext, 'company')).toBe(false);
});

const pending = { ...storedUser, isActive: false };
const external = { ...storedUser, isExternal: true };
/**
 * Handed over in each row of the table below, yet it closes isActive just for the external user:
 * the service wants both an external user and a provider that locks the status.
 */
const lockedStatus = [{ type: 'Azure' as never, lockedStatus: true }];

// In the last row the permission covers all roles, so getEditableRoles subtracts the locks from
// the cached roles and returns an empty array, which closes the whole field.
it.each([
  ['name of a registered user', 'username', storedUser, undefined, false],
  ['name of a pending user', 'username', pending, undefined, true],
  ['identifier', 'id', storedUser, undefined, false],
  ['status that a provider manages', 'isActive', external, undefined, false],
  ['status of an internal user', 'isActive', storedUser, undefined, true],
  ['locked field', 'phone', storedUser, locks({ fields: ['phone'] }), false],
  ['locked claim', 'claims.region', storedUser, locks({ claimTypes: ['region'] }), false],
  ['claim beside it', 'claims.locker', storedUser, locks({ claimTypes: ['region'] }), true],
  ['roles, all of them locked', 'roles', storedUser, locks({ roles: roles.map(({ name }) => name) }), false],
] as const)('opens for editing: %s', async (_, field, user, locked, expected) => {
  await startProvisioning();
  expect(access().isFieldEditable(UserUpdateContext, field, user, locked, lockedStatus)).toBe(expected);
});

it('lets nobody change the own status', async () => {
  await startProvisioning();
  const isOpen = ['isActive', 'phone'].map((field) =>
    access().isFieldEditable(MeUpdateContext, field, storedUser),
  );
  expect(isOpen).toEqual([false, true]);
});

// Covers the three kinds of answer: the named roles less the locked one, undefined for no
// restriction, and an empty array when roles cannot be listed.
it('knows which roles may be given', async () => {
  await startProvisioning({ edit: { granted: true, fields: ['roles.Admin', 'roles.Viewer'] } });
  expect(access().getEditableRoles(UserUpdateContext, storedUser, locks({ roles: ['Viewer'] }))).toEqual([
    'Admin',
  ]);
  await startProvisioning();
  expect(access().getEditableRoles(UserUpdateContext, storedUser)).toBeUndefined();
  await startProvisioning({ permissions: { canListRoles: () => false } });
  expect(access().getEditableRoles(UserUpdateContext, storedUser)).toEqual([]);
});

describe('what the permission to edit demands', () => {
  const company = Q.in('company.id', ['c1', 'c2']);
  const region = Q.eq('claims.region', 'north');
  const ownCompany: AstNode = {
    ...Q.eq('company.id', ''),
    args: [Q.identifier('company.id'), { type: NodeType.Expression, value: '$user.company.id' }],
  };

  // Alternatives give no clause, since neither side must hold on its own. A doubled condition
  // gives two clauses for one identifier, and the service then reports no restriction instead of
  // intersecting them.
  it.each([
    ['each of its parts', Q.and(company, region), ['c1', 'c2'], [{ type: 'region', values: ['north'] }]],
    ['nothing of alternatives', Q.or(company, region), undefined, []],
    ['nothing where it speaks twice', Q.and(company, company, region, region), undefined, []],
    ['what an expression says', ownCompany, ['own'], []],
  ])('restricts the choice: %s', async (_, condition, companies, values) => {
    await startProvisioning({ edit: { granted: true, condition } });
    expect(access().getEditableCompanies(UserAddContext)).toEqual(companies);
    expect(access().getEditableClaimsValues(UserAddContext)).toEqual(values);
  });

  it('is what new users have from the start', async () => {
    const condition = Q.and(ownCompany as Q, region, Q.eq('claims.languages', 'English'));
    const situation = { edit: { granted: true, condition } };
    await startProvisioning(situation);
    // The demand for languages is missing here: toDefaultClaims passes on a value only if the
    // claim's configuration is a choice and has an option with that very id.
    const claims = [{ type: 'region', value: 'north' }];
    const company = { id: 'own', name: 'Company own' };
    expect(await access().getUserDefaultValueByConditions(UserAddContext)).toEqual({ company, claims });

    // A company that fails to load must not cost the new user the claims; the error ends in one
    // warning, silenced here.
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    await startProvisioning({
      ...situation,
      platform: { getCompany: () => Promise.reject(new Error('no')) },
    });
    expect(await access().getUserDefaultValueByConditions(UserAddContext)).toEqual({ claims });
    expect(warn).toHaveBeenCalledOnce();
  });
});

describe('UserProvisioningCache', () => {
  it('drops what a former user has asked for', async () => {
    const answers: ((found: typeof roles) => void)[] = [];
    const queryRoles = () => new Promise<typeof roles>((resolve) => answers.push(resolve));
    // Not awaited, because its role query stays open until the test answers it by hand.
    void startProvisioning({ platform: { queryRoles } });
    const cache = TestBed.inject(UserProvisioningCache);
    cache.clear();
    const loading = cache.init();
    // The second load is answered before the first, the order in which a late answer could
    // overwrite newer roles.
    answers[1]([{ name: 'Staff' }]);
    await loading;
    answers[0](roles);
    // Lets the pending continuation of the first load run, so that the check below would notice if
    // it still wrote its roles.
    await Promise.resolve();
    expect([cache.loaded, cache.roles]).toEqual([true, [{ name: 'Staff', display: 'Staff' }]]);
  });

  it('tries again after a failure', async () => {
    const queryRoles = vi.fn(async () => roles).mockRejectedValueOnce(new Error('no'));
    await expect(startProvisioning({ platform: { queryRoles } })).rejects.toThrow('no');
    const cache = TestBed.inject(UserProvisioningCache);
    // Two calls at once share one query; with the failed one that makes two in total.
    await Promise.all([cache.init(), cache.init()]);
    expect(cache.rolesByName.get('Admin')?.display).toBe('Admin (Office)');
    expect(queryRoles).toHaveBeenCalledTimes(2);
  });
});
