/*
 * Drives the screen for a new password in a browser, through both ways into it: after a sign-in,
 * and by a link from an e-mail. Where needed the tests sign in first and then replace the answers
 * of fetch, so that refusals, gateways and lost connections can be played one after another. The
 * main concern is that a refusal, a lost answer and an outage are told apart, and whose session
 * survives.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Authentication } from '@app/core/session/auth-service';
import { TenantSettingsService } from '@app/core/session/tenant-settings-service';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { PasswordService } from '@library/inputs/password/password-service';
import { html, json, noNetwork, watchFetch } from '@sdk/testing/watch-fetch';
import { page, userEvent } from 'vitest/browser';
import { open, startSignIn, url } from '../testing/open-sign-in';

const oldPassword = page.getByLabelText(CommonTK.CreatePasswordLabelOldPassword);
const newPassword = page.getByLabelText(CommonTK.CreatePasswordLabelNewPassword);
const alert = page.getByRole('alert');
const next = 'harbour-at-dawn-7';

async function signIn(username: string): Promise<void> {
  await TestBed.inject(TenantSettingsService).sync();
  const credentials = { username, password: 'veldra-demo-1' };
  // A login may reject just to ask for a further step; the tests need only the session that it
  // leaves behind.
  await TestBed.inject(Authentication)
    .login(credentials)
    .catch(() => undefined);
}

describe('kv-password-change', () => {
  beforeEach(() => {
    startSignIn();
    // Keeps the validity of the form independent of a lookup elsewhere.
    vi.spyOn(TestBed.inject(PasswordService), 'hasBeenPwned').mockResolvedValue(false);
  });

  it('asks for the old password unless the user has just typed it', async () => {
    await open('/password-change?tenant=default');
    await expect.element(oldPassword).toBeVisible();
    const router = TestBed.inject(Router);
    // Leaving first makes the router create the screen anew, which reads the typed password once,
    // on creation.
    await router.navigateByUrl('/');
    await router.navigateByUrl('/password-change', { info: { password: 'veldra-demo-1' } });
    await expect.element(newPassword).toBeVisible();
    expect(oldPassword.query()).toBeNull();
  });

  // The code counts only together with a validation failure, so the same InvalidPassword with
  // status 500 gets the general message.
  it.each([
    [{ code: 'InvalidPassword' }, 400, VeldraTK.PasswordChangeErrorInvalidPassword],
    [{ code: 'PasswordTooShort' }, 400, VeldraTK.PasswordChangeErrorChangePassword],
    [{ code: 'InvalidPassword' }, 500, VeldraTK.PasswordChangeErrorChangePassword],
  ])('answers the refusal %j with %d: %s', async (refusal, status, message) => {
    await signIn('inspector');
    await open('/password-change');
    watchFetch(() => json(refusal, status));
    await userEvent.fill(oldPassword, 'veldra-demo-1');
    await userEvent.fill(newPassword, next);
    await userEvent.keyboard('{Enter}');
    await expect.element(alert).toHaveTextContent(message);
    await expect.element(newPassword).toHaveValue(next);
  });

  it('goes on after a refusal only where the answer to an earlier try was lost', async () => {
    await signIn('inspector');
    await open('/password-change');
    const refuse = () => Promise.resolve(json({ code: 'InvalidPassword' }, 400));
    // Three tries with one new password: refused, unanswered, refused again. Only the third may go
    // on, as by then LostAnswer remembers the password from the second.
    let answer = refuse;
    const { to } = watchFetch(({ method, url }, send) => {
      if (method === 'PATCH') return answer();
      return url.endsWith('/oauth') ? json({ access_token: 'a' }) : send();
    });
    await userEvent.fill(oldPassword, 'mistyped');
    await userEvent.fill(newPassword, next);
    await userEvent.keyboard('{Enter}');
    await expect.element(alert).toHaveTextContent(VeldraTK.PasswordChangeErrorInvalidPassword);
    // Without an unanswered try the new password is not tested by a login, and the mistyped old
    // one is reported.
    expect(to('/oauth')).toEqual([]);
    answer = noNetwork;
    await userEvent.keyboard('{Enter}');
    await expect.element(alert).toHaveTextContent(VeldraTK.PasswordChangeErrorChangePassword);
    answer = refuse;
    await userEvent.keyboard('{Enter}');
    await expect.poll(() => url()).toBe('/login/projects');
  });

  it('goes on although the news of the user do not arrive', async () => {
    // refreshUser fails on the 503 and is only warned about, as the password has been changed by
    // then.
    vi.spyOn(console, 'warn').mockReturnValue();
    await signIn('inspector');
    await open('/password-change');
    const user = { id: '2', username: 'inspector', isMfaOptional: true };
    watchFetch(({ method }) => (method === 'PATCH' ? json(user) : json({}, 503)));
    await userEvent.fill(oldPassword, 'veldra-demo-1');
    await userEvent.fill(newPassword, next);
    await userEvent.keyboard('{Enter}');
    await expect.poll(() => url()).toBe('/login/projects');
  });

  it.each([
    ['a busy platform', () => json({}, 429), ShellTK.ErrorBusy],
    ["a gateway's own page", () => html(404), ShellTK.ErrorCheckConnectivity],
  ])('calls no link bad because of %s', async (_, answer, reason) => {
    // Must be in place before opening, because the screen looks up the link's user as soon as it
    // is created.
    watchFetch(answer);
    await open('/password-change?tenant=default&token=good');
    await expect.element(alert).toHaveTextContent(`${reason} ${SharedTermsTK.ActionRetry}`);
  });

  it('signs out whoever is signed in where somebody else chooses a password by link', async () => {
    await signIn('inspector');
    // The link belongs to visitor while inspector is signed in, so inspector's session must not
    // outlast the reset.
    watchFetch(({ url }, send) => {
      if (url.includes('reset-password')) return json({});
      return url.includes('/me?') ? json({ id: '4', username: 'visitor' }) : send();
    });
    await open('/password-change?tenant=default&token=good');
    await userEvent.fill(newPassword, next);
    await userEvent.keyboard('{Enter}');
    await expect.poll(() => url()).toBe('/login');
    expect(TestBed.inject(Authentication).isAuthenticated).toBe(false);
  });

  it('takes a link that is spent for a success where only the answer was lost', async () => {
    watchFetch(({ url }, send) => {
      // A spent link reads as refused; since it was good when the screen opened, the new password
      // is tried by a login, which /oauth accepts here.
      if (url.includes('reset-password')) return json({}, 401);
      if (url.includes('/me?')) return json({ id: '4', username: 'visitor' });
      return url.endsWith('/oauth') ? json({ access_token: 'a' }) : send();
    });
    await open('/password-change?tenant=default&token=good');
    await userEvent.fill(newPassword, next);
    await userEvent.keyboard('{Enter}');
    await expect.poll(() => url()).toBe('/login');
  });

  it('offers nothing to change by a link that is not good, and signs nobody out', async () => {
    await signIn('inspector');
    // The lookup of the link's user fails before setTenant is reached, so the session stays
    // untouched.
    await open('/password-change?tenant=default&token=forged');
    await expect
      .element(alert)
      .toHaveTextContent(`${VeldraTK.PasswordChangeErrorInvalidLink} ${SharedTermsTK.ActionLogin}`);
    expect(newPassword.query()).toBeNull();
    expect(page.getByRole('button', { name: SharedTermsTK.ActionLogout }).query()).toBeNull();
    expect(TestBed.inject(Authentication).isAuthenticated).toBe(true);
  });
});
