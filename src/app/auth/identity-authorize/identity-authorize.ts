/*
 * Completes a sign-in when the identity provider sends the browser back. The constructor passes
 * the query to finish, which has signIn check it, set the tenant, log in with the code and work
 * out the target, and then navigates there. Failures of all these steps meet in the one catch of
 * finish.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { Config } from '@app/core/config/app-config';
import { toTenantName } from '@app/core/config/tenant-name';
import { externalLinkSegment } from '@app/core/route-segments';
import { Authentication } from '@app/core/session/auth-service';
import { readOidcState } from '@app/core/session/oidc-state';
import { TenantSettingsService } from '@app/core/session/tenant-settings-service';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { Spinner } from '@library/kit/spinner/spinner';
import { KnError, ensureKnError, isAbortError } from '@sdk';
import { signInRoutes } from '../sign-in-routes';
import { UserAccessBox } from '../user-access-box/user-access-box';

type Query = Record<string, string | undefined>;

/** Where the build's own identity provider returns to. */
@Component({
  selector: 'kv-identity-authorize',
  imports: [Spinner, UserAccessBox],
  template: '<kv-user-access-box><kn-spinner content /></kv-user-access-box>',
})
export class IdentityAuthorize {
  private readonly access = inject(UserAccessManager);
  private readonly auth = inject(Authentication);
  private readonly platform = inject(Config).korvane;
  private readonly router = inject(Router);
  private readonly settings = inject(TenantSettingsService);
  private readonly text = injectText();

  constructor() {
    // Nothing waits for this promise, so finish has to deal with failures itself.
    void this.finish(inject(ActivatedRoute).snapshot.queryParams);
  }

  private async finish(query: Query): Promise<void> {
    try {
      const link = await this.signIn(query);
      // The way back must not lead to a code that has been used.
      const options = { replaceUrl: true };
      await (link
        ? this.router.navigateByUrl(link, options)
        : this.router.navigate(signInRoutes.projects(), options));
    } catch (failure) {
      // An aborted request ends quietly, and so does a failure that continueSignIn takes over.
      // Only the rest is reported, where an empty message gives way to the general text.
      if (isAbortError(failure) || (await this.access.continueSignIn(failure))) return;
      const { message } = ensureKnError(failure);
      await this.access.fail(message || this.text(CommonTK.SsoErrorAuthenticaionFailedMessage));
    }
  }

  /** Answers with the link that brought the user here, if it is one into the same tenant. */
  private async signIn(query: Query): Promise<string | undefined> {
    const { code, tenant, error, error_description: description, state } = query;
    // An error counts even if a code came with it. The description is preferred to the bare error,
    // and a query that merely lacks the code or the tenant throws an empty message.
    if (error || description || !code || !tenant) throw new KnError(description ?? error ?? '');
    // Comes before the tenant is set and the code is spent, so that a state that does not fit
    // stops the sign-in with nothing changed.
    const { known, end } = await readOidcState(this.platform.appId, { state });
    await this.settings.setTenant(tenant);
    // Read only after setTenant, because the provider has to be looked up in the settings of the
    // tenant just set.
    const { appId, tenantSettings } = this.platform;
    const provider = tenantSettings?.authProviders?.find(({ clientId }) => clientId === appId);
    if (!provider) throw new KnError('Configured Korvane identity provider not found in tenant settings');
    await this.auth.login({ code, provider_id: String(provider.id) });
    // Reached only after a successful login; a failed one leaves the state as it is.
    end();

    const { redirectUri = '' } = known;
    // The constructor of URL throws on an empty text, hence the check. A next of /e/default/7
    // splits into '', 'e', 'default' and '7', so segment is 'e' and linked is 'default'. A full
    // address has an empty second part and never matches the segment.
    const next = URL.canParse(redirectUri) ? new URL(redirectUri).searchParams.get('next') : null;
    const [, segment, linked] = next?.split('/') ?? [];
    const isOfTenant = segment === externalLinkSegment && toTenantName(linked) === toTenantName(tenant);
    return isOfTenant ? next! : undefined;
  }
}
