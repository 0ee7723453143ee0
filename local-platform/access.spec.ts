/*
 * Checks over HTTP who is let in, and by what: signatures, tokens, one-time codes, permissions,
 * links from mails and identity providers. One platform is started for all the tests and is not
 * reset between them, so recorded requests, mails and changed passwords stay. A test that alters a
 * user therefore picks one that the others do not rely on.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { oneTimeCode } from './one-time-code.ts';
import { startPlatform, type RunningPlatform } from './platform.ts';
import { Caller } from './testing/caller.ts';
import { sample } from './testing/sample.ts';

/**
 * Both are set in `before`, so they can be used inside tests but not while the module loads.
 */
let platform: RunningPlatform;
let caller: Caller;
before(async () => {
  platform = await startPlatform();
  caller = new Caller(platform.url);
});
after(() => platform.close());

test('a signature opens what needs no user, and covers method, address, body and time', async () => {
  assert.equal((await caller.signed('GET', '/v0/settings')).body.name, 'Harbour Works');
  // The same kind of signature is refused here, because projects are shown only to a signed-in
  // user.
  assert.equal((await caller.signed('GET', '/v0/projects')).status, 401);
  assert.equal((await caller.call('GET', '/v0/settings')).status, 401);

  const body = { id: 'phone' };
  assert.equal((await caller.signed('PUT', '/v0/devices/phone', { body })).status, 204);
  const anHourAgo = new Date(Date.now() - 3_600_000);
  assert.equal((await caller.signed('GET', '/v0/settings', {}, anHourAgo)).status, 401);

  // Takes the first recorded call to this path, which is the properly signed one at the top of the
  // test; the later ones had no signature or an old date.
  const { headers } = platform.state.requests.find(({ path }) => path === '/v0/settings')!;
  const { authorization, 'x-korvane-date': date } = headers as Record<string, string>;
  // The copied headers open only the request that they were made for. The same call passes again,
  // while an added `?a=1`, or another method with a body, gets 401.
  const stolen = { headers: { authorization, 'x-korvane-date': date } };
  assert.equal((await caller.call('GET', '/v0/settings', stolen)).status, 200);
  assert.equal((await caller.call('GET', '/v0/settings?a=1', stolen)).status, 401);
  assert.equal((await caller.call('PUT', '/v0/devices/phone', { ...stolen, body })).status, 401);
});

test('a refresh replaces both tokens', async () => {
  const { body: first } = await caller.grant('password', { username: 'admin', password: 'veldra-demo-1' });
  const { body: second } = await caller.grant('refresh_token', { refresh_token: first.refresh_token });
  // The first access token stops working as soon as the refresh is done, though it has not run
  // out. Its refresh token is equally spent, as the last call shows.
  assert.equal((await caller.call('GET', '/v0/me', { token: first.access_token })).status, 401);
  assert.equal((await caller.call('GET', '/v0/me', { token: second.access_token })).body.username, 'admin');
  const { status, body } = await caller.grant('refresh_token', { refresh_token: first.refresh_token });
  assert.deepEqual([status, body.error], [400, 'invalid_grant']);
});

test('a wrong password and an unknown grant are refused in the form of the token endpoint', async () => {
  const { status, body } = await caller.grant('password', { username: 'admin', password: 'guess' });
  assert.equal(status, 400);
  assert.deepEqual(body, { error: 'invalid_grant' });
  // Every plain object inherits a member called "constructor", so this name would be found if
  // grants were looked up in a table without care for inherited members.
  const unknown = await caller.grant('constructor', {});
  assert.deepEqual([unknown.status, unknown.body.error], [400, 'unsupported_grant_type']);
});

test('a sign-in with one-time codes opens nothing before the code', async () => {
  const { body } = await caller.grant('password', { username: 'careful', password: 'veldra-demo-1' });
  assert.equal(body.mfa_challenge, 'Virtual');
  // The password alone already yields a token, but a limited one: it serves to hand in the code
  // and gets 401 elsewhere.
  const token = body.access_token;
  assert.equal((await caller.call('GET', '/v0/me', { token })).status, 401);
  assert.equal((await caller.grant('mfa_virtual', { mfa_token: '000', access_token: token })).status, 400);
  // Works out the code that the user's device would show now, from the secret that the platform
  // keeps.
  const code = oneTimeCode(platform.state.user('careful')!.mfaSecret!);
  const { body: full } = await caller.grant('mfa_virtual', { mfa_token: code, access_token: token });
  assert.equal((await caller.call('GET', '/v0/me', { token: full.access_token })).status, 200);
});

test('one-time codes follow the standard', (context) => {
  // Fixes the clock at 59 seconds after the epoch. With the standard's steps of 30 seconds that is
  // step 1, so the expected code does not depend on when the test runs.
  context.mock.timers.enable({ apis: ['Date'], now: 59_000 });
  assert.equal(oneTimeCode('GEZDGNBVGY3TQOJQGEZDGNBVGY3TQOJQ'), '287082');
});

test('a permission may hold for some documents only', async () => {
  const samples = '/v0/projects/harbour/form-data/samples';
  const [own, foreign] = await Promise.all([caller.signIn('inspector'), caller.signIn('enrolling')]);
  const { body: made } = await caller.call('POST', samples, { token: own, body: sample({ text: 'Rope' }) });
  // Both users send the same change with the revision from the document's creation, so only the
  // token can explain a different answer.
  const change = (token: string) =>
    caller.call('PUT', `${samples}/${made.id}`, {
      token,
      body: sample({ text: 'Chain' }, made),
      headers: { 'if-match': `"${made._rev}"` },
    });
  // The refused user goes first, while the revision that both send is still the current one.
  assert.equal((await change(foreign)).status, 403);
  assert.equal((await change(own)).status, 200);
  const { body: permissions } = await caller.call('GET', '/v0/me/permissions', { token: own });
  // Searches the written JSON, so the members must come in just this order, type before value.
  assert.ok(JSON.stringify(permissions).includes('{"type":2,"value":"inspector"}'));
});

test('permissions hold for each user and action', async () => {
  const token = await caller.signIn('visitor');
  const incidents = '/v0/projects/harbour/form-data/incidents';
  assert.equal((await caller.call('GET', incidents, { token })).status, 200);
  assert.equal((await caller.call('POST', incidents, { token, body: {} })).status, 403);
  assert.equal(
    (await caller.call('GET', '/v0/projects/harbour/forms/site-inspection', { token })).status,
    403,
  );
  assert.deepEqual(
    (await caller.call('GET', '/v0/projects', { token })).body.map(({ id }: { id: string }) => id),
    ['harbour'],
  );
});

test('a link from a mail lets its user choose a password, once', async () => {
  await caller.signed('POST', '/v0/users/username/newcomer/reset-password');
  // The last mail is the one that the call above has caused; its link carries the token in the
  // query.
  const token = new URL(platform.state.mails.at(-1)!.link).searchParams.get('token');
  const body = { password: 'a-brand-new-one' };
  // Asking whose token it is does not use it up; the first change of password does, so the second
  // gets 401.
  assert.equal((await caller.signed('GET', `/v0/me?token=${token}`)).body.username, 'newcomer');
  assert.equal((await caller.signed('PATCH', `/v0/me/reset-password?token=${token}`, { body })).status, 204);
  assert.equal((await caller.signed('PATCH', `/v0/me/reset-password?token=${token}`, { body })).status, 401);
  assert.equal((await caller.grant('password', { username: 'newcomer', ...body })).status, 200);
});

test('an identity provider sends back with a code for one sign-in, or with a refusal', async () => {
  const redirectUri = 'http://localhost:8031/login/sso';
  // The state holds a slash and a plus on purpose: a plus that is not encoded would come back from
  // a query as a space.
  const query = new URLSearchParams({
    response_type: 'code',
    client_id: 'harbour-works',
    state: 'a/b+c',
    redirect_uri: redirectUri,
    login_hint: 'admin',
  });
  const { body: page } = await caller.call('GET', `/identity/1/authorize?${query}`);
  // Relies on the page's first two links being acceptance and refusal, in that order. The
  // addresses are escaped for HTML and must be unescaped before they are parsed.
  const [accepted, refused] = [...page.matchAll(/href="([^"]+)"/g)].map(
    ([, href]) => new URL(unescape(href)),
  );
  assert.equal(accepted.searchParams.get('state'), 'a/b+c');
  assert.equal(refused.searchParams.get('error'), 'access_denied');

  const fields = { code: accepted.searchParams.get('code')!, redirect_uri: redirectUri, provider_id: '1' };
  const { body } = await caller.grant('authorization_code', fields);
  assert.equal((await caller.call('GET', '/v0/me', { token: body.access_token })).body.username, 'admin');
  // The same fields a second time are refused, as a code is good for one sign-in.
  assert.equal((await caller.grant('authorization_code', fields)).status, 400);
});

test('the directory service hands the answer of a provider on', async () => {
  const returnUrl = 'http://localhost:8031/login/sso';
  const { body } = await caller.signed('POST', '/v0/oidc/states', { body: { returnUrl, providerId: '1' } });
  // The callback gets only the state and a code, so the return address and the provider in the
  // answer must come from what was stored with the state. Redirects are not followed, so that the
  // location can be read.
  const response = await fetch(`${platform.url}/directory/azure/callback`, {
    method: 'POST',
    body: new URLSearchParams({ state: body.state, code: 'c' }),
    redirect: 'manual',
  });
  assert.equal(response.headers.get('location'), `${returnUrl}?code=c&provider_id=1`);
});

/**
 * Handles decimal references only: `&#38;` becomes an ampersand, while a named one stays as it is.
 */
const unescape = (text: string) =>
  text.replace(/&#(\d+);/g, (_, code: string) => String.fromCharCode(Number(code)));
