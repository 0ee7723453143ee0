import { decrypt, encrypt } from '@sdk';

/** What an identity provider carries to us and back, unread by anybody on the way. */
export interface OidcState {
  /** The address to which the provider was asked to return. */
  redirectUri?: string;
  providerId?: string;
}

/** Base64 text; only the application of that identifier can read it. */
export async function writeOidcState(appId: string, state: Record<string, string>): Promise<string> {
  return (await encrypt(appId, new URLSearchParams(state).toString())).byteString;
}

/** Takes the state as the return address carries it: percent-encoded once. One that is not ours says nothing. */
export async function readOidcState(appId: string, state: string): Promise<OidcState> {
  try {
    const text = await decrypt({ key: appId, byteString: decodeURIComponent(state) });
    return Object.fromEntries(new URLSearchParams(text));
  } catch (error) {
    console.warn('readOidcState', error);
    return {};
  }
}
