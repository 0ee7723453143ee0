/*
 * Offers the tenant's identity providers to the sign-in screens and builds the address at which
 * each asks the user to sign in. Providers come from the tenant settings and are joined with a
 * label and an icon by type. The address carries a state that ties the answer to this sign-in:
 * either it is written here and the provider returns straight to the application, or the platform
 * issues it and the provider returns through the directory service. The id of the provider used is
 * kept in the session, and `logout` reads it to decide whether the in-app browser has something to
 * forget.
 */
import { Service, inject } from '@angular/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { AuthProvider, TenantAuthProvider, TenantClient } from '@sdk';
import { Config } from '../config/app-config';
import { AppDeviceService } from '../device/app-device-service';
import { InAppBrowserService } from '../device/in-app-browser-service';
import { signInSegment, ssoSegment } from '../route-segments';
import { Environment } from '../environment';
import { appendQuery, getReturnBase } from './authorization-url';
import { beginSignIn, writeOidcState } from './oidc-state';
import { Session } from './session';

/** An identity provider as the sign-in screens offer it. */
export interface DisplayedAuthProvider extends TenantAuthProvider {
  loginLabel: string;
  loginIcon: string;
}

/**
 * A type without an entry is never offered, which keeps SyncOnly off the screens. `features` given
 * here replace those of the provider, even when empty: KorvaneIdentity ends up with none, while
 * Auth0, which names none, keeps what the tenant has set.
 */
const displays: Partial<
  Record<AuthProvider, { label: string; icon: string; features?: TenantAuthProvider['features'] }>
> = {
  [AuthProvider.Azure]: {
    label: SharedTermsTK.ActionSignInWithMicrosoft,
    icon: 'assets/svg/microsoft-logo.svg',
    features: { rememberUserMobile: true },
  },
  [AuthProvider.Auth0]: { label: SharedTermsTK.ActionSignInWithAuth0, icon: 'assets/svg/auth0.svg' },
  [AuthProvider.Okta]: {
    label: SharedTermsTK.ActionSignInWithOkta,
    icon: 'assets/svg/okta.svg',
    features: { rememberUserMobile: true },
  },
  [AuthProvider.KorvaneIdentity]: {
    label: SharedTermsTK.ActionSignInWithKorvane,
    icon: 'assets/svg/korvane-identity.svg',
    features: {},
  },
};

const openIdScope = 'openid profile email phone';

/** Signs users in through the identity providers of the tenant. */
@Service()
export class SsoService {
  private readonly config = inject(Config).korvane;
  private readonly window = inject(WindowWrapper);
  private readonly device = inject(AppDeviceService);
  private readonly browser = inject(InAppBrowserService);
  private readonly text = injectText();
  private readonly tenantClient = inject(TenantClient);
  private readonly session = inject(Session);
  /** The build's own provider signs everybody in, and would do so again without a question. */
  private readonly isFixed = !!inject(Environment).authProvider;

  /** The provider with which the user has signed in; none after a sign-in with a password. */
  get authenticatedProviderId(): string | null {
    return this.session.providerId.value;
  }
  set authenticatedProviderId(id: string | null | undefined) {
    this.session.providerId.value = id;
  }

  /**
   * Computed anew at each read, so a change of the tenant settings shows at once. The entries are
   * fresh copies each time, and two reads can't be compared by reference.
   */
  get providers(): DisplayedAuthProvider[] {
    const providers = this.config.tenantSettings?.authProviders ?? [];
    return providers.flatMap((provider) => {
      const display = displays[provider.type];
      if (!display) return [];
      const loginLabel = this.text(display.label);
      return [
        { ...provider, loginLabel, loginIcon: display.icon, features: display.features ?? provider.features },
      ];
    });
  }

  get redirectUri(): string {
    return getReturnBase(this.window, this.device.isNativeIos());
  }

  get loginRedirectUri(): string {
    return `${this.redirectUri}/${signInSegment}/${ssoSegment}`;
  }

  getProvider(id: string | number | null | undefined): DisplayedAuthProvider | undefined {
    // A missing id becomes the text "null" or "undefined", parses to NaN and so matches no
    // provider; "3" and 3 both find the provider with id 3.
    const wanted = parseInt(String(id), 10);
    return this.providers.find((provider) => provider.id === wanted);
  }

  /** Finds who started a sign-in from its own side. */
  getProviderByUrl(url: string): DisplayedAuthProvider | undefined {
    // A provider without a tenant is passed over, since an empty text is contained in every
    // address. The first match wins.
    return this.providers.find(({ tenant }) => tenant && url.includes(tenant));
  }

  /** Providers for support staff, or those for everybody else; labelled where their buttons would look alike. */
  buildProviderWithLabels(support: boolean): DisplayedAuthProvider[] {
    // Read once and kept, because the comparison by reference below needs the same objects on both
    // sides.
    const providers = this.providers.filter((provider) => !!provider.isSupportProvider === support);
    return providers.map((provider) => {
      // Only providers in the same group count: with Azure for north and for south both get a
      // tenant label, while a single Okta beside them gets none. A label that the tenant has set
      // goes before either.
      const isAmbiguous =
        support || providers.some((other) => other !== provider && other.type === provider.type);
      const fallback = isAmbiguous ? provider.tenant : '';
      return { ...provider, providerLoginLabel: provider.providerLoginLabel || fallback || '' };
    });
  }

  async getManualOIDState(state: Record<string, string>): Promise<string> {
    return encodeURIComponent(await writeOidcState(this.config.appId, state, this.config.tenant));
  }

  /** Where the provider asks the user to sign in; nothing for a provider that nobody signs in with. */
  async getProviderUrl(
    provider: TenantAuthProvider,
    redirectUri: string,
    loginHint?: string,
  ): Promise<string | undefined> {
    const { authorizationEndpoint = '', clientId = '', type } = provider;
    const client = { client_id: clientId };
    const hint = loginHint ? { login_hint: loginHint } : undefined;
    // Parameters keep the order in which the query lists them, after `response_type`.
    const toUrl = (query: Record<string, string>) =>
      appendQuery(authorizationEndpoint, new URLSearchParams({ response_type: 'code', ...query }).toString());
    // A function, so that a state is written only in the branches that send it; SyncOnly and the
    // way through the directory write none.
    const own = async () => ({ state: await this.ownState(provider, redirectUri) });

    switch (type) {
      case AuthProvider.KorvaneIdentity:
        return toUrl({ ...client, ...(await own()), redirect_uri: redirectUri, scope: openIdScope });
      case AuthProvider.Okta:
        return toUrl({ scope: openIdScope, ...client, ...hint, ...(await own()), redirect_uri: redirectUri });
      case AuthProvider.Auth0:
      case AuthProvider.Azure: {
        const isAzure = type === AuthProvider.Azure;
        const query = {
          scope: isAzure ? 'openid offline_access user.read' : openIdScope,
          ...client,
          ...hint,
        };
        // Registered with the provider as it stands, so that it must arrive unencoded.
        if (provider.useDirectory === false)
          return `${toUrl({ ...query, ...(await own()) })}&redirect_uri=${redirectUri}`;
        // Here the provider never sees `redirectUri`: it goes to the platform along with the
        // request for a state, and the provider is given the directory's callback instead.
        return toUrl({ ...query, ...(await this.viaDirectory(provider, redirectUri)) });
      }
      case AuthProvider.SyncOnly:
        return undefined;
    }
  }

  /** To which address of the directory the provider returns; the directory then leads back to us. */
  getDirectoryCallback(type: AuthProvider): string | undefined {
    // Only Azure and Auth0 have a callback; other types yield undefined rather than an address
    // with a broken end.
    const path = directoryCallbacks[type];
    return path && this.config.directoryUrl + path;
  }

  /** Never fails: by now the user has signed out, and only the provider's own sign-in may linger. */
  async logout(): Promise<void> {
    const id = this.authenticatedProviderId;
    if (id === null) return;
    const provider = this.getProvider(id);
    // Forgotten before the browser is tried, so that a failure there can't leave the id behind;
    // the provider has to be looked up first.
    this.authenticatedProviderId = null;
    const leavesCookie =
      this.isFixed || provider?.type === AuthProvider.Azure || provider?.type === AuthProvider.Okta;
    if (!leavesCookie || !this.browser.isAvailable) return;
    try {
      await this.browser.clearCache();
    } catch (error) {
      console.warn('SsoService.logout - the in-app browser may remember the user', error);
    }
  }

  private ownState(provider: TenantAuthProvider, redirectUri: string): Promise<string> {
    return this.getManualOIDState({ redirectUri, providerId: String(provider.id) });
  }

  /**
   * `beginSignIn` follows only once the platform has issued a state, so a failed request notes no
   * sign-in. The caller passes just Azure and Auth0, which both have a callback, so the fallback
   * address is not reached.
   */
  private async viaDirectory({ id, type }: TenantAuthProvider, redirectUri: string) {
    const { state } = await this.tenantClient.getOIDCState(redirectUri, { providerId: String(id) });
    beginSignIn({ providerId: String(id), tenant: this.config.tenant });
    return { response_mode: 'form_post', state, redirect_uri: this.getDirectoryCallback(type) ?? '' };
  }
}

/**
 * May stand below the class, as it is read only when a method runs, after the module has been
 * loaded.
 */
const directoryCallbacks: Partial<Record<AuthProvider, string>> = {
  [AuthProvider.Azure]: '/azure/callback',
  [AuthProvider.Auth0]: '/auth0/callback',
};
