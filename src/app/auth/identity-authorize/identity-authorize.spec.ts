/*
 * Plays the return from the identity provider by opening the component's route with a made-up
 * query and watching where the router ends up. Each test writes a sign-in state first, since the
 * component reads one back before it spends the code. The login itself is replaced by a stub, so
 * what counts is whether it was called and with what.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { Authentication } from '@app/core/session/auth-service';
import { writeOidcState } from '@app/core/session/oidc-state';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { connection } from '@sdk/testing/local-platform';
import { json, watchFetch } from '@sdk/testing/watch-fetch';
import { IdentityAuthorize } from './identity-authorize';

const { appId = '' } = connection;

describe('the way back from the identity provider of the build', () => {
  // Forgets earlier visits first, so that no test builds on the state of another. The wildcard
  // route lets every other address be reached without its real screen.
  function start() {
    forgetVisits();
    startCore({
      korvane: { tenant: undefined },
      routes: [
        { path: 'identity-authorize', component: IdentityAuthorize },
        { path: '**', children: [] },
      ],
    });
    return vi.spyOn(TestBed.inject(Authentication), 'login').mockResolvedValue();
  }

  // Polls, because the component navigates from a promise that its constructor does not wait for.
  const landsOn = (url: string) => expect.poll(() => TestBed.inject(Router).url).toBe(url);

  // A link into the same tenant is opened unchanged, with its %2B still encoded. Default and
  // default count as one tenant, yet the address keeps its own spelling. Everything else ends at
  // the projects.
  it.each([
    ['/e/default/7/n/5?a=b%2Bc', '/e/default/7/n/5?a=b%2Bc'],
    ['/e/Default/7', '/e/Default/7'],
    ['/e/other/7', '/login/projects'],
    ['https://evil.example', '/login/projects'],
  ])('signs in and, sent there for %s, opens %s', async (next, expected) => {
    const login = start();
    const redirectUri = `https://app.example/identity-authorize?${new URLSearchParams({ next })}`;
    const state = encodeURIComponent(await writeOidcState(appId, { redirectUri }));
    const query = new URLSearchParams({ code: 'x', tenant: 'default', state });
    await RouterTestingHarness.create(`/identity-authorize?${query}`);
    await landsOn(expected);
    expect(login).toHaveBeenCalledWith({ code: 'x', provider_id: '2' });
  });

  it.each(['that of another browser', undefined, 'none'])(
    'refuses a code with the state %s',
    async (kind) => {
      const login = start();
      const state = encodeURIComponent(await writeOidcState(appId, {}));
      // Forgetting after the state was written leaves one in the address that this browser no
      // longer knows.
      if (kind === 'that of another browser') forgetVisits();
      const query = new URLSearchParams({ code: 'x', tenant: 'default' });
      if (kind) query.set('state', kind === 'none' ? kind : state);
      await RouterTestingHarness.create(`/identity-authorize?${query}`);
      await landsOn('/login');
      expect(login).not.toHaveBeenCalled();
    },
  );

  // A tenant without a code makes the component throw an empty message, which it replaces by the
  // general one. The last case passes that check and fails later, as the settings answered below
  // name no provider.
  it.each([
    ['error=access_denied&error_description=Refused', 'Refused'],
    ['tenant=default', CommonTK.SsoErrorAuthenticaionFailedMessage],
    ['code=x&tenant=default', 'Configured Korvane identity provider not found in tenant settings'],
  ])('answers %s with "%s"', async (query, message) => {
    start();
    watchFetch(() => json({ name: 'Acme' }));
    const state = encodeURIComponent(await writeOidcState(appId, {}));
    await RouterTestingHarness.create(`/identity-authorize?${query}&${new URLSearchParams({ state })}`);
    await landsOn('/login');
    await expect.poll(() => TestBed.inject(UserAccessManager).errorEvent.value?.message).toBe(message);
  });
});
