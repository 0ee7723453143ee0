import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { startPlatform, type RunningPlatform } from './platform.ts';
import { Caller } from './testing/caller.ts';

let platform: RunningPlatform;
let caller: Caller;
let token: string;
before(async () => {
  platform = await startPlatform();
  caller = new Caller(platform.url);
  token = await caller.signIn('admin');
});
after(() => platform.close());

test('an added user signs in and may do what the role may', async () => {
  const body = { username: 'ann', password: 'long-enough-1', roles: ['Visitor'] };
  const { body: user } = await caller.call('POST', '/v0/users', { token, body });
  assert.deepEqual([user.hasPassword, user.password], [true, undefined]);
  const { body: grant } = await caller.grant('password', { username: 'ann', password: 'long-enough-1' });
  const { status } = await caller.call('GET', '/v0/users', { token: grant.access_token });
  assert.equal(status, 403);
});

test('a list of invitations reports its faulty rows, and each invited user completes the registration', async () => {
  const form = new FormData();
  form.append('csv', new File(['email,username\nbo@x.example,bo\nno-name@x.example,admin\n'], 'users.csv'));
  form.append('json', new File(['{"roles":["Inspector"]}'], 'json', { type: 'application/json' }));
  const { body } = await caller.call('POST', '/v0/users/bulk-invite', { token, body: form });
  assert.equal(body.successCount, 1);
  assert.deepEqual(
    body.errors.map(({ index }: { index: number }) => index),
    [1],
  );

  const link = new URL(platform.state.mails.at(-1)!.link);
  const address = `/v0/me?token=${link.searchParams.get('token')}`;
  const { body: user } = await caller.signed('GET', address);
  assert.deepEqual([user.username, user.roles, user.isActive], ['bo', ['Inspector'], false]);
  await caller.signed('PUT', address, { body: { ...user, password: 'long-enough-2' } });
  assert.equal((await caller.grant('password', { username: 'bo', password: 'long-enough-2' })).status, 200);
});
