import { identityAuthorizeSegment } from '../route-segments';

/** An endpoint may bring a query of its own. */
export function appendQuery(endpoint: string, query: string): string {
  return endpoint + (endpoint.includes('?') ? '&' : '?') + query;
}

/** The start of every address to which an identity provider can return: the application may stand in a folder. */
export function getReturnBase({ document }: Window, isNativeIos: boolean): string {
  const base = new URL('.', document.baseURI).href.replace(/\/$/, '');
  return isNativeIos ? base.replace(/^korvane:/, 'https:') : base;
}

export function getIdentityRedirectUri(window: Window, isNativeIos: boolean): string {
  return `${getReturnBase(window, isNativeIos)}/${identityAuthorizeSegment}`;
}

/** Where the build's fixed identity provider asks the user to sign in. */
export function buildAuthorizationUrl(
  authorizationEndpoint: string,
  clientId: string,
  redirectUri: string,
  state: string,
): string {
  const query = new URLSearchParams({
    response_type: 'code',
    client_id: clientId,
    state: encodeURIComponent(state),
    redirect_uri: redirectUri,
    scope: 'openid profile email phone',
  });
  return appendQuery(authorizationEndpoint, query.toString());
}
