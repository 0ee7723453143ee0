/*
 * Runs the user forms against a provisioning setup that each test starts with its own permissions
 * and platform answers. Most tests build a group, set controls as a user would, and check either
 * the errors or the record that comes out. Where a stored user is edited, the changes are read
 * against the record the form was built from and then applied, sometimes to a newer one. The
 * checks of user names run on fake timers, as they depend on pauses and time limits.
 */
import { TestBed } from '@angular/core/testing';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ErrorType, KnError, PermissionAction, UserInfo } from '@sdk';
import { UserProvisioningTK } from '../dictionary';
import { startProvisioning, storedUser } from '../testing/provisioning';
import { applyChanges } from '../record-changes';
import { isValidOnceSettled } from '../valid-once-settled';
import { MeCompleteRegistrationFormControl } from './me-complete-registration-form-control';
import { MeUpdateFormControl } from './me-update-form-control';
import { UsersInviteUserFormControl } from './user-row-form-controls';
import { UserUpdateFormControl } from './user-update-form-control';
import { UsersAddEditFormControl } from './users-add-edit-form-control';
import { UsersAddFormControl } from './users-form-controls';
import {
  UserCsvUploadType,
  UsersAddUploadFormControl,
  UsersInviteUploadFormControl,
} from './users-upload-form-controls';

const { Add } = PermissionAction;
const password = 'long-enough-1';
/**
 * Gives undefined for a control without errors, but throws for a path that has no control, so a
 * missing control can't pass as a valid one.
 */
const messageOf = (group: KnControlGroup, path: string) => group.get(path)!.errors?.['message'] as unknown;

describe('a stored user', () => {
  // Goes the whole way of an edit: build, set, read the changes, apply them to the same user. The
  // result is a full record, so a test also notices fields that changed without being edited.
  // Provisioning must have been started before.
  function edit(changes: Record<string, unknown>, user: UserInfo = storedUser) {
    const form = TestBed.inject(UserUpdateFormControl);
    const group = form.buildRoot({ user });
    for (const [path, value] of Object.entries(changes)) group.get(path)!.setValue(value);
    return applyChanges(user, form.readChanges(group, user));
  }

  it('goes back to the letter, but for what was changed', async () => {
    await startProvisioning();
    expect(edit({})).toEqual(storedUser);
    // Both an empty text and undefined come out as null. The roles are the ones already stored, so
    // they must come back just as they were.
    expect(edit({ phone: '', company: undefined, roles: ['Admin', 'Staff'] })).toEqual({
      ...storedUser,
      phone: null,
      company: null,
    });
    expect(edit({ password })).toEqual({ ...storedUser, password });
  });

  // A claim type with a single value is replaced: the old region goes and the new one is appended
  // at the end. An empty text takes it away without a successor. A list type gets one claim for
  // each entry, and claims of types that were not edited keep their place.
  it('keeps the claims that its form cannot show whole', async () => {
    await startProvisioning();
    const kept = storedUser.claims!.filter(({ type }) => type !== 'region');
    const claimsAfter = (changes: object) => edit(changes as Record<string, unknown>).claims;
    expect(claimsAfter({ 'claims.region': 'south' })).toEqual([...kept, { type: 'region', value: 'south' }]);
    expect(claimsAfter({ 'claims.region': '' })).toEqual(kept);
    const languages = ['English', 'Croatian'].map((value) => ({ type: 'languages', value }));
    expect(claimsAfter({ 'claims.languages': ['English', 'Croatian'] })).toEqual([
      ...storedUser.claims!,
      ...languages,
    ]);
  });

  // The user comes with the region claim alone, as only that one may be read. The control for mail
  // exists but is disabled, and Angular leaves disabled controls out of validation, so a value
  // that can't be seen doesn't block saving.
  it('asks for no claim that may not be seen', async () => {
    await startProvisioning({ read: { granted: true, fields: ['claims.region'] } });
    const claims = storedUser.claims!.filter(({ type }) => type === 'region');
    const group = TestBed.inject(UserUpdateFormControl).buildRoot({ user: { ...storedUser, claims } });
    expect(['claims.region', 'claims.mail'].map((key) => group.get(key)!.enabled)).toEqual([true, false]);
    expect(group.valid).toBe(true);
  });

  it('keeps what others have changed meanwhile, entry by entry', async () => {
    await startProvisioning();
    const languages = (...values: string[]) => values.map((value) => ({ type: 'languages', value }));
    const user = { ...storedUser, claims: [...storedUser.claims!, ...languages('English', 'Greek')] };
    const form = TestBed.inject(UserUpdateFormControl);
    const group = form.buildRoot({ user });
    // Against the user the form was built from, this adds the role Viewer and takes away the unit
    // quay. Admin and Staff were there before, so they are no additions.
    group.patchValue({ roles: ['Staff', 'Admin', 'Viewer'], phone: '2', units: [] });
    // English stays, Greek goes and Croatian comes, while region has a single value and is simply
    // replaced.
    group.patchValue({ claims: { languages: ['English', 'Croatian'], region: 'south' } });
    const region = { type: 'region', value: 'east' };
    // Meanwhile others have taken away the role Admin and the language English, added the unit
    // pier and the language Thai, and moved region to east.
    const current = {
      ...user,
      isActive: false,
      roles: ['Staff'],
      units: ['quay', 'pier'],
      claims: [region, ...languages('Greek', 'Thai')],
    };
    // Admin and English don't return, though the form still showed them, because only differences
    // are applied. Greek is removed, Thai and pier survive. Region becomes south although its
    // current value is no longer the one the form knew. New claims follow the kept ones in the
    // order of the controls.
    expect(applyChanges(current, form.readChanges(group, user))).toEqual({
      ...current,
      phone: '2',
      roles: ['Staff', 'Viewer'],
      units: ['pier'],
      claims: [...languages('Thai'), { type: 'region', value: 'south' }, ...languages('Croatian')],
    });
  });

  // Admin is named both in the user's locked roles and in the lock configuration, Viewer only in
  // the former.
  it('keeps what an identity provider has given', async () => {
    await startProvisioning();
    const user = { ...storedUser, isExternal: true, roles: ['Staff'], lockedRoles: ['Admin', 'Viewer'] };
    const form = TestBed.inject(UserUpdateFormControl);
    const lockedConfig = { fields: ['phone'], roles: ['Admin'], claimTypes: ['region'], units: [] };
    const group = form.buildRoot({ user, lockedConfig });
    expect(['company', 'password'].map((key) => group.get(key))).toEqual([null, null]);
    expect(['phone', 'claims.region', 'claims.locker'].map((key) => group.get(key)!.enabled)).toEqual([
      false,
      false,
      true,
    ]);
    // Locked roles must not look like an edit as long as nobody has touched the form.
    expect(form.readChanges(group, user)).toEqual({});
    group.get('roles')!.setValue([]);
    // Emptying the control takes away Staff, yet Admin is in the result because the configuration
    // locks it.
    expect(applyChanges(user, form.readChanges(group, user)).roles).toEqual(['Admin']);
  });

  it('is not made inactive without a reason', async () => {
    await startProvisioning();
    const group = TestBed.inject(UserUpdateFormControl).buildRoot({ user: storedUser });
    group.get('isActive')!.setValue(false);
    // The reason itself was not touched: switching isActive alone must make its control check
    // again.
    expect(messageOf(group, 'lastActivationReason')).toBe(SharedTermsTK.ValidatorValueRequired);
    group.get('lastActivationReason')!.setValue('hasLeft');
    expect(group.get('lastActivationReason')!.valid).toBe(true);
  });
});

// The old password is required by permission here, yet the form is valid until a new password is
// typed. From then on it is demanded and sent along. An external user must not be held up by it.
it('asks for the old password beside a new one of one’s own', async () => {
  await startProvisioning({ required: ['oldPassword'] });
  const form = TestBed.inject(MeUpdateFormControl);
  const group = form.buildRoot({ user: storedUser });
  expect(['virtualMfaCode', 'changePasswordOnNextLogin'].map((key) => group.get(key))).toEqual([null, null]);
  expect(form.readChanges(group, storedUser)).toEqual({});
  expect(group.valid).toBe(true);
  group.get('password')!.setValue(password);
  expect(messageOf(group, 'oldPassword')).toBe(SharedTermsTK.ValidatorValueRequired);
  group.patchValue({ oldPassword: 'old' });
  expect(form.readChanges(group, storedUser)).toEqual({ password, oldPassword: 'old' });
  expect(form.buildRoot({ user: { ...storedUser, isExternal: true } }).valid).toBe(true);
});

// The record leaves isActive undefined, so the form itself has to treat the user as pending. The
// address stays disabled in both cases.
it('lets an invited user choose a name only where the invitation does, whatever the own record tells', async () => {
  await startProvisioning();
  const form = TestBed.inject(MeCompleteRegistrationFormControl);
  const open = (canChangeUsername: boolean) => {
    const group = form.buildRoot({
      user: { ...storedUser, isActive: undefined as never, canChangeUsername },
    });
    return ['username', 'email', 'password'].filter((key) => group.get(key)!.enabled);
  };
  expect([open(true), open(false)]).toEqual([['username', 'password'], ['password']]);
});

describe('whether a name is taken', () => {
  const taken = { ...storedUser, id: '8' };
  const nobody = new KnError('nobody', ErrorType.NotFound);

  // The clock stands still unless a test moves it, so pauses of seconds cost no time. Real timers
  // return afterwards, so that later tests are not left with a stopped clock.
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  // Types a name letter by letter, 100 ms apart, which is shorter than the default pause of 500
  // ms. For "bob" the letters come at 0, 100 and 200 ms, so the question is due at 700 and the
  // helper returns at 800.
  async function type(name: string, getUserByUsername: () => Promise<UserInfo>) {
    const asked = vi.fn(getUserByUsername);
    await startProvisioning({ platform: { getUserByUsername: asked } });
    const group = TestBed.inject(UsersInviteUserFormControl).buildRoot();
    const username = group.get('username')!;
    for (let length = 1; length <= name.length; length++) {
      username.setValue(name.slice(0, length));
      await vi.advanceTimersByTimeAsync(100);
    }
    // Nothing was asked yet, but the group already counts as pending, so an unchecked name doesn't
    // pass for a valid one.
    expect([asked.mock.calls.length, group.pending]).toEqual([0, true]);
    await vi.advanceTimersByTimeAsync(500);
    expect(asked.mock.calls).toEqual([[name]]);
    return { group, username };
  }

  // NotFound means that the name is free. Any other failure leaves the question open and must not
  // show as an error either.
  it.each([
    ['taken', async () => taken, UserProvisioningTK.UserUniqueUsernameValidator],
    ['free', () => Promise.reject(nobody), undefined],
    ['unknown', () => Promise.reject(new Error('broken')), undefined],
  ])('is asked once typing pauses: %s', async (_, answer, message) => {
    vi.spyOn(console, 'warn').mockReturnValue();
    const { group } = await type('bob', answer);
    expect([messageOf(group, 'username'), group.pending]).toEqual([message, false]);
  });

  it('is asked at once when somebody wants to save, and what was found stays', async () => {
    const getUserByUsername = async () => taken;
    await startProvisioning({ platform: { getUserByUsername } });
    const group = TestBed.inject(UsersInviteUserFormControl).buildRoot();
    group.get('username')!.setValue('ann');
    // No timer is advanced between typing and this call, so it can only settle if the check
    // doesn't wait for the pause.
    expect(await isValidOnceSettled(group)).toBe(false);
    // Long enough for the pause and the time limit to run out; neither may wipe the error that was
    // found.
    await vi.advanceTimersByTimeAsync(6000);
    expect(messageOf(group, 'username')).toBe(UserProvisioningTK.UserUniqueUsernameValidator);
  });

  it('holds nobody up for long', async () => {
    // This promise never settles, so only a time limit can end the pending state. After the next
    // step the question is about 5.6 seconds old, and the name then passes.
    const { group } = await type('bob', () => new Promise(() => undefined));
    expect(group.pending).toBe(true);
    await vi.advanceTimersByTimeAsync(5500);
    expect(group.valid).toBe(true);
  });
});

it('takes the address of an invited user for the name, until that is typed', async () => {
  await startProvisioning();
  const group = TestBed.inject(UsersInviteUserFormControl).buildRoot();
  const [email, username, canChange] = ['email', 'username', 'canChangeUsername'].map((key) =>
    group.get(key)!,
  );
  // Without a name there is nothing the invited user could be allowed to change.
  expect([canChange.enabled, canChange.value]).toEqual([false, false]);
  email.setValue('ann@x.example');
  expect([username.value, canChange.enabled]).toEqual(['ann@x.example', true]);
  // setValue alone leaves a control pristine, so this mark is what tells typing from a copied
  // address.
  username.markAsDirty();
  username.setValue('');
  email.setValue('bo@x.example');
  // The emptied name is no longer filled from the address. The invited user then has to choose
  // one, so the permission is on and can't be switched off.
  expect([username.value, canChange.enabled, canChange.value]).toEqual(['', false, true]);
});

it.each([
  ['ann', false],
  ['', true],
])(
  'keeps the name "%s" of an invited user whose address is corrected',
  async (username, canChangeUsername) => {
    await startProvisioning();
    const user = { email: 'ann@x.exmaple', username, canChangeUsername };
    const group = TestBed.inject(UsersInviteUserFormControl).buildRoot(user);
    group.get('email')!.setValue('ann@x.example');
    // The raw value also holds disabled controls, which canChangeUsername may be. A name given
    // with the record counts like a typed one: neither "ann" nor the empty one gives way to the
    // new address.
    expect(group.getRawValue()).toMatchObject({ ...user, email: 'ann@x.example' });
  },
);

describe('several new users', () => {
  const person = { username: 'ann', email: 'ann@x.example', firstName: 'Ann', lastName: 'Lee' };

  it('have what was entered once for all', async () => {
    await startProvisioning();
    const form = TestBed.inject(UsersAddFormControl);
    const group = form.buildRoot({ roles: ['Staff'] });
    expect(messageOf(group, 'users')).toBe(UserProvisioningTK.UserInviteValidatorMinOneUser);
    const users = group.get('users') as unknown as { push(control: KnControlGroup): void };
    // An empty group stands for a user without any entries, so whatever the record holds comes
    // from the shared part.
    users.push(new KnControlGroup({}));
    const [record] = form.toDataModel(group);
    expect(record).toMatchObject({ roles: ['Staff'], changePasswordOnNextLogin: true });
  });

  // What goes into the form must come out again, including the password and the claims, which pass
  // through a group of their own.
  it('are corrected with all that they have', async () => {
    await startProvisioning();
    const form = TestBed.inject(UsersAddEditFormControl);
    const record = { ...person, password, roles: ['Staff'], units: ['quay'], isActive: true };
    const claims = [{ type: 'languages', value: 'English' }];
    const corrected = form.toDataModel(Add, form.buildRoot(Add, { ...record, claims }));
    expect(corrected).toMatchObject({ ...record, claims });
  });

  it('come from a file with what the file does not say', async () => {
    const file = new File([], 'users.csv');
    await startProvisioning();
    const add = TestBed.inject(UsersAddUploadFormControl);
    const group = add.buildRoot(UserCsvUploadType.ADVANCED);
    // Without a file there is nothing to upload, so reading the form throws instead of giving a
    // model without one.
    expect(() => add.toDataModel(group, UserCsvUploadType.ADVANCED)).toThrow('no file');
    group.get('file')!.setValue([file]);
    const { additionalData } = add.toDataModel(group, UserCsvUploadType.ADVANCED);
    // This comparison is exact: with the advanced type, roles and units are not among the
    // additional data. The basic type below does carry them, with an empty list for units that
    // nobody chose.
    expect(additionalData).toEqual({ company: null, changePasswordOnNextLogin: true });

    const invite = TestBed.inject(UsersInviteUploadFormControl);
    const basic = invite.buildRoot(UserCsvUploadType.BASIC, { roles: ['Staff'] });
    basic.get('file')!.setValue([file]);
    expect(invite.toDataModel(basic, UserCsvUploadType.BASIC).additionalData).toMatchObject({
      canChangeUsername: false,
      roles: ['Staff'],
      units: [],
    });
  });
});
