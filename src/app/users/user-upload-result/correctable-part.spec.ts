import { TestBed } from '@angular/core/testing';
import { startUsers } from '@app/core/users/testing/start-users';
import { UsersAddEditFormControl } from '@library/user-provisioning/form-controls/users-add-edit-form-control';
import { NewUserAction } from '@library/user-provisioning/user-form-context';
import { PermissionAction } from '@sdk';
import { CorrectablePart } from './correctable-part';

const person = { username: 'ann', firstName: 'Ann', email: 'ann@x.example' };
const locker = { type: 'locker', value: 'B 12' };
/** No input knows it, but the platform may. */
const team = { type: 'Team', value: 'x' };
const certificate = { type: 'certificate', value: 'cranes' };

it.each<[string, NewUserAction, object]>([
  [
    'admin',
    PermissionAction.Add,
    {
      roles: ['Supervisor', 'Inspector'],
      claims: [certificate, { type: 'staffNumber', value: 12 }, locker, team],
    },
  ],
  // Nor what the user may not give.
  ['leader', PermissionAction.Invite, { roles: ['Inspector'], claims: [certificate] }],
])('%s corrects a refused user by what the form shows, and nothing else', async (username, action, left) => {
  await startUsers(username);
  const part = await TestBed.inject(CorrectablePart).read(action, {
    ...person,
    units: ['Pier A', 'pier-a'],
    roles: ['Supervisor', 'Inspector'],
    claims: [
      { type: 'staffNumber', value: '12a' },
      team,
      { ...certificate, value: 'Cranes' },
      { ...certificate, value: 'Ferries' },
      locker,
    ],
  });
  const form = TestBed.inject(UsersAddEditFormControl);
  const corrected = form.toDataModel(action, form.buildRoot(action, part), part);
  expect(corrected).toMatchObject({ ...person, units: ['pier-a'], ...left });
});
