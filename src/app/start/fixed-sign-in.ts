import { DefaultUrlSerializer } from '@angular/router';
import { outliveRefusals } from '@library/foundation/device/storage-wrapper';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { Environment } from '../core/environment';
import {
  completeRegistrationSegment,
  identityAuthorizeSegment,
  passwordChangeSegment,
} from '../core/route-segments';
import { buildAuthorizationUrl, getIdentityRedirectUri } from '../core/session/authorization-url';
import { LocalTokenStorage } from '../core/session/local-token-storage';
import { writeOidcState } from '../core/session/oidc-state';
import { isWorthReturningTo } from '../core/session/sign-in-urls';
import { rememberedForKey, rememberedUrlKey } from '../core/session/user-access-manager';

/** The application has opened in this window before. */
const openedKey = 'VeldraOpened';

/** True when the visitor has left for the build's own identity provider. */
export async function leaveForSignIn(environment: Environment, window: WindowWrapper): Promise<boolean> {
  const url = await getFixedSignInUrl(environment, window);
  if (!url) return false;
  rememberRoute(window);
  // Whoever goes back from there would only be sent there again.
  window.location.replace(url);
  return true;
}

/**
 * Where the build's own identity provider asks an unknown visitor to sign in, before the application starts.
 * Nothing for who is known, comes back from there, or follows a link from an e-mail, nor where somebody may have
 * signed out: the provider would undo that at once. The native application asks later, in a browser of its own.
 */
export async function getFixedSignInUrl(
  environment: Environment,
  window: WindowWrapper,
): Promise<string | undefined> {
  const { authProvider, korvane } = environment;
  if (!authProvider || window.Capacitor?.isNativePlatform()) return undefined;
  const [shared, own] = openStores(window);
  const isKnown = !!new LocalTokenStorage(shared, environment).token;
  const route = getRoute(window);
  const isLink = route.startsWith('/e/');
  if (isKnown || isAnsweredHere(route) || (own.getItem(openedKey) && !isLink)) {
    own.setItem(openedKey, 'true');
    return undefined;
  }
  const returnUri = getIdentityRedirectUri(window, false);
  const redirectUri = isLink ? `${returnUri}?${new URLSearchParams({ next: route })}` : returnUri;
  const state = await writeOidcState(korvane.appId, { redirectUri });
  return buildAuthorizationUrl(authProvider.authorizationEndpoint, korvane.appId, redirectUri, state);
}

/** For the application, once the visitor has signed in, be it at the second try. */
export function rememberRoute(window: WindowWrapper): void {
  const route = getRoute(window);
  const isWanted = isWorthReturningTo(new DefaultUrlSerializer().parse(route));
  const [, own] = openStores(window);
  if (!isWanted || route === own.getItem(rememberedUrlKey)) return;
  own.setItem(rememberedUrlKey, route);
  // Somebody else may have left the one before.
  own.removeItem(rememberedForKey);
}

const openStores = (window: WindowWrapper) =>
  (['localStorage', 'sessionStorage'] as const).map((name) => outliveRefusals(window, name));

/** Routes stand in the fragment, or in the path after the folder of the application. */
function getRoute({ document, location: { hash, pathname, search } }: WindowWrapper): string {
  const folder = new URL('.', document.baseURI).pathname;
  return hash.startsWith('#/') ? hash.slice(1) : `/${pathname.slice(folder.length)}${search}`;
}

function isAnsweredHere(route: string): boolean {
  const { pathname, searchParams } = new URL(route, 'https://route.example');
  const [, segment] = pathname.split('/');
  const isLink = [passwordChangeSegment, completeRegistrationSegment].includes(segment);
  return segment === identityAuthorizeSegment || (isLink && searchParams.has('token'));
}
