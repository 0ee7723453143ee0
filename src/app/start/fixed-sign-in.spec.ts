/*
 * Checks who is sent to the identity provider before the application starts, and which route is
 * kept for the return. getFixedSignInUrl and rememberRoute get a window made by hand, and the
 * address that comes out is taken apart again by its parameters. The session storage is the real
 * one, so what one call leaves there is met by the next, and forgetVisits runs before each case.
 */
import { TestBed } from '@angular/core/testing';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { Environment } from '../core/environment';
import { readOidcState } from '../core/session/oidc-state';
import { Session } from '../core/session/session';
import { UserAccessManager } from '../core/session/user-access-manager';
import { forgetVisits, startCore } from '../core/testing/start-core';
import { getFixedSignInUrl, rememberRoute } from './fixed-sign-in';

/**
 * The endpoint has a query already, so response_type and the rest must follow with "&" and leave
 * realm in place.
 */
const environment = {
  authProvider: { authorizationEndpoint: 'https://identity.example/authorize?realm=works' },
  korvane: { appId: 'com.example.app' },
} as Environment;

/**
 * The address is put below the folder that baseURI names, and the token is the answer to whatever
 * key is asked for. Pages made by separate calls share one session storage, like successive pages
 * in one window.
 */
const page = (address: string, token: string | null = null) =>
  ({
    document: { baseURI: 'https://app.example/veldra/' },
    location: new URL(`/veldra${address}`, 'https://app.example'),
    localStorage: { getItem: () => token },
    sessionStorage,
  }) as unknown as WindowWrapper;

describe('a build with an identity provider of its own', () => {
  beforeEach(forgetVisits);

  it('sends an unknown visitor there, and has the link brought back', async () => {
    const url = new URL((await getFixedSignInUrl(environment, page('/#/e/acme/7/n/5')))!);
    expect(url.href).toMatch(
      /^https:\/\/identity.example\/authorize\?realm=works&response_type=code&client_id=/,
    );
    const returnUrl = url.searchParams.get('redirect_uri')!;
    // searchParams.get has taken off the outer encoding. What is left is that of next itself,
    // where /e/acme/7/n/5 reads %2Fe%2Facme%2F7%2Fn%2F5.
    expect(returnUrl).toBe('https://app.example/veldra/identity-authorize?next=%2Fe%2Facme%2F7%2Fn%2F5');
    // The state that went out must lead back to exactly the redirect address that went with it.
    const { known } = await readOidcState('com.example.app', { state: url.searchParams.get('state')! });
    expect(known).toEqual({ redirectUri: returnUrl });
  });

  it('signs nobody in again by itself in a window that was open, unless a link is followed', async () => {
    // The token makes this visitor known, which marks the window as opened. The three pages below
    // have no token but find that mark.
    await getFixedSignInUrl(environment, page('/#/n/5', 'token'));
    const urls = ['/#/n/5', '/', '/#/e/acme/7'].map((address) =>
      getFixedSignInUrl(environment, page(address)),
    );
    // Only the route that starts with /e/ outweighs the mark; the other two stay here.
    expect((await Promise.all(urls)).map(Boolean)).toEqual([false, false, true]);
  });

  it('still leads to where the visitor wanted to go when the first way in has failed', () => {
    startCore();
    TestBed.inject(Session).user.value = { id: 'ada', username: 'ada' };
    TestBed.inject(UserAccessManager).grantedRedirectURL = '/n/7';
    TestBed.inject(Session).user.value = null;
    // Replaces the route stored while ada was signed in, and removes the key that stands beside
    // it.
    rememberRoute(page('/#/n/5'));
    expect(TestBed.inject(UserAccessManager).grantedRedirectURL).toBe('/n/5');
    rememberRoute(page('/#/e/acme/7/n/5'));
    expect(TestBed.inject(UserAccessManager).grantedRedirectURL).toBe('/e/acme/7/n/5');
    // The bare start page is not worth returning to, so the route from before must survive.
    rememberRoute(page('/'));
    expect(TestBed.inject(UserAccessManager).grantedRedirectURL).toBe('/e/acme/7/n/5');
  });

  it.each([
    ['comes back', page('/#/identity-authorize?code=1&tenant=acme')],
    ['comes back to a build with plain paths', page('/identity-authorize?code=1&tenant=acme')],
    ['follows an invitation', page('/#/complete-registration?tenant=acme&token=1')],
    ['follows a link for a new password', page('/#/password-change?tenant=acme&token=1')],
    ['is signed in', page('/', 'token')],
    [
      'uses the native application',
      { ...page('/'), Capacitor: { isNativePlatform: () => true } } as WindowWrapper,
    ],
  ])('starts for who %s', async (_, window) => {
    expect(await getFixedSignInUrl(environment, window)).toBeUndefined();
  });
});
