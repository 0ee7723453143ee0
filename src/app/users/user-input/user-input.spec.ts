/*
 * Checks the screen for entering new users by hand, in the browser and with the dialog for a first
 * user already open. One test follows the mark for unsaved data through the ways of leaving that
 * dialog, the other holds back the answer to a bulk invitation to look at the form meanwhile.
 */
import { TestBed } from '@angular/core/testing';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { startUsers } from '@app/core/users/testing/start-users';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { PermissionAction, UsersBulkResult, UsersClient } from '@sdk';
import { page, userEvent } from 'vitest/browser';
import { showScreen } from '../testing/show-screen';
import { UserInput } from './user-input';

const field = (name: string) => page.getByRole('textbox', { name });
const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
const isEdited = () => TestBed.inject(EditedDataService).edited;

beforeEach(async () => {
  await startUsers('admin');
  const inputs = { action: PermissionAction.Invite };
  await showScreen(() => Promise.resolve({ component: UserInput, inputs }));
  await press(VeldraTK.UserAddAction);
});

it('asks before somebody who was typed gets lost, with the dialog or with the screen', async () => {
  const escape = () => userEvent.keyboard('{Escape}');
  const cancel = () => press(SharedTermsTK.ActionCancel);
  await escape();
  await cancel();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  await press(VeldraTK.UserAddAction);
  expect(isEdited()).toBe(false);
  await userEvent.fill(field(CommonTK.FirstNameLabel), 'Ann');
  expect(isEdited()).toBe(true);
  // All three ways out have to ask, and No must bring back the dialog with the name still in it,
  // or the next round would have nothing to leave.
  for (const leave of [escape, cancel, () => press(SharedTermsTK.ActionClose)]) {
    await leave();
    await press(CommonTK.NoLabel);
    await expect.element(field(CommonTK.FirstNameLabel)).toHaveValue('Ann');
  }
  await cancel();
  await press(CommonTK.YesLabel);
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  // No user had been added, so giving up the typed one leaves nothing unsaved on the screen
  // either.
  expect(isEdited()).toBe(false);
});

it('takes nothing more while the users are on their way', async () => {
  // Left open on purpose: the form can be seen locked for as long as no answer has come.
  const sent = Promise.withResolvers<UsersBulkResult>();
  const send = vi.spyOn(UsersClient.prototype, 'bulkInvite').mockReturnValue(sent.promise);
  await userEvent.fill(field(CommonTK.FirstNameLabel), 'Ann');
  await userEvent.fill(field(CommonTK.LastNameLabel), 'Lee');
  await userEvent.fill(field(CommonTK.EmailLabel), 'ann@x.example');
  await press(SharedTermsTK.ActionAdd);
  await expect.element(page.getByText('Ann')).toBeVisible();
  await userEvent.fill(page.getByRole('combobox', { name: CommonTK.RolesLabel }), 'insp');
  await page.getByRole('option', { name: 'Inspector' }).click();
  await press(SharedTermsTK.ActionInvite);
  await expect.poll(() => send.mock.calls.length).toBe(1);
  const form = document.querySelector('form')!;
  await expect.poll(() => form.inert).toBe(true);
  // A failure must release the form too, so that the users can be sent again.
  sent.reject(new Error('No'));
  await expect.poll(() => form.inert).toBe(false);
});
