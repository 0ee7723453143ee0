/*
 * Finishes a sign-in when the browser comes back from an identity provider. The query is read
 * once, on creation: a refusal becomes an error, and a code is checked against the stored state
 * before it is exchanged through the login. Success leads to the choice of project; a failure
 * either continues the sign-in elsewhere or is reported with a message that fits the provider. The
 * screen itself shows nothing but a spinner meanwhile.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { Config } from '@app/core/config/app-config';
import { Authentication } from '@app/core/session/auth-service';
import { readOidcState } from '@app/core/session/oidc-state';
import { SsoService } from '@app/core/session/sso-service';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { Spinner } from '@library/kit/spinner/spinner';
import { AuthProvider, KnError, ensureKnError, isAbortError } from '@sdk';
import { signInRoutes } from '../sign-in-routes';

/**
 * Providers without an entry, such as Okta, get the general message in `describeFailure`.
 */
const failures: Partial<Record<AuthProvider, string>> = {
  [AuthProvider.Azure]: CommonTK.SsoErrorAzureAuthenticationFailedMessage,
  [AuthProvider.Auth0]: CommonTK.SsoErrorAuth0AuthenticationFailedMessage,
};

/** Where the identity providers of the tenant return to. */
@Component({
  selector: 'kv-sso-callback',
  imports: [Spinner],
  template: '<kn-spinner />',
  styleUrl: './sso-callback.css',
})
export class SsoCallback {
  private readonly access = inject(UserAccessManager);
  private readonly auth = inject(Authentication);
  private readonly platform = inject(Config).korvane;
  private readonly router = inject(Router);
  private readonly sso = inject(SsoService);
  private readonly text = injectText();

  constructor() {
    // A constructor can't wait, so the promise is let go; `finish` catches what fails in its `try`
    // block itself.
    void this.finish(inject(ActivatedRoute).snapshot.queryParams);
  }

  private async finish(query: Record<string, string | undefined>): Promise<void> {
    const { code, state } = query;
    // `||` rather than `??` lets an empty parameter give way to the next. With
    // `error=access_denied&error_description=You+refused` the user reads "You refused".
    const refusal = query['reason'] || query['error_description'] || query['error'];
    const params = { projectId: this.access.wantedProject };
    const { appId, tenant } = this.platform;
    // Declared outside the `try` because the failure message needs it too. Until the state has
    // been read it holds what the address claims; afterwards it holds the provider that the state
    // vouches for.
    let providerId = query['provider_id'];
    try {
      if (refusal) throw new KnError(refusal);
      if (!code) return;
      const { known, end } = await readOidcState(appId, { state, providerId, tenant });
      providerId = known.providerId;
      // The address has to be the one that the code was authorised for, so a remembered one goes
      // before one worked out from the provider.
      const redirect_uri = known.redirectUri ?? this.findRedirectUri(providerId);
      await this.auth.login({ code, redirect_uri, provider_id: providerId });
      // Comes after the login on purpose: if the login fails, the state stays valid and the same
      // answer can be tried again.
      end();
      // The way back must not lead to a code that has been used.
      await this.router.navigate(signInRoutes.projects(params), { replaceUrl: true });
    } catch (failure) {
      // An aborted request is dropped silently. `continueSignIn` answers true where the failure is
      // really a further step, such as setting up one-time codes, and nothing is left to report.
      if (isAbortError(failure) || (await this.access.continueSignIn(failure, { params }))) return;
      const { message } = ensureKnError(failure);
      await this.access.fail(message || this.describeFailure(providerId));
    }
  }

  /** The provider was asked to return there: to us, or to the directory service, which sent the user on. */
  private findRedirectUri(providerId: string | undefined): string {
    const provider = this.sso.getProvider(providerId);
    // `useDirectory` counts only when it is exactly `false`; left undefined, it means the
    // directory. An unknown provider yields no address and ends in the error below.
    const address =
      provider?.useDirectory === false
        ? this.sso.loginRedirectUri
        : provider && this.sso.getDirectoryCallback(provider.type);
    if (!address) throw new KnError(this.text(CommonTK.SsoErrorAuthenticaionFailedMessage));
    return address;
  }

  private describeFailure(providerId: string | undefined): string {
    const type = this.sso.getProvider(providerId)?.type;
    return this.text((type && failures[type]) ?? CommonTK.SsoErrorAuthenticaionFailedMessage);
  }
}
