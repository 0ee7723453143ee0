/*
 * Checks how a refused entry is turned into what a form can correct. An entry goes through read,
 * then through the form and back to a record, and describeRest compares that record with what the
 * file said. The first table varies the user and the action, the second takes away one right to
 * list options at a time.
 */
import { TestBed } from '@angular/core/testing';
import { startUsers } from '@app/core/users/testing/start-users';
import { UsersAddEditFormControl } from '@library/user-provisioning/form-controls/users-add-edit-form-control';
import { NewUser } from '@library/user-provisioning/form-controls/new-user-record';
import { NewUserAction } from '@library/user-provisioning/user-form-context';
import { UserFormProvider } from '@library/user-provisioning/user-form-provider';
import { TranslateService } from '@ngx-translate/core';
import { PermissionAction } from '@sdk';
import { CorrectablePart } from './correctable-part';

const person = { username: 'ann', firstName: 'Ann', email: 'ann@x.example' };
const locker = { type: 'locker', value: 'B 12' };
/** No input knows it, but the platform may. */
const team = { type: 'Team', value: 'x' };
const certificate = { type: 'certificate', value: 'cranes' };

// The third value is what the corrected entry has to hold besides the person, the fourth the notes
// expected by field.
it.each<[string, NewUserAction, object, object]>([
  [
    'admin',
    PermissionAction.Add,
    {
      roles: ['Administrator', 'Inspector'],
      claims: [
        certificate,
        { type: 'firstAider', value: true },
        { type: 'staffNumber', value: 12 },
        locker,
        team,
      ],
    },
    { roles: 'Diver', 'claims.staffNumber': '12 a' },
  ],
  // Nor what the user may not give.
  [
    'leader',
    PermissionAction.Invite,
    { roles: ['Inspector'], claims: [certificate] },
    { roles: 'runs the tenant, Diver' },
  ],
])(
  '%s corrects a refused user by what the form shows, and learns what else the file said',
  async (username, action, left, rest) => {
    await startUsers(username);
    // Gives back just the text put into the translation, so that a note reads "Diver" and not a
    // whole sentence.
    vi.spyOn(TestBed.inject(TranslateService), 'instant').mockImplementation((_, values) => values?.['text']);
    const correctable = TestBed.inject(CorrectablePart);
    const user = {
      ...person,
      units: ['Pier A', 'pier-a'],
      roles: ['runs the tenant', 'inspector', 'Diver'],
      claims: [
        { type: 'firstAider', value: 'Yes' },
        { type: 'staffNumber', value: '12 a' },
        team,
        { ...certificate, value: 'Cranes' },
        { ...certificate, value: 'Ferries' },
        locker,
      ],
    };
    const part = await correctable.read(action, user);
    const form = TestBed.inject(UsersAddEditFormControl);
    // The same steps that the result screen takes when an entry is opened for editing.
    const corrected = form.toDataModel(action, form.buildRoot(action, part), part);
    expect(corrected).toMatchObject({ ...person, units: ['pier-a'], ...left });
    const ofUnits = { units: 'Pier A', 'claims.certificate': 'Ferries' };
    // "Cranes" differs from its option only in case and gets no note, while "Ferries" is no option
    // and does. The admin may give the role shown as "runs the tenant"; the leader may not, so it
    // is noted there.
    expect(correctable.describeRest(action, user, corrected)).toMatchObject({ ...ofUnits, ...rest });
  },
);

// With the right taken away, values have to pass unchanged: "inspector" keeps its small letter
// here, although the first test turns it into "Inspector".
it.each<['canListRoles' | 'canListHierarchies' | 'canListClaims', NewUser]>([
  ['canListRoles', { roles: ['inspector'] }],
  ['canListHierarchies', { units: ['berth1'] }],
  ['canListClaims', { claims: [{ type: 'helmet', value: 'yes' }] }],
])('keeps what the file has given where nobody can tell it: %s', async (right, given) => {
  await startUsers('admin');
  vi.spyOn(TestBed.inject(UserFormProvider), right).mockReturnValue(false);
  const user = { ...person, ...given };
  const part = await TestBed.inject(CorrectablePart).read(PermissionAction.Add, user);
  const form = TestBed.inject(UsersAddEditFormControl);
  const group = form.buildRoot(PermissionAction.Add, part);
  expect(form.toDataModel(PermissionAction.Add, group, part)).toMatchObject(given);
});
