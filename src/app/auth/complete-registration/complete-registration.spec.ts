/*
 * Tests the screen behind an invitation against the local platform instead of mocks. Each test
 * starts from a reset platform, has it send an invitation, and opens the link from the mail as a
 * path within the app. The cases cover links that must offer no form, the separation between the
 * invited user and whoever is signed in, and when the username can be chosen.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { AppContextProvider } from '@app/core/context/app-context-provider';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Authentication } from '@app/core/session/auth-service';
import { TenantSettingsService } from '@app/core/session/tenant-settings-service';
import { AppUserFormProvider } from '@app/core/users/app-user-form-provider';
import { AppUserProvisioningProvider } from '@app/core/users/app-user-provisioning-provider';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ProvisioningAsyncValidatorDebounce } from '@library/user-provisioning/async-validator-debounce';
import { UserFormProvider } from '@library/user-provisioning/user-form-provider';
import { UserProvisioningProvider } from '@library/user-provisioning/user-provisioning-provider';
import { UserInfo, UsersClient } from '@sdk';
import { connection, resetPlatform, signIn } from '@sdk/testing/local-platform';
import { page } from 'vitest/browser';
import { open, startSignIn } from '../testing/open-sign-in';

const alert = page.getByRole('alert');
const password = page.getByLabelText(CommonTK.PasswordLabel);
const username = page.getByLabelText(CommonTK.UsernameLabel);

/** The address in the e-mail to somebody with this record. */
async function invite(record: Partial<UserInfo>): Promise<string> {
  // This sign-in only serves to send the invitation: it has a client of its own, so the session of
  // the app under test stays as it is.
  const users = new UsersClient((await signIn()).client);
  // The record is spread last, so a test can replace even the e-mail address.
  await users.bulkInvite([{ email: 'bo@x.example', ...record }]);
  const mails = (await (await fetch(`${connection.baseUrl}/_local/mails`)).json()) as { link: string }[];
  // Takes the last mail in the list and drops the origin of its link, since the router opens
  // paths: what is left has the form /complete-registration?….
  const { pathname, search } = new URL(mails.at(-1)!.link);
  return pathname + search;
}

describe('kv-complete-registration', () => {
  beforeEach(async () => {
    await resetPlatform();
    // useExisting makes the tokens of the library and the classes of the app one instance. The
    // checks that the screen switches off on AppUserProvisioningProvider are thereby off for the
    // library's validators too.
    startSignIn({
      providers: [
        { provide: ContextProvider, useExisting: AppContextProvider },
        { provide: UserFormProvider, useExisting: AppUserFormProvider },
        { provide: UserProvisioningProvider, useExisting: AppUserProvisioningProvider },
        // No check of a name outlives its test.
        { provide: ProvisioningAsyncValidatorDebounce, useValue: 0 },
      ],
    });
  });

  // Addresses are functions because the table is built before beforeEach runs: an invitation sent
  // that early would be lost with the reset.
  it.each([
    ['without a token', async () => '/complete-registration?tenant=default', 'invalid'],
    ['that is made up', async () => '/complete-registration?tenant=default&token=made-up', 'invalid'],
    ['of who may not change the own record', () => invite({ roles: ['Visitor'] }), 'unauthorised'],
  ])('offers nothing by a link %s', async (_, findAddress, reason) => {
    // An invalid link also offers the way to the sign-in, so the alert holds the message and then
    // the label of that action.
    const message =
      reason === 'invalid'
        ? `${VeldraTK.CompleteRegistrationErrorInvalidLink} ${SharedTermsTK.ActionLogin}`
        : ShellTK.ErrorRequestUnauthorized;
    await open(await findAddress());
    await expect.element(alert).toHaveTextContent(message);
    expect(password.query()).toBeNull();
  });

  it('goes by what the invited user may do, not by who is signed in', async () => {
    await TestBed.inject(TenantSettingsService).sync();
    const auth = TestBed.inject(Authentication);
    await auth.login({ username: 'visitor', password: 'veldra-demo-1' });
    // Kept from before the link is opened, to show below that the invited user's permissions have
    // not replaced the visitor's.
    const { userPermissions } = auth;
    await open(await invite({ roles: ['Inspector'] }));
    await expect.element(password).toBeEnabled();
    expect([auth.userInfo?.username, auth.userPermissions]).toEqual(['visitor', userPermissions]);
    const provider = TestBed.inject(AppUserProvisioningProvider);
    // A function, since the flags are read twice: while the screen is open and after it has been
    // left.
    const skips = () => [provider.skipCheckEmail, provider.skipGetUserByUsername];
    expect(skips()).toEqual([true, true]);
    // Leaving destroys the screen, which must give back the checks that it had switched off.
    await TestBed.inject(Router).navigateByUrl('/');
    expect(skips()).toEqual([false, false]);
  });

  // Each row holds the invited record, the name that the field shows, and whether it can be
  // edited. In the first row the platform supplies a placeholder, which the screen empties; in the
  // last a name of that kind is locked and therefore stays.
  it.each([
    [{ canChangeUsername: true }, '', true],
    [{ username: 'bo', canChangeUsername: false }, 'bo', false],
    // It would leave a name that nobody can give.
    [{ username: 'invitation_1', canChangeUsername: false }, 'invitation_1', false],
  ])('asks for a name where the invitation leaves it open: %j', async (record, value, isOpen) => {
    await open(await invite({ ...record, roles: ['Inspector'] }));
    await expect.element(username).toHaveValue(value);
    expect((username.element() as HTMLInputElement).disabled).toBe(!isOpen);
  });
});
