/*
 * Tests the two actions on invited users: taking an invitation back and sending it again. Each
 * test calls open() first, which starts the platform for a user, looks up one invited and one
 * active person and creates the actions. These land in variables that the tests share. The outcome
 * is read from the last toast, the calls of reload and, for deletions, a fresh query of the users.
 */
import { TestBed } from '@angular/core/testing';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { startUsers } from '@app/core/users/testing/start-users';
import type { TableAction, TableRowContext } from '@library/filters-tables/table/table-config';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { ModalService } from '@library/kit/modal/modal.service';
import { ToastService } from '@library/kit/toast/toast.service';
import { Client, UserInfo, UsersClient } from '@sdk';
import { resetPlatform } from '@sdk/testing/local-platform';
import type { TableItem } from '../tables/listed-records';
import { createUserActions } from './user-actions';

/**
 * Shared by all tests, so its calls are cleared before each one; otherwise the counts would add
 * up.
 */
const reload = vi.fn();
const toast = () => TestBed.inject(ToastService).toasts().at(-1)?.message;
const rowOf = ($implicit: TableItem) => ({ $implicit }) as TableRowContext<TableItem>;

let invited: UserInfo;
let active: UserInfo;
let actions: TableAction<TableItem>[];

async function open(username: string) {
  await startUsers(username);
  // Every confirmation is answered with yes, unless a test replaces the answer after open().
  vi.spyOn(TestBed.inject(ModalService), 'openConfirm').mockResolvedValue(true);
  const users = await new UsersClient(TestBed.inject(Client)).query();
  invited = users.find((user) => user.username === 'invitation_7d1c')!;
  active = users.find((user) => user.username === 'inspector')!;
  // The services are injected while the actions are created, which needs the context. The actions
  // themselves run outside it.
  const created = TestBed.runInInjectionContext(() => createUserActions(reload));
  actions = created.actions;
  return created;
}

beforeEach(async () => {
  await resetPlatform();
  reload.mockClear();
  // Failures are provoked on purpose below, and their messages would clutter the output.
  vi.spyOn(console, 'warn').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
});

it('are offered for who was invited and has not come, to who may', async () => {
  const offered = (user: UserInfo) => actions.map(({ predicate }) => predicate!(rowOf(user)));
  expect((await open('admin')).selectable).toBe(100);
  // Each pair is in the order of the actions: delete, then invite again. The other tests rely on
  // the same order with actions[0] and actions[1].
  expect([offered(invited), offered(active)]).toEqual([
    [true, true],
    [false, false],
  ]);
  // Nobody knows whether this one is active.
  expect(offered({ ...active, isActive: undefined as never })).toEqual([false, false]);
  expect((await open('inspector')).selectable).toBe(false);
});

it.each([
  ['all are invited', {}, CommonTK.FeedbackSuccess, 1],
  ['one is refused', { email: 'admin@harbour-works.example' }, VeldraTK.UsersPartlyDoneToast, 1],
  ['nobody has an address', undefined, CommonTK.FeedbackFail, 1],
])('an invitation where %s', async (_, other, message, reloads) => {
  await open('admin');
  // Without `other` there is a single row with an empty address. Nothing is sent then, and 0 of 1
  // gives the message of failure. With a refused address 1 of 2 succeeds, which is a partial
  // success.
  const rows = other ? [invited, { ...invited, ...other }] : [{ ...invited, email: '' }];
  await actions[1].action!(rows.map(rowOf));
  expect([toast(), reload.mock.calls.length]).toEqual([message, reloads]);
});

it('takes no invitation back before that was confirmed', async () => {
  await open('admin');
  // Has to come after open(), which sets the answer to true.
  vi.mocked(TestBed.inject(ModalService).openConfirm).mockResolvedValue(false);
  await actions[0].action!([rowOf(invited)]);
  const users = await new UsersClient(TestBed.inject(Client)).query();
  expect(users.map(({ id }) => id)).toContain(invited.id);
});

it('deletes nobody who has registered meanwhile, goes on with the others, and shows who is left', async () => {
  await open('admin');
  const remove = vi.spyOn(UsersClient.prototype, 'delete');
  // An outdated row: it says that the user is still invited, while the platform knows the account
  // as active.
  const invitedBefore = { ...active, isActive: false, lastActivationReason: undefined };
  await actions[0].action!([invitedBefore, invited].map(rowOf));
  // A platform that allows it would take the account away.
  expect(remove.mock.calls).toEqual([[invited.id]]);
  expect([toast(), reload.mock.calls.length]).toEqual([VeldraTK.UsersPartlyDoneToast, 1]);
  // Asks the platform again, because `invited` and the rows are copies from before the deletion.
  const left = await new UsersClient(TestBed.inject(Client)).query();
  expect(left.map(({ id }) => id)).not.toContain(invited.id);
});
