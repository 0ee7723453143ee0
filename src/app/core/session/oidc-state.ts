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

/** The provider with which a sign-in of this browser is open, and until when. */
const openKey = 'VeldraOpenSignIn';
const hour = 3_600_000;

interface OpenSignIn {
  providerId: string;
  until: number;
}

/** Not every provider brings back what it was given. */
export function beginSignIn(providerId: string): void {
  const open: OpenSignIn = { providerId, until: Date.now() + hour };
  localStorage.setItem(openKey, JSON.stringify(open));
}

export function endSignIn(): void {
  localStorage.removeItem(openKey);
}

function isSignInOpen(providerId?: string): boolean {
  const open = JSON.parse(localStorage.getItem(openKey) ?? 'null') as OpenSignIn | null;
  return !!open && open.providerId === providerId && Date.now() < open.until;
}

/** Base64 text; only the application of that identifier can read it. */
export async function writeOidcState(appId: string, state: Record<string, string>): Promise<string> {
  const { providerId } = state;
  // The build's own one always does, and anybody could open a sign-in with it by a link to the application.
  if (providerId) beginSignIn(providerId);
  const fields = new URLSearchParams({ ...state, browser: findBrowser() });
  return (await encrypt(appId, fields.toString())).byteString;
}

/**
 * Takes the state as the return address carries it: percent-encoded once. Fails for a sign-in that was begun in another
 * browser: its code may be somebody else's, put into a link. Without a state of ours, the provider tells whose return
 * it is.
 */
export async function readOidcState(appId: string, state?: string, providerId?: string): Promise<OidcState> {
  const text = state && (await decipher(appId, state));
  const { browser, ...fields } = Object.fromEntries(new URLSearchParams(text));
  if (text ? browser !== findBrowser() : !isSignInOpen(providerId)) throw new KnError('');
  return text ? fields : { providerId };
}

async function decipher(appId: string, state: string): Promise<string | undefined> {
  try {
    return await decrypt({ key: appId, byteString: decodeURIComponent(state) });
  } catch (error) {
    console.warn('readOidcState', error);
    return undefined;
  }
}
