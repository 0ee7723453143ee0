import { KnError, decrypt, encrypt, generateUUID } from '@sdk';

/** What an identity provider carries to us and back, unread by anybody on the way. */
export interface OidcState {
  /** The address to which the provider was asked to return. */
  redirectUri?: string;
  providerId?: string;
}

/** A secret of this browser: who begins a sign-in here can't have it finished elsewhere. */
const browserKey = 'VeldraSignInBrowser';

function findBrowser(): string {
  const browser = localStorage.getItem(browserKey) ?? generateUUID();
  localStorage.setItem(browserKey, browser);
  return browser;
}

/** Base64 text; only the application of that identifier can read it. */
export async function writeOidcState(appId: string, state: Record<string, string>): Promise<string> {
  const fields = new URLSearchParams({ ...state, browser: findBrowser() });
  return (await encrypt(appId, fields.toString())).byteString;
}

/**
 * Takes the state as the return address carries it: percent-encoded once. One that is not ours says nothing. Fails for
 * a sign-in that was begun in another browser: its code may be somebody else's, put into a link.
 */
export async function readOidcState(appId: string, state: string): Promise<OidcState> {
  const text = await decipher(appId, state);
  if (text === undefined) return {};
  const { browser, ...fields } = Object.fromEntries(new URLSearchParams(text));
  if (browser !== findBrowser()) throw new KnError('');
  return fields;
}

async function decipher(appId: string, state: string): Promise<string | undefined> {
  try {
    return await decrypt({ key: appId, byteString: decodeURIComponent(state) });
  } catch (error) {
    console.warn('readOidcState', error);
    return undefined;
  }
}
