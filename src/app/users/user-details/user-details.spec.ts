/*
 * Drives the details screen in a real browser against a local test platform and checks what is
 * stored afterwards as well as what is shown. A test opens a record or the own profile, acts as a
 * user would, and polls the returned `left` function, which gives 0 while the screen is open and 1
 * once it has been left. Stored records are then read back through a separate sign-in, so a
 * comparison does not rest on the screen's own state. The cases cover saving, failing, inviting
 * again, deleting, choosing a manager and the own account.
 */
import { TestBed } from '@angular/core/testing';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { Authentication } from '@app/core/session/auth-service';
import { startUsers } from '@app/core/users/testing/start-users';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ToastService } from '@library/kit/toast/toast.service';
import { UserProvisioningTK } from '@library/user-provisioning/dictionary';
import { UserValidatorsService } from '@library/user-provisioning/user-validators-service';
import { TranslateService } from '@ngx-translate/core';
import { KnError, UserInfo, UsersClient } from '@sdk';
import { causeFault, resetPlatform, signIn } from '@sdk/testing/local-platform';
import { page, userEvent } from 'vitest/browser';
import { showScreen } from '../testing/show-screen';
import { openProfile, openUser } from './open-user';

const { ActionConfirm, ActionSave, ActionSaveAndClose, ValidatorValueRequired } = SharedTermsTK;
const field = (name: string) => page.getByLabelText(name, { exact: true });
/**
 * A name can occur more than once on the page, and a click on a locator with several matches
 * throws, hence the last one.
 */
const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
/**
 * Gives undefined while there is no toast, so that polling it can wait for the first one.
 */
const toast = () => TestBed.inject(ToastService).toasts().at(-1)?.message;

/**
 * Signs in first and shows the screen after, as the screen reads the session. Without an id the
 * profile of the signed-in user is opened, with one the record from among the users.
 */
async function open(username: string, id?: string) {
  await startUsers(username);
  return showScreen(id ? openUser : openProfile, { id });
}

/**
 * Signs in again on each call and asks with a client of its own, so the answer is what was stored
 * and not what the screen holds.
 */
async function read(id: string): Promise<UserInfo> {
  return new UsersClient((await signIn()).client).get(id);
}

// The tests save to, suspend and delete the same few ids, such as 2 and 12. Without the reset a
// test would find what an earlier one left behind.
beforeEach(async () => {
  await resetPlatform();
  vi.spyOn(console, 'warn').mockReturnValue();
});

// Both clicks are made on the element itself, one directly after the other, so the second arrives
// while the first save is still under way. Locator clicks would be awaited and could come too late
// to show anything.
it('saves once what was changed, however often one presses', async () => {
  const before = await read('2');
  const left = await open('leader', '2');
  await userEvent.fill(field(CommonTK.PhoneLabel), '020 1');
  expect(TestBed.inject(EditedDataService).edited).toBe(true);
  const save = vi.spyOn(UsersClient.prototype, 'save');
  const button = page.getByRole('button', { name: ActionSaveAndClose }).element() as HTMLElement;
  button.click();
  button.click();
  await expect.poll(left).toBe(1);
  expect(save).toHaveBeenCalledOnce();
  expect([toast(), TestBed.inject(EditedDataService).edited]).toEqual([
    SharedTermsTK.ActionSaveFeedbackSuccess,
    false,
  ]);
  // Comparing the whole record also shows that no other field was touched by the save.
  expect(await read('2')).toEqual({ ...before, phone: '020 1' });
});

// The screen is opened before the other client suspends the user, so it still holds the old status
// and roles. The save has to start from the record as stored by then: the phone becomes 020 1,
// while `isActive` stays false and `roles` stays empty.
it('gives nothing back that others took away meanwhile', async () => {
  const left = await open('admin', '2');
  const others = new UsersClient((await signIn()).client);
  const before = await others.get('2');
  const taken = { isActive: false, lastActivationReason: 'hasLeft', roles: [] };
  const suspended = await others.save({ ...before, ...taken });
  await userEvent.fill(field(CommonTK.PhoneLabel), '020 1');
  await press(ActionSaveAndClose);
  await expect.poll(left).toBe(1);
  expect(await read('2')).toEqual({ ...suspended, phone: '020 1' });
});

it('makes nobody inactive without a reason, and keeps what could not be saved', async () => {
  const left = await open('admin', '2');
  await page.getByText(UserProvisioningTK.UserChangeStatusLabel).click();
  await press(ActionSaveAndClose);
  await expect.element(page.getByText(UserProvisioningTK.UserDetailsValidatorProvideReason)).toBeVisible();
  await page.getByText(UserProvisioningTK.UserInactiveReasonOther).click();
  await userEvent.fill(page.getByRole('textbox', { name: UserProvisioningTK.UserReasonLabel }), 'Moved');
  await causeFault('/v0/users/2', { status: 500 });
  // What is typed during a save would not be saved.
  const form = page.getByRole('button', { name: ActionSaveAndClose }).element().closest('form')!;
  // The form is inert for a short time that polling could miss, so an observer notes each change.
  // Exactly true, then false is expected: locked once for the save and released once after it
  // failed.
  const inert: boolean[] = [];
  const watch = new MutationObserver(() => inert.push(form.inert));
  watch.observe(form, { attributeFilter: ['inert'] });
  await press(ActionSaveAndClose);
  await expect.poll(toast).toBeDefined();
  await expect.poll(() => inert).toEqual([true, false]);
  expect([left(), TestBed.inject(EditedDataService).edited]).toEqual([0, true]);
  // An inert form cannot keep the focus, so it has to be given back to the button once the form is
  // released.
  await expect.element(page.getByRole('button', { name: ActionSaveAndClose })).toHaveFocus();
  await press(ActionSaveAndClose);
  await expect.poll(left).toBe(1);
  // The reason typed before the failed try is still there for the second one, which needs no new
  // input.
  expect(await read('2')).toMatchObject({ isActive: false, lastActivationReason: 'Moved' });
});

describe('who has not registered yet', () => {
  it('is invited again at the stored address', async () => {
    await open('admin', '12');
    const again = page.getByRole('button', { name: VeldraTK.UserActionResendInvite });
    await again.click();
    await press(ActionConfirm);
    await expect.poll(toast).toBe(VeldraTK.UserFeedbackResendInviteSuccess);
    // A refusal comes as a fulfilled promise with an entry in `errors`, not as a rejection, and
    // must still end in the failure message.
    const refused = { successCount: 0, errors: [{ index: 0, errorMessage: 'No' }] };
    vi.spyOn(UsersClient.prototype, 'bulkInvite').mockResolvedValueOnce(refused);
    await again.click();
    await press(ActionConfirm);
    await expect.poll(toast).toBe(VeldraTK.UserFeedbackResendInviteFail);
    // The invitation goes to the stored address, so it is not offered while the field holds
    // another one.
    await userEvent.fill(field(CommonTK.EmailLabel), 'new@x.example');
    await expect.element(again).toBeDisabled();
  });

  it('gets a name that stands in for one only when that is wanted', async () => {
    const left = await open('admin', '12');
    await page.getByText(UserProvisioningTK.UserEditPasswordLabel).click();
    await userEvent.fill(field(CommonTK.PasswordLabel), 'long-enough-1');
    await press(ActionSaveAndClose);
    // The screen has such a button, too.
    await page.getByRole('dialog').getByRole('button', { name: SharedTermsTK.ActionCancel }).click();
    // Cancelling the question has to keep the screen open with the password still filled in, since
    // the next press asks again and saves.
    expect(left()).toBe(0);
    await press(ActionSaveAndClose);
    await press(ActionConfirm);
    await expect.poll(left).toBe(1);
    expect(await read('12')).toMatchObject({ isActive: true, hasPassword: true });
  });

  it('can be deleted, and puts no link into the question', async () => {
    const others = new UsersClient((await signIn()).client);
    // The first name is written like a Markdown link, to see that the question shows its brackets
    // as plain text.
    await others.save({ ...(await others.get('12')), firstName: '[Ines](https://x.example)' });
    const left = await open('admin', '12');
    // The message is cut down to its argument and a question mark, so the expected text holds
    // nothing but the name as it was typed.
    TestBed.inject(TranslateService).setTranslation('en', {
      [ShellTK.DeleteUserModalMessage]: '{{argument}}?',
    });
    TestBed.inject(TranslateService).use('en');
    await press(SharedTermsTK.ActionDelete);
    await expect.element(page.getByText('[Ines](https://x.example)?')).toBeVisible();
    await press(ActionConfirm);
    await expect.poll(left).toBe(1);
    expect(toast()).toBe(ShellTK.DeleteUserModalSuccess);
    await expect(read('12')).rejects.toThrow();
  });
});

it('looks for a manager among few users at a time, and says when that fails', async () => {
  await open('admin', '4');
  const find = vi.spyOn(UsersClient.prototype, 'query');
  // Reads the latest query as text. With nothing typed it is limit(50,0); after sara it also
  // carries q(sara*), so a search keeps the same limit.
  const asked = () => find.mock.lastCall?.[0]?.stringify();
  await page.getByLabelText(CommonTK.SearchLabel).last().click();
  await expect.poll(asked).toBe('limit(50,0)');
  await userEvent.keyboard('sara');
  await expect.poll(asked).toBe('limit(50,0)&q(sara*)');
  // Set up after the query for sara was seen, so that it is the one for sarah that fails.
  find.mockRejectedValueOnce(new KnError('No network'));
  await userEvent.keyboard('h');
  await expect.element(page.getByRole('status')).toHaveTextContent(`No network ${SharedTermsTK.ActionRetry}`);
});

// The first press shows the message and stays; the second one saves without a manager having been
// picked.
it('holds up once who has typed a manager and picked none', async () => {
  const left = await open('admin', '4');
  await page.getByLabelText(CommonTK.SearchLabel).last().fill('sara');
  await press(ActionSaveAndClose);
  await expect.element(page.getByText(CommonTK.SearchNothingChosenMessage)).toBeVisible();
  await press(ActionSaveAndClose);
  await expect.poll(left).toBe(1);
});

it('saves nothing for whoever has left while a name was checked', async () => {
  await open('admin', '12');
  // The answer to the name check is held back until the screen is gone, which puts the leaving
  // between check and save.
  const checked = Promise.withResolvers<boolean>();
  const check = vi
    .spyOn(UserValidatorsService.prototype, 'isUsernameDuplicate')
    .mockReturnValue(checked.promise);
  const save = vi.spyOn(UsersClient.prototype, 'save');
  await userEvent.fill(field(CommonTK.UsernameLabel), 'ines');
  await press(ActionSaveAndClose);
  // On a slow machine the field asks by itself, too.
  await expect.poll(() => check.mock.calls.length).toBeGreaterThan(0);
  TestBed.resetTestingModule();
  checked.resolve(false);
  // Lets whatever waits for the check run first. Without this pause the expectation would hold
  // even if a save were about to follow.
  await new Promise((resolve) => setTimeout(resolve));
  expect(save).not.toHaveBeenCalled();
});

it.each([
  ['admin', '1'],
  // Sees no addresses of others.
  ['leader', '9'],
])('%s knows the own record also among the users, and all of it', async (username, id) => {
  const left = await open(username, id);
  const before = TestBed.inject(Authentication).userInfo;
  await userEvent.fill(field(CommonTK.PhoneLabel), '020 1');
  // A query does not wait, but the phone field was filled just before, so the form is known to be
  // there.
  expect(page.getByText(UserProvisioningTK.UserEditPasswordLabel).query()).toBeNull();
  await press(ActionSaveAndClose);
  await expect.poll(left).toBe(1);
  // The session is refreshed without the save waiting for it, so the new phone may arrive after
  // the screen was left.
  await expect.poll(() => TestBed.inject(Authentication).userInfo?.phone).toBe('020 1');
  // The session must keep the full record, also for the leader, whose answer from the users holds
  // less.
  expect(TestBed.inject(Authentication).userInfo).toEqual({ ...before, phone: '020 1' });
});

it('changes one’s own record, and a password only with the old one', async () => {
  const before = await read('11');
  const left = await open('contractor');
  await userEvent.fill(field(CommonTK.FirstNameLabel), 'Corinna');
  await page.getByText(UserProvisioningTK.UserEditPasswordLabel).click();
  await userEvent.fill(field(CommonTK.PasswordLabel), 'long-enough-1');
  await press(ActionSave);
  // The new password alone is refused; the old one has to be given before anything is sent.
  await expect.element(page.getByText(ValidatorValueRequired)).toBeVisible();
  await userEvent.fill(field(CommonTK.CreatePasswordLabelOldPassword), 'veldra-demo-1');
  await press(ActionSave);
  await expect.poll(left).toBe(1);
  // The record differs in the first name alone, so the password does not show up in it.
  expect(await read('11')).toEqual({ ...before, firstName: 'Corinna' });
  expect(TestBed.inject(Authentication).userInfo?.firstName).toBe('Corinna');
  expect(Object.values(localStorage).join()).not.toContain('long-enough-1');
});
