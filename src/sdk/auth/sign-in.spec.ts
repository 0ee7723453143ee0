/*
 * Follows sign-ins through a `Client` into a `MemoryTokenStorage`, mostly against the local
 * platform: what is sent, what is kept, and what a refusal leaves untouched. The last cases try
 * the guards that recognise the kind of a sign-in body.
 */
import { anyAnswer, connection, signIn } from '../testing/local-platform';
import { json, watchFetch } from '../testing/watch-fetch';
import { Client } from '../transport/client';
import {
  isOAuthWithCode,
  isOAuthWithPassword,
  isOAuthWithRefreshToken,
  isOAuthWithVirtualMfa,
  MfaChallengeType,
} from './grants';
import { MemoryTokenStorage } from './memory-token-storage';

const password = 'veldra-demo-1';

it('keeps the tokens, good until five seconds before the platform says', async () => {
  const storage = new MemoryTokenStorage();
  const fetches = watchFetch(() => json({ access_token: 'a', refresh_token: 'r', expires_in: 3600 }));
  // The undefined address must vanish from the body and not be sent as the text "undefined".
  const code = { code: 'c d', redirect_uri: undefined };
  await new Client(connection, storage).authenticateWithCode(code);
  expect(storage).toMatchObject({ token: 'a', refreshToken: 'r', limitedToken: null });
  expect(storage.expiresAt).toMatch(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(Z|[+-]\d\d:\d\d)$/);
  // The answer's 3600 seconds less the margin of 5 make 3,595,000 ms. The slack of two seconds
  // covers the time the test takes and an expiry written in whole seconds.
  expect(Math.abs(Date.parse(storage.expiresAt!) - Date.now() - 3_595_000)).toBeLessThan(2000);

  const [request] = fetches.requests;
  expect(request.url).toBe(`${connection.baseUrl}/oauth`);
  expect(request.headers.get('Authorization')).toBeNull();
  // A form body writes the space in the code as a plus sign.
  expect(await request.text()).toBe(`client_id=${connection.appId}&grant_type=authorization_code&code=c+d`);
});

it('holds a limited token until the one-time code is given, and given rightly', async () => {
  const storage = new MemoryTokenStorage();
  const client = new Client(connection, storage);
  const answer = await client.authenticateWithPassword({ username: 'careful', password });
  expect(answer.mfa_challenge).toBe(MfaChallengeType.Virtual);
  // The password alone yields only a limited token, which must not pass for a session.
  expect(storage.token).toBeNull();

  await expect(client.authenticateWithVirtualMfa({ mfa_token: 'wrong' })).rejects.toMatchObject({
    code: 400,
    data: { error: 'invalid_grant' },
  });
  // The second try needs this token again, so a wrong code must not use it up.
  expect(storage.limitedToken).toBe(answer.access_token);

  const { code } = await (await fetch(`${connection.baseUrl}/_local/one-time-code/careful`)).json();
  await client.authenticateWithVirtualMfa({ mfa_token: code });
  expect(storage.limitedToken).toBeNull();
  await expect(client.get(client.buildUrl('me'), anyAnswer)).resolves.toMatchObject({ username: 'careful' });
});

it.each<[string, (client: Client) => Promise<unknown>]>([
  ['password', (client) => client.authenticateWithPassword({ username: 'admin', password: 'wrong' })],
  ['code of an identity provider', (client) => client.authenticateWithCode({ code: 'made-up' })],
  ['one-time code', (client) => client.authenticateWithVirtualMfa({ mfa_token: '000000' })],
])('leaves who is signed in alone when the platform refuses a %s', async (_, attempt) => {
  const { client, storage } = await signIn();
  // A copy is needed because the client changes the storage in place. The copy loses its class,
  // which `toEqual` does not mind.
  const before = structuredClone(storage);
  await expect(attempt(client)).rejects.toMatchObject({ code: 400, data: { error: 'invalid_grant' } });
  expect(storage).toEqual(before);
});

// Each row holds a body the guard accepts and one it refuses. The refused ones have a key too
// many, lack a required one, hold a number for a text, or are no object at all; an empty password
// still counts as a text.
it.each([
  [isOAuthWithPassword, { username: 'a', password: '' }, { username: 'a', password: '', code: 'c' }],
  [isOAuthWithPassword, { username: 'a', password: 'b' }, { username: 'a' }],
  [isOAuthWithCode, { code: 'c', provider_id: '1' }, { code: 'c', provider_id: 1 }],
  [isOAuthWithCode, { code: 'c' }, { redirect_uri: 'c' }],
  [isOAuthWithRefreshToken, { refresh_token: 'r' }, null],
  [isOAuthWithVirtualMfa, { mfa_token: '1' }, { mfa_token: 1 }],
])('%o tells the kind of a sign-in body', (guard, body, other) => {
  expect(guard(body)).toBe(true);
  expect(guard(other)).toBe(false);
});
