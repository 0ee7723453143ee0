/*
 * Checks the `/_local` calls that steer the platform from outside: reset, arranged faults and
 * further platforms. The tests share one running platform, which is reset before each of them, and
 * then sign in anew. A test arranges a fault first, and the calls after it use the fault up.
 */
import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import type { Fault } from './faults.ts';
import { startPlatform, type RunningPlatform } from './platform.ts';
import { Caller } from './testing/caller.ts';
import { sample } from './testing/sample.ts';

const bucket = '/v0/projects/harbour/form-data/samples';

let platform: RunningPlatform;
let caller: Caller;
let token: string;
before(async () => {
  platform = await startPlatform();
  caller = new Caller(platform.url);
});
beforeEach(async () => {
  await caller.call('POST', '/_local/reset');
  token = await caller.signIn('inspector');
});
after(() => platform.close());

const arrange = (fault: Fault) => caller.call('POST', '/_local/faults', { body: fault });

test('a status answers the next matching calls only', async () => {
  // The parts around the star are sought in order: `/projects/`, then `/forms` somewhere behind
  // it. Two matches bring `left` from 2 to 0, so the third call gets the real answer.
  await arrange({ method: 'GET', path: '/projects/*/forms', status: 503, times: 2 });
  const statuses = [];
  for (let count = 0; count < 3; count += 1) {
    statuses.push((await caller.call('GET', '/v0/projects/harbour/forms', { token })).status);
  }
  assert.deepEqual(statuses, [503, 503, 200]);
});

test('a connection is cut half-way through the body, or after the work was done', async () => {
  const body = sample({ multiText: 'x'.repeat(3_000_000) });
  // Looks into the store directly, since a call could itself match a fault. A document counts
  // once, however many revisions it has.
  const count = () => platform.state.documents.list('harbour/samples').length;
  const before = count();
  await arrange({ path: '/samples', drop: 'halfway' });
  await assert.rejects(caller.call('POST', bucket, { token, body }));
  assert.equal(count(), before);
  // The caller sees a failure in both cases; only the count tells that this time the document was
  // stored.
  await arrange({ path: '/samples', drop: 'after' });
  await assert.rejects(caller.call('POST', bucket, { token, body }));
  assert.equal(count(), before + 1);
});

test('an access token expires for good', async () => {
  await arrange({ path: '/v0/me', expireToken: true });
  assert.equal((await caller.call('GET', '/v0/me', { token })).status, 401);
  // The fault was good for one call, so this second 401 shows that the token itself has ended.
  assert.equal((await caller.call('GET', '/v0/me', { token })).status, 401);
});

test('an unknown address gets the error form and a line in the log', async () => {
  const lines: string[] = [];
  const noted = await startPlatform({ log: (line) => lines.push(line) });
  const { status, body } = await new Caller(noted.url).call('GET', '/v0/nowhere');
  // Closed before the assertions, so that a failing one leaves no server running.
  await noted.close();
  assert.deepEqual([status, body], [404, { message: 'There is nothing at /v0/nowhere' }]);
  assert.match(lines.join(), /^404 GET \/v0\/nowhere/);
});

test('a browser test starts a platform for itself, with content of its own', async () => {
  // With a lifetime of zero seconds, signing in still works but the token is refused at its first
  // use.
  const body = { content: { settings: { name: 'Elsewhere' } }, tokenSeconds: 0 };
  const { url } = (await caller.call('POST', '/_local/platforms', { body })).body;
  const other = new Caller(url);
  assert.equal((await other.signed('GET', '/v0/settings')).body.name, 'Elsewhere');
  assert.equal((await other.call('GET', '/v0/me', { token: await other.signIn('admin') })).status, 401);
  assert.equal((await caller.signed('GET', '/v0/settings')).body.name, 'Harbour Works');
});
