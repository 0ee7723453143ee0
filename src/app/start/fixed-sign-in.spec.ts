import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { Environment } from '../core/environment';
import { readOidcState } from '../core/session/oidc-state';
import { getFixedSignInUrl } from './fixed-sign-in';

const environment = {
  authProvider: { authorizationEndpoint: 'https://identity.example/authorize?realm=works' },
  korvane: { appId: 'com.example.app' },
} as Environment;

const page = (address: string, token: string | null = null) =>
  ({
    location: new URL(address, 'https://app.example'),
    localStorage: { getItem: () => token },
  }) as unknown as WindowWrapper;

describe('a build with an identity provider of its own', () => {
  it('sends an unknown visitor there, and has the link brought back', async () => {
    const url = new URL((await getFixedSignInUrl(environment, page('/#/e/acme/7/n/5')))!);
    expect(url.href).toMatch(
      /^https:\/\/identity.example\/authorize\?realm=works&response_type=code&client_id=/,
    );
    const returnUrl = url.searchParams.get('redirect_uri')!;
    expect(returnUrl).toBe('https://app.example/identity-authorize?next=%2Fe%2Facme%2F7%2Fn%2F5');
    const state = await readOidcState('com.example.app', url.searchParams.get('state')!);
    expect(state).toEqual({ redirectUri: returnUrl });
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
