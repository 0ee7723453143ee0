/*
 * Drives the screen for one-time codes in a browser, from the route down to the calls of the
 * sign-in. Each test opens it through openWith, which supplies the user and the route state that
 * the screen reads once, while it is created. Single calls are replaced only where a test needs
 * the sign-in to hang or to go through.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Authentication } from '@app/core/session/auth-service';
import { MfaStatus } from '@app/core/session/sign-in-steps';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { MeClient } from '@sdk';
import { connection } from '@sdk/testing/local-platform';
import { watchFetch } from '@sdk/testing/watch-fetch';
import { TOTP } from 'otpauth';
import { page, userEvent } from 'vitest/browser';
import { open, startSignIn, url } from '../testing/open-sign-in';

const code = page.getByLabelText(CommonTK.MfaVerificationMessage);
const verify = page.getByRole('button', { name: CommonTK.MfaVerifyButtonLabel });

async function openWith(mfaStatus: MfaStatus): Promise<void> {
  startSignIn();
  await open('/login');
  // Must be there before the screen opens: for a setup without a user it logs out at once instead
  // of making a secret.
  TestBed.inject(Authentication).userInfo = { id: '1', username: 'ada' };
  const state = { mfaStatus, rememberMe: true, params: { projectId: '7' } };
  await TestBed.inject(Router).navigateByUrl('/login/mfa', { state });
}

it('sends a code once, without the blanks in it', async () => {
  await openWith(MfaStatus.MfaVerifyRequired);
  // The login stays pending until finish is called, so the second Enter meets a running try.
  let finish!: () => void;
  const login = vi
    .spyOn(TestBed.inject(Authentication), 'login')
    .mockReturnValue(new Promise((resolve) => (finish = resolve)));
  await userEvent.fill(code, ' 123 456 ');
  await userEvent.keyboard('{Enter}{Enter}');
  expect(login).toHaveBeenCalledExactlyOnceWith({ mfa_token: '123456' }, true);
  finish();
  await expect.poll(() => url()).toBe('/login/projects;projectId=7');
});

it('tells the platform no secret before its first code has matched', async () => {
  await openWith(MfaStatus.MfaSetupRequired);
  const { requests } = watchFetch();
  // Seven digits can match no code of six, whatever the time.
  await userEvent.fill(code, '1234567');
  await verify.click();
  await expect.element(page.getByRole('alert')).toHaveTextContent(CommonTK.MfaInvalidMessage);
  expect(requests.filter(({ url }) => url.startsWith(connection.baseUrl))).toEqual([]);
});

it('takes a right code also on a device whose clock is wrong', async () => {
  await openWith(MfaStatus.MfaSetupRequired);
  const secret = await page.getByText(/^[A-Z2-7]{16}$/).findElement();
  const right = new TOTP({ secret: secret.textContent }).generate();
  // Five periods ahead, outside the window of one, so the first check fails and only a corrected
  // clock lets the code pass. Timers are not faked, so polling still runs.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 150_000 });
  onTestFinished(() => void vi.useRealTimers());
  vi.spyOn(TestBed.inject(MeClient), 'setVirtualMfaCode').mockResolvedValue(undefined);
  const login = vi.spyOn(TestBed.inject(Authentication), 'login').mockResolvedValue();
  await userEvent.fill(code, right);
  await verify.click();
  await expect.poll(() => login).toHaveBeenCalledWith({ mfa_token: right }, true);
});
