/*
 * Exercises the return from an identity provider from the address inward, with real routes and
 * real stored state; only the login itself is replaced by a mock. A case first starts the
 * application, then records the sign-in that is supposed to be under way, and then opens the
 * callback address. That order matters because the callback acts as soon as it is created. The
 * outcome is read from the arguments of the login, the address reached, or the text of the alert.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Config } from '@app/core/config/app-config';
import { Authentication } from '@app/core/session/auth-service';
import { beginSignIn, writeOidcState } from '@app/core/session/oidc-state';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { AuthProvider, KnRequestError } from '@sdk';
import { page } from 'vitest/browser';
import { open, startSignIn, url } from '../testing/open-sign-in';

describe('the way back from an identity provider', () => {
  const directoryUrl = 'https://directory.example';

  // Spies on the login after the platform is configured and returns the spy. Without an argument
  // the login succeeds; a case about failure passes a function that rejects.
  function start(login: () => Promise<void> = async () => undefined) {
    startSignIn({ korvane: { directoryUrl } });
    // Provider 1 says nothing about the directory and so goes through it; provider 2 opts out with
    // `useDirectory: false`; provider 3 has no failure message of its own. The cases below rely on
    // these differences.
    TestBed.inject(Config).korvane.tenantSettings = {
      name: 'Acme',
      authProviders: [
        { id: 1, type: AuthProvider.Azure },
        { id: 2, type: AuthProvider.Auth0, useDirectory: false },
        { id: 3, type: AuthProvider.Okta },
      ],
    };
    return vi.spyOn(TestBed.inject(Authentication), 'login').mockImplementation(login);
  }

  // The redirect address is derived from the provider, since the recorded sign-in holds none.
  // Provider 1 gives the directory address with `/azure/callback`, provider 2 the application's
  // own `/login/sso`.
  it.each([
    ['1', `${directoryUrl}/azure/callback`],
    ['2', `${location.origin}/login/sso`],
  ])('signs in with the code of provider %s, authorised for %s', async (provider_id, redirect_uri) => {
    const login = start();
    beginSignIn({ providerId: provider_id });
    await open(`/login/sso?code=x&provider_id=${provider_id}`);
    await expect.poll(() => url()).toBe('/login/projects');
    expect(login).toHaveBeenCalledWith({ code: 'x', provider_id, redirect_uri });
  });

  it('believes the state that it sent out until the user is in, also the next day', async () => {
    const login = start();
    login.mockRejectedValueOnce(new KnRequestError('No network'));
    // An address with an escaped blank and an ampersand shows whether the state survives the trip
    // unchanged.
    const redirectUri = 'https://app.example/login/sso?a=b%20c&d=e';
    const { appId, tenant } = TestBed.inject(Config).korvane;
    // The state names provider 3 while the address below says 1; the login has to receive 3, so
    // the state outweighs the query.
    const sent = await writeOidcState(appId, { redirectUri, providerId: '3' }, tenant);
    const state = encodeURIComponent(sent);
    const nextDay = Date.now() + 86_400_000;
    vi.spyOn(Date, 'now').mockReturnValue(nextDay);
    // The state is encoded a second time here. The router undoes one layer, so the callback
    // receives a value that is still encoded once.
    const answer = `/login/sso?code=x&provider_id=1&state=${encodeURIComponent(state)}`;
    await open(answer);
    await expect.element(page.getByRole('alert')).toHaveTextContent('No network');
    // The first login was rejected before the state was ended, so the same answer can be tried
    // again and now succeeds.
    await TestBed.inject(Router).navigateByUrl(answer);
    await expect.poll(() => url()).toBe('/login/projects');
    const expected = { code: 'x', provider_id: '3', redirect_uri: redirectUri };
    expect(login.mock.calls).toEqual([[expected], [expected]]);
    // The successful login ended the state. A third visit with the same answer shows an error, and
    // the count of logins stays at two.
    await TestBed.inject(Router).navigateByUrl(answer);
    await expect.element(page.getByRole('alert')).toBeVisible();
    expect(login).toHaveBeenCalledTimes(2);
  });

  it('takes no code without a state the next day', async () => {
    const login = start();
    beginSignIn({ secret: 'known to the provider', providerId: '1' });
    const nextDay = Date.now() + 86_400_000;
    // Moves the clock on by 86,400,000 ms, one day, after the sign-in was recorded. Without a
    // state in the answer, that record no longer counts.
    vi.spyOn(Date, 'now').mockReturnValue(nextDay);
    await open('/login/sso?code=x&provider_id=1');
    await expect.element(page.getByRole('alert')).toBeVisible();
    expect(login).not.toHaveBeenCalled();
  });

  it('lets in whoever has a device without room', async () => {
    const login = start();
    const { setItem } = Storage.prototype;
    // Has to be a `function`, not an arrow, because `this` tells which storage is written to.
    // Writes to `localStorage` fail as if it were full, while those to `sessionStorage` go through
    // to the original method.
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, text) {
      if (this === localStorage) throw new DOMException('Full', 'QuotaExceededError');
      setItem.call(this, key, text);
    });
    vi.spyOn(console, 'warn').mockReturnValue();
    beginSignIn({ providerId: '1' });
    await open('/login/sso?code=x&provider_id=1');
    await expect.poll(() => login).toHaveBeenCalled();
  });

  it('leads on to the project of a link', async () => {
    start();
    beginSignIn({ providerId: '1' });
    // The project is taken from the link: `/e/acme/depot/n/5` yields `depot`, which the callback
    // passes on as a matrix parameter of the project screen.
    TestBed.inject(UserAccessManager).grantedRedirectURL = '/e/acme/depot/n/5';
    await open('/login/sso?code=x&provider_id=1');
    await expect.poll(() => url()).toBe('/login/projects;projectId=depot');
  });

  it.each([
    ['the state of another browser', '1', 'default'],
    ['no state', '1', 'default'],
    ['what another company was given', '1', 'evil'],
  ])('refuses a code with %s', async (kind, providerId, tenant) => {
    const login = start();
    const { appId } = TestBed.inject(Config).korvane;
    const state = encodeURIComponent(await writeOidcState(appId, { providerId }, tenant));
    // Clearing the storage makes this browser one that never wrote the state. The row with `evil`
    // keeps its storage, so there the tenant is what has to cause the refusal.
    if (tenant === 'default') localStorage.clear();
    // A sign-in with provider 2 is under way, so an answer that names provider 1 and brings no
    // state does not match it.
    beginSignIn({ providerId: '2' });
    const query = kind === 'no state' ? 'provider_id=1' : `state=${encodeURIComponent(state)}`;
    await open(`/login/sso?code=x&${query}`);
    await expect.element(page.getByRole('alert')).toBeVisible();
    expect(login).not.toHaveBeenCalled();
  });

  // The first three rows carry a refusal, which is shown as literal text, tags included. In the
  // others the message depends on the provider: 1 and 2 have their own, while provider 3 and a
  // forged state get the general one.
  it.each([
    ['reason=Not+<b>you</b>', 'Not <b>you</b>'],
    ['error=access_denied&error_description=You+refused', 'You refused'],
    ['error=access_denied', 'access_denied'],
    ['code=x&provider_id=3', CommonTK.SsoErrorAuthenticaionFailedMessage],
    ['code=x&state=forged', CommonTK.SsoErrorAuthenticaionFailedMessage],
    ['code=x&provider_id=1', CommonTK.SsoErrorAzureAuthenticationFailedMessage],
    ['code=x&provider_id=2', CommonTK.SsoErrorAuth0AuthenticationFailedMessage],
  ])('answers %s with "%s"', async (query, message) => {
    vi.spyOn(console, 'warn').mockReturnValue();
    // The empty message makes the callback fall back on its own description of the failure.
    start(() => Promise.reject(new KnRequestError('')));
    // Records the provider that the query names, so that the answer fits a sign-in under way; rows
    // without a provider record an empty one.
    beginSignIn({ providerId: new URLSearchParams(query).get('provider_id') ?? '' });
    await open(`/login/sso?${query}`);
    await expect.element(page.getByRole('alert')).toHaveTextContent(message);
    expect(url()).toBe('/login');
  });

  it('leads who still has to set up one-time codes to that', async () => {
    start(() => Promise.reject(TestBed.inject(Authentication).createMfaSetupError()));
    // The mocked login fills in no user, so the user is set by hand before the way to the one-time
    // codes is taken.
    TestBed.inject(Authentication).userInfo = { id: '1', username: 'ada' };
    beginSignIn({ providerId: '1' });
    await open('/login/sso?code=x&provider_id=1');
    await expect.poll(() => url()).toBe('/login/mfa');
  });
});
