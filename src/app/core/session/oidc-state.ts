import { outliveRefusals } from '@library/foundation/device/storage-wrapper';
import { KnError, decrypt, encrypt, generateUUID } from '@sdk';

/** What an identity provider carries to us and back, unread by anybody on the way. */
export interface OidcState {
  /** The address to which the provider was asked to return. */
  redirectUri?: string;
  providerId?: string;
}

/** A sign-in that has begun in this browser: nobody else's can be finished here by a link. */
interface OpenSignIn {
  /** Known to this provider alone, and only for this sign-in. Not every provider brings back what it was given. */
  secret?: string;
  /** The build's own provider has neither, and tells the company when it returns. */
  providerId?: string;
  tenant?: string | null;
  /** Milliseconds since 1970. */
  begunAt: number;
}

const openKey = 'VeldraOpenSignIns';
/** Without the secret anybody's code would do. */
const hour = 3_600_000;
/** Whoever has left the provider's page open goes on there another day. */
const week = 168 * hour;

/** The second serves where the first is full. */
const stores = (['localStorage', 'sessionStorage'] as const).map((name) => outliveRefusals(window, name));

/** Several windows may have begun one. */
function findOpenSignIns(): OpenSignIn[] {
  const lists = stores.map((store) => JSON.parse(store.getItem(openKey) ?? '[]') as OpenSignIn[]);
  return lists.flat().filter(({ begunAt }) => Date.now() < begunAt + week);
}

export function beginSignIn(signIn: Omit<OpenSignIn, 'begunAt'>): void {
  keep([...findOpenSignIns(), { ...signIn, begunAt: Date.now() }]);
}

function keep(signIns: OpenSignIn[]): void {
  for (const store of stores) {
    store.setItem(openKey, JSON.stringify(signIns));
    if (!store.isPassing?.(openKey)) return;
  }
}

/** Base64 text; only the application of that identifier can read it. The build's own provider knows no tenant yet. */
export async function writeOidcState(
  appId: string,
  state: Record<string, string>,
  tenant?: string | null,
): Promise<string> {
  const secret = generateUUID();
  const { providerId } = state;
  beginSignIn({ secret, providerId, tenant });
  return (await encrypt(appId, new URLSearchParams({ ...state, secret }).toString())).byteString;
}

interface OidcReturn {
  /** As the return address carries it: percent-encoded once. */
  state?: string;
  providerId?: string;
  tenant?: string | null;
}

interface KnownReturn {
  known: OidcState;
  /** Once the user is in, it is good for no other return. Until then a reload may try again. */
  end(): void;
}

/**
 * Fails for a sign-in that has not begun here, with this provider and tenant: its code may be somebody else's, put into
 * a link. Without a state of ours, the provider tells whose return it is.
 */
export async function readOidcState(appId: string, answer: OidcReturn): Promise<KnownReturn> {
  const { providerId, tenant } = answer;
  const text = answer.state && (await decipher(appId, answer.state));
  const { secret, ...state }: OidcState & { secret?: string } = Object.fromEntries(new URLSearchParams(text));
  const isItsOwn = (open: OpenSignIn) =>
    text
      ? !!secret && open.secret === secret && open.providerId === state.providerId && open.tenant === tenant
      : !!providerId && open.providerId === providerId && Date.now() < open.begunAt + hour;
  if (!findOpenSignIns().some(isItsOwn)) throw new KnError('');
  return {
    known: text ? state : { providerId },
    // Those of other windows stay open, whoever signs in here.
    end: () => keep(findOpenSignIns().filter((open) => !isItsOwn(open))),
  };
}

async function decipher(appId: string, state: string): Promise<string | undefined> {
  try {
    return await decrypt({ key: appId, byteString: decodeURIComponent(state) });
  } catch (error) {
    console.warn('readOidcState', error);
    return undefined;
  }
}
