/*
 * Drives `Client` from address to outcome. Where `watchFetch` is given an answer, that stands in
 * for the platform; elsewhere requests reach the local platform, some of them merely noted on the
 * way. The noted requests show what was sent and how often, which the outcome alone can't tell.
 * Tests that need a user call `signIn`, while the others use `anonymous` or a key pair.
 */
import { ErrorType } from '../errors/error-type';
import { KnError } from '../errors/kn-error';
import { anyAnswer, connection, signIn } from '../testing/local-platform';
import { json, watchFetch } from '../testing/watch-fetch';
import { Client } from './client';
import { Interceptor } from './interceptor';

const anonymous = { ...anyAnswer, anonymous: true };

describe('addresses', () => {
  const client = new Client({ baseUrl: 'https://b.example' });

  // A slash inside a segment is encoded, so it can't start another one. The percent sign of
  // `%2e%2e` is encoded as well, because URL parsers take `%2e%2e` for `..`; three dots are an
  // ordinary name.
  it.each([
    [['users', 42], 'users/42'],
    [['a b/c', "(ä)'*"], "a%20b%2Fc/(%C3%A4)'*"],
    [['...', '%2e%2e'], '.../%252e%252e'],
  ])('hold %j as %s', (segments, path) => {
    expect(client.buildUrl(...segments)).toBe(`https://b.example/v0/${path}`);
  });

  // Encoding leaves dots alone, and a parser would shorten `/v0/users/..` to `/v0/`. `buildUrl`
  // throws at once, whereas `registerDevice` is async and turns the same error into a rejection.
  it.each(['.', '..'])('refuse the segment %j, which would change the path', async (segment) => {
    const refusal = { name: 'KnError', type: ErrorType.Validation };
    expect(() => client.buildUrl('users', segment)).toThrow(expect.objectContaining(refusal));
    await expect(client.registerDevice({ id: segment })).rejects.toMatchObject(refusal);
  });

  // The client keeps the object itself, not a copy, and reads `baseUrl` at each `buildUrl`.
  it('follow the options, which the application changes', () => {
    const options = { baseUrl: 'https://one.example' };
    const client = new Client(options);
    options.baseUrl = 'https://two.example';
    expect(client.buildUrl('me')).toBe('https://two.example/v0/me');
  });
});

describe('a request', () => {
  it('needs a token, a secret of its own, or to be anonymous', async () => {
    const fetches = watchFetch(() => json({}));
    const send = (options: object, request = anyAnswer) =>
      new Client({ baseUrl: connection.baseUrl, ...options }).get(`${connection.baseUrl}/v0/me`, request);

    // The 401 is the client's own: no request has left, as the next line shows.
    await expect(send({})).rejects.toMatchObject({ message: 'Unauthorized', code: 401 });
    expect(fetches.requests).toHaveLength(0);
    await send({ apiKey: 'key', apiSecret: 'secret' });
    await send({}, anonymous);
    expect(fetches.requests).toHaveLength(2);
  });

  it('is sent again when refused, without a token if it may', async () => {
    // A request is noted before it is answered, so the count is already 1 for the first, which
    // gets the 401; the second gets the 200.
    const fetches = watchFetch(() => json({}, fetches.requests.length === 1 ? 401 : 200));
    await new Client(connection).get(`${connection.baseUrl}/v0/settings`, anonymous);
    expect(fetches.requests).toHaveLength(2);
  });

  it('that may go without a token does so while none can be had', async () => {
    const { client, storage } = await signIn();
    // Without an expiry the stored token no longer counts as good and has to be renewed, which the
    // 503 below prevents.
    storage.expiresAt = null;
    watchFetch((request, send) => (request.url.endsWith('/oauth') ? json({}, 503) : send()));
    await expect(client.get(client.buildUrl('settings'), anonymous)).resolves.toHaveProperty('name');
  });

  it('carries its params, or else its query text, and its body', async () => {
    const fetches = watchFetch(() => json(null));
    const client = new Client(connection);
    // The null param is dropped and the query text ignored, as `params` still yields `b=c+d`. The
    // empty `params` of the next call yields nothing, so there the query text is used, unencoded.
    await client.get('https://b.example/a', { ...anonymous, params: { b: 'c d', e: null }, query: 'q(f)' });
    await client.get('https://b.example/a', { ...anonymous, params: {}, query: 'q(f)' });
    await client.put('https://b.example/a', { g: 1 }, anonymous);
    expect(fetches.requests.map(({ url }) => url)).toEqual([
      'https://b.example/a?b=c+d',
      'https://b.example/a?q(f)',
      'https://b.example/a',
    ]);
    // The noted request is a clone, whose body is still unread whatever became of the one sent.
    expect(await fetches.requests[2].json()).toEqual({ g: 1 });
  });

  it.each([
    ['JSON', () => json([1]), [1]],
    ['nothing', () => new Response(null, { status: 204 }), undefined],
    ['words of somebody else', () => new Response('Expired'), ErrorType.Connection],
  ])('without options takes %s for what it is', async (_, answer, expected) => {
    watchFetch(answer);
    const client = new Client({ ...connection, apiKey: 'key', apiSecret: 'secret' });
    // A failure is reduced to its type, so that answers and errors can be compared in the same
    // way.
    const outcome = client.get('https://b.example/a').catch(({ type }: KnError) => type);
    expect(await outcome).toEqual(expected);
  });

  it('names the device once it is registered', async () => {
    const client = new Client(connection);
    const fetches = watchFetch();
    await client.registerDevice({ id: 'phone' });
    await client.get(client.buildUrl('settings'), anonymous);
    // The registration itself goes without the device, which is set once the platform has accepted
    // it.
    expect(fetches.requests.map(({ headers }) => headers.get('X-Korvane-Device'))).toEqual([null, 'phone']);
  });

  it('marks the client busy until it has ended, well or not', async () => {
    const client = new Client(connection);
    const calls: string[] = [];
    client.start = () => calls.push('start');
    client.end = () => calls.push('end');
    await client.get(client.buildUrl('settings'), anonymous);
    await client.authenticateWithVirtualMfa({ mfa_token: '1' }).catch((error) => calls.push(error.message));
    await client.get(client.buildUrl('settings'), { ...anonymous, skipExecutionEmit: true });
    // `end` comes before the message, because the client calls it in a `finally` that runs before
    // the caller's `catch`. The last request skips both calls and leaves no trace.
    expect(calls).toEqual(['start', 'end', 'start', 'end', 'No Access Token']);
  });

  it('that is aborted fails as an abort that nobody takes for a failure', async () => {
    const { client } = await signIn();
    const controller = new AbortController();
    const reading = client.get(client.buildUrl('me'), { ...anyAnswer, signal: controller.signal });
    // Aborts in the same turn as the call, before any answer can have come.
    controller.abort();
    await expect(reading).rejects.toMatchObject({ name: 'AbortError', type: 20 });
  });

  it('passes its outcome through the interceptor', async () => {
    // Lets values pass and rewrites errors, so the two requests below show both ways through it.
    class Renaming extends Interceptor {
      intercept<T>(outcome: Promise<T>): Promise<T> {
        return outcome.catch((error) => Promise.reject(new Error(`seen: ${error.message}`)));
      }
    }
    const { client } = await signIn('admin', new Renaming());
    await expect(client.get(client.buildUrl('me'), anyAnswer)).resolves.toHaveProperty('id');
    await expect(client.get(client.buildUrl('nothing'), anyAnswer)).rejects.toThrow(
      /^seen: There is nothing/,
    );
  });
});
