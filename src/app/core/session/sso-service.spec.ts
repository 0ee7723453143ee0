import { TestBed } from '@angular/core/testing';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { AuthProvider, TenantAuthProvider } from '@sdk';
import { connection } from '@sdk/testing/local-platform';
import { Config } from '../config/app-config';
import { forgetVisits, startCore } from '../testing/start-core';
import { readOidcState } from './oidc-state';
import { SsoService } from './sso-service';

const sso = () => TestBed.inject(SsoService);

/**
 * Entries of `window` come last and so can add to the browser's own objects or replace them;
 * `cordova` is what makes a window native here.
 */
function start(authProviders: TenantAuthProvider[], window: object = {}, options = {}): void {
  const document = { baseURI: 'https://app.example/veldra/' };
  const wrapper = { document, navigator, localStorage, sessionStorage, ...window };
  startCore({ ...options, providers: [{ provide: WindowWrapper, useValue: wrapper }] });
  TestBed.inject(Config).korvane.tenantSettings = { name: 'Acme', authProviders };
}

const provider = (type: AuthProvider, more: Partial<TenantAuthProvider> = {}): TenantAuthProvider => ({
  id: 3,
  type,
  clientId: 'veldra',
  authorizationEndpoint: 'https://identity.example/authorize',
  ...more,
});

describe('SsoService', () => {
  beforeEach(forgetVisits);

  it('labels providers that look alike', () => {
    start([
      provider(AuthProvider.Azure, { id: 1, tenant: 'north' }),
      provider(AuthProvider.Azure, { id: 2, tenant: 'south', providerLoginLabel: 'The south' }),
      provider(AuthProvider.Okta, { id: 3, tenant: 'okta' }),
      provider(AuthProvider.SyncOnly, { id: 4 }),
      provider(AuthProvider.Auth0, { id: 5, tenant: 'support', isSupportProvider: true }),
    ]);
    const labels = (support: boolean) =>
      sso()
        .buildProviderWithLabels(support)
        .map(({ providerLoginLabel }) => providerLoginLabel);
    // Two Azure providers look alike, so the first falls back to its tenant while the second keeps
    // its own label. Okta stands alone and needs none, and SyncOnly is left out because it has no
    // display.
    expect(labels(false)).toEqual(['north', 'The south', '']);
    // A support provider shows its tenant even when it is the only one.
    expect(labels(true)).toEqual(['support']);
    expect(sso().getProvider('3')?.tenant).toBe('okta');
    expect(sso().getProviderByUrl('https://south.example')?.id).toBe(2);
  });

  it.each([
    [AuthProvider.KorvaneIdentity, {}, ['response_type', 'client_id', 'state', 'redirect_uri', 'scope']],
    [AuthProvider.Okta, {}, ['response_type', 'scope', 'client_id', 'login_hint', 'state', 'redirect_uri']],
    [
      AuthProvider.Azure,
      { useDirectory: false, authorizationEndpoint: 'https://identity.example/authorize?p=1' },
      ['p', 'response_type', 'scope', 'client_id', 'login_hint', 'state', 'redirect_uri'],
    ],
  ])('asks %s for a code that comes back to the application', async (type, more, keys) => {
    // No provider needs to be configured, as `getProviderUrl` works on the one it is handed.
    start([]);
    const address = await sso().getProviderUrl(provider(type, more), sso().loginRedirectUri, 'ada');
    const { searchParams } = new URL(address!);
    // The order counts too: a query already in the endpoint, such as `p`, stays in front.
    // KorvaneIdentity gets no `login_hint` although a name is passed.
    expect([...searchParams.keys()]).toEqual(keys);
    expect(searchParams.get('redirect_uri')).toBe('https://app.example/veldra/login/sso');
    const { appId, tenant } = TestBed.inject(Config).korvane;
    const { known } = await readOidcState(appId, { state: searchParams.get('state')!, tenant });
    expect(known).toEqual({ redirectUri: 'https://app.example/veldra/login/sso', providerId: '3' });
  });

  it('returns through the directory service where the provider is registered with it', async () => {
    start([]);
    const address = await sso().getProviderUrl(provider(AuthProvider.Auth0), sso().loginRedirectUri);
    expect(Object.fromEntries(new URL(address!).searchParams)).toMatchObject({
      response_mode: 'form_post',
      redirect_uri: `${connection.baseUrl}/directory/auth0/callback`,
    });
    expect(await sso().getProviderUrl(provider(AuthProvider.SyncOnly), '')).toBeUndefined();
  });

  describe('in the native application', () => {
    const open = vi.fn();
    const close = vi.fn();
    const browser = { addEventListener: vi.fn(), close };
    const native = { cordova: { InAppBrowser: { open } } };

    beforeEach(() => {
      // `mockReset` drops the return value as well, so it has to be set again for each test.
      open.mockReset().mockReturnValue(browser);
      close.mockReset();
      vi.useFakeTimers();
      onTestFinished(() => void vi.useRealTimers());
    });

    it('signs out although the browser does not empty its cache', async () => {
      const warn = vi.spyOn(console, 'warn').mockReturnValue();
      start([provider(AuthProvider.Okta)], native);
      sso().authenticatedProviderId = '3';
      const logout = sso().logout();
      // Checked before anything is awaited: the browser has to be opened within the call to
      // `logout` itself.
      expect(open).toHaveBeenCalledWith(
        expect.anything(),
        '_blank',
        expect.stringMatching(/clearcache=true,hidden=yes$/),
      );
      // The mocked `addEventListener` never calls back, so only the passing of time can end the
      // wait. Five seconds are enough for `logout` to give up, close the browser and warn once.
      await vi.advanceTimersByTimeAsync(5000);
      await logout;
      expect(close).toHaveBeenCalledTimes(1);
      expect(warn).toHaveBeenCalledTimes(1);
      expect(sso().authenticatedProviderId).toBeNull();
    });

    it.each([
      ['no cookie', 'other sign-ins', {}, 0],
      ['that', 'one with the provider of the build', { authProvider: { authorizationEndpoint: '' } }, 1],
    ])('has %s to forget after %s', async (_, __, options, times) => {
      // KorvaneIdentity alone is no reason to open the browser; only the second row, where the
      // build brings its own provider, makes it necessary.
      start([provider(AuthProvider.KorvaneIdentity)], native, options);
      sso().authenticatedProviderId = '3';
      vi.spyOn(console, 'warn').mockReturnValue();
      void sso().logout();
      await vi.advanceTimersByTimeAsync(5000);
      expect(open).toHaveBeenCalledTimes(times);
    });
  });
});
