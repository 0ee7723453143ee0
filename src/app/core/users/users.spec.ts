/*
 * Tries the rules for users and companies against the local platform, signed in as people with
 * different rights. The platform is reset before each test, because some of them save records. A
 * test calls `startUsers` first and injects services from TestBed afterwards, so that these answer
 * for that person. Stored records are compared through `read`, whose client has a login of its own
 * and doesn't depend on what the tested person may see.
 */
import { TestBed } from '@angular/core/testing';
import { Config } from '@app/core/config/app-config';
import { Session } from '@app/core/session/session';
import { CompanyFormController } from '@library/user-provisioning/company-form-controller';
import { UserUpdateFormControl } from '@library/user-provisioning/form-controls/user-update-form-control';
import { applyChanges } from '@library/user-provisioning/record-changes';
import { UserControlService } from '@library/user-provisioning/user-control-service';
import {
  UserAddContext,
  UserFormContext,
  UserInviteContext,
} from '@library/user-provisioning/user-form-context';
import { UserFormProvider } from '@library/user-provisioning/user-form-provider';
import { CompaniesClient, ErrorType, PermissionAction, UserInfo, UsersClient } from '@sdk';
import { resetPlatform, signIn } from '@sdk/testing/local-platform';
import { AppUserProvisioningProvider } from './app-user-provisioning-provider';
import { RequiredUserFields } from './required-fields';
import { startUsers } from './testing/start-users';

const { Add, Update } = PermissionAction;

beforeEach(() => resetPlatform());

/** As somebody sees it who sees everything. */
async function read(id: string) {
  return new UsersClient((await signIn()).client).get(id);
}

/**
 * Both cases change the units on purpose, and the paths with them. They are blanked on both sides
 * here, and the units are compared by themselves.
 */
const withoutUnits = (user: UserInfo) => ({ ...user, units: [], unitPaths: [] });

// A row holds who signs in, the id of the user to change, what is locked, and the controls
// expected to be open. In the second row the locked name and e-mail fields are closed, while
// roles, claims and units stay open although some of their values are locked.
it.each([
  [
    'a unit leader',
    'leader',
    '2',
    undefined,
    ['phone', 'units', 'systemRoles', 'claims', 'changePasswordOnNextLogin'],
  ],
  [
    'an administrator of an external user',
    'admin',
    '10',
    {
      fields: ['firstName', 'lastName', 'email'],
      roles: ['Visitor'],
      claimTypes: ['costCentre'],
      units: ['pier-b'],
    },
    [
      'phone',
      'isMfaOptional',
      'virtualMfaCode',
      'lastActivationReason',
      'units',
      'roles',
      'systemRoles',
      'manager',
      'claims',
    ],
  ],
])('changes a little, and nothing else: %s', async (_, username, id, lockedConfig, editable) => {
  const before = await read(id);
  await startUsers(username);
  const user = await TestBed.inject(UsersClient).get(id);
  const userAuthProvidersInfo = await TestBed.inject(UsersClient).getAuthProviders(id);
  const form = TestBed.inject(UserUpdateFormControl);
  const group = form.buildRoot({ user, lockedConfig, userAuthProvidersInfo });
  // The comparison heeds order, so the expected keys must stand in the order in which the form has
  // its controls.
  const open = Object.keys(group.controls).filter((key) => group.get(key)!.enabled);
  expect(open).toEqual(editable);

  // `patchValue` leaves controls that aren't named as they are, so the other claims keep their
  // values.
  group.patchValue({ phone: '020 1', claims: { certificate: 'cranes' } });
  // User 10 keeps the locked unit and gets ['pier-b', 'offices']; for user 2 the filter leaves
  // nothing, and the value is ['offices'].
  group.get('units')!.setValue([...user.units!.filter((unit) => unit === 'pier-b'), 'offices']);
  await TestBed.inject(UsersClient).save(applyChanges(user, form.readChanges(group, user)));
  const after = await read(id);
  expect(after.units!.toSorted()).toEqual(id === '10' ? ['offices', 'pier-b'] : ['offices']);
  // Replaces the value of one claim and copies the rest, so another claim that got lost or altered
  // in saving would fail the comparison.
  const claims = before.claims!.map((claim) =>
    claim.type === 'certificate' ? { ...claim, value: 'cranes' } : claim,
  );
  expect(withoutUnits(after)).toEqual(withoutUnits({ ...before, phone: '020 1', claims }));
});

it('answers who may do what', async () => {
  await startUsers('admin');
  const provider = TestBed.inject(UserFormProvider);
  const [active, invited] = [await read('2'), await read('12')];
  expect([provider.canDelete(active), provider.canDelete(invited)]).toEqual([false, true]);
  // The empty object has no id, and UserPermissions refuses whoever has none.
  expect([provider.canInvite(), provider.canUpdate(active), provider.canUpdate({})]).toEqual([
    true,
    true,
    false,
  ]);
  expect(provider.canEditUserField('systemRoles', active, Update)).toBe(false);
});

it('takes what it may not read for unknown: nobody is deleted, and nobody refused by it', async () => {
  await startUsers('leader');
  const { permissions } = TestBed.inject(Session);
  const hidden = ['isActive', 'company'];
  // Takes two fields out of what the session may read. A permission without `readFields` stays
  // without: that means everything may be read, and an empty list would mean the opposite.
  permissions.value = permissions.value!.map(({ readFields, ...one }) => ({
    ...one,
    readFields: readFields?.filter((field) => !hidden.includes(field)),
  }));
  const provider = TestBed.inject(UserFormProvider);
  // The record comes from the client that sees everything, so the two hidden fields have to be
  // taken off by hand.
  const { isActive, company, ...colleague } = await read('2');
  // Makes sure that the fields had values; otherwise the answers below would prove nothing about
  // hiding them.
  expect([isActive, company?.id]).toEqual([true, '1']);
  // Without `isActive` nobody can tell whether this is still an invitation, so deleting is
  // refused, while updating stays open.
  expect([provider.canUpdate(colleague), provider.canDelete(colleague)]).toEqual([true, false]);
});

it('offers to invite where every field that an invitation needs is open', async () => {
  // The same question that UserAddOptions asks before it offers an action. It injects at the time
  // of the call and so reaches the module that the latest `startUsers` has set up.
  const mayDo = (context: UserFormContext) =>
    RequiredUserFields[context.action]!.every((field) =>
      TestBed.inject(UserControlService).isFieldEditable(context, field),
    );
  const answers: Record<string, boolean[]> = {};
  for (const username of ['admin', 'leader', 'inspector']) {
    await startUsers(username);
    answers[username] = [mayDo(UserInviteContext), mayDo(UserAddContext)];
  }
  // One closed field is enough for a no: the leader may fill in all four that an invitation needs,
  // but not all four for adding.
  expect(answers).toEqual({ admin: [true, true], leader: [true, false], inspector: [false, false] });
});

it('demands an e-mail address as soon as the tenant does', async () => {
  await startUsers('admin');
  const { korvane } = TestBed.inject(Config);
  const isRequired = () => TestBed.inject(UserFormProvider).isEditUserFieldRequired('email', Add);
  expect(isRequired()).toBe(false);
  // The settings are replaced while the provider lives on, so it must look them up at each
  // question and not keep an earlier answer.
  korvane.tenantSettings = { ...korvane.tenantSettings!, isUserEmailRequired: true };
  expect(isRequired()).toBe(true);
});

it('finds roles and companies, and asks nothing for whom an invitation has brought', async () => {
  await startUsers('admin');
  const provider = TestBed.inject(AppUserProvisioningProvider);
  expect((await provider.queryRoles('INSP')).map(({ name }) => name)).toEqual(['Inspector']);
  const names = async (...query: [string?, string[]?]) =>
    (await provider.queryCompanies(...query)).map(({ name }) => name);
  expect(await names()).not.toContain('Old Quay Diving');
  expect(await names('', ['2'])).toEqual(['North Cranes']);
  expect(await provider.checkEmail('ada@harbour-works.example')).toBe(true);
  // Set on the instance itself, these flags change the answer for the very same address and make
  // the search by username end in NotFound.
  Object.assign(provider, { skipGetUserByUsername: true, skipCheckEmail: true });
  expect(await provider.checkEmail('ada@harbour-works.example')).toBe(false);
  await expect(provider.getUserByUsername('admin')).rejects.toMatchObject({ type: ErrorType.NotFound });
});

it('opens of a company what may be changed', async () => {
  await startUsers('leader');
  const company = await TestBed.inject(CompaniesClient).get('2');
  const form = TestBed.inject(CompanyFormController).getRoot(company);
  expect([form.get('name')!.enabled, form.get('status')!.enabled]).toEqual([true, false]);
  form.get('name')!.setValue('North Sea Cranes');
  const changes = TestBed.inject(CompanyFormController).readChanges(form, company);
  // The status is closed and the rest untouched, so the name alone counts as a change.
  expect(changes).toEqual({ name: 'North Sea Cranes' });
});
