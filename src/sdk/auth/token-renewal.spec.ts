/*
 * Tries when a client renews its tokens, and what becomes of the session if that fails. Most cases
 * sign in at the local platform, spoil the stored token or expiry, and read `me` while
 * `watchFetch` counts or replaces the requests. The rule behind them is that only the platform's
 * own refusal ends a session: lost networks, gateways and web filters leave the storage as it was.
 * A renewal whose session has been replaced meanwhile must not touch the new state.
 */
import { ErrorType } from '../errors/error-type';
import { anyAnswer, causeFault, connection, signIn, webPage } from '../testing/local-platform';
import { html, json, noNetwork, watchFetch } from '../testing/watch-fetch';
import { Client } from '../transport/client';
import { MemoryTokenStorage } from './memory-token-storage';

const expired = '2001-01-01T00:00:00Z';
const hour = 3_600_000;

/** The present moved by `hours`, as a clock with the given offset writes it. */
function at(hours: number, offset: number): string {
  // At 10:00 UTC, `at(-1, 14)` writes 23:00 with +14:00, which is 09:00 UTC. It looks later than
  // now but is over, so an expiry compared as text would be misjudged.
  const local = new Date(Date.now() + (hours + offset) * hour).toISOString().slice(0, 19);
  return `${local}${offset < 0 ? '-' : '+'}${String(Math.abs(offset)).padStart(2, '0')}:00`;
}

async function read(client: Client): Promise<unknown> {
  return client.get(client.buildUrl('me'), anyAnswer);
}

it('is renewed once for all requests of all tabs', async () => {
  const { client, storage } = await signIn();
  const otherTab = new Client(connection, storage);
  storage.expiresAt = expired;
  const fetches = watchFetch();
  // Odd requests go through one client and even ones through the other; they share nothing but the
  // storage and the browser's locks.
  await Promise.all(Array.from({ length: 20 }, (_, index) => read(index % 2 ? client : otherTab)));
  expect(fetches.to('/oauth')).toHaveLength(1);
  expect(fetches.to('/v0/me')).toHaveLength(20);
});

it.each([
  ['good in an hour, written east of here', () => at(1, 14), 0],
  ['good in an hour, written west of here', () => at(1, -11), 0],
  ['over for an hour, written east of here', () => at(-1, 14), 1],
  ['over for an hour, written west of here', () => at(-1, -11), 1],
  ['unreadable', () => 'soon', 1],
  ['missing', () => null, 1],
])('is renewed when its expiry is past: %s', async (_, expiresAt, renewals) => {
  const { client, storage } = await signIn();
  storage.expiresAt = expiresAt();
  const fetches = watchFetch();
  await read(client);
  expect(fetches.to('/oauth')).toHaveLength(renewals);
});

it('is renewed, and the request sent again, when the platform refuses it', async () => {
  const { client, storage } = await signIn();
  // The expiry is still good, so only the platform's refusal can prompt the renewal: `me` is
  // refused, the token renewed, and `me` sent again.
  storage.token = 'revoked';
  const fetches = watchFetch();
  await expect(read(client)).resolves.toMatchObject({ username: 'admin' });
  expect(fetches.to('/oauth')).toHaveLength(1);
  expect(fetches.to('/v0/me')).toHaveLength(2);
});

it('ends before its page, which begins no other', async () => {
  const { client, storage } = await signIn();
  const former = await storage.getRefreshToken();
  storage.expiresAt = expired;
  const fetches = watchFetch();
  void read(client);
  await client.endRenewals();
  // The renewal under way has been waited for: its new refresh token is already stored for the
  // next page.
  expect(await storage.getRefreshToken()).not.toBe(former);
  storage.expiresAt = expired;
  // Neither this nor the sign-in below is awaited, since both are expected to be held back for
  // good.
  void read(client);
  void client.authenticateWithCode({ code: 'for the next page', provider_id: '1' });
  // Leaves time for an unwanted request to show itself; the one counted below is the renewal from
  // before the end.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(fetches.to('/oauth')).toHaveLength(1);
});

it('is not renewed for the late refusal of its predecessor', async () => {
  const { client, storage } = await signIn();
  const { token } = storage;
  storage.token = 'predecessor';
  const fetches = watchFetch(async (_, send) => {
    const response = await send();
    // The token changes while the refusal is on its way, as if another tab had renewed it. The
    // client has to notice that the refused token is no longer the stored one and just send again.
    storage.token = token;
    return response;
  });
  await expect(read(client)).resolves.toMatchObject({ username: 'admin' });
  expect(fetches.to('/oauth')).toHaveLength(0);
});

it('is not renewed for a web filter, which knows nothing of tokens', async () => {
  const { client } = await signIn();
  // A web page as the answer shows that the refusal did not come from the platform, so a new token
  // would not help.
  const fetches = watchFetch((request, send) => (request.url.endsWith('/me') ? html(401) : send()));
  await expect(read(client)).rejects.toMatchObject({ code: 401 });
  expect(fetches.to('/oauth')).toHaveLength(0);
});

it('is given up for a request that is refused twice', async () => {
  const { client } = await signIn();
  // Even the renewed token is refused here. One renewal and one repetition are the limit, or the
  // client would go round for ever.
  const fetches = watchFetch((request, send) => (request.url.endsWith('/me') ? json({}, 401) : send()));
  await expect(read(client)).rejects.toMatchObject({ type: ErrorType.Unauthorized, code: 401 });
  expect(fetches.to('/v0/me')).toHaveLength(2);
  expect(fetches.to('/oauth')).toHaveLength(1);
});

describe('when it cannot be renewed', () => {
  // The two ways into a renewal: before the request, because the expiry is past, and after it,
  // because the platform refused the token.
  const stale = [
    ['expired', { expiresAt: expired }],
    ['refused', { token: 'revoked' }],
  ] as const;

  it.each(stale)('without a network, nobody is signed out: %s', async (_, state) => {
    const { client, storage } = await signIn();
    Object.assign(storage, state);
    const before = structuredClone(storage);
    const fetches = watchFetch((request, send) => (request.url.endsWith('/oauth') ? noNetwork() : send()));
    await expect(read(client)).rejects.toThrow('Failed to fetch');
    expect(storage).toEqual(before);

    // With the network back, the refresh token that was kept still serves.
    fetches.stop();
    await expect(read(client)).resolves.toMatchObject({ username: 'admin' });
  });

  // A status of 401 or 403 does not suffice to end the session: here it comes with a web page or
  // plain text, not with the platform's JSON. An answer of 200 without a token is a failure too,
  // and must not overwrite what is stored.
  it.each<[string, object, object]>([
    ['is busy', { status: 429 }, { code: 429 }],
    ['is out of order', { status: 503 }, { code: 503 }],
    ['is hidden by a web filter', webPage(403), { code: 403 }],
    ['starts anew', { status: 401, body: 'No', contentType: 'text/plain' }, { type: ErrorType.Server }],
    ['is hidden by a login page', webPage(), { type: ErrorType.Connection }],
    ['gives no token', { status: 200, body: {} }, { type: ErrorType.Connection }],
  ])('since the platform %s, nobody is signed out', async (_, fault, failure) => {
    const { client, storage } = await signIn();
    storage.expiresAt = expired;
    const before = structuredClone(storage);
    await causeFault('/oauth', fault);
    await expect(read(client)).rejects.toMatchObject(failure);
    expect(storage).toEqual(before);
  });

  it.each([400, 401, 403])('since the platform refuses with %i, the user is signed out', async (status) => {
    const { client, storage } = await signIn();
    storage.expiresAt = expired;
    const fetches = watchFetch(() => json({ error: 'invalid_grant' }, status));
    // Whichever status the renewal met, the caller sees 401, and the read itself is never sent:
    // the one request is the renewal.
    await expect(read(client)).rejects.toMatchObject({ type: ErrorType.Unauthorized, code: 401 });
    expect(storage).toEqual(new MemoryTokenStorage());
    expect(fetches.requests).toHaveLength(1);
  });
});

describe('a renewal that ends too late', () => {
  // Whether it succeeds or is refused, a late outcome must be dropped: the one would bring back a
  // session that is over, the other would end a new one.
  const outcomes = [
    ['succeeds', () => json({ access_token: 'late', refresh_token: 'late', expires_in: 3600 })],
    ['is refused', () => json({ error: 'invalid_grant' }, 400)],
  ] as const;

  it.each(outcomes)('changes nothing after a sign-out: it %s', async (_, answer) => {
    const { client, storage } = await signIn();
    storage.expiresAt = expired;
    watchFetch(() => {
      // Runs after the renewal has noted which token it replaces and before its answer arrives.
      // The stored token then differs from the noted one, so `authWithRefreshToken` neither stores
      // nor clears anything.
      Object.assign(storage, new MemoryTokenStorage());
      return answer();
    });
    await expect(read(client)).rejects.toMatchObject({ code: 401 });
    expect(storage).toEqual(new MemoryTokenStorage());
  });

  it.each(outcomes)('changes nothing after a new sign-in: it %s', async (_, answer) => {
    const { client, storage } = await signIn();
    const { storage: other } = await signIn('inspector');
    storage.expiresAt = expired;
    watchFetch((request, send) => {
      if (!request.url.endsWith('/oauth')) return send();
      Object.assign(storage, other);
      return answer();
    });
    // The waiting request goes on with the token now stored, and so reads as the new user.
    await expect(read(client)).resolves.toMatchObject({ username: 'inspector' });
    expect(storage).toEqual(other);
  });

  it('leaves no refresh token behind when the user signs out while it is enciphered', async () => {
    const { client, storage } = await signIn();
    storage.expiresAt = expired;
    // Bound before the spy takes its place, so that it still reaches the real method.
    const keep = storage.setRefreshToken.bind(storage);
    vi.spyOn(storage, 'setRefreshToken').mockImplementationOnce(async (value) => {
      // Signs out after the new access token was stored but before the refresh token is. `store`
      // has to look at the token once more afterwards and remove what was written too late.
      Object.assign(storage, new MemoryTokenStorage());
      await keep(value);
    });
    await expect(read(client)).rejects.toMatchObject({ code: 401 });
    expect(storage.token).toBeNull();
    expect(await storage.getRefreshToken()).toBeNull();
  });
});

it('is not asked for without a refresh token that can be read', async () => {
  const { client, storage } = await signIn();
  storage.expiresAt = expired;
  vi.spyOn(storage, 'getRefreshToken').mockRejectedValue(new Error('Deciphering failed'));
  const fetches = watchFetch();
  await expect(read(client)).rejects.toMatchObject({ code: 401 });
  // Without a readable refresh token there is nothing to ask with, so the session ends with no
  // request sent.
  expect(fetches.requests).toHaveLength(0);
  expect(storage.token).toBeNull();
});

it('outlives the refusal of a gateway or another service when nothing can take its place', async () => {
  const { client, storage } = await signIn();
  const { token } = storage;
  // With no renewal possible, the refusal itself decides whether the session ends.
  await storage.setRefreshToken(null);
  const fetches = watchFetch(() => new Response('Starting', { status: 401 }));
  await expect(read(client)).rejects.toMatchObject({ code: 401 });
  fetches.stop();
  watchFetch(() => json({ message: 'Who?' }, 401));
  await expect(client.get('https://reports.example/charts', anyAnswer)).rejects.toMatchObject({ code: 401 });
  // Neither plain text in the platform's place nor the JSON of another service has ended the
  // session; the next read, refused in JSON at the platform's own address, does.
  expect(storage.token).toBe(token);
  await expect(read(client)).rejects.toMatchObject({ code: 401 });
  expect(storage.token).toBeNull();
});

it('ends with a refusal that has no words of its own, once the platform confirms it', async () => {
  const { client, storage } = await signIn();
  await storage.setRefreshToken(null);
  const askWhether = () => client.head(client.buildUrl('me'));
  // An answer to HEAD has no body that could show who refused. Other requests still reach the
  // platform here, which accepts the token, so the session stays.
  const fetches = watchFetch((request, send) =>
    request.method === 'HEAD' ? new Response(null, { status: 401 }) : send(),
  );
  await expect(askWhether()).rejects.toMatchObject({ code: 401 });
  expect(storage.token).not.toBeNull();
  fetches.stop();
  // Now a request with a body is refused as well, and that confirms the end.
  watchFetch(({ method }) => (method === 'HEAD' ? new Response(null, { status: 401 }) : json({}, 401)));
  await expect(askWhether()).rejects.toMatchObject({ code: 401 });
  expect(storage.token).toBeNull();
});
